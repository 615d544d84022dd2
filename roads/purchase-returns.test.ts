/*
 * Sends goods back to their provider, from picking them to the form, the parcel and later edits,
 * and checks the sums on the way. `paid`, `unpaid` and `peer` are picked once from the seeded
 * world and are only read here. Several tests use up the same `paid` item, so each needs a phone
 * that starts with the goods still in stock. Changes by a colleague are made through the API while
 * the page is open.
 */
import { expect, test } from 'vitest'
import { isOffShelf } from '@/models/good/states'
import { toUrl } from '@/shell/address'
import { add } from '@/utils/money'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { reads, showsAt, tapAt } from './hands'
import { askAs, openPhone, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const free = merchant.goods.filter(isFree)
/** An item whose provider, a peer, has been paid, and another one of his that isn't paid yet. */
const paid = free.find(
  (good) => good.payment && free.some((other) => !other.payment && other.productProvider === good.productProvider),
)!
/**
 * The search for `paid` already demanded an unpaid item from the same provider, so this one is
 * found.
 */
const unpaid = free.find((good) => !good.payment && good.productProvider === paid.productProvider)!
const peer = merchant.customers.find(({ customerId }) => customerId === paid.productProvider)!

const form = 'purchase-return/create'

test('of two goods that go back, only the one that was paid for is claimed; their parcel is sent in 物流管理', async () => {
  const phone = await openSignedIn('boss', 'pages/purchase-return/list')
  await tapAt(phone, 'purchase-return/list', '新增')
  await tapAt(phone, 'purchase-return/customer', '同行')
  await pageOnTop(phone, 'purchase-return/customer').getByText(peer.name).last().tap()
  for (const { name } of [paid, unpaid])
    await pageOnTop(phone, 'purchase-return/good-batch-picker').getByRole('checkbox', { name }).tap()
  await tapAt(phone, 'purchase-return/good-batch-picker', '确认选择')
  // The cost counts both goods, the claim only the paid one. With costs of 100 paid and 50 unpaid
  // it would read 150 and 100.
  await showsAt(phone, form, `共2件，成本合计:￥${add(paid.costPrice, unpaid.costPrice)}应收合计:￥${paid.costPrice}`)
  await tapAt(phone, form, '请选择', '成色不符')
  await tapAt(phone, form, '确认退货')

  // A locator looks its element up anew at each use, so the same `card` serves again after the
  // list is reopened further down.
  const card = pageOnTop(phone, 'purchase-return/list').locator('.dated-card').first()
  await expect.poll(() => card.innerText()).toMatch(/未发货/)
  const ask = await askAs(phone)
  const {
    list: [latest, before],
  } = await ask('PurchaseReturn/GetPurchaseReturnList', { pageIndex: 1, pageSize: 2 })
  // The entry before the new one is the last seeded return, so both goods went into a single
  // return and not into one each.
  expect([latest.productCount, before.id]).toEqual([2, merchant.purchaseReturns.at(-1)!.id])
  for (const { id } of [paid, unpaid]) expect(await ask('Product/GetProductDetails', { id })).toSatisfy(isOffShelf)

  await phone.goto('#/pages/logistics/list/list')
  // The search by the code of the return, the peer's name and the count of 2 together pick out its
  // parcel from the others.
  await pageOnTop(phone, 'logistics/list/list').getByPlaceholder('搜索').fill(latest.showCode)
  await tapAt(phone, 'logistics/list/list', '采购退货')
  const parcel = pageOnTop(phone, 'logistics/list/list')
    .locator('.dated-card', { hasText: peer.name })
    .filter({ hasText: '共2件' })
  await parcel.getByText('发货', { exact: true }).tap()
  await phone.getByRole('button', { name: '确认', exact: true }).last().tap()
  await expect.poll(() => parcel.innerText()).toContain('已发货')
  await phone.goto('#/pages/purchase-return/list')
  // The parcel was sent from the logistics page, and the return itself must now show it too.
  await expect.poll(() => card.innerText()).toMatch(/已发货/)
  await card.tap()
  await showsAt(phone, 'purchase-return/detail', new RegExp(`已发货.*未收款.*${paid.costPrice}`))
})

test('an item that was sold a moment ago stays, and so does the form', async () => {
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${paid.id}`)
  await tapAt(phone, 'good/detail/detail', '采购退货')
  await tapAt(phone, form, '请选择', '客户召回')
  await pageOnTop(phone, form).locator('textarea').fill('连同表盒')
  const ask = await askAs(phone)
  // The sale happens when the form is already filled in, so only sending the form can discover it.
  await ask('Order/AddOrderInfoNew', {
    customerId: merchant.customers[0]!.customerId,
    shopId: merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: paid.id, dealPrice: '90000', count: '1' }],
    dealAmount: '90000',
    depositAmount: '0',
    receivables: '90000',
  })
  await reads(phone, `「${paid.name}」已售出`, () => tapAt(phone, form, '确认退货'))
  await showsAt(phone, form, /客户召回.*共1件/)
  // What was typed into a textarea is a value and no part of the page's text, so it is read
  // separately.
  expect(await pageOnTop(phone, form).locator('textarea').inputValue()).toBe('连同表盒')
})

test('an item that a colleague has deleted is named before the form is filled in', async () => {
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${unpaid.id}`)
  // The button has to be there before the item is deleted, so that the page was loaded while the
  // item still existed.
  await showsAt(phone, 'good/detail/detail', /采购退货/)
  const ask = await askAs(phone)
  await ask('Product/DeleteProductInfo', { id: unpaid.id })
  await tapAt(phone, 'good/detail/detail', '采购退货')
  await showsAt(phone, form, /」已被删除，暂时不能退货/)
})

test('goods that are added leave the others as they are', async () => {
  // At least three pieces, of which the form is opened with two.
  const several = free.find(({ productCount }) => productCount > 2)!
  const { id, name, showCode, costPrice, productProvider } = several
  // From the same provider and still on the shelf, so that it can join the return that is already
  // begun.
  const other = merchant.goods.find(
    (good) => good !== several && good.productProvider === productProvider && !isOffShelf(good),
  )!
  const products = [{ id, name, showCode, count: '2', costPrice }]
  const phone = await openSignedIn('boss', toUrl(`pages/${form}`, { products, customer: { id: productProvider } }))
  await tapAt(phone, form, '搜索')
  await pageOnTop(phone, 'picker-pages/good-batch-picker').getByRole('checkbox', { name: other.name }).tap()
  await tapAt(phone, 'picker-pages/good-batch-picker', '完成')
  // The first item counts twice and the added one once. With costs of 100 and 40 the sum is 100 +
  // 100 + 40 = 240 for 3 pieces.
  await showsAt(phone, form, `共3件，成本合计:￥${add(costPrice, costPrice, other.costPrice)}应收合计:￥0`)
})

test('a return that is edited keeps what was taken from the wallet', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const ask = await askAs(phone)
  const customerId = peer.customerId
  // The wallet gets 1000, and the return below takes 600 of it.
  await ask('CustomerWallet/AddAdjustWalletInfo', { customerId, amount: 1000, remark: '预付', imgList: [] })
  await ask('PurchaseReturn/AddPurchaseReturn', {
    customerId,
    returnTime: '2026-12-24',
    reason: 1,
    memo: '',
    products: [{ id: paid.id, count: '1' }],
    shipmentStatus: 2,
    receivablesInfo: { walletAmount: 600 },
  })
  const {
    list: [{ id }],
  } = await ask('PurchaseReturn/GetPurchaseReturnList')
  await phone.goto(`#/pages/purchase-return/detail?id=${id}`)
  await tapAt(phone, 'purchase-return/detail', '编辑')
  await showsAt(phone, 'purchase-return/edit', '收款明细¥600')
  // Only the note is changed, so that whatever else differs after saving comes from the edit page
  // itself.
  await pageOnTop(phone, 'purchase-return/edit').locator('textarea').fill('已电话确认')
  await tapAt(phone, 'purchase-return/edit', '保存')
  await showsAt(phone, 'purchase-return/detail', '已电话确认')
  expect(await ask('PurchaseReturn/GetPurchaseReturnDetails', { id })).toMatchObject({
    receivablesInfo: { walletAmount: 600 },
  })
  // 1000 - 600 = 400. A balance of 1000 would mean that the edit had dropped the payment, and a
  // lower one that it was taken twice.
  expect(await ask('CustomerWallet/GetBalance', { customerId })).toMatchObject({ availableAmount: 400 })
})
