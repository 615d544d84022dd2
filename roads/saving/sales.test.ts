/*
 * Tests what becomes of an order when two phones work on it at once, or when the answer to a new
 * one gets lost. Most tests open the same unpaid order on both phones before either changes it,
 * let one save, and then follow what the other is shown and what ends up stored. The order has to
 * be unpaid, because the totals expected at the end are only what the tests themselves collect.
 * Forms without a question about money go through the shared `keepsBoth` and `makesOnce`.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../../sandbox/store/goods'
import { seededWorld } from '../../sandbox/seed/world'
import { paidOf } from '../../sandbox/store/money'
import { agree, chooseBuyer, chooseChannel, chooseShop, collect, enterReceipt, open, press, row, saved } from '../hands'
import { askAs, openPhone, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
/**
 * The first order with nothing paid. Its id is read from the seeded world here and used in the
 * sandbox, so both must hold the same records.
 */
const unpaid = merchant.orders.find(({ collection }) => paidOf(collection).eq(0))!
const due = unpaid.lines[0]!.dealPrice

/**
 * Returns only when both phones have opened the page, so each starts from the state before any
 * change. `sharing` lets the second work on the data of the first.
 */
async function openTwice(page: string, query: { id: string }) {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const colleague = await openPhone('sandbox', { user: 'boss', sharing: phone })
  for (const each of [phone, colleague]) await open(each, page, query)
  return [phone, colleague] as const
}
const stored = async (phone: Page) => (await askAs(phone))('Order/GetOrderDetail', { id: unpaid.id })
/** Saves after the notice that shows what has been collected meanwhile. */
async function saveAfterNotice(phone: Page, page: string, operation: string) {
  await press(phone, '保存', page)
  await pageOnTop(phone, 'modal/confirm').getByText('收款明细已有更新').waitFor()
  await agree(phone, '知道了')
  await saved(phone, operation, () => press(phone, '保存', page))
}

// The second value is the number of payments stored: 500 * 1 when the colleague calls it the same
// one, 500 * 2 when it is another.
test.each([
  ['是同一笔', 1],
  ['不是，另收一笔', 2],
])('two phones collect the same amount for an order: %s', async (answer, payments) => {
  const editor = 'picker-pages/collection-detail-edit'
  const [phone, colleague] = await openTwice(editor, { id: unpaid.id })
  // The first phone is done before the second starts. The second isn't wrapped in `saved` here,
  // because its confirmation leads to a question first.
  for (const each of [phone, colleague]) {
    await enterReceipt(each, '现金-收银台', '500')
    await press(each, '保存', editor)
    // Confirms that the amount due is higher than what was collected.
    if (each === phone) await saved(phone, 'ModifyReceivablesInfo', () => agree(phone))
    else await agree(colleague)
  }
  await agree(colleague, answer)
  await agree(colleague, '知道了')
  await press(colleague, '保存', editor)
  await saved(colleague, 'ModifyReceivablesInfo', () => agree(colleague))
  expect((await stored(phone)).receivablesInfo.totalCollectionAmount).toBe(500 * payments)
})

test('who collects a price that has changed meanwhile hears of it first', async () => {
  const editor = 'picker-pages/collection-detail-edit'
  const [phone, colleague] = await openTwice(editor, { id: unpaid.id })
  // Entered before the price changes, so this page still reckons with the old one.
  await enterReceipt(phone, '现金-收银台', due)
  await open(colleague, 'sell/edit/edit', { id: unpaid.id })
  await pageOnTop(colleague, 'sell/edit/edit')
    .getByPlaceholder('成交价')
    .fill(String(Number(due) - 1000))
  await saved(colleague, 'SaveOrderInfoNew', () => press(colleague, '保存', 'sell/edit/edit'))
  await press(phone, '保存', editor)
  await pageOnTop(phone, 'modal/confirm').getByText('收款明细已有更新').waitFor()
  // The notice came instead of a booking: the amount entered above isn't stored yet.
  expect((await stored(phone)).receivablesInfo.totalCollectionAmount).toBe(0)
})

test("a corrected memo leaves what was booked from the customer's wallet", async () => {
  const editor = 'sell/edit/edit'
  const [phone, colleague] = await openTwice(editor, { id: unpaid.id })
  // Typed before the money is collected on the other phone, and saved after it: this page knows
  // nothing of the 4000.
  await row(colleague, '订单备注', editor).getByRole('textbox').fill('周六来取')
  await collect(phone, editor, { wallet: 4000 })
  await agree(phone)
  await saved(phone, 'SaveOrderInfoNew', () => press(phone, '保存', editor))
  await saveAfterNotice(colleague, editor, 'SaveOrderInfoNew')
  expect(await stored(phone)).toMatchObject({ memo: '周六来取', receivablesInfo: { walletAmount: 4000 } })
})

// A price lowered by 1000 also changes the points, so `changes` expects a new `getPoint` and a new
// entry of -10 besides the two edits.
keepsBoth([
  {
    operation: 'SaveOrderInfoNew',
    page: 'sell/edit/edit',
    query: { id: unpaid.id },
    one: ['订单备注', '周六来取'],
    other: ['成交价', String(Number(due) - 1000)],
    changes: [expect.stringContaining('getPoint: '), expect.stringMatching(/^points.*"amount":"-10"/)],
  },
])

const [bag] = merchant.goods
  .filter((good) => isFree(good) && good.productCount === 1)
  .map(({ id, showCode, name }) => ({ id, showCode, name, imgUrl: '', sellPrice: '9000', productCount: 1 }))
/**
 * The item comes with the query, so only the buyer, the channel and the shop are left to fill in.
 */
async function fillIn(phone: Page) {
  await chooseBuyer(phone, merchant.customers[3]!.name)
  await chooseChannel(phone)
  await chooseShop(phone, merchant.shops[0]!.shopName)
}
makesOnce([
  {
    operation: 'AddOrderInfoNew',
    page: 'sell/edit/edit',
    query: { product: bag },
    button: '确认开单',
    fill: fillIn,
  },
])
