import Big from 'big.js'
import type { NewBooking } from '@/models/reservation'
import { brands } from '../constants/brands.ts'
import { type Deposit, cancelDeposit, setFoundGood, isWaiting, reserve, createSourcing } from '../store/deposits.ts'
import { type Good, goodsOf, isFree } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import type { GivenCollection } from '../store/money.ts'
import { ownerOf } from '../store/organisation.ts'
import { sell } from '../store/sales.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/** Reservations and sourcing orders in all states. `first` and `second` are reserved, and found for a customer. */
export function seedDeposits(world: World, merchant: Merchant, first: Good, second: Good) {
  const context = ownerOf(world, merchant)
  const free = goodsOf(merchant).filter((good) => isFree(good) && good !== first && good !== second)
  const [cash, code] = [merchant.accounts[0]!, merchant.accounts.find((account) => account.code)!]
  const paid = (amount: number): GivenCollection => ({
    accounts: amount ? [{ accountId: cash.id, amount: String(amount), colType: 1, colSetAccId: 0 }] : [],
  })
  const people = { mainSellerId: merchant.employees[1]!.userId, shopId: merchant.shops[0]!.shopId }
  const customerOf = (at: number) => merchant.customers[at]!.customerId

  function book(
    goods: Good[],
    depositPrice: number,
    customer: number,
    days: number,
    receipt = paid(depositPrice * goods.length),
  ) {
    const products = goods.map(({ id, sellPrice }) => ({
      id,
      count: 1,
      depositPrice,
      estimatePrice: Number(sellPrice),
      sellPrice: Number(sellPrice),
    }))
    const estimateAmount = products.reduce((sum, { estimatePrice }) => sum + estimatePrice, 0)
    const given = {
      ...people,
      customerId: customerOf(customer),
      saleChannel2Id: '101',
      memo: '',
      subSellerIds: [],
      products,
      estimateAmount,
      depositAmount: depositPrice * goods.length,
      receiptInfo: receipt,
    }
    return dated(reserve(context, given as unknown as NewBooking, daysAgo(days, 14, 20)))
  }
  /** The item with this name or, if it was sold, one of the same model. */
  const alike = (name: string) =>
    goodsOf(merchant).find((good) => good.name === name) ??
    goodsOf(merchant).find((good) => good.name.includes(name.split(' ')[0]!)) ??
    first
  const wanted = { name: 'Birkin 30 金棕色 金扣', requirements: '客户偏好金扣，成色至少 SA' }
  function search(
    customer: number,
    days: number,
    matchCycle: string,
    depositAmount: number,
    budgetAmount: string,
    { name, requirements } = wanted,
    receipt = paid(depositAmount),
  ) {
    const { brandId, productCategoryId, imgUrlList } = alike(name)
    return dated(
      createSourcing(
        context,
        {
          id: '',
          shopId: people.shopId,
          sellerId: people.mainSellerId,
          customerId: customerOf(customer),
          budgetAmount,
          depositAmount,
          matchCycle,
          requirements,
          receiptInfo: receipt as never,
          productInfo: {
            name,
            brand: { id: brandId, name: brands.find((brand) => brand.brandId === brandId)!.nameCn },
            category: { id: productCategoryId },
            newOrold: { id: '10002003' },
          },
          imgUrlList: imgUrlList.slice(0, 3).map(({ url }) => ({ url, type: 1 })),
        },
        daysAgo(days, 11, 5),
      ),
    )
  }
  function dated(deposit: Deposit) {
    deposit.collection.operatorDate = deposit.time
    return deposit
  }
  /** Bills a deposit, or some of its goods. */
  function billed(deposit: Deposit, days: number, lines = deposit.lines.filter(isWaiting)) {
    const deal = lines.reduce((sum, { estimatePrice }) => sum.plus(estimatePrice), Big(0))
    const left = deal.minus(lines.reduce((sum, { depositPrice }) => sum.plus(depositPrice), Big(0)))
    sell(
      context,
      {
        ...people,
        customerId: deposit.customerId,
        saleChannel2Id: '101',
        shipmentStatus: 2,
        products: lines.map(({ good, estimatePrice }) => ({ id: good.id, dealPrice: estimatePrice, count: '1' })),
        [deposit.kind === 'booked' ? 'bookedOrderId' : 'depositMatchId']: deposit.id,
        dealAmount: deal.toFixed(),
        depositAmount: deal.minus(left).toFixed(),
        receivables: left.toFixed(),
        receivablesInfo: paid(Number(left)),
      },
      daysAgo(days, 16, 30),
    ).collection.operatorDate = daysAgo(days, 16, 30)
  }

  const [reserved, sought] = free.slice(-8, -6) as [Good, Good]
  book([reserved], 2000, 5, 2)
  setFoundGood(
    context,
    search(6, 12, '30', 1000, sought.sellPrice, { ...wanted, name: sought.name }),
    sought,
    daysAgo(3, 15),
  )
  // Partly paid; the payment code for the rest is still open.
  book([first], 3000, 7, 1, {
    accounts: [...paid(1000).accounts!, { accountId: code.id, amount: '2000', colType: 2, colSetAccId: 0 }],
  })
  setFoundGood(
    context,
    search(8, 20, '15', 2000, second.sellPrice, { ...wanted, name: second.name }),
    second,
    daysAgo(9, 15),
  )

  const [one, other, third, fourth, fifth, many] = free.slice(20) as [Good, Good, Good, Good, Good, Good]
  const inPart = book([one, other], 1000, 9, 6)
  billed(inPart, 4, inPart.lines.slice(0, 1))
  billed(book([third], 1500, 10, 9), 5)
  cancelDeposit(context, book([fourth], 500, 11, 8), {
    isDeposit: 2,
    account: '招商银行 6214 8312 1000',
    cancelMemo: '客户改变主意',
  })
  search(12, 40, '30', 2000, '98000')
  search(
    13,
    3,
    '14',
    1000,
    '46000',
    { ...wanted, name: 'Classic Flap 中号 黑金', requirements: '带盒子和尘袋' },
    paid(0),
  )
  const deal = search(14, 25, '30', 1000, fifth.sellPrice, { ...wanted, name: fifth.name })
  setFoundGood(context, deal, fifth, daysAgo(10, 12))
  billed(deal, 7)
  cancelDeposit(
    context,
    search(15, 30, '20', 800, '12000', {
      ...wanted,
      name: 'Tank Must 小号 精钢',
      requirements: '只要公价款，表带无改动',
    }),
    { isDeposit: 1, cancelReason: 1 },
  )
  many.productCount = 3
  merchant.orders.sort((before, after) => before.time.localeCompare(after.time))
}
