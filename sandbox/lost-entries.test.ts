import { expect, it, vi } from 'vitest'
import { AfterSaleKind } from '@/models/after-sale'
import { AdjustType, WalletType } from '@/models/customer/ledger'
import { DailyKind } from '@/models/finance'
import { payment, prices, reservation, sale, shipment, wish } from './chains/forms'
import { Desk } from './chains/shop'
import type { Content, Kind } from './lost-answers/day'
import { type Move, elsewhere, play, random, shortest } from './lost-answers/play'
import { stockIn } from './store/goods'
import { isCancelled } from './store/orders'
import { day } from './utils/time'

// What a user enters is in the book once, whatever answers get lost.

/** Each employee has a customer. */
const customerOf = ({ merchant, user }: Desk) => merchant.customers[merchant.employees.indexOf(user)]!.customerId
const goodOf = ({ merchant }: Desk, { name }: Content) => merchant.goods.find((good) => good.name === name)!
/** Chooses the price of the content, and whatever comes first of all else. */
const priced = ({ world, who, user }: Desk, { amount }: Content) =>
  new Desk(world, who, [prices.indexOf(Number(amount))], user)

type Adjustments = typeof import('@/pages/customer/create-adjustment')
/** A customer's wallet, his points or his purchases elsewhere, which are changed by hand. */
const adjustment = (
  make: string,
  name: 'adjustWallet' | 'adjustPoints' | 'addOutsidePurchase',
  amountOf: (amount: string) => object,
  records: Kind['records'],
): Kind => ({
  make,
  form: ({ merchant }, { name, amount }) => ({
    customerId: merchant.customers[0]!.customerId,
    remark: name,
    imgList: [],
    ...amountOf(amount),
  }),
  start: async () => ((await import('@/pages/customer/create-adjustment')) as Adjustments)[name],
  records,
})

/** An order with more items of a name than a user returns in a day. */
function orderWith({ world, who, user, merchant, context, ask }: Desk, { name, amount }: Content) {
  const ofSuch = ({ memo }: { memo: string }) => memo === name + amount
  if (!merchant.orders.some(ofSuch)) {
    const goods = Array.from({ length: 20 }, () => stockIn(context, { ...merchant.goods[0], name }, 3))
    const choices = goods.map(() => prices.indexOf(Number(amount)))
    const lines = goods.map(({ id }) => ({ id, count: 1 }))
    const form = sale(new Desk(world, who, choices, user), merchant.customers[0]!.customerId, lines)
    ask('Order/AddOrderInfoNew', { ...form, memo: name + amount, shipmentStatus: 1 })
  }
  return merchant.orders.find(ofSuch)!
}
/** The items for which there is a form: nobody returns one twice. */
const returning = new WeakSet<object>()

const kinds: Record<string, Kind> = {
  'daily entry': {
    make: 'DailyExpense/AddExpenseInfo',
    form: ({ merchant }, { name: remark, ...content }) => ({
      ...content,
      remark,
      ieType: DailyKind.EXPENSE,
      typeId: merchant.dailyTypes.find(({ kind }) => kind === DailyKind.EXPENSE)!.id,
      shopId: merchant.shops[0]!.shopId,
      account: '',
      imgList: [],
    }),
    start: async () => (await import('@/pages/daily-ie/edit/create-entry')).createEntry,
    records: ({ merchant }) => merchant.dailyEntries,
    correct: 'DailyExpense/SaveExpenseInfo',
    remove: 'DailyExpense/DelExpenseInfo',
  },
  'cost of an item': {
    make: 'OtherCost/AddOtherCostInfo',
    form: ({ merchant }, { name: remark, ...content }) => ({
      ...content,
      remark,
      typeId: merchant.entries.costTypes[0]!.id,
      productId: merchant.goods[0]!.id,
      account: '',
      imgList: [],
    }),
    start: async () => (await import('@/pages/good/other-cost/create-cost')).createCost,
    records: ({ merchant }) => merchant.goods[0]!.otherCosts,
    correct: 'OtherCost/SaveOtherCostInfo',
    remove: 'OtherCost/DelOtherCostInfo',
  },
  'follow-up': {
    make: 'CustomerFollow/AddCustomerFollowinfo',
    form: ({ merchant }, { name: followContent, date: followDate }) => ({
      customerId: merchant.customers[0]!.customerId,
      followDate,
      followContent,
      followTypeId: merchant.entries.followTypes[0]!.id,
      followStatus: 2,
      imgList: [],
    }),
    start: async () => (await import('@/pages/customer/create-follow')).createFollow,
    records: ({ merchant }) => merchant.customers[0]!.follows,
    correct: 'CustomerFollow/SaveCustomerFollowinfo',
    remove: 'CustomerFollow/DeleFollowById',
  },
  'change of a wallet': adjustment(
    'CustomerWallet/AddAdjustWalletInfo',
    'adjustWallet',
    (amount) => ({ amount, type: WalletType.Deduct, adjustType: AdjustType.deduct }),
    ({ merchant }) => merchant.wallet,
  ),
  'change of points': adjustment(
    'CustomerPoints/AddPointsDetailedNew',
    'adjustPoints',
    (score) => ({ score, type: 1 }),
    ({ merchant }) => merchant.points,
  ),
  'gift of points': {
    make: 'CustomerPoints/AddPointsDetailedNew',
    form: ({ merchant }, { name: remark, amount: score }) => ({
      customerId: merchant.customers[0]!.customerId,
      type: 1,
      pointUseType: 1,
      pointValidDays: '30',
      score,
      remark,
      imgList: [],
    }),
    start: async () => (await import('@/pages/lumea/customer-score/give-points')).givePoints,
    records: ({ merchant }) => merchant.points,
  },
  'purchase elsewhere': adjustment(
    'OtherConsumption/AddOtherConsumptionInfo',
    'addOutsidePurchase',
    (amount) => ({ amount, type: 1, files: [] }),
    ({ merchant }) => merchant.customers[0]!.outside,
  ),
  sale: {
    make: 'Order/AddOrderInfoNew',
    form: (desk, content) => ({
      ...sale(priced(desk, content), desk.merchant.customers[0]!.customerId, [
        { id: goodOf(desk, content).id, count: 1 },
      ]),
      mainSellerId: desk.user.userId,
      shipmentStatus: 2,
      sellTime: day(),
    }),
    start: async () => (await import('@/pages/sell/edit/create-order')).createOrder,
    records: ({ merchant }) => merchant.orders.filter((order) => !isCancelled(order)),
    remove: 'Order/CancelOrder',
  },
  'return of one of several equal items': {
    make: 'AfterSales/AddAfterSalesInfo',
    form(desk, content) {
      const { id: orderId, showCode: orderShowCode, lines } = orderWith(desk, content)
      const { good } = lines.find(({ good }) => !returning.has(good))!
      returning.add(good)
      const goods = { returnProducts: [{ id: good.id, count: '1' }], products: [] }
      return { orderId, orderShowCode, afterSalesType: AfterSaleKind.RETURN, ...goods, isDeposit: 1 }
    },
    start: async () => (await import('@/pages/after-sale/create-case')).createCase,
    records: ({ merchant }) => merchant.afterSales,
  },
  reservation: {
    make: 'BookedOrder/AddBookedOrder',
    form: (desk, content) => ({
      ...reservation(desk, [
        { id: goodOf(desk, content).id, count: 1, depositPrice: Number(content.amount), estimatePrice: 1000 },
      ]),
      receiptInfo: payment(desk, Number(content.amount)),
      customerId: customerOf(desk),
    }),
    start: async () => (await import('@/pages/reserve/edit/create-reservation')).createReservation,
    records: ({ merchant }) => merchant.deposits.filter(({ cancelTime }) => !cancelTime),
    remove: 'BookedOrder/CancelBookedOrder',
  },
  'order to find an item': {
    make: 'DepositMatch/AddDepositMatch',
    form: (desk, { name, amount }) => {
      const form = wish(desk)
      return {
        ...form,
        productInfo: { ...form.productInfo, name },
        budgetAmount: amount,
        receiptInfo: payment(desk, form.depositAmount),
        customerId: customerOf(desk),
      }
    },
    start: async () => (await import('@/pages/find-goods/edit/create-sourcing')).createSourcing,
    records: ({ merchant }) => merchant.deposits.filter(({ cancelTime }) => !cancelTime),
  },
  item: {
    make: 'Product/AddProductInfo',
    form: ({ merchant, user }, { name, amount }) => ({
      name,
      productCount: '1',
      status: 3,
      wareHouseId: merchant.warehouses[0]!.warehouseId,
      productSource: '2',
      productProvider: merchant.customers[0]!.customerId,
      buyerId: user.userId,
      costPrice: '500',
      sellPrice: amount,
      peerPrice: '800',
      stockInDate: day(),
      imgUrlList: [{ type: 1, url: `/${name}.jpg` }],
    }),
    start: async () => (await import('@/pages/good/edit/create-good')).createGood,
    records: ({ merchant }) => merchant.goods.filter(({ deleteTime }) => !deleteTime),
    remove: 'Product/DeleteProductInfo',
  },
  gift: {
    make: 'Gift/AddGiftInfo',
    form: (_, { name, amount: count }) => ({ name, count, memo: '', imageUrl: '/gift.jpg' }),
    start: async () => (await import('@/pages/gift/create-gift')).createGift,
    records: ({ merchant }) => merchant.gifts,
  },
  transfer: {
    make: 'StockTransfer/AddTransferInfo',
    form: (desk, content) => ({
      warehouseId: desk.merchant.warehouses[1]!.warehouseId,
      memo: '',
      inTransitStatus: 2,
      products: [{ id: goodOf(desk, content).id, count: '1' }],
    }),
    start: async () => (await import('@/pages/shifting-parking/edit/create-transfer')).createTransfer,
    records: ({ merchant }) => merchant.transfers,
  },
  'return to a provider': {
    make: 'PurchaseReturn/AddPurchaseReturn',
    form: (desk, content) => ({
      customerId: goodOf(desk, content).productProvider,
      returnTime: content.date,
      reason: 4,
      memo: '',
      products: [{ id: goodOf(desk, content).id, count: content.amount === '1000' ? '1' : '2' }],
      returnAmount: content.amount,
      shipmentStatus: 1,
      shipment,
    }),
    start: async () => (await import('@/pages/purchase-return/create-return')).createReturn,
    records: ({ merchant }) => merchant.purchaseReturns,
  },
}

const stories = Number(process.env.STORIES ?? 60)
const first = Number(process.env.SEED ?? 1)

it.each(Object.entries(kinds))(
  'has each %s in the book once, whatever answers get lost',
  { timeout: 60_000 + stories * 300 },
  async (_, kind) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const failed = []
    for (let seed = first; seed < first + stories; seed++) {
      const moves = random(seed)
      const { complaint } = await play(kind, moves)
      if (complaint) failed.push({ seed, moves, complaint })
    }
    const told = []
    for (const { seed, moves, complaint } of tooMany(failed).slice(0, 5)) {
      const { story } = await play(kind, await shortest(kind, moves, complaint))
      told.push(`SEED=${seed} STORIES=1: ${complaint}\n${story}`)
    }
    expect(told.length, `${failed.length} of ${stories} stories fail, such as these:\n\n${told.join('\n\n')}`).toBe(0)
  },
)
/** Now and then nobody can tell which of two equal entries was lost, if the other one comes from another phone of the user. */
function tooMany<Story extends { moves: Move[] }>(failed: Story[]) {
  const isShared = ({ moves }: Story) => moves.some(({ step }) => step === elsewhere)
  const [shared, others] = [failed.filter(isShared), failed.filter((story) => !isShared(story))]
  return [...others, ...(shared.length > stories / 10 ? shared : [])]
}
