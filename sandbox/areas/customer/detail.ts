/*
 * Answers questions about a single customer, from basic values, tags and preferences to log and
 * follow-ups, and carries out changes of status, tags and assistants as well as the deletion.
 * Reads start from findCustomer, changes from changeableCustomer, which has to come before any
 * write. Changes are made directly on the customer object that the merchant holds, and each is
 * noted. A refusal ends the request, so lookups and checks that can refuse stand before the write
 * they guard.
 */
import { type CustomerPreference, IntentionType } from '@/models/customer/record'
import type { PermissionCode } from '@/models/rights'
import { getDicName } from '@/models/source-item'
import { addDays, weekdayOf } from '@/utils/day'
import { brands } from '../../constants/brands.ts'
import { parentOf } from '../../constants/dictionaries.ts'
import { type Context, refuse } from '../../store/context.ts'
import { ordersOf, suppliesOf } from '../../store/customer-business.ts'
import { fieldsInWords } from '../../store/customer-fields.ts'
import { changeableCustomer, findCustomer, noteCustomer } from '../../store/customers.ts'
import type { Good } from '../../store/goods.ts'
import { unconfirmedOf, walletOf } from '../../store/money.ts'
import { soldItems } from '../../store/orders.ts'
import { addRecord } from '../../store/records.ts'
import { changesCustomer, may, seesDocument, seesGood } from '../../store/rights.ts'
import { day, momentOf } from '../../utils/time.ts'
import { contactOf } from '../embedded.ts'
import type { Operations } from '../operations.ts'
import { fieldsOf } from './fields.ts'

/**
 * Milliseconds in a day: 24 × 60 × 60 × 1000.
 */
const DAY = 86_400_000

/** The records with these ids and their names; refused if one of them doesn't exist. */
const findNamed = <Row>(rows: Row[], ids: string[], idOf: (row: Row) => string, nameOf: (row: Row) => string) =>
  ids.map((id) => ({ id, name: nameOf(rows.find((row) => idOf(row) === id) ?? refuse('所选记录已被删除')) }))
/**
 * The names come in the order of ids, and an id given twice appears twice.
 */
const findStaff = ({ merchant }: Context, ids: string[]) =>
  findNamed(
    merchant.employees,
    ids,
    ({ userId }) => userId,
    ({ userName }) => userName,
  )
const findTags = ({ merchant }: Context, ids: string[]) =>
  findNamed(
    merchant.entries.customerTags,
    ids,
    ({ id }) => id,
    ({ name }) => name,
  )
/**
 * Text for the notes: two tags are joined as 甲、乙, and an empty list becomes 无, so that clearing a
 * list also leaves a readable note.
 */
const inOneText = (rows: { name: string }[]) => rows.map(({ name }) => name).join('、') || '无'

/**
 * Sorts a copy by the number of occurrences, highest first: a, b, b gives b. On a tie the text
 * that came first wins, since sorting is stable. The list must not be empty; preferenceOf makes
 * sure of that by returning early.
 */
const mostFrequent = (texts: string[]) =>
  texts.toSorted(
    (one, other) => texts.filter((text) => text === other).length - texts.filter((text) => text === one).length,
  )[0]!

/**
 * The category and brand that a customer deals in most, the range of prices and the usual number of days until
 * he comes again. Users without the right don't get the prices.
 */
function preferenceOf(
  context: Context,
  right: PermissionCode,
  deals: { good: Good; price: string; time: string }[],
): CustomerPreference {
  // Without deals there is no most frequent category, and Math.min of no prices would be Infinity.
  if (!deals.length) return {}
  const category = mostFrequent(deals.map(({ good }) => good.productCategoryId))
  const brand = mostFrequent(deals.map(({ good }) => good.brandId))
  const prices = deals.map(({ price }) => Number(price))
  // Several deals on one day count as one visit: the first ten characters of the time are its day,
  // and the Set drops repeated ones.
  const days = [...new Set(deals.map(({ time }) => momentOf(time.slice(0, 10))))]
  // The period is the average gap between visits: three days of visit that span 30 days give 30 /
  // (3 - 1) = 15. A single day gives 0 / 1 = 0, as Math.max keeps the divisor from being 0.
  // Category and brand must exist among the constants, or the lookup throws. Without the right,
  // false is spread, which adds nothing, so priceRange is missing altogether.
  return {
    category: { children: { name: parentOf(category)!.option!.find(({ id }) => id === category)!.name } },
    brand: { name: brands.find(({ brandId }) => brandId === brand)!.nameCn },
    ...(may(context, right) && { priceRange: { low: Math.min(...prices), high: Math.max(...prices) } }),
    consumerPeriod: Math.round((Math.max(...days) - Math.min(...days)) / DAY / Math.max(1, days.length - 1)),
  }
}

export const operations: Operations = {
  '/api/Customers/GetCustomerDetails': ({ id }, context) => {
    const customer = findCustomer(context, id)
    // The points are called integral in this answer, so usePoints is taken out and doesn't appear
    // a second time. Values from contactOf are spread later and win over a common field of the
    // same name.
    const { usePoints: integral, ...fields } = fieldsOf(context, customer)
    return {
      ...fields,
      ...contactOf(context, customer),
      integral,
      remainingSum: Number(walletOf(context.merchant, id)),
      editStatus: changesCustomer(context)(customer),
    }
  },
  '/api/Customers/GetCustomerBase': ({ id }, context) => {
    const { merchant } = context
    const customer = findCustomer(context, id)
    const { creator, assistIds, customerSource, account, choosable, remark, imgUrlList } = customer
    // Without the right sale_customer_all_info, account and choosable are left out rather than
    // masked. A source that no longer exists just gives undefined, whereas an assistant who no
    // longer exists refuses the whole request through findStaff.
    return {
      ...fieldsOf(context, customer),
      createUser: creator,
      customerShowCode: `KH${merchant.shareId}${id}`,
      assistList: findStaff(context, assistIds),
      customerSource: merchant.entries.customerSources.find((source) => source.id === customerSource)?.name,
      ...(may(context, 'sale_customer_all_info') && {
        account,
        choosable: fieldsInWords(merchant.customerFields, choosable),
      }),
      remark,
      imgUrlList,
    }
  },
  '/api/Customers/GetCustomerLikeness': ({ id }, context) => {
    const { tagList, intentionId, intentionContent } = findCustomer(context, id)
    // A tag that the merchant no longer has refuses the request through findTags.
    return {
      tagList: findTags(context, tagList).map((tag) => ({ tagId: tag.id, tagName: tag.name })),
      intention: intentionId.map((one) => getDicName(IntentionType, one)).join('、'),
      intentionContent,
    }
  },
  '/api/Customers/GetConsumePreference': ({ id }, context) => {
    // Every sold item is a deal of its own: an order with two items of a brand weighs twice when
    // the brand is chosen, but its day counts once for the period.
    const orders = ordersOf(context.merchant, findCustomer(context, id)).filter(seesDocument(context))
    return preferenceOf(
      context,
      'business_order_deal',
      soldItems(context.merchant, orders).map(({ good, line, time }) => ({ good, price: line.dealPrice, time })),
    )
  },
  '/api/Customers/GetConsignPreference': ({ id }, context) => {
    // Here the price is the sell price and the time is that of the stock-in, so the period tells
    // how often the customer brings something.
    const goods = suppliesOf(context.merchant, findCustomer(context, id)).filter(seesGood(context))
    return preferenceOf(
      context,
      'products_manage_sellprice',
      goods.map((good) => ({ good, price: good.sellPrice, time: good.stockInDate })),
    )
  },

  '/api/Customers/SaveCustomersStatusInfo': ({ id, customerStatus }, context) => {
    const customer = changeableCustomer(context, id)
    customer.status = customerStatus
    // Status 1 is noted as unfreezing, any other value as freezing.
    noteCustomer(
      customer,
      context,
      customerStatus === 1 ? '解冻客户' : '冻结客户',
      `${customer.name}(${customer.codeName})`,
    )
  },
  '/api/Customers/DelCustomersinfoById': ({ id }, context) => {
    const { merchant } = context
    const customer = changeableCustomer(context, id)
    // Business of any kind blocks the deletion, because its customerId would point to nobody
    // afterwards. ordersOf is used without the filter by rights here, so orders that the user
    // can't see block it too.
    const business = [
      ordersOf(merchant, customer),
      merchant.goods.filter(({ productProvider }) => productProvider === id), // also new ones, which aren't among what customers bring
      customer.outside,
      [...merchant.deposits, ...merchant.services, ...merchant.purchaseReturns].filter(
        ({ customerId }) => customerId === id,
      ),
    ]
    if (business.some(({ length }) => length)) refuse('该客户已有业务记录，不可删除')
    // Unconfirmed money counts as well: a wallet of 0 with 20 unconfirmed is refused.
    if (!walletOf(merchant, id).plus(unconfirmedOf(merchant, id)).eq(0)) refuse('客户钱包还有余额，不可删除')
    // indexOf compares by identity, so changeableCustomer has to return the very object from the
    // list. For a copy it would give -1, and splice would remove the last customer instead.
    merchant.customers.splice(merchant.customers.indexOf(customer), 1)
    // The customer's own log disappears with him, so the deletion is recorded with the merchant.
    addRecord(merchant, 'deleteCustomer', context.user, { 客户: `${customer.name}(${customer.codeName})` })
  },
  '/api/Customers/AddCustomerTag': ({ id, tagIds }, context) => {
    const customer = changeableCustomer(context, id)
    // findTags refuses unknown ids while tagList is still unchanged, so the note has to come
    // before the assignment. The ids given replace the whole list and aren't added to it.
    noteCustomer(customer, context, '编辑客户标签', inOneText(findTags(context, tagIds)))
    customer.tagList = tagIds
  },
  '/api/Customers/AddCustomerAssist': ({ id, assistIds }, context) => {
    const customer = changeableCustomer(context, id)
    // As with tags, an unknown employee refuses the request before assistIds is replaced.
    noteCustomer(customer, context, '编辑协助人', inOneText(findStaff(context, assistIds)))
    customer.assistIds = assistIds
  },

  '/api/Customers/GetOperatingRecord': ({ id }, context) => findCustomer(context, id).log,
  '/api/CustomerFollow/GetCustomerFollowList': ({ id }, context) => {
    const { follows } = findCustomer(context, id)
    // The week starts on Monday: weekday 1 goes back (1 + 6) % 7 = 0 days, 3 goes back 2, and 0
    // for Sunday goes back 6.
    const monday = addDays(day(), -((weekdayOf(day()) + 6) % 7))
    // Days are compared as texts, which works because year, month and day are padded and stand in
    // this order. Follow-ups dated after today count in total, but not for the week or month.
    const since = (first: string) =>
      follows.filter(({ followDate }) => followDate >= first && followDate <= day()).length
    // A follow type that has been removed gives an empty name, so the follow-up itself is still
    // listed.
    const nameOf = (typeId: string) =>
      context.merchant.entries.followTypes.find((type) => type.id === typeId)?.name ?? ''
    // The week can reach back into the month before, so w may be larger than m in the first days
    // of a month. toSorted leaves the stored follow-ups in their own order.
    return {
      total: follows.length,
      w: since(monday),
      m: since(`${day().slice(0, 7)}-01`),
      datas: follows
        .toSorted((one, other) => other.followDate.localeCompare(one.followDate))
        .map(({ id, followDate, followTypeId, followContent, imgList, operator }) => ({
          id,
          followDate,
          followContent,
          imgList,
          followTypeName: nameOf(followTypeId),
          customerFollowPeople: operator,
        })),
    }
  },
}
