import { type PermissionCode, permissions } from '@/models/rights'

/** Rights that take something away, and those of one client firm's own variant. */
const hiding: PermissionCode[] = ['products_businesstime_power', 'products_manage_costprice_disable', 'products_manage_customers_disable']
const variant: PermissionCode[] = ['lumea_power', 'customer_point_power']
const everything = permissions.filter((right) => !hiding.includes(right))
const areas = (...beginnings: string[]) => everything.filter((right) => !variant.includes(right) && beginnings.some((beginning) => right.startsWith(beginning)))

export const ownerRights = everything.filter((right) => !variant.includes(right))
/** The owner of the client firm for which the app looks different. */
export const variantOwnerRights = everything

export const roles: Record<string, PermissionCode[]> = {
  超级管理员: ownerRights,
  店长: areas('products_', 'sale_', 'finance_account', 'sysconfig_warehouse', 'sysconfig_printset', 'statement_', 'peer_group', 'other_b2b').filter((right) => right !== 'peer_group_manager'),
  销售: ['products_manage', 'products_manage_sellprice', 'products_public_price', 'products_market_price', 'sale_bill', 'sale_order', 'sale_booked', 'sale_match', 'sale_customer', 'sale_customer_add_or_edit', 'sale_customer_base_info', 'sale_applets'],
  采购: areas('products_').concat('sale_customer', 'sale_customer_base_info', 'other_b2b', 'peer_group'),
  鉴定养护: areas('products_identify', 'products_maintain', 'quality_').concat('products_manage', 'products_manage_edit'),
  财务: areas('finance_', 'sale_settlement', 'sale_daily', 'statement_').concat('products_manage', 'products_manage_sellprice', 'products_manage_costprice', 'products_manage_costprice_visible_products', 'sale_order', 'sale_order_profit', 'sale_order_net_receipts'),
}
