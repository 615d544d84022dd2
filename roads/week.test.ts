/*
 * Plays a shop's week through the pages of the app and compares the books after each stage. The
 * boss, a salesperson and a peer work on shared data, each on a page of their own. It is one long
 * test because the days build on each other: Monday's bags are sold, reserved and moved later, and
 * the ids of Tuesday's sales lead to Friday's return and exchange. The world seeded here only
 * supplies names, ids and codes; what the pages have changed is read through ask or from the pages
 * themselves.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sendState } from '../sandbox/store/allocations'
import type { Merchant } from '../sandbox/store/merchant'
import { seededWorld } from '../sandbox/seed/world'
import type { World } from '../sandbox/store/world'
import { AllocationType } from '../src/models/allocation'
import type { GoodListItem } from '../src/models/good/list'
import { compareBooks } from './books'
import {
  type Payment,
  agree,
  chooseBuyer,
  chooseChannel,
  chooseShop,
  collect,
  open,
  outside,
  saved,
  takeIn,
  tapAt,
} from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

/**
 * The second merchant is the peer who takes goods on Thursday; his warehouse is needed by name.
 */
const {
  allocations,
  merchants: [merchant, other],
} = seededWorld() as World & { merchants: [Merchant, Merchant] }
const [home, branch] = merchant.warehouses
/** This customer has 4,000 yuan in his wallet, and points. */
const regular = merchant.customers[3]!
/**
 * Provides all that is stocked in on Monday, bought or consigned, and is therefore the one who is
 * paid on Saturday.
 */
const owner = merchant.customers[0]!

/**
 * Several pieces are entered with a count, a single one with a condition instead.
 */
async function stockIn(phone: Page, name: string, count: number, source: string, cost: number, price: number) {
  await open(phone, 'good/edit/edit')
  await takeIn(phone, {
    name,
    source,
    cost,
    price,
    provider: owner.name,
    warehouse: home!.name,
    ...(count > 1 ? { count } : { condition: 2 }),
  })
}
/**
 * The forms get their product in this shape, with prices as text; dealPrice starts as the asking
 * price until another is typed.
 */
const productOf = ({ id, showCode, name, sellPrice }: GoodListItem) => ({
  id,
  showCode,
  name,
  imgUrl: '',
  source: '',
  shopName: '',
  wareHouse: '',
  count: '1',
  productCount: 1,
  isBooked: 2,
  isPayDeposit: 2,
  sellPrice: String(sellPrice),
  dealPrice: String(sellPrice),
})
/**
 * Takes one bag through the order form and answers the order's id, which after-sales need later.
 * The payment and the points together have to make up the price: 8800 is paid as 1200 from the
 * wallet, 7500 in cash and 100 in points.
 */
async function sell(phone: Page, bag: GoodListItem, price: number, payment: Payment, points?: number) {
  const form = 'sell/edit/edit'
  await open(phone, form, { product: productOf(bag) })
  await chooseBuyer(phone, regular.name)
  await chooseChannel(phone)
  await pageOnTop(phone, form).waitFor() // the choice above has closed
  // count() answers at once instead of waiting, so the form must be on top again before; a shop
  // that is already filled in is left alone.
  if (await pageOnTop(phone, form).getByText('请选择所属门店').count())
    await chooseShop(phone, merchant.shops[0]!.shopName)
  await pageOnTop(phone, form).getByPlaceholder('成交价').fill(String(price))
  // points is the amount to take off, in whole yuan; without it the drawer stays closed.
  if (points) {
    await pageOnTop(phone, form).getByText('输入抵现金额').tap()
    const drawer = 'sell/edit/components/point-deduct-drawer-page'
    await pageOnTop(phone, drawer).getByPlaceholder('请输入整数抵现金额').fill(String(points))
    await tapAt(phone, drawer, '确认')
  }
  await collect(phone, form, payment)
  const { order } = await saved<{ order: { id: string } }>(phone, 'AddOrderInfoNew', () =>
    tapAt(phone, form, '确认开单'),
  )
  return order.id
}

test("a shop's whole week, and its books agree", async () => {
  const boss = await openSignedIn('boss', 'pages/tab-pages/home/index')
  const sales = await openSignedIn('sales', 'pages/tab-pages/home/index', { sharing: boss })
  const ask = await askAs(boss)
  const found = async (name: string): Promise<GoodListItem[]> =>
    (await ask('Product/GetProductDataList', { keyWords: name, pageIndex: -1, select: { status: [3] } })).list
  const booksAgree = () => compareBooks(boss, regular.customerId)
  // The books have to agree before anything happens, or a later difference couldn't be laid to the
  // step before it.
  await booksAgree()

  // Monday: eighteen new bags, and two that their owners leave to be sold.
  await stockIn(boss, 'Chanel 方胖子 手提包 全新', 18, '客户回收', 6000, 9000)
  await stockIn(boss, 'Chanel 复古 翻盖包 寄卖', 1, '客户寄卖', 7000.5, 8800)
  await stockIn(boss, 'Chanel 菱格 水桶包 寄卖', 1, '客户寄卖', 5000, 6600)
  const bags = await found('全新')
  const consigned = await found('寄卖')
  // The 18 pieces entered at once have become 18 goods, so each can be sold, reserved or moved by
  // itself.
  expect([bags.length, consigned.length]).toEqual([18, 2])
  await booksAgree()

  // Tuesday: four sales, each paid in another way.
  const cashSale = await sell(sales, bags[0]!, 8888.88, { cash: 8888.88 })
  const codeSale = await sell(boss, bags[1]!, 8765.4, { code: 8765.4 })
  await outside(boss, '支付 ¥8765.4')
  await sell(boss, consigned[0]!, 8800, { wallet: 1200, cash: 7500 }, 100)
  await sell(boss, consigned[1]!, 6500, { cash: 6500 })
  await booksAgree()

  // Wednesday: two bags are put aside for a deposit, and one of them is fetched.
  const reservation = 'reserve/edit/edit'
  await open(boss, reservation, { product: productOf(bags[2]!) })
  await tapAt(boss, reservation, '搜索添加')
  // The first bag came with the form; the second row of the picker adds another.
  await pageOnTop(boss, 'picker-pages/good-batch-picker').locator('.good-row').nth(1).getByRole('checkbox').tap()
  await tapAt(boss, 'picker-pages/good-batch-picker', '完成')
  await chooseBuyer(boss, regular.name)
  await chooseChannel(boss, '请选择销售途径')
  await chooseShop(boss, merchant.shops[0]!.shopName)
  for (const place of [0, 1]) await pageOnTop(boss, reservation).getByPlaceholder('定金').nth(place).fill('1000')
  await collect(boss, reservation, { cash: 2000 })
  const booked = await saved<{ id: string }>(boss, 'AddBookedOrder', () => tapAt(boss, reservation, '确认预订'))
  await open(boss, 'sell/edit/edit', { bookId: booked.id })
  await pageOnTop(boss, 'sell/edit/edit').getByRole('checkbox').last().tap()
  // The 2000 above were 1000 for each bag, so the one that is fetched costs 9000 less its 1000.
  await collect(boss, 'sell/edit/edit', { cash: 8000 })
  await saved(boss, 'AddOrderInfoNew', () => tapAt(boss, 'sell/edit/edit', '确认开单'))
  await booksAgree()

  // Thursday: a bag goes to another shop; it doesn't sell it, and the bag comes back. A peer takes some others.
  const transfer = 'shifting-parking/edit/edit'
  await open(boss, transfer, {
    warehouseId: branch!.warehouseId,
    warehouseName: branch!.name,
    product: productOf(bags[4]!),
  })
  await saved(boss, 'AddTransferInfo', () => tapAt(boss, transfer, '确认移库'))
  await booksAgree()
  const list = 'shifting-parking/list/list'
  await open(boss, list)
  await pageOnTop(boss, list).getByText('到货入库').first().tap()
  await saved(boss, 'ConfirmTransfer', () => boss.getByRole('option', { name: '直接上架' }).tap())
  await pageOnTop(boss, list).locator('.dated-card').first().tap()
  await tapAt(boss, 'shifting-parking/detail/detail', '移回原库')
  await saved(boss, 'AddBacktrackInfo', () => pageOnTop(boss, transfer).getByRole('button', { name: '移回原库' }).tap())
  await booksAgree()

  const peer = await openSignedIn('peer', 'pages/peer-allocation/receive/receive-drawer', { sharing: boss })
  // This reads the world seeded here, not the running one, so the days before must not have
  // touched this batch.
  const batch = allocations.find((one) => one.sender === merchant && sendState(one) === AllocationType.allocating)!
  await pageOnTop(peer, 'peer-allocation/receive/receive-drawer').getByRole('textbox').fill(batch.code)
  await tapAt(peer, 'peer-allocation/receive/receive-drawer', '确认')
  await tapAt(peer, 'peer-allocation/receive/extract-detail', '商品入库')
  const taking = 'peer-allocation/receive/setting'
  await pageOnTop(peer, taking).getByRole('group', { name: '商品来源方' }).locator('.picker-layout').tap()
  await pageOnTop(peer, 'picker-pages/customer').getByText(merchant.name).tap()
  await pageOnTop(peer, taking).getByRole('group', { name: '存放仓库' }).locator('.picker-layout').tap()
  await tapAt(peer, 'picker-pages/warehouse', other.warehouses[0]!.name)
  await tapAt(peer, taking, '同行寄卖')
  await saved(peer, 'SetStorage', () => tapAt(peer, taking, '立即上架'))
  await booksAgree()

  // Friday: one bag comes back into the wallet, another is swapped for a dearer one.
  await ask('Order/SaveOrderShipmentInfo', { id: cashSale, shipmentStatus: 1, shipment: { mode: 1, imgUrl: '' } })
  const back = 'after-sale/sale-return/edit'
  await open(sales, back, { orderId: cashSale })
  await tapAt(sales, back, '是', '确认退货')
  await saved(sales, 'AddAfterSalesInfo', () => agree(sales))
  await booksAgree()
  const swap = 'after-sale/exchange/edit'
  await ask('Order/SaveOrderShipmentInfo', { id: codeSale, shipmentStatus: 1, shipment: { mode: 1, imgUrl: '' } })
  await open(boss, swap, { orderId: codeSale })
  await tapAt(boss, swap, '搜索')
  await pageOnTop(boss, 'picker-pages/good-batch-picker').locator('.good-row').first().getByRole('checkbox').tap()
  await tapAt(boss, 'picker-pages/good-batch-picker', '完成')
  await pageOnTop(boss, swap).getByPlaceholder('成交价').fill('9999.99')
  // The bag given back had brought 8765.40, so 9999.99 leaves 1234.59 to pay.
  await collect(boss, swap, { cash: 1234.59 }, 'picker-pages/collection-detail')
  await tapAt(boss, swap, '确认换货')
  await saved(boss, 'AddAfterSalesInfo', () => agree(boss))
  await booksAgree()

  // Saturday: the owner of both consigned bags gets her money.
  const settle = 'settle/list'
  await open(boss, settle)
  await pageOnTop(boss, settle).getByPlaceholder('商品关键词、结款单号').fill('Chanel')
  await pageOnTop(boss, settle).getByPlaceholder('商品关键词、结款单号').press('Enter')
  await pageOnTop(boss, settle)
    .locator('.dated-card')
    .filter({ hasText: consigned[0]!.name })
    .getByRole('button', { name: '结款' })
    .tap()
  await saved(boss, 'AddSettlementOrder', () => tapAt(boss, 'settle/add', '确认新增'))
  // Her two bags are settled together: 7000.5 and 5000, whatever they were sold for.
  await outside(boss, '付款 ¥12000.5')
  await booksAgree()

  // Sunday: the small money.
  const daily = 'daily-ie/edit/edit'
  await open(boss, daily)
  await pageOnTop(boss, daily).getByPlaceholder('0.00').fill('88.8')
  await tapAt(boss, daily, '快递费')
  await saved(boss, 'AddExpenseInfo', () => tapAt(boss, daily, '保存'))
  await outside(boss, '付款 ¥88.8')
  await booksAgree()
}, 1_200_000)
