/*
 * Answers lookups of customers by id and three customer pickers that share one function. A picker
 * filters the merchant's customers, turns each match into a row with points and shop name, and
 * pages the rows, adding a few of them as common ones.
 */
import type { CustomerRow } from '@/models/customer'
import { type Context, type Operations, type Paging, paged } from '../operations.ts'
import type { Customer } from '../seed/customers.ts'
import { pointsOf } from '../store/money.ts'

interface Wanted extends Paging { name?: string; keyWords?: string; customerType?: number }

/**
 * The customer's shopId must belong to a shop of the merchant, or reading shopName throws.
 */
const row = (merchant: Context['merchant'], { customerId, name, codeName, logo, shopId, customerGrade }: Customer): CustomerRow =>
  ({ customerId, name, codeName, logo, customerGrade, points: pointsOf(merchant, customerId), shopName: merchant.shops.find((shop) => shop.shopId === shopId)!.shopName })

/** Found customers; those chosen lately come with the first page. */
function choice({ name = '', keyWords = name, customerType, ...paging }: Wanted, { merchant }: Context) {
  // A customerType of 0 or undefined filters nothing.
  const found = merchant.customers.filter((customer) =>
    (!customerType || customer.customerType === customerType) && [customer.name, customer.codeName, customer.mobile].some((text) => text.includes(keyWords.trim())))
  // Rows are made from all matches before paging, so that common holds the third to fifth match
  // whatever page is asked for.
  const rows = found.map((customer) => row(merchant, customer))
  return { ...paged(rows, paging), common: keyWords ? [] : rows.slice(2, 5) }
}

export const operations: Operations = {
  '/api/Customers/GetCustomerNameByIds': ({ ids }: { ids: string[] }, { merchant }) =>
    merchant.customers.filter(({ customerId }) => ids.includes(customerId)).map(({ customerId, name, account, mobile }) => ({ id: customerId, name, account, mobile })),
  '/api/Customers/GetCustomersSelectList': choice,
  '/api/Customers/GetCommonCustomers': choice,
  '/api/Customers/GetCustomersChoiceList': choice,
}
