/*
 * Tests when a written message leaves the input field. `write` mounts the composable with a
 * conversation that is not at its newest messages, so each sending first goes through `toNewest`
 * and then through one of the mocked store functions. The tests hold, fail or change one of these
 * steps and look at the calls and at what is left in the field.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import * as service from '@/store/im/messages'
import { useUserStore } from '@/store/user'
import type { Conversation } from './conversation'
import { useMessageInput } from './message-input'

vi.mock('@/store/im/messages', () => ({ sendText: vi.fn(), sendPicture: vi.fn() }))

const toNewest = vi.fn()
const sendText = vi.mocked(service.sendText as () => Promise<unknown>)
const sendPicture = vi.mocked(service.sendPicture as () => Promise<unknown>)
let now = 0
beforeEach(() => {
  // After the reset the store functions return undefined, which counts as stored, since only a
  // rejection is a failure.
  vi.resetAllMocks()
  toNewest.mockResolvedValue(true)
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 5000)) // each tap comes too late for a double tap
})

function write(text: string, picture = '') {
  const conversation = { newer: { value: 'more' }, toNewest } as unknown as Conversation
  let input!: ReturnType<typeof useMessageInput>
  mountInPage({ setup: () => ((input = useMessageInput('peer', conversation, () => {})), () => '') })
  input.text.value = text
  input.picture.value = picture
  return { input, field: () => [input.text.value, input.picture.value] }
}

// Each row names the step that is held up. The last one needs a picture, because only then does
// `sendPicture` take the place of `sendText`.
test.each([
  ['the newest messages load', toNewest, ''],
  ['the phone stores the words', sendText, ''],
  ['the phone stores the picture', sendPicture, 'bag.jpg'],
])('while %s, further taps send nothing', async (_, step, picture) => {
  // The step stays open until `finish` is called, so the second tap surely falls into the sending.
  // It ends with true because `toNewest` has to report success.
  let finish = (_: unknown) => {}
  step.mockImplementationOnce(() => new Promise((done) => (finish = done)))
  const { input, field } = write('有现货', picture)
  const sending = input.send()
  await vi.waitFor(() => expect(step).toHaveBeenCalled())
  void input.send()
  finish(true)
  await sending
  expect([sendText.mock.calls.length + sendPicture.mock.calls.length, field()]).toEqual([1, ['', '']])
})

test.each([
  ['the newest messages do not load', () => toNewest.mockResolvedValueOnce(false)],
  ['the phone stores nothing', () => sendPicture.mockRejectedValueOnce(new Error('full'))],
])('if %s, words and picture stay in the field, and the next tap sends them', async (_, fail) => {
  // The failure holds for one call only, so the second tap succeeds with the same words and
  // picture.
  fail()
  const { input, field } = write('有现货', 'bag.jpg')
  await input.send()
  expect(field()).toEqual(['有现货', 'bag.jpg'])
  await input.send()
  expect(sendPicture).toHaveBeenLastCalledWith('peer', 'bag.jpg', '有现货')
  expect(field()).toEqual(['', ''])
})

test('words that wait for the newest messages do not go out under the name of the next user', async () => {
  // The writer is fixed when the input is set up. The user changes during the wait, so the check
  // just before sending finds another id and sends nothing.
  toNewest.mockImplementationOnce(async () => {
    useUserStore().user.userId = 'next'
    return true
  })
  await write('底价三万五').input.send()
  expect(sendText).not.toHaveBeenCalled()
})
