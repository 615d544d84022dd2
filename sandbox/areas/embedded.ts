import { HIDDEN } from '@/models/hidden'
import type { ChangeRecord } from '@/models/operate-log'
import { brands } from '../constants/brands.ts'
import { optionName } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import { levelOf } from '../store/customer-business.ts'
import type { Customer } from '../store/customers.ts'
import type { Good } from '../store/goods.ts'
import { type Refund, answeredCollection, pointsOf } from '../store/money.ts'
import { seesAccounts, seesCustomer, valueOrHidden } from '../store/rights.ts'

// Records as parts of other answers. Values that the user may not see are hidden here, so that no area has to remember
// it.

/**
 * A customer's name. The code is hidden if the user may not see the customer. Undefined if he was deleted, which is
 * possible as long as he has only sold goods to the shop.
 */
export function customerNamed(context: Context, wanted?: string) {
  const customer = context.merchant.customers.find(({ customerId }) => customerId === wanted)
  return (
    customer && {
      id: customer.customerId,
      name: customer.name,
      codeName: seesCustomer(context)(customer) ? customer.codeName : HIDDEN,
    }
  )
}
/** The same with the level and the points, for sales. */
export function customerOf(context: Context, id: string) {
  const { merchant } = context
  const customer = merchant.customers.find(({ customerId }) => customerId === id)!
  return {
    ...customerNamed(context, id)!,
    customerGrade: levelOf(merchant, customer)?.name,
    points: pointsOf(merchant, id),
  }
}
/** The contacts and the account of a customer. Hidden ones are "***", empty ones stay empty. */
export function contactOf(context: Context, { mobile, wechat, account }: Customer) {
  const shown = (text: string) => text && valueOrHidden(context, 'sale_customer_all_info', text)
  return { mobile: shown(mobile), wechat: shown(wechat), account: shown(account) }
}
/** The account to which a customer is paid. */
export const payeeAccountOf = (context: Context, { account }: Pick<Refund, 'account'>) =>
  account && !seesAccounts(context) ? HIDDEN : account
/** A payment to a customer. */
export const paymentOf = (context: Context, payment: Refund) => ({
  ...answeredCollection(payment, payment.receivable),
  remark: payeeAccountOf(context, payment),
})

/** The rows of a history, with "***" for those that the user may not see. */
export const hideRows = <Row extends { label: string; content: string }>(
  rows: Row[],
  isHidden: (label: string) => boolean,
) => rows.map((row) => (isHidden(row.label) ? { ...row, content: HIDDEN } : row))
/** A document's own history, without the rows of one name if the user may not see these. */
export const historyOf = (log: ChangeRecord[], name: string, isSeen: boolean) =>
  isSeen ? log : log.map((entry) => ({ ...entry, contents: hideRows(entry.contents, (label) => label === name) }))
/** The history of a document that may have been cancelled, without the account to which the money went back. */
export const historyWithPayee = (context: Context, { log }: { log: ChangeRecord[] }) =>
  historyOf(log, '客户收款账户', seesAccounts(context))

export const employeeOf = ({ merchant }: Context, id?: string) => ({
  id: id ?? '',
  name: merchant.employees.find(({ userId }) => userId === id)?.userName ?? '',
})
export const shopOf = ({ merchant }: Context, id: string) => ({
  id,
  name: merchant.shops.find(({ shopId }) => shopId === id)!.shopName,
})
export const warehouseOf = ({ merchant }: Context, id: string) => ({
  id,
  name: merchant.warehouses.find(({ warehouseId }) => warehouseId === id)!.name,
})

/** The source of an item, such as a consignment. */
export const sourceOf = (context: Context, { productSource }: Good) => ({
  name: valueOrHidden(context, 'products_manage_products_source', optionName('ProductSource', productSource)),
})
/** The provider of an item. */
export function providerOf(context: Context, { productProvider }: Pick<Good, 'productProvider'>) {
  const provider = customerNamed(context, productProvider)
  return (
    provider && {
      ...provider,
      codeName: valueOrHidden(context, 'products_manage_customers_visible_products', provider.codeName),
    }
  )
}
export const goodInfo = (context: Context, good: Good) => ({
  id: good.id,
  showCode: good.shopGoodNo || good.showCode,
  name: good.name,
  imageUrl: good.imgUrlList[0]?.url ?? '',
  source: sourceOf(context, good),
  shop: { name: shopOf(context, good.shopId).name },
  warehouse: { name: warehouseOf(context, good.wareHouseId).name },
})
export const brandOf = (id: string) => ({ id, name: brands.find(({ brandId }) => brandId === id)?.nameCn ?? '' })
