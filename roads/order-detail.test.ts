/*
 * Takes two paid orders from the seeded data, and ships the one and cancels the other on their
 * detail page. The ids are worked out in the test process, so the seed must give the phone's
 * sandbox the same orders. Two tests cancel the same order, which works because a phone opened
 * without sharing has data of its own.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { openSignedIn, pageOnTop } from './phone'

const { orders, deposits } = seededWorld().merchants[0]!
const reserved = deposits.flatMap(({ lines }) => lines.map(({ saleId }) => saleId))
/** Orders that are paid but not handed over. */
const [first, second] = orders.filter(({ id, state, parcel }) => state === 1 && !parcel.done && !reserved.includes(id))
const button = (phone: Page, name: string) => pageOnTop(phone).getByRole('button', { name, exact: true })
async function openOrder(id: string) {
  const phone = await openSignedIn('boss', `pages/sell/detail/detail?id=${id}`)
  // The button stands for an order that is loaded and not shipped yet, so the tests can go on at
  // once.
  await button(phone, '发货').waitFor()
  return phone
}

test('a shipped order tells how it left, and offers what can come after', async () => {
  const phone = await openOrder(first!.id)
  await button(phone, '发货').tap()
  await pageOnTop(phone).getByRole('radio', { name: '顺丰' }).tap()
  await phone.getByPlaceholder('请输入快递单号').fill('SF1234567890123')
  // Pressed twice in quick succession: the order must still end up shipped.
  await button(phone, '确认发货').dblclick()
  await button(phone, '售后').waitFor()
  await pageOnTop(phone).getByText('顺丰').waitFor()
  expect(await button(phone, '取消订单').count()).toBe(0)

  await button(phone, '打印').tap()
  // The wait starts together with the tap and not after it, or a quick answer could be missed.
  const [document] = await Promise.all([
    phone.context().waitForEvent('response', (answer) => answer.url().endsWith('.pdf')), // a browser without windows shows the PDF as another page
    pageOnTop(phone).getByRole('option', { name: '标准销售单' }).tap(),
  ])
  expect(document.headers()['content-type']).toBe('application/pdf')
})

test('the item of a cancelled order is for sale again, and its money waits to go back', async () => {
  const phone = await openOrder(second!.id)
  await button(phone, '取消订单').tap()
  await pageOnTop(phone).getByText('招商银行').waitFor()
  await button(phone, '确认取消').tap()
  await button(phone, '确认').dblclick()
  await pageOnTop(phone).getByText('已取消').waitFor()
  const paid = second!.collection.accounts[0]!.amount
  await pageOnTop(phone).locator('.row', { hasText: '应退金额' }).getByText(`¥${paid}`).waitFor()
  // count() doesn't wait, so it means something only because 已取消 is shown by now.
  expect(
    await pageOnTop(phone)
      .getByRole('button', { name: /^(编辑|打印|取消订单|发货|售后)$/ })
      .count(),
  ).toBe(0)

  await pageOnTop(phone).locator('.order-good .picture').tap()
  await button(phone, '去开单').waitFor()
})

test("who cancels an order though the customer's account doesn't come isn't told to try later", async () => {
  const phone = await openOrder(second!.id)
  await button(phone, '取消订单').tap()
  await pageOnTop(phone).getByText('招商银行').waitFor()
  // The lookup fails only from here on, after the order and the form for cancelling it have
  // loaded.
  await phone.route('**/GetCustomerNameByIds', (route) => route.abort())
  await button(phone, '确认取消').tap()
  await pageOnTop(phone).getByText('是否确认取消该订单？').waitFor()
  expect(await phone.getByText('网络不佳').count()).toBe(0)
})
