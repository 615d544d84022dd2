/*
 * Adds service orders for goods in stock and for items that customers bring, in different states.
 * Small helpers build the parts: one for the money, one for an item, one for the work, and `add`
 * puts them together and hands them to the store. Money is given twice, for the order and for its
 * items, and both have to agree. Cancelled orders are first added like others and then cancelled
 * through the store.
 */
import { OrderType } from '@/models/service-order'
import { brands } from '../constants/brands.ts'
import { goodsOf, isFree } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import {
  type BroughtItem,
  type GivenMoney,
  type ServiceKind,
  type ServiceState,
  addService,
  cancelService,
} from '../store/services.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/**
 * 1 means that there is a cost or an income, 2 that there is none.
 */
const free: GivenMoney = { hasCost: 2, hasIncome: 2 }
/**
 * Three values: the money of the order, then cost and income of an item. `add` takes the first and
 * `item` the other two, so both get the same call, as in `withCost('120')`.
 */
const withCost = (cost: string): [GivenMoney, string, string] => [
  { hasCost: 1, hasIncome: 2, account: '招商银行 6225 8801 2345 6789' },
  cost,
  '',
]
const withIncome = (income: string, accountId: string): [GivenMoney, string, string] => [
  {
    hasCost: 2,
    hasIncome: 1,
    receivablesInfo: { accounts: [{ accountId, amount: income, colType: 1 }], imgList: [], walletAmount: 0 },
  },
  '',
  income,
]
const none: [GivenMoney, string, string] = [free, '', '']

/** Appraisals and maintenance in all states; one has begun today, one is overdue. */
export function seedServices(world: World, merchant: Merchant) {
  // Falls back to the first employee for a merchant without this sign-in name.
  const user = merchant.employees.find(({ userLogin }) => userLogin === 'xukai') ?? merchant.employees[0]!
  const context = { world, merchant, user, token: '' }
  const { entries, accounts, customers } = merchant
  // Places are taken by position below, so the merchant needs three warehouses; with fewer, some
  // moves have no target.
  const places = merchant.warehouses.map(({ warehouseId: id, name }) => ({ id, name }))
  merchant.appraisalMoves = {
    pass: places[1],
    notPass: places[2],
    dispute: places[2],
    appraising: places[2],
    cancel: places[1],
  }
  merchant.maintainMoves = { done: places[2], todo: places[2], cancel: places[1] }

  // The first 20 are left for other uses. The calls below go up to position 7, so at least 28
  // goods have to be free and without other costs. The list is made once and doesn't change while
  // services are added.
  const goods = goodsOf(merchant)
    .filter((good) => isFree(good) && good.otherCosts.length === 0)
    .slice(20)
  const account = accounts[0]!.id
  const customer = customers.find(({ customerType }) => customerType === 1)!
  const begun = (days: number) => ({ day: daysAgo(days).slice(0, 10), initiatorId: user.userId })
  // `more` comes last and can replace any field before it.
  const item = (at: number, [, cost, income]: [GivenMoney, string, string], more: object = {}) => ({
    id: goods[at]!.id,
    cost,
    income,
    ...more,
  })
  // For items that aren't in stock: they have no id of a good, but describe themselves. The brand
  // has to be in the list by its English name, or this throws.
  const brought = (name: string, brand: string, categoryId: string, shape: string, more: Partial<BroughtItem>) => ({
    brought: {
      name,
      brandId: brands.find(({ nameEn }) => nameEn === brand)!.brandId,
      categoryId,
      pictures: [`/storage/goods/${shape}/0.jpg`],
      ...more,
    },
  })
  // The first two projects, with a maintainer only once the work has begun.
  const work = (maintained: boolean) =>
    entries.maintainProjects.slice(0, 2).map(({ id }) => ({ id, maintainerIds: maintained ? [user.userId] : [] }))

  // `days` says how long ago the order began and sets both its day and its time. `more` comes
  // last, so it can replace the defaults, such as the remark.
  const add = (
    kind: ServiceKind,
    type: number,
    state: ServiceState,
    days: number,
    cycle: number,
    money: [GivenMoney, string, string],
    items: object[],
    more: object = {},
  ) =>
    addService(
      context,
      kind,
      type,
      { state, ...begun(days), cycle, money: money[0], items, remark: '加急', ...more },
      daysAgo(days, 11, 20),
    )
  const { STOCK, CUSTOMER } = OrderType
  const result = { result: 1, accessory: ['1', '2', '5'], remark: '各部位工艺、刻印与编码一致' }
  const organizationId = entries.appraisalOrganizations[1]!.id

  add('appraisal', STOCK, 'running', 0, 3, none, [item(0, none), item(1, none)], { appraiserIds: [user.userId] })
  // Began nine days ago with a cycle of 3 and is still running, so it is overdue. It is done by an
  // outside organization, hence no appraiser.
  add('appraisal', STOCK, 'running', 9, 3, withCost('120'), [item(2, withCost('120'))], {
    serverType: 2,
    organizationId,
  })
  add('appraisal', STOCK, 'done', 6, 2, withCost('80'), [item(3, withCost('80'), result)], {
    appraiserIds: [user.userId],
    completeDay: daysAgo(5).slice(0, 10),
  })
  // `cancelService` needs the order itself, which `add` returns.
  cancelService(context, add('appraisal', STOCK, 'running', 8, 3, none, [item(4, none)]), {
    id: '',
    reason: 2,
    remark: '商品已被客户取回',
    isTransfer: 2,
  })
  // `item` can't be used, as it looks up a good in stock. So the income is written by hand and has
  // to be the amount in `withIncome`.
  add(
    'appraisal',
    CUSTOMER,
    'running',
    1,
    5,
    withIncome('200', account),
    [
      {
        ...brought('菱格链条口盖包', 'Chanel', '10002', 'flap-black-gold', {
          channelId: entries.purchasingChannels[0]!.id,
          price: '38000',
        }),
        income: '200',
      },
    ],
    { customerId: customer.customerId },
  )

  add('maintenance', STOCK, 'waiting', 0, 7, none, [item(5, none, { projects: work(false) })])
  add('maintenance', STOCK, 'running', 12, 7, withCost('260'), [item(6, withCost('260'), { projects: work(true) })])
  // The same good as in the finished appraisal above, so it has a history of both kinds.
  add('maintenance', STOCK, 'done', 7, 7, none, [item(3, none, { projects: work(true), remark: '已清洁并抛光五金' })], {
    completeDay: daysAgo(3).slice(0, 10),
  })
  cancelService(context, add('maintenance', STOCK, 'waiting', 5, 7, none, [item(7, none, { projects: work(false) })]), {
    id: '',
    reason: 3,
    remark: '',
    isTransfer: 2,
  })
  add(
    'maintenance',
    CUSTOMER,
    'waiting',
    2,
    10,
    withIncome('480', account),
    [
      {
        ...brought('精钢自动机械表', 'Audemars Piguet', '10024', 'octagon-blue-steel', { newOrOld: '10002004' }),
        income: '480',
        projects: work(false),
      },
    ],
    { customerId: customer.customerId },
  )

  // An item with all kinds of costs.
  const { id } = merchant.goods.find(({ otherCosts }) => otherCosts.some(({ type }) => type === 1))!
  // This good has a cost already, so it can't come from `goods`, which leaves those out. The
  // appraisal adds 150 and the maintenance below 480.
  add('appraisal', STOCK, 'done', 18, 2, withCost('150'), [{ ...result, id, cost: '150' }], {
    appraiserIds: [user.userId],
    completeDay: daysAgo(17).slice(0, 10),
  })
  add('maintenance', STOCK, 'done', 16, 7, withCost('480'), [{ id, cost: '480', projects: work(true) }], {
    completeDay: daysAgo(12).slice(0, 10),
  })

  // A fake one, and one that isn't.
  const fake = brought('水桶手提包', 'Louis Vuitton', '10002', 'flap-black-gold', { price: '9000' })
  const genuine = brought('日志型 36', 'Rolex', '10024', 'octagon-blue-steel', { price: '52000' })
  // Both items are in one order, so its results differ: 2 for the fake, 1 for the genuine one,
  // which takes the shared `result`.
  const results = [
    { ...fake, result: 2, remark: '刻印字体与正品不符' },
    { ...genuine, ...result },
  ]
  add('appraisal', CUSTOMER, 'done', 20, 3, none, results, {
    customerId: customer.customerId,
    appraiserIds: [user.userId],
    completeDay: daysAgo(19).slice(0, 10),
  })
}
