/*
 * Both tests drive one signed-in phone each through a customer's balance, and in both the answer
 * to the submit is lost on purpose to show that the change still counts once. The wallet test then
 * spends the money through an order sent straight to the API and cancels that order in the app.
 * The steps build on each other, so each expected balance follows from the one before.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { press } from './hands'
import { askAs, loseAnswer, openSignedIn, pageOnTop } from './phone'

const [own, client] = seededWorld().merchants

test('money put into the wallet is there once, pays an order, and comes back with it', async () => {
  // This customer starts with ¥4000 in the wallet. The adjustment makes it 4000 + 500 = 4500, the
  // order takes all 4500 and leaves 0, and the cancellation brings back 4500.
  const { customerId, name } = own!.customers[3]!
  const phone = await openSignedIn('boss', `pages/customer/detail/detail?id=${customerId}`)
  const customer = pageOnTop(phone, 'customer/detail/detail')
  const wallet = pageOnTop(phone, 'customer/wallet/list')
  const form = pageOnTop(phone, 'customer/wallet/edit')
  const inWallet = customer.locator('button', { hasText: '余额' })
  await inWallet.tap()
  await wallet.getByRole('heading', { name }).waitFor()
  await wallet.getByText('¥4000', { exact: true }).waitFor()
  await wallet.getByText('(¥1800 未确认)').waitFor()

  await press(phone, '手动调整')
  const amount = form.getByPlaceholder('请输入', { exact: true })
  await form.locator('textarea').fill('生日礼金')
  await amount.fill('-500')
  await press(phone, '确认调整')
  await phone.getByText(/更新为\s*¥4500$/).waitFor() // the sign of the amount is ignored
  await loseAnswer(phone, 'AddAdjustWalletInfo', () => press(phone, '确认'))
  await wallet.getByText('¥4500', { exact: true }).waitFor()
  // A second booking would show as ¥5000 and as a second entry with this remark.
  expect(await wallet.getByText('备注：生日礼金').count()).toBe(1)
  await phone.goBack()
  await expect.poll(() => inWallet.textContent()).toContain('4500')

  const ask = await askAs(phone)
  const {
    list: [good],
  } = await ask('Product/GetProductDataList', {
    select: { status: [3], isDeposit: 2, checkStatusType: 2, isFilterOutDd: 1, isFilterOutFen: 1, isFilterOutXy: 1 },
  })
  // The item supplies nothing but its id. The price is set to 4500 here, so that the wallet amount
  // covers the whole order and exactly empties the wallet.
  const { order } = await ask('Order/AddOrderInfoNew', {
    customerId,
    shopId: own!.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '4500', count: '1' }],
    dealAmount: '4500',
    depositAmount: '0',
    receivables: '4500',
    receivablesInfo: { walletAmount: 4500 },
  })
  // Going to an address that differs only after the # would not reload the document. The detour
  // makes the app start afresh and read the wallet anew.
  await phone.goto('about:blank')
  await phone.goto(`#/pages/customer/wallet/list?id=${customerId}`)
  await wallet.getByText('¥0', { exact: true }).waitFor()
  await wallet.getByText(`销售单:${order.showCode}`).tap()
  for (const step of ['取消订单', '确认取消', '确认']) await press(phone, step)
  await pageOnTop(phone, 'sell/detail/detail').getByText('已取消').waitFor()
  await phone.goBack()
  await wallet.getByText('¥4500', { exact: true }).waitFor()
  await wallet.getByText(`取消销售单：${order.showCode}`).waitFor()
})

test('given points count once though the answer got lost, and are taken back after a question', async () => {
  const { customerId } = client!.customers[1]!
  const phone = await openSignedIn('peer', `pages/lumea/customer-score/list?id=${customerId}`)
  const list = pageOnTop(phone, 'lumea/customer-score/list')
  const balance = async () => Number(await list.locator('.customer b').innerText())
  const gift = list.locator('.ledger-row').filter({ hasText: '开业纪念' })
  // The balance is read right away without a retry, so the ledger has to be there first.
  await list.locator('.ledger-row').first().waitFor()
  const before = await balance()
  await press(phone, '赠送积分')
  const form = pageOnTop(phone, 'lumea/customer-score/edit')
  await form.getByPlaceholder('请输入', { exact: true }).first().fill('200')
  await form.getByPlaceholder('请输入', { exact: true }).last().fill('30')
  await form.locator('textarea').fill('开业纪念')
  await loseAnswer(phone, 'AddPointsDetailedNew', () => press(phone, '确认调整'))
  await gift.waitFor()
  expect(await balance()).toBe(before + 200)

  await gift.getByText('撤销').tap()
  // Declining the question must leave the entry as it was: the next tap needs the same button
  // again.
  await press(phone, '取消')
  await gift.getByText('撤销', { exact: true }).tap()
  await press(phone, '确认撤销')
  await gift.getByText('已撤销').waitFor()
  expect(await balance()).toBe(before)
})
