/*
 * Follows one seeded customer through her page: a purchase made elsewhere is entered, looked up in
 * its log and seen in the total, then her orders are counted and one is opened. `top` is used
 * across several pages, so going back in the right order matters.
 */
import { expect, test } from 'vitest'
import { isActiveOrder } from '../sandbox/store/orders'
import { seededWorld } from '../sandbox/seed/world'
import { openSignedIn, pageOnTop } from './phone'

test("a customer's business: what she spent elsewhere counts at once, and her orders are all there", async () => {
  const { customers, orders } = seededWorld().merchants[0]!
  const { customerId, outside } = customers[0]!
  // The page lists active orders only, so the expected number leaves out the others.
  const own = orders.filter((order) => order.customerId === customerId && isActiveOrder(order))
  const phone = await openSignedIn('boss', `pages/customer/detail/detail?id=${customerId}`)
  const top = pageOnTop(phone)
  const figure = (name: string) => top.locator('.figure').filter({ hasText: name })

  await top.getByRole('tab', { name: '业务记录' }).tap()
  await figure('系统外消费').getByText(`${outside.length}笔`).waitFor()
  await figure('系统外消费').tap()
  await top.getByRole('button', { name: '新增系统外消费' }).tap()
  await top.locator('textarea').fill('展会购买')
  // Three decimals show the rounding: 500.256 is kept as 500.26, in the entry as well as in its
  // log.
  await top.getByPlaceholder('请输入', { exact: true }).fill('500.256')
  await top.getByRole('button', { name: '保存' }).tap()
  await top.getByRole('heading', { name: '+¥500.26' }).waitFor()
  await top.getByRole('button', { name: '操作记录' }).tap()
  await top.getByText('增加500.26元').waitFor()
  await phone.goBack()
  await top.getByRole('heading', { name: '+¥500.26' }).waitFor()
  await phone.goBack()
  // The total has to rise by the new entry without the page being opened afresh.
  await figure('系统外消费')
    .getByText(`${outside.length + 1}笔`)
    .waitFor()

  await figure('订单').tap()
  await top.getByText('全部订单').waitFor()
  await expect.poll(() => top.locator('.dated-card').count()).toBe(own.length)
  await phone.goBack()
  await pageOnTop(phone, 'pages/customer/detail/detail').getByText(`业务单号：${own[0]!.showCode}`).tap()
  await pageOnTop(phone, 'pages/sell/detail/detail').getByText(own[0]!.showCode).waitFor()
})
