import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { goodsOf, isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { agree, collectCash, findByHand, showsAt, tapAt } from './hands'
import { answerTo, askAs, openPhone, openSignedIn, pageOnTop, loseAnswer } from './phone'

const merchant = seededWorld().merchants[0]!
const free = goodsOf(merchant).filter((good) => isFree(good) && good.productCount === 1)
const [bag, other, dearer] = free as [(typeof free)[0], (typeof free)[0], (typeof free)[0]]
const { customerId } = merchant.customers[3]!
const cash = merchant.accounts.find(({ name }) => name === '收银台')!

async function visit(phone: Page, page: string) {
  await phone.goto('about:blank')
  await phone.goto(`#/pages/${page}`)
}

/** Somebody sells two bags for 3000 and 1000, paid and handed over. His phone then shows their order. */
async function sellBags(user = 'boss') {
  const phone = await openPhone('sandbox', { user })
  const { userId: mainSellerId } = merchant.employees.find(({ userLogin }) => userLogin === user)!
  const ask = await askAs(phone)
  const {
    order: { id },
  } = await ask('Order/AddOrderInfoNew', {
    customerId,
    shopId: merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    mainSellerId,
    shipmentStatus: 1,
    products: [
      { id: bag.id, dealPrice: '3000', count: '1' },
      { id: other.id, dealPrice: '1000', count: '1' },
    ],
    dealAmount: '4000',
    depositAmount: '0',
    receivables: '4000',
    receivablesInfo: { accounts: [{ accountId: cash.id, amount: '4000', colType: 1 }] },
  })
  await visit(phone, `sell/detail/detail?id=${id}`)
  return { phone, ask, id }
}
/** The number of pieces that were returned today, as the home tab shows it. */
async function returned(phone: Page) {
  await visit(phone, 'tab-pages/home/index')
  await phone.getByRole('button', { name: '更多数据' }).tap()
  const figure = phone.locator('.counts > *', { hasText: '退货数量' }).locator('b')
  await expect.poll(() => figure.innerText()).toMatch(/\d/) // other goods have been returned today already
  return Number(await figure.innerText())
}
async function begin(phone: Page, kind: string) {
  await tapAt(phone, 'sell/detail/detail', '售后')
  await pageOnTop(phone, 'sell/detail/detail').getByRole('option', { name: kind }).tap()
}
/** Sends the open form, confirms its question and answers what the server says. */
async function send(phone: Page, form: string, button: string, operation = 'AddAfterSalesInfo') {
  await tapAt(phone, `after-sale/${form}`, button)
  return answerTo(phone, operation, () => agree(phone))
}

test('one of two bags comes back after a refund: the rest of its price goes into the wallet, once', async () => {
  const { phone, ask, id } = await sellBags()
  const returnedBefore = await returned(phone)
  await visit(phone, `sell/detail/detail?id=${id}`)
  const wallet = async () => Number((await ask('CustomerWallet/GetBalance', { customerId })).availableAmount)
  await begin(phone, '仅退款')
  await pageOnTop(phone, 'after-sale/refund/edit').getByPlaceholder('填写后自动生成财务付款单').fill('500')
  const late = await openSignedIn('boss', `pages/after-sale/refund/edit?orderId=${id}`, { sharing: phone })
  await pageOnTop(late, 'after-sale/refund/edit').getByPlaceholder('填写后自动生成财务付款单').fill('40')
  expect((await send(phone, 'refund/edit', '确认退款')).code).toBe(200)
  await tapAt(late, 'after-sale/refund/edit', '确认退款')
  await agree(late)
  await showsAt(late, 'modal/confirm', /该订单已有退款操作/)
  await agree(late, '知道了')
  expect(
    await pageOnTop(late, 'after-sale/refund/edit').getByPlaceholder('填写后自动生成财务付款单').inputValue(),
  ).toBe('40')

  await showsAt(phone, 'sell/detail/detail', /退款/)
  await begin(phone, '退货')
  await pageOnTop(phone, 'after-sale/sale-return/edit').getByRole('checkbox', { name: bag.name }).first().tap()
  await showsAt(phone, 'after-sale/sale-return/edit', /共1件，退款合计:¥875/)
  await tapAt(phone, 'after-sale/sale-return/edit', '是')
  const before = await wallet()
  expect((await send(phone, 'sale-return/edit', '确认退货')).code).toBe(200)
  expect(await wallet()).toBe(before + 875)
  await showsAt(phone, 'sell/detail/detail', /退货/)

  const { afterSales } = await ask('Order/GetOrderDetail', { id })
  await visit(phone, `after-sale/sale-return/detail?id=${afterSales.at(-1).id}`)
  await tapAt(phone, 'after-sale/sale-return/detail', '收货')
  await tapAt(phone, 'after-sale/logistics', '送回')
  await tapAt(phone, 'after-sale/logistics', '确认收货')
  await showsAt(phone, 'after-sale/sale-return/detail', /已收货/)
  expect(await returned(phone)).toBe(returnedBefore + 1)
  await visit(phone, `good/detail/detail?id=${other.id}`)
  await showsAt(phone, 'good/detail/detail', '待上架')
})

test('a return whose answer got lost is not done again after a restart, and the other bag stays sold', async () => {
  const { phone, ask, id } = await sellBags()
  const form = 'after-sale/sale-return/edit'
  await visit(phone, `${form}?orderId=${id}`)
  await pageOnTop(phone, form).getByRole('checkbox', { name: other.name }).tap()
  await tapAt(phone, form, '确认退货')
  await loseAnswer(phone, 'AddAfterSalesInfo', () => agree(phone))
  await agree(phone, '稍后')
  await visit(phone, `${form}?orderId=${id}`)
  await tapAt(phone, form, '确认退货') // only the other bag can still be returned
  await agree(phone)
  await findByHand(phone, form, bag.name)
  await showsAt(phone, 'modal/confirm', '提交的售后单已保存')
  await agree(phone, '不新增')
  await pageOnTop(phone, form).waitFor()
  expect((await ask('Order/GetOrderDetail', { id })).afterSales).toHaveLength(1)
})

test('a salesperson who may not see amounts corrects a refund, which stays as high', async () => {
  const { phone, ask, id } = await sellBags('sales')
  const form = 'after-sale/refund/edit'
  await visit(phone, `${form}?orderId=${id}`)
  await pageOnTop(phone, form).getByPlaceholder('填写后自动生成财务付款单').fill('500')
  await send(phone, 'refund/edit', '确认退款')
  const [refund] = (await ask('Order/GetOrderDetail', { id })).afterSales
  await visit(phone, `${form}?id=${refund.id}`)
  await showsAt(phone, form, '退款合计:¥***')
  await pageOnTop(phone, form).locator('textarea').last().fill('五金有划痕')
  await send(phone, 'refund/edit', '确认修改', 'SaveAfterSalesInfo')
  expect(await ask('AfterSales/GetAfterSalesDetail', refund)).toMatchObject({
    memo: '五金有划痕',
    afterSalesAmount: -500,
    receiptInfo: { receivable: 500 },
  })
})

test('a bag is swapped for a dearer one, the difference in cash; a reserved one stays where it is', async () => {
  const { phone, ask } = await sellBags()
  const form = 'after-sale/exchange/edit'
  const cashed = async () =>
    Number((await ask('SettlementAccount/GetSettlementAccountDetails', { id: cash.id })).receivedAmount)
  const choose = async ({ showCode, name }: typeof bag) => {
    await tapAt(phone, form, '搜索')
    const search = pageOnTop(phone, 'picker-pages/good-batch-picker').getByPlaceholder('商品名称、编号、店铺货编')
    await search.fill(showCode)
    await search.press('Enter')
    await pageOnTop(phone, 'picker-pages/good-batch-picker').getByText('已上架商品：1 件').waitFor()
    await pageOnTop(phone, 'picker-pages/good-batch-picker').getByRole('checkbox', { name }).tap()
    await tapAt(phone, 'picker-pages/good-batch-picker', '完成')
  }
  await begin(phone, '换货')
  await pageOnTop(phone, form).getByRole('checkbox', { name: other.name }).last().tap()
  await choose(dearer)
  await pageOnTop(phone, form).getByPlaceholder('成交价').fill('3450.5')
  await collectCash(phone, '450.5')
  await showsAt(phone, form, /¥450.5.*共2件，差额:¥450.5/)

  // Meanwhile somebody else reserves the item and cancels that again.
  const { id } = await ask('BookedOrder/AddBookedOrder', {
    customerId,
    shopId: merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    mainSellerId: merchant.employees[0]!.userId,
    products: [{ id: dearer.id, depositPrice: 0, estimatePrice: 3000, count: 1 }],
    estimateAmount: 3000,
    depositAmount: 0,
    receiptInfo: {},
  })
  expect((await send(phone, 'exchange/edit', '确认换货')).msg).toContain(`「${dearer.name}」已被预订`)
  expect(await pageOnTop(phone, form).getByPlaceholder('成交价').inputValue()).toBe('3450.5')
  await ask('BookedOrder/CancelBookedOrder', { id, isDeposit: 2, cancelMemo: '' })

  const before = await cashed()
  expect((await send(phone, 'exchange/edit', '确认换货')).code).toBe(200)
  expect(await cashed()).toBe(before + 450.5)
  await visit(phone, `good/detail/detail?id=${bag.id}`)
  await showsAt(phone, 'good/detail/detail', '待上架')
  await visit(phone, `good/detail/detail?id=${dearer.id}`)
  await showsAt(phone, 'good/detail/detail', '已下架')
})
