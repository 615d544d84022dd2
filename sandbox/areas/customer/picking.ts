/*
 * Serves the pickers for customers and the lookup of chosen ones by id. pickCustomers takes a
 * function that offers customers and returns the handler, so the three pickers differ only in whom
 * they offer and whether frozen customers are among them. Rows are built last, just for the
 * customers that are sent.
 */
import type { BuyerRow } from '@/models/customer/record'
import { isInUse } from '@/models/in-use'
import type { Context } from '../../store/context.ts'
import { levelOf } from '../../store/customer-business.ts'
import { type Customer, customersOf } from '../../store/customers.ts'
import { pointsOf } from '../../store/money.ts'
import { may, namesCustomer, seesAccounts } from '../../store/rights.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

interface CustomerQuery extends Paging {
  name?: string
  keyWords?: string
  customerType?: number
}

/**
 * The customer's shop must exist, or this throws, whereas a customer without a level gets an
 * undefined customerGrade.
 */
const toRow = ({ merchant }: Context, customer: Customer): BuyerRow => {
  const { customerId, name, codeName, customerLogo: logo, shopId } = customer
  return {
    customerId,
    name,
    codeName,
    logo,
    customerGrade: levelOf(merchant, customer)?.name,
    points: pointsOf(merchant, customerId),
    shopName: merchant.shops.find((shop) => shop.shopId === shopId)!.shopName,
  }
}

/**
 * namesCustomer gets the context once and returns the test that is then run for each customer.
 */
const namedCustomers = (context: Context) => context.merchant.customers.filter(namesCustomer(context))

/** The customers for pickers, with some that stand for those chosen lately. */
const pickCustomers =
  (offered: (context: Context) => Customer[], frozenToo = false) =>
  ({ name = '', keyWords = name, customerType, ...paging }: CustomerQuery, context: Context) => {
    // The name serves as search text if keyWords is undefined. The text may stand anywhere in
    // name, codeName or mobile, but upper and lower case must agree. A customerType of 0 or
    // undefined filters nothing.
    const found = offered(context).filter(
      (customer) =>
        (frozenToo || isInUse(customer)) &&
        (!customerType || customer.customerType === customerType) &&
        [customer.name, customer.codeName, customer.mobile].some((text) => text.includes(keyWords.trim())),
    )
    const { list, total } = paged(found, paging)
    // The total counts all matches. common takes the third to fifth of them from found, not from
    // the page, so it is the same on every page; with fewer than three matches it is empty, as it
    // is during a search.
    return {
      list: list.map((customer) => toRow(context, customer)),
      total,
      common: keyWords ? [] : found.slice(2, 5).map((customer) => toRow(context, customer)),
    }
  }

export const operations: Operations = {
  /** For forms, which fill in these values. Hidden ones are left out, because a form would save "***". */
  '/api/Customers/GetCustomerNameByIds': ({ ids }, context) =>
    namedCustomers(context)
      .filter(({ customerId }) => ids.includes(customerId))
      .map(({ customerId, name, account, mobile }) => ({
        id: customerId,
        name,
        ...(seesAccounts(context) && { account }),
        ...(may(context, 'sale_customer_all_info') && { mobile }),
      })),
  '/api/Customers/GetCustomersSelectList': pickCustomers(namedCustomers),
  '/api/Customers/GetCommonCustomers': pickCustomers(customersOf),
  // Filters also offer frozen customers, and so do returns to a provider.
  '/api/Customers/GetCustomersChoiceList': pickCustomers(namedCustomers, true),
}
