import { HIDDEN } from '@/models/rights'
import { brands } from '../constants/brands.ts'
import { optionName } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import { levelOf } from '../store/customer-business.ts'
import type { Customer } from '../store/customers.ts'
import type { Good } from '../store/goods.ts'
import { pointsOf } from '../store/money.ts'
import { seen, seesCustomer } from '../store/rights.ts'

// Records as the answers about others name them. What the asker may not see of them is hidden here, whoever names them.

/** Who doesn't see a customer reads his name, but not his code. Whoever has only supplied bought goods can be deleted. */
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
/** The same with what he has come to, for who sells to him. */
export function customerOf(context: Context, id: string) {
  const { merchant } = context
  const customer = merchant.customers.find(({ customerId }) => customerId === id)!
  return {
    ...customerNamed(context, id)!,
    customerGrade: levelOf(merchant, customer)?.name,
    points: pointsOf(merchant, id),
  }
}
/** How a customer is reached and paid. That there is something isn't hidden. */
export function contactOf(context: Context, { mobile, wechat, account }: Customer) {
  const shown = (text: string) => text && seen(context, 'sale_customer_all_info', text)
  return { mobile: shown(mobile), wechat: shown(wechat), account: shown(account) }
}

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

/** How the shop has come by an item. */
export const sourceOf = (context: Context, { productSource }: Good) => ({
  name: seen(context, 'products_manage_products_source', optionName('ProductSource', productSource)),
})
/** From whom the shop has an item. */
export function providerOf(context: Context, { productProvider }: Pick<Good, 'productProvider'>) {
  const provider = customerNamed(context, productProvider)
  return (
    provider && {
      ...provider,
      codeName: seen(context, 'products_manage_customers_visible_products', provider.codeName),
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
