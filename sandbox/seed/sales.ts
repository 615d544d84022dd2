/*
 * Gives a merchant accounts and gifts, creates paid sales, and then brings the orders into
 * different states. `seedMoney` has to come first, because a sale is paid into the first account
 * and a later step needs one that accepts codes. `seedOrders` creates nothing: it works on the
 * merchant's orders by their place from the end, so it has to run after the sales, and the order
 * of the list decides which one gets which state.
 */
import Big from 'big.js'
import type { CollectionLine } from '@/models/collection'
import { type StoredGift, noteGift } from '../store/gifts.ts'
import type { Good } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { collect } from '../store/money.ts'
import type { Order } from '../store/orders.ts'
import { type Employee, ownerOf, shopsOf } from '../store/organisation.ts'
import { cancelSale, sell, ship } from '../store/sales.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'
import { openAccounts } from './customers.ts'
import type { dice } from './random.ts'

/** The accounts by kind. "*" accepts payment codes, "-" is frozen. */
const accountsOf = ({ shops: [first, second] }: Merchant) => ({
  现金: '保险柜',
  微信: `${first!.shopName}* ${second?.shopName ?? '备用手机'}*`,
  支付宝: '公司账户',
  银行卡: '招商银行6225 工商银行旧卡-',
})
/** The gifts; the last one is disabled. */
const gifts = [
  ['真丝方巾', 'scarf-orange-gold', 30],
  ['皮具护理套装', 'care-caramel-steel', 12],
  ['品牌香氛蜡烛', 'candle-cream-gold', 3],
  ['节日礼盒', 'present-green-gold', 8],
] as const

/** Adds accounts and gifts to a merchant. */
export function seedMoney(world: World, merchant: Merchant) {
  // The marks at the end become fields and are cut from the name: '工商银行旧卡-' gives the account
  // '工商银行旧卡' with status 2. Accounts are split at spaces, so a shop name with a space would become
  // two.
  for (const [kind, list] of Object.entries(accountsOf(merchant))) {
    // The kind has to be the name of an account group, or this throws.
    const { id: groupId } = merchant.accountGroups.find(({ name }) => name === kind)!
    for (const text of list.split(' '))
      merchant.accounts.push({
        id: world.newId('entry'),
        groupId,
        name: text.replace(/[*-]$/, ''),
        status: text.endsWith('-') ? 2 : 1,
        code: text.endsWith('*'),
      })
  }
  for (const [name, look, count] of gifts) {
    const gift: StoredGift = {
      id: world.newId('gift'),
      name,
      imageUrl: `/storage/goods/${look}/0.jpg`,
      count,
      useCount: 0,
      createTime: daysAgo(60, 10),
      creator: merchant.employees[0]!.userName,
      memo: '',
      status: 1,
      log: [],
    }
    merchant.gifts.push(gift)
    // The log entry has the time of the gift, so its history starts 60 days ago as well.
    noteGift(gift, { user: merchant.employees[0]! }, '新增赠品', `${name}，库存${count}件`, gift.createTime)
  }
  merchant.gifts.at(-1)!.status = 2
  openAccounts(world, merchant)
}

/** Creates a sale as the form would send it, paid in the shop. */
export function sellOne(
  { world, merchant, user }: { world: World; merchant: Merchant; user: Employee },
  goods: Good[],
  time: string,
  values: { price: (good: Good) => string; customerId: string; channelId: string },
): Order {
  // Changes the goods of the caller, before the sale is made.
  for (const good of goods) good.status = 3
  const products = goods.map((good) => ({ id: good.id, dealPrice: values.price(good), count: '1' }))
  // Adds up with Big, as prices are strings and floats would round: '1999.9' and '0.1' give
  // '2000'. The total is also the amount received, so nothing stays open.
  const deal = products.reduce((sum, { dealPrice }) => sum.plus(dealPrice), Big(0)).toFixed()
  const order = sell(
    { world, merchant, user, token: '' },
    {
      customerId: values.customerId,
      saleChannel2Id: values.channelId,
      shopId: shopsOf({ merchant, user })[0]!.shopId,
      mainSellerId: user.userId,
      shipmentStatus: 2,
      products,
      dealAmount: deal,
      depositAmount: '0',
      receivables: deal,
      receivablesInfo: {
        accounts: [{ accountId: merchant.accounts[0]!.id, amount: deal, colType: 1, colSetAccId: 0 }],
      },
    },
    time,
  )
  // Dates the payment to the sale as well, so that old sales aren't paid today.
  order.collection.operatorDate = time
  return order
}

/** Sales in all states. */
export function seedOrders(world: World, merchant: Merchant, { pick }: ReturnType<typeof dice>) {
  const context = ownerOf(world, merchant)
  // The last six aren't shipped. Counted from the end, the fourth is then cancelled, the third is
  // unpaid and the second is paid in two parts.
  for (const order of merchant.orders.slice(0, -6)) {
    // About one in three goes by express. The number is made of the order's id, so '57' gives
    // SF1000000000057, and the last digits of the customer's mobile number go with it.
    const mode = pick([1, 1, 2])
    const customer = merchant.customers.find(({ customerId }) => customerId === order.customerId)!
    ship(
      context,
      order,
      {
        mode,
        imgUrl: '',
        ...(mode === 2 && { expressNo: `SF1${order.id.padStart(12, '0')}`, tailNumber: customer.mobile.slice(-4) }),
      },
      order.time,
    )
  }
  cancelSale(context, merchant.orders.at(-4)!, false, '招商银行 6214 8312 1000', '客户改变主意')
  const [unpaid, part] = merchant.orders.slice(-3, -1)
  unpaid!.collection.accounts = []
  // Has to be read before the collection is replaced below. An amount of '5800' is split into 1000
  // in cash and 4800 by code, so the sum stays the same. The order has to cost more than 1000, or
  // the second part wouldn't be positive.
  const [{ amount }] = part!.collection.accounts as [CollectionLine]
  const [cash, code] = [merchant.accounts[0]!, merchant.accounts.find((account) => account.code)!]
  part!.collection = collect(
    context,
    {
      accounts: [
        { accountId: cash.id, amount: '1000', colType: 1, colSetAccId: 0 },
        { accountId: code.id, amount: Big(amount).minus(1000).toFixed(), colType: 2, colSetAccId: 0 },
      ],
    },
    part!.customerId,
    part!,
  )
}
