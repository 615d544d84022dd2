/*
 * Tests sales that change on one phone while another phone, a colleague or the customer's payment
 * acts on the same order, price or wallet. Some cases load two phones before either acts, others
 * put a single phone to sleep with whileAway, and the last table pays while a certain page is
 * open. In each the phone must end up showing what the server knows, without losing what was typed
 * and without taking money twice. Helpers and picked orders are shared, so the choice of a seeded
 * order decides which state a test begins with.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { isFree } from '../../sandbox/store/goods'
import {
  agree,
  atTop,
  back,
  chooseBuyer,
  chooseChannel,
  chooseShop,
  collect,
  enterReceipt,
  giveUp,
  open,
  openTwo,
  outside,
  showsAt,
  tapAt,
} from '../hands'
import { answerTo, askAs, loseAnswer, openSignedIn, pageOnTop, pass } from '../phone'

const merchant = seededWorld().merchants[0]!
/**
 * Single pieces, so that each of the two wallet sales below has a bag of its own.
 */
const free = merchant.goods.filter((good) => isFree(good) && good.productCount === 1)
/** This customer has 4,000 yuan in his wallet. */
const { customerId, name: buyer } = merchant.customers[3]!
const shipment = { mode: 1, expressNo: '', tailNumber: '' }
const unshipped = merchant.orders.findLast(({ state, parcel }) => state === 1 && !parcel.done)!

/** Something happens while the phone lies in the pocket for a minute. */
async function whileAway(phone: Page, act: () => Promise<unknown>) {
  const look = (visibility: string) =>
    phone.evaluate((value) => {
      // An own property of document hides the built-in one, which can't be assigned to. It must be
      // configurable, or the second call, for visible, would throw.
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      // Redefining the property tells nobody, so the event that a browser would send is sent by
      // hand.
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
    }, visibility)
  await look('hidden')
  await act()
  // The clock jumps to 61 seconds from now before the page is visible again, so that its handlers
  // find that more than a minute has gone by.
  await phone.clock.setFixedTime(Date.now() + 61_000)
  await look('visible')
  await pass(phone, 500) // sooner no tap counts
}

test('an order that has just been shipped is not cancelled, and its page says so', async () => {
  const { id } = merchant.orders.find(({ state, parcel }) => state === 1 && !parcel.done)!
  const [shipping, cancelling] = await openTwo(`pages/sell/detail/detail?id=${id}`)
  // The form for cancelling is opened and filled in before the other phone ships, so it rests on
  // an order that could still be cancelled.
  await tapAt(cancelling, 'sell/detail/detail', '取消订单')
  await pageOnTop(cancelling, 'sell/cancel/cancel').locator('textarea').fill('客户改主意')
  await tapAt(shipping, 'sell/detail/detail', '发货')
  await tapAt(shipping, 'sell/edit/logistics', '自提', '确认发货')
  await showsAt(shipping, 'sell/detail/detail', /发货方式自提.*售后/)

  await tapAt(cancelling, 'sell/cancel/cancel', '确认取消')
  expect((await answerTo(cancelling, 'CancelOrder', () => agree(cancelling))).msg).toBe('该订单已发货，不可取消')
  // The refusal must leave the form open with the reason that was typed.
  expect(await pageOnTop(cancelling, 'sell/cancel/cancel').locator('textarea').inputValue()).toBe('客户改主意')
  await giveUp(cancelling, 'sell/cancel/cancel')
  // Leaving the form must lead to a page that shows the shipment, although this phone has been
  // told of it only by the refusal.
  await showsAt(cancelling, 'sell/detail/detail', /发货方式自提.*售后/)
})

test('a sale begins with the price that a colleague has changed while the phone lay in the pocket', async () => {
  const item = 'good/detail/detail'
  const phone = await openSignedIn('sales', `pages/${item}?id=${free[0]!.id}`)
  await pageOnTop(phone, item).getByRole('button', { name: '去开单' }).waitFor()
  const ask = await askAs(phone)
  await whileAway(phone, () =>
    ask('Product/SavePriceInfo', [{ priceType: 1, id: free[0]!.id, price: '45678', remark: '' }]),
  )
  // The new price has to be on the item's page first, since the sale is then begun from there.
  await showsAt(phone, item, '45678')
  await tapAt(phone, item, '去开单', '销售开单')
  expect(await pageOnTop(phone, 'sell/edit/edit').getByPlaceholder('成交价').inputValue()).toBe('45678')
})

test('the list of sales shows what a colleague has shipped while the phone lay in the pocket', async () => {
  const list = 'sell/list/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: unshipped.lines[0]!.good.showCode })
  await card.tap()
  // Seeing the order unshipped makes sure that the later text comes from the return to the page
  // and not from its first loading.
  await showsAt(phone, 'sell/detail/detail', '发货方式未发货')
  const ask = await askAs(phone)
  await whileAway(phone, () => ask('Order/SaveOrderShipmentInfo', { id: unshipped.id, shipment }))
  await showsAt(phone, 'sell/detail/detail', '发货方式自提')
  await phone.goBack()
  // Going back checks the list too, which was loaded before the shipment and lay beneath the
  // order's page.
  await card.getByText('已发货').waitFor()
})

test('an order that a colleague has shipped while the phone lay in the pocket says so', async () => {
  const { id } = merchant.orders.filter(({ state, parcel }) => state === 1 && !parcel.done)[1]!
  const phone = await openSignedIn('boss', `pages/sell/detail/detail?id=${id}`)
  await pageOnTop(phone, 'sell/detail/detail').getByRole('button', { name: '发货' }).waitFor()
  const ask = await askAs(phone)
  await whileAway(phone, () => ask('Order/SaveOrderShipmentInfo', { id, shipment: { mode: 1, memo: '', imgUrl: '' } }))
  await showsAt(phone, 'sell/detail/detail', /发货方式自提.*售后/)
})

test('a wallet pays one of two sales, and that one once though its answer got lost', async () => {
  const form = 'sell/edit/edit'
  // Fills in a sale that takes 4000 from the wallet and stops just before it is confirmed. The
  // second call gets the first phone as sharing. Both sales are thus prepared while the wallet is
  // still full.
  const sell = async ({ id, showCode, name, sellPrice }: (typeof free)[0], sharing?: Page) => {
    const product = {
      id,
      showCode,
      name,
      imgUrl: '',
      count: '1',
      productCount: 1,
      isBooked: 2,
      isPayDeposit: 2,
      sellPrice,
      dealPrice: '4000',
    }
    const phone = await openSignedIn('boss', '', { sharing })
    const ask = await askAs(phone)
    // Saves the price that product carries, so that the form and the server start from the same
    // one.
    await ask('Product/SavePriceInfo', [{ id, priceType: 1, price: product.sellPrice, remark: '' }])
    await open(phone, form, { product })
    await chooseBuyer(phone, buyer)
    await chooseChannel(phone)
    await chooseShop(phone, merchant.shops[0]!.shopName)
    await collect(phone, form, { wallet: 4000 })
    await atTop(phone, form)
    return phone
  }
  const first = await sell(free[0]!)
  const second = await sell(free[1]!, first)
  // The server carries out the first sale but its answer doesn't arrive. The wallet is then empty,
  // so the second sale must be refused.
  await loseAnswer(first, 'AddOrderInfoNew', () => tapAt(first, form, '确认开单'))
  expect((await answerTo(second, 'AddOrderInfoNew', () => tapAt(second, form, '确认开单'))).msg).toBe(
    '客户钱包余额不足',
  )
  // The refused form keeps its payment and its price, so nothing has to be typed again.
  await showsAt(second, form, /收款明细¥4000/)
  expect(await pageOnTop(second, form).getByPlaceholder('成交价').inputValue()).toBe('4000')

  await pageOnTop(first, 'sell/edit/success').waitFor()
  const ask = await askAs(first)
  // 4000 less 4000 leaves 0: the money went out although the answer was lost.
  expect((await ask('CustomerWallet/GetBalance', { customerId })).availableAmount).toBe(0)
  const { list } = await ask('Order/GetOrderDataList', {
    pageIndex: 1,
    pageSize: 20,
    select: { customerId: [customerId] },
  })
  // Counts the customer's orders that contain either of the two bags. Two would mean that the lost
  // answer led to a second order or that the refused sale was stored after all.
  expect(
    list.filter(({ products }: { products: { productInfo: { id: string } }[] }) =>
      products.some(({ productInfo: { id } }) => [free[0]!.id, free[1]!.id].includes(id)),
    ),
  ).toHaveLength(1)
})

const [orders, order] = ['sell/list/list', 'sell/detail/detail']
const openSales = merchant.orders.filter(({ cancelTime, parcel }) => !cancelTime && !parcel.done)
/** A part is paid, and the customer has a code for the rest. */
const coded = openSales.find(({ collection }) => collection.accounts.at(-1)?.settlementStatus === 1)!
/**
 * The amount of the last account, the one with the open code, is what the customer still has to
 * pay.
 */
const rest = String(coded.collection.accounts.at(-1)!.amount)
/**
 * No account at all means that nothing has been collected, so the price of its first line is used
 * as the amount due.
 */
const unpaid = openSales.find(({ collection }) => !collection.accounts.length)!
const price = String(unpaid.lines[0]!.dealPrice)

type Act = (phone: Page) => Promise<unknown>
// begin goes from the list to the page that is open during the payment, and leave goes from there
// to the order's page. For the list itself begin does nothing, and leave simply opens the order.
test.for<[open: string, sale: typeof coded, due: string, begin: Act, leave: Act]>([
  ['the list', coded, rest, async () => {}, (phone) => tapAt(phone, orders, coded.lines[0]!.good.name)],
  [
    'its cancellation',
    coded,
    rest,
    async (phone) => {
      await tapAt(phone, orders, coded.lines[0]!.good.name)
      await tapAt(phone, order, '取消订单')
      await atTop(phone, 'sell/cancel/cancel')
    },
    async (phone) => {
      // The attempt to cancel meets the news of the payment; 知道了 acknowledges it, and the form is
      // then given up without cancelling.
      await tapAt(phone, 'sell/cancel/cancel', '是', '确认取消')
      await agree(phone)
      await agree(phone, '知道了')
      await giveUp(phone, 'sell/cancel/cancel')
    },
  ],
  [
    'its form',
    coded,
    rest,
    async (phone) => {
      await tapAt(phone, orders, coded.lines[0]!.good.name)
      await tapAt(phone, order, '编辑')
      // The note gives the form a change to save, so that saving meets the payment that came in
      // between.
      await pageOnTop(phone, 'sell/edit/edit').locator('textarea').fill('送礼盒')
    },
    async (phone) => {
      await tapAt(phone, 'sell/edit/edit', '保存')
      await agree(phone, '知道了')
      await giveUp(phone, 'sell/edit/edit')
    },
  ],
  [
    'its new code',
    unpaid,
    price,
    async (phone) => {
      await tapAt(phone, orders, unpaid.lines[0]!.good.name)
      await tapAt(phone, order, '实收金额')
      await tapAt(phone, 'amount-detail/amount-new-detail', '编辑收款')
      const form = 'picker-pages/collection-detail-edit'
      // This sale has no code yet, so one is made for the full price, and the page that shows it
      // stays open while the customer pays.
      await tapAt(phone, form, '二维码收款')
      await enterReceipt(phone, '微信-静安旗舰店', price)
      await tapAt(phone, form, '保存')
      await showsAt(phone, 'sell/edit/success-gathering', price)
    },
    (phone) => back(phone, 'sell/edit/success-gathering'),
  ],
])(
  'a customer who pays while %s is open is asked by no page for the money again',
  async ([, sale, due, begin, leave]) => {
    const phone = await openSignedIn('boss', `pages/${orders}`)
    const row = pageOnTop(phone, orders).locator('.dated-card', { hasText: sale.lines[0]!.good.name })
    // The pattern covers both beginnings: 部分已收 for the sale paid in part and 未收 for the unpaid
    // one.
    await row.getByText(/^(部分已|未)收$/).waitFor()
    await begin(phone)
    // The payment falls between begin and leave, so the open page was loaded while the money was
    // still due.
    await outside(phone, `支付 ¥${due}`)
    await leave(phone)
    await showsAt(phone, order, /实收金额¥[\d.]+已收/)
    await back(phone, order)
    // The match must be exact, because 部分已收 contains 已收 and would pass even if the list had not
    // changed.
    await row.getByText('已收', { exact: true }).waitFor()
  },
)
