/*
 * Runs the real cancel page on the page stack, with the three calls of its service replaced by
 * spies. Each test opens the page for an order of the shop (type 1) or of a customer (type 2),
 * often changes what the server knows meanwhile, and then confirms. What counts is whether the
 * cancellation is sent, with which values, and what the user is told before. As the page asks for
 * the order anew when he confirms, a changed answer of `getAppraisalDetail` plays the colleague or
 * the customer who was quicker.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import Cancel from '@/pages/authenticate/cancel/cancel.vue'
import Confirm from '@/pages/modal/confirm.vue'
import { AppraisalStatus, type AppraisalOrder } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'
import { ok } from '@/services/testing'

const order = { id: '5', showCode: 'JD5', status: AppraisalStatus.RUNNING, serverType: 1 } as AppraisalOrder
/**
 * Waits for the first element on the cancel page that contains the text. The default '' is
 * contained in every text, so the selector alone decides then.
 */
const find = (selector: string, text = '') =>
  vi.waitUntil(() =>
    [...document.querySelectorAll<HTMLElement>(`[data-path=cancel] ${selector}`)].find(({ textContent }) =>
      textContent.includes(text),
    ),
  )
/**
 * Looks only once and answers null if there is no switch, so that a test can also check that it's
 * missing.
 */
const moves = () => document.querySelector<HTMLElement>('[data-path=cancel] [role=switch]')

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(ok(order))
  vi.spyOn(authenticateService, 'getTransferSetting').mockResolvedValue(ok({ cancel: { id: '7', name: '静安仓' } }))
  vi.spyOn(authenticateService, 'cancelExternalAppraisal').mockResolvedValue(ok(null))
})
/** Opens the page of `order` as a link does that doesn't say whose goods it is for. */
async function open(type: number, more = {}) {
  order.type = type
  const shell = await startPages({ home: { render: () => null }, cancel: Cancel, ...more })
  await openPage('cancel', { id: '5' })
  // Without this wait `moves()` could be called before the page has drawn its switch.
  await find('button', '确认取消')
  return shell
}
/**
 * The request carries this choice as `reason: 2`.
 */
const giveReason = () => tap('请选择取消原因', '店铺原因')

test("the shop's goods go where the setting says, unless they stay", async () => {
  await open(1)
  moves()!.click()
  await find('.vnx-form-item', '静安仓')
  // Off and on again: after three clicks the goods are to be moved, so the request has to say
  // `isTransfer: 1` and still name warehouse '7' from the setting.
  moves()!.click()
  moves()!.click()
  await tap('确认取消')
  await find('[role=alert]', '请选择取消原因')
  expect(authenticateService.cancelExternalAppraisal).not.toHaveBeenCalled()
  await giveReason()
  await tap('确认取消')
  await vi.waitFor(() =>
    expect(authenticateService.cancelExternalAppraisal).toHaveBeenCalledWith({
      id: '5',
      reason: 2,
      remark: '',
      isTransfer: 1,
      warehouseId: '7',
    }),
  )
})

test.each([
  [
    'that a customer has paid is told to look into his wallet first',
    { id: 'c', name: '张婉', codeName: '0003' },
    '余额',
  ],
  ['of the shop that has brought in money is told that it can go into no wallet', undefined, '没有客户钱包'],
])('who cancels an order %s', async (_, customer, hint) => {
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...order, customer, receivablesInfo: { accounts: [{ amount: 600 }] } }),
  )
  await open(2)
  await find('.tip', '¥600')
  await find('.tip', hint)
})

test('who cancels an order that a customer has paid just now sees that first', async () => {
  const customer = { id: 'c', name: '张婉', codeName: '0003' }
  const paid = (amount: number) => ok({ ...order, customer, receivablesInfo: { accounts: [{ amount }] } })
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(paid(0))
  await open(2)
  // The page was opened with ¥0 received. From here the server tells of ¥120, which the page
  // learns only by asking again on confirmation; it then has to show the tip instead of going on.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(paid(120))
  await giveReason()
  await tap('确认取消')
  await find('.tip', '¥120')
  expect(authenticateService.cancelExternalAppraisal).not.toHaveBeenCalled()
})

test('who cancels work that a colleague has finished just now is told before the results are lost', async () => {
  // The question is a page of its own, so it has to be registered to be opened. For the same
  // reason its text is looked for in the whole document and not with `find`, which sees the cancel
  // page only.
  await open(1, { 'pages/modal/confirm': Confirm })
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...order, status: AppraisalStatus.DONE }))
  await giveReason()
  await tap('确认取消')
  await vi.waitUntil(() => document.body.textContent.includes('状态刚刚有变更'))
  expect(authenticateService.cancelExternalAppraisal).not.toHaveBeenCalled()
})

test("a customer's item is not moved, and an order whose answer got lost is not cancelled twice", async () => {
  const shell = await open(2)
  expect(moves()).toBeNull()
  expect(document.querySelector('[data-path=cancel] .tip')).toBeNull()
  // Fails once only; a second call would succeed unnoticed, which is why the calls are counted at
  // the end.
  vi.mocked(authenticateService.cancelExternalAppraisal).mockRejectedValueOnce(new Error('no reception'))
  await giveReason()
  await tap('确认取消')
  await vi.waitFor(() =>
    expect(authenticateService.cancelExternalAppraisal).toHaveBeenCalledWith({
      id: '5',
      reason: 2,
      remark: '',
      isTransfer: 2,
      warehouseId: undefined,
    }),
  )
  // The server has carried out the cancellation although its answer got lost. The second attempt
  // finds the order cancelled and has to close the page without sending anything.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...order, status: AppraisalStatus.CANCELLED }),
  )
  await tap('确认取消')
  await vi.waitUntil(() => shell.top()!.route.path === 'home', 5000)
  expect(authenticateService.cancelExternalAppraisal).toHaveBeenCalledOnce()
})
