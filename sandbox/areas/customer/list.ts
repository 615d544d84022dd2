/*
 * Finds customers by text, filters and rankings, for the list and for its summary. One search
 * serves both, so that they describe the same people. It first works out the habits and level of
 * each customer, then the rankings, and keeps those who meet all conditions. The list hands the
 * habits on to fieldsOf, which would otherwise work them out again.
 */
import type { CustomerListQuery } from '@/models/customer/list'
import { LogType } from '@/models/search'
import type { Context } from '../../store/context.ts'
import { type Habits, businessOfAll, habitsOf, levelOf } from '../../store/customer-business.ts'
import { type Customer, customersOf } from '../../store/customers.ts'
import { rememberSearch } from '../../store/searches.ts'
import { among, mentioned, within } from '../../utils/filters.ts'
import { type Operations, paged } from '../operations.ts'
import { fieldsOf } from './fields.ts'

/**
 * What the search knows about one customer. The rankings are sets of these very objects, so they
 * mustn't be copied between ranking and filtering.
 */
interface KnownCustomer {
  customer: Customer
  habits: Habits
  level: ReturnType<typeof levelOf>
}

/** The texts in which each kind of search looks. */
const texts: Record<number, (customer: Customer) => string[]> = {
  [LogType.customer]: ({ name, codeName, mobile, wechat }) => [name, codeName, mobile, wechat],
  [LogType.customerName]: ({ name }) => [name],
  [LogType.customerMobile]: ({ mobile }) => [mobile],
}

/** The customers with the highest numbers: the first 10, 50 or 100, or all above 0. */
function topCustomers(all: KnownCustomer[], [rank]: number[] = [], times: (habits: Habits) => number) {
  // Only the first rank chosen counts. Without one everybody stays, including customers whose
  // number is 0.
  if (!rank) return all
  // filter makes a new array, so sorting doesn't disturb the order of all. A rank other than 1, 2
  // or 3 has no limit in the table; slice then gets undefined and keeps everyone above 0.
  return all
    .filter(({ habits }) => times(habits))
    .sort((one, other) => times(other.habits) - times(one.habits))
    .slice(0, { 1: 10, 2: 50, 3: 100 }[rank])
}

/** Filters the customers, for the list as well as for its figures. */
function search(
  context: Context,
  { select = {}, shortcut = {}, keyWords, type = LogType.customer }: CustomerListQuery,
): KnownCustomer[] {
  const { merchant } = context
  // Called once for the merchant; the function it returns then gives the business of each
  // customer, which serves habits and level alike.
  const businessOf = businessOfAll(merchant)
  const all = customersOf(context).map((customer) => {
    const business = businessOf(customer)
    return {
      customer,
      habits: habitsOf(merchant, customer, business),
      level: levelOf(merchant, customer, business.orders),
    }
  })
  // Both rankings are made among all customers, before the other filters. With the first 10 and
  // one shop chosen, the result is those of the 10 who belong to this shop, perhaps only 3.
  const buyers = new Set(topCustomers(all, select.consumeRanking, ({ bought }) => bought))
  const suppliers = new Set(topCustomers(all, select.recycleRanking, ({ brought }) => brought))

  return all.filter((known) => {
    const { customer, habits, level } = known
    // The type must be a key of texts, or the call throws. Properties with several values, such as
    // tags, are spread so that among gets them one by one. A shortcut that isn't set tests
    // nothing.
    return (
      mentioned(keyWords, ...texts[type]!(customer)) &&
      buyers.has(known) &&
      suppliers.has(known) &&
      within({ startTime: select.createMinTime, endTime: select.createMaxTime }, customer.createTime) &&
      within({ startTime: select.businessMinTime, endTime: select.businessMaxTime }, habits.lastBusiness) &&
      among(select.customerSource, customer.customerSource) &&
      among(select.customerTag, ...customer.tagList) &&
      among(select.customerGrade, level?.id) &&
      among(select.buyActivation, habits.buyActivation) &&
      among(select.sellActivation, habits.sellActivation) &&
      among(select.followWarning, ...habits.followWarning) &&
      among(select.lossType, ...habits.lossType) &&
      among(select.activeType, ...habits.activeType) &&
      among(select.shopId, customer.shopId) &&
      among(select.maintainer, customer.maintainer) &&
      among(select.assist, ...customer.assistIds) &&
      among(select.customerStatus, customer.status) &&
      among(select.sex, customer.sex) &&
      (!shortcut.lumeaBindStatus || customer.lumeaBindStatus) &&
      (!shortcut.customerAttribute || habits.potential) &&
      (!shortcut.customerType || customer.customerType === shortcut.customerType) &&
      (!shortcut.clock || habits.clock)
    )
  })
}

/** The share of customers who have come more than once; empty if there are none. */
function returnRate(times: number[]) {
  // Customers who never came are dropped and don't lower the rate: 0, 1, 2, 3 leaves three
  // customers, two of them above 1, which gives 67/%.
  const came = times.filter(Boolean)
  return came.length ? `${Math.round((came.filter((count) => count > 1).length / came.length) * 100)}/%` : ''
}

export const operations: Operations = {
  '/api/Customers/GetCustomersListById': (query, context) => {
    // Remembered with the first page only, so that loading further pages doesn't note the same
    // search again.
    if (query.pageIndex === 1) rememberSearch(context.user, query.keyWords, query.type ?? LogType.customer)
    // Paging comes before fieldsOf, so the values are put together only for the customers of this
    // page.
    const { list, total } = paged(search(context, query), query)
    return { list: list.map(({ customer, habits }) => fieldsOf(context, customer, habits)), total }
  },
  '/api/Customers/GetCustomersDataSummary': (query, context) => {
    // The figures cover all found customers, whatever page the query names.
    const found = search(context, query).map(({ habits }) => habits)
    return {
      customerCount: `${found.length}/人`,
      rebuyRate: returnRate(found.map(({ bought }) => bought)),
      resaleRate: returnRate(found.map(({ brought }) => brought)),
    }
  },
}
