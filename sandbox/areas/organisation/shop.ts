/*
 * Lists shops, shows one and saves its form. The details and the change go through one lookup that
 * checks the right to the shop settings, while the two lists don't ask for it.
 */
import { type Context, refuse } from '../../store/context.ts'
import { shopsOf } from '../../store/organisation.ts'
import { addRecord } from '../../store/records.ts'
import { need } from '../../store/rights.ts'
import { type Operations, paged } from '../operations.ts'

function findShop(context: Context, shopId: string) {
  need(context, 'sysconfig_shop')
  return context.merchant.shops.find((shop) => shop.shopId === shopId) ?? refuse('门店不存在')
}

export const operations: Operations = {
  /** The shops that an employee works for. */
  '/api/Shop/GetShopListById': ({ userId }, { merchant }) => {
    const user = merchant.employees.find((employee) => employee.userId === userId) ?? refuse('员工不存在')
    return shopsOf({ merchant, user }).map(({ shopId, shopName }) => ({ shopId, shopName }))
  },
  '/api/Shop/GetShopList': (query, { merchant }) => paged(merchant.shops, query),
  '/api/Shop/GetShopDetails': ({ shopId }, context) => findShop(context, shopId),
  '/api/Shop/UpdateShopInfo': (
    { shopId, shopName, shopLogo, managerCode = '', shopType, mobile = '', province, city, area, address },
    context,
  ) => {
    const shop = findShop(context, shopId)
    if (!shopName?.trim()) refuse('请填写门店名称')
    if (!shopType) refuse('请选择门店类型')
    if (!address?.trim()) refuse('请填写详细地址')
    // The note has to come before the values are assigned, since it compares the old name with the
    // new one. Renaming A to B logs A with the new name B; with the name unchanged, the second
    // entry is missing.
    addRecord(context.merchant, 'shop', context.user, {
      门店: shop.shopName,
      ...(shopName !== shop.shopName && { 新名称: shopName }),
    })
    // The region codes are stored as text, whatever type the form sends: 12 becomes '12'.
    Object.assign(shop, {
      shopName,
      shopLogo,
      managerCode,
      shopType,
      mobile,
      province: String(province),
      city: String(city),
      area: String(area),
      address,
    })
  },
}
