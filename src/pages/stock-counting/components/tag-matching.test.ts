/*
 * Drives the tag matcher with a fake `ask` and checks that no good is lost or listed twice. With a
 * pace of 0 the timer set by `add` sends the request; with 1e6 it is left to `finish`. Each test
 * builds its own matcher, because the goods already seen are remembered in it until `take`.
 */
import { expect, test, vi } from 'vitest'
import { isReactive } from 'vue'
import type { CheckItem } from '@/models/count'
import { createTagMatching } from './tag-matching'

const tagOf = (good: string) => `E280116060000207${good}`
const answer = ({ productIds }: { productIds: string[] }) => ({
  code: 200,
  msg: '',
  data: productIds.map((id) => ({ id, productInfo: { id } }) as CheckItem),
})
const idsOf = (lines: CheckItem[]) => lines.map(({ id }) => id)

test('each tag of a report counts once, also when a question fails or the reading ends first', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const ask = vi
    .fn(async (question: { productIds: string[] }) => answer(question))
    .mockRejectedValueOnce(new Error('no network'))
  const { add, finish, take, matching } = createTagMatching('1', ask, 0)
  // The second 7 is dropped and the last two strings yield no good, so 7 and 8 wait, and still do
  // after the rejected request.
  add([tagOf('7'), tagOf('8'), tagOf('7'), 'E280116060000207', 'short'])
  await expect.poll(() => matching.failed).toBe(true)
  // 8 is known already, so only 9 joins the queue and one request asks for 7, 8 and 9.
  add([tagOf('8'), tagOf('9')])
  await expect.poll(() => idsOf(matching.lines)).toEqual(['7', '8', '9'])
  // `finish` runs before the timer can fire, so it has to ask for 10 itself.
  add([tagOf('10')])
  expect(await finish()).toBe(true)
  expect(idsOf(take())).toEqual(['7', '8', '9', '10'])

  add([tagOf('7')]) // a new beginning
  await finish()
  expect(idsOf(take())).toEqual(['7'])
})

test('what was found is handed over as plain data: proxies take twenty times as long to write into an address', async () => {
  const { add, finish, take } = createTagMatching('1', async (question) => answer(question), 0)
  add([tagOf('7')])
  await finish()
  expect(take().map(isReactive)).toEqual([false])
})

test('the reading is not over before all could be asked for', async () => {
  const ask = vi
    .fn(async (question: { productIds: string[] }) => answer(question))
    .mockResolvedValueOnce({ code: 500, msg: '', data: [] })
  const { add, finish, matching } = createTagMatching('1', ask, 1e6)
  add([tagOf('7')])
  expect(await finish()).toBe(false)
  // The failed answer ends the loop in `finish` but leaves 7 queued for the next call.
  expect(matching.waiting).toEqual(['7'])
  expect(await finish()).toBe(true)
  expect(idsOf(matching.lines)).toEqual(['7'])
})
