import { beforeEach, expect, test, vi } from 'vitest'
import { chatService } from '@/services/chat'
import { forgetStores } from '@/store/define'
import { useImStore } from '@/store/im'
import { enterChat } from './enter-chat'

const profile = (mobileNo: string) => ({ userId: 'u1', userName: '陈浩', portraitUri: '', mobileNo })
const [enter, setUp] = [vi.fn(), vi.fn()]
beforeEach(() => {
  forgetStores()
  vi.restoreAllMocks()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
})

test.each([
  ['a profile that had not loaded', { code: 200, data: profile('138') }, 1, 0],
  ['no profile', { code: 200, data: null }, 0, 1],
  ['a refusal', { code: 500, data: null }, 0, 0],
  ['no answer', undefined, 0, 0],
])('%s', async (_, answer, entered, settingUp) => {
  const ask = vi.spyOn(chatService, 'getUserInfo')
  if (answer) ask.mockResolvedValue({ msg: '', ...answer })
  else ask.mockRejectedValue(new Error('offline'))
  await enterChat(enter, setUp)
  expect([enter.mock.calls.length, setUp.mock.calls.length]).toEqual([entered, settingUp])
})

test('a profile that is known is not asked for again, until another user signs in', async () => {
  const ask = vi.spyOn(chatService, 'getUserInfo').mockResolvedValue({ code: 200, msg: '', data: profile('') })
  useImStore().userDetail.mobileNo = '138'
  await enterChat(enter, setUp)
  expect([enter.mock.calls.length, ask.mock.calls.length]).toEqual([1, 0])

  await useImStore().logout()
  await enterChat(enter, setUp)
  expect([enter.mock.calls.length, setUp.mock.calls.length]).toEqual([1, 1])
})
