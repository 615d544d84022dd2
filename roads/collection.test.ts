/*
 * Follows an order that is paid partly in cash and partly by two codes, until the codes are paid,
 * voided, replaced or expired. The sale is made by requests instead of taps, and sell returns the
 * means to pay a code from outside, as a customer would. The pages therefore have to learn of a
 * payment they didn't cause, and the tests check the amounts and buttons that remain.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { agree, back, open, press, reads, showsAt, tapAt } from './hands'
import { askAs, openPhone, pageOnTop } from './phone'

/** Sells a bag for 5000: 3000 in cash, the rest by two codes. */
async function sell(phone: Page) {
  const ask = await askAs(phone)
  const {
    list: [good],
  } = await ask('Product/GetProductDataList', {
    select: { status: [3], isDeposit: 2, checkStatusType: 2, isFilterOutDd: 1, isFilterOutFen: 1, isFilterOutXy: 1 },
  })
  const {
    list: [cash],
  } = await ask('Receivables/GetSettlementSelect')
  // Both codes are taken from the first group of accounts, which must have at least two.
  const [
    {
      option: [first, second],
    },
  ] = await ask('Receivables/GetQrSettlementAccounts')
  // The three amounts add up to the price: 3000 + 1900 + 100 = 5000. Only the cash counts as
  // received at first, so the order starts as partly paid.
  const { order } = await ask('Order/AddOrderInfoNew', {
    customerId: '110002',
    shopId: (await ask('Shop/GetShopList')).list[0].shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '5000', count: '1' }],
    dealAmount: '5000',
    depositAmount: '0',
    receivables: '5000',
    receivablesInfo: {
      accounts: [
        { accountId: cash.option[0].id, amount: '3000', colType: 1 },
        { accountId: first.id, amount: '1900', colType: 2 },
        { accountId: second.id, amount: '100', colType: 2 },
      ],
    },
  })
  // Asks for the order each time, since codes are voided and added on the way. Cash has no number
  // and is filtered out, so index 0 is the code for 1900.
  const codes = async (): Promise<string[]> =>
    (await ask('Order/GetOrderDetail', { id: order.id })).receivablesInfo.accounts
      .map(({ settlementAccountNo }: { settlementAccountNo: string }) => settlementAccountNo)
      .filter(Boolean)
  return {
    id: order.id as string,
    codes,
    pay: async (at: number) => phone.request.post('/sandbox/pay', { data: { number: (await codes())[at] } }),
  }
}

test('a paid code can not be voided, an open one is replaced by another, and what comes in shows at once', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const { id, codes, pay } = await sell(phone)
  await phone.goto('about:blank')
  await phone.goto(`#/pages/sell/detail/detail?id=${id}`)
  const detail = pageOnTop(phone, 'sell/detail/detail')
  const receipt = pageOnTop(phone, 'amount-detail/amount-new-detail')
  const editor = pageOnTop(phone, 'picker-pages/collection-detail-edit')
  const created = pageOnTop(phone, 'sell/edit/success-gathering')
  await detail.getByText('部分已收').waitFor()
  // The receipt must have loaded its data before the payment below. Otherwise it would already
  // know the code as paid and offer no button to void it.
  await Promise.all([phone.waitForResponse('**/GetOrderDetail'), detail.getByText('部分已收').tap()]) // not paid yet

  // Takes the first code that can still be voided, so a second call can hit another one.
  const voidFirst = async () => {
    await receipt.getByRole('button', { name: '作废' }).first().tap()
    await phone.getByText('确认作废').tap()
  }
  await pay(0)
  // The page still shows the code for 1900 as open, and the refusal makes it catch up: cash and
  // this code are then the two received.
  await reads(phone, '该收款码已支付，不可作废', () => voidFirst())
  await expect.poll(() => receipt.getByText('已收款').count()).toBe(2)
  // With the 1900 paid, the first button now belongs to the code for 100.
  await voidFirst()
  await expect.poll(() => receipt.getByRole('button', { name: '作废' }).count()).toBe(0)
  // 3000 in cash and 1900 by code remain; the voided 100 no longer counts.
  await receipt.getByText('¥ 4900').waitFor()

  await receipt.getByText('编辑收款').tap()
  await editor.getByText('添加收款', { exact: true }).tap()
  await editor.getByText('二维码收款').last().tap()
  await editor.getByText('请选择收款账户').tap()
  await phone.getByText('微信-徐汇门店').last().tap()
  await editor.getByPlaceholder('请输入').fill('100')
  await editor.getByText('保存', { exact: true }).tap()
  await created.getByText('修改成功').waitFor()
  await created.getByText('￥100').waitFor()
  // Only the new code is shown to the customer, not the one that was paid before.
  expect(await created.locator('.receipt-code-swiper li').count()).toBe(1)
  // The new code is the last of the order. Its number is asked for again, as it didn't exist when
  // the order was made.
  await pay((await codes()).length - 1)
  await created.getByText('支付成功').waitFor()

  await phone.goBack()
  await detail.getByText('已收', { exact: true }).waitFor()
  // Going back once leaves all the pages of the collection behind, not just the last.
  expect(await receipt.or(editor).or(created).count()).toBe(0)
})

test('a code that can not be paid any more counts as missing, and can be voided', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const { id } = await sell(phone)
  // Changes the status in the answers only; the order in the sandbox stays as it is. Both codes
  // are open, so both appear expired.
  await phone.route('**/GetOrderDetail', async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replaceAll('"settlementStatus":1', '"settlementStatus":5') // the next day
    await route.fulfill({ response, body })
  })
  await open(phone, 'sell/detail/detail', { id })
  await tapAt(phone, 'sell/detail/detail', '部分已收')
  const receipt = 'amount-detail/amount-new-detail'
  const expired = pageOnTop(phone, receipt).getByText('二维码已超24小时，无法支付')
  await expect.poll(() => expired.count()).toBe(2)
  await press(phone, '编辑收款', receipt)
  // Expired codes don't count as collected: 3000 in cash against a price of 5000 leaves 2000
  // missing.
  await showsAt(phone, 'collection-detail-edit', /收款金额合计:3000差额:-¥2000/)
  await back(phone, 'collection-detail-edit')
  await pageOnTop(phone, receipt).getByRole('button', { name: '作废' }).first().tap()
  await agree(phone, '确认作废')
  // Voiding removes one of the two, and the other stays expired.
  await expect.poll(() => expired.count()).toBe(1)
})
