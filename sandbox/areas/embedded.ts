import { brands } from '../constants/brands.ts'
import { optionName } from '../constants/dictionaries.ts'
import type { Context } from '../store/context.ts'
import { levelOf } from '../store/customer-business.ts'
import type { Good } from '../store/goods.ts'
import { pointsOf } from '../store/money.ts'

// Records as the answers about others name them.

/** Whoever has only supplied bought goods can be deleted. */
export function customerNamed({ merchant }: Context, wanted?: string) {
  const customer = merchant.customers.find(({ customerId }) => customerId === wanted)
  return customer && { id: customer.customerId, name: customer.name, codeName: customer.codeName }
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

export const goodInfo = (context: Context, good: Good) => ({
  id: good.id,
  showCode: good.shopGoodNo || good.showCode,
  name: good.name,
  imageUrl: good.imgUrlList[0]?.url ?? '',
  source: { name: optionName('ProductSource', good.productSource) },
  shop: { name: shopOf(context, good.shopId).name },
  warehouse: { name: warehouseOf(context, good.wareHouseId).name },
})
export const brandOf = (id: string) => ({ id, name: brands.find(({ brandId }) => brandId === id)?.nameCn ?? '' })
