import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { openSignedIn, pageOnTop } from './phone'

const { afterSales } = seededWorld().merchants[0]!
const all = (kind: number) => afterSales.filter((one) => one.kind === kind)
const detail = 'pages/after-sale/sale-return/detail'

test('a bag that a customer has sent back is received, and waits for the shelf', async () => {
  const sent = all(1).find(({ parcel }) => !parcel!.done)!
  const phone = await openSignedIn('boss', 'pages/after-sale/list/list')
  const list = pageOnTop(phone, 'pages/after-sale/list/list')
  const card = list.locator('.dated-card', { hasText: sent.lines[0]!.line.good.name })
  await list.getByRole('tab', { name: '退货' }).tap()
  await expect.poll(() => list.locator('.dated-card').count()).toBe(all(1).length)
  await card.getByText('未收货').waitFor()
  await card.tap()

  const page = pageOnTop(phone, detail)
  await page.getByRole('button', { name: '收货' }).tap()
  await pageOnTop(phone, 'pages/after-sale/logistics').getByText('确认收货').tap()
  await page.getByText('已收货').waitFor()
  expect(await page.getByRole('button', { name: '收货' }).count()).toBe(0)
  await page.locator('.menu .base-icon').tap()
  const record = pageOnTop(phone, 'pages/after-sale/record')
  await record.getByText('售后收货').waitFor()
  for (const left of [record, page]) await left.getByRole('button', { name: '返回' }).tap()

  await card.getByText('已收货').waitFor()
  await card.tap()
  await page.locator('.form-good').tap()
  await phone.locator('[data-path$="pages/good/detail/detail"]').getByText('待上架').first().waitFor() // a dialog with first-time advice may lie over it
})

test('what has come back in an exchange is no return, whoever opens it, and leads to its other half', async () => {
  const half = all(4).find(({ parcel }) => !parcel!.done)!
  const phone = await openSignedIn('boss', `${detail}?id=${half.id}`)
  const page = pageOnTop(phone, detail)
  await page.getByText('换货退货单').waitFor()
  expect(await page.getByRole('button', { name: '编辑' }).count()).toBe(0)
  await page.getByText(half.other!.showCode).tap()
  const exchange = pageOnTop(phone, 'pages/after-sale/exchange/detail')
  await exchange.getByText(`- ¥${half.other!.payment!.receivable}`).tap()
  await pageOnTop(phone, 'pages/amount-detail/amount-detail').getByText('付款单').waitFor()
})

test('the wallet leads to the return that has filled it', async () => {
  const paid = all(1).find(({ intoWallet }) => intoWallet)!
  const phone = await openSignedIn('boss', `pages/customer/wallet/list?id=${paid.order.customerId}`)
  await pageOnTop(phone, 'pages/customer/wallet/list').getByText(paid.showCode).tap()
  await pageOnTop(phone, detail).getByText('已付款').waitFor()
})
