import { beforeEach, expect, test, vi } from 'vitest'
import { LogType } from '@/models/search'
import { request } from '@/utils/request/request'
import { b2bService } from './b2b'
import { chatService } from './chat'
import { checkPriceService } from './check-price'
import { commonService } from './common'
import { customerService } from './customer'
import { imService } from './im'
import { orderService } from './order'
import { userService } from './user'

vi.mock('@/utils/request/request', async (original) => ({
  ...(await original<object>()),
  request: vi.fn(async () => ({ code: 200, msg: '', data: null })),
}))

const sent = () => vi.mocked(request).mock.lastCall![0]

beforeEach(() => vi.mocked(request).mockClear())

const log = {
  userCode: 'u1',
  eventName: 'chat_view_origin',
  sourceMessageId: 'm1',
  sourceMessageType: 2,
  sourceSenderCode: 'u2',
  sourceMessageContent: '',
  extra: '',
}

test.each([
  ['search words of one kind', () => commonService.getSearchLogs(LogType.stockCount), { dataSize: 10, logType: 11 }],
  ['searches of the marketplace', () => b2bService.delB2bUserSearchLog(2), { searchType: 2 }],
  ['a query that is always the same', () => checkPriceService.getCpBrands(), { id: 1, count: 0 }],
  ['the own profile', () => chatService.getUserInfo(), {}],
  ["the chat's token", () => imService.getUserToken(), {}],
  ["a recall is always an administrator's", () => imService.recallMessage('m1'), { messageId: 'm1', isAdmin: true }],
  [
    'chat events in seconds',
    () => imService.uploadOptLog({ ...log, actionTime: 1_700_000_000_999, sourceMessageTime: 1_700_000_000 }),
    { ...log, actionTime: 1_700_000_000, sourceMessageTime: 1_700_000_000 },
  ],
])('fixed payload: %s', async (_, call, data) => {
  await call()
  expect(sent().data).toEqual(data)
})

test('an operation without a payload sends none, even when a list hands it a query', async () => {
  const load: (query: object) => Promise<unknown> = orderService.getSettlementAccountPicker
  await load({ pageIndex: 1 })
  expect(sent().data).toBeUndefined()
})

test('the caller decides whether a refused push registration is shown', async () => {
  await userService.updateDeviceId({ clientId: 'c1', action: 0 }, true)
  expect(sent().ignoreError).toBe(true)
  await userService.updateDeviceId({ clientId: 'c1', action: 1 })
  expect(sent().ignoreError).toBeFalsy()
})

test('only what works without a session goes out while the token is renewed', async () => {
  await commonService.getSMSCode({ mobile: '13800000000', areaCode: '86', type: 1 })
  expect(sent().interceptor).toBe(false)
  await customerService.removeCustomerTag({ id: 't1' })
  expect(sent().interceptor).not.toBe(false)
})
