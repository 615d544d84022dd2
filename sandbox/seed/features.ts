import type { PermissionCode } from '@/models/rights'

/** What the home page can offer; each is also a right. */
export const features: PermissionCode[] = [
  'products_manage', 'products_add', 'products_purchasereturn', 'products_stocktransfer', 'products_tag', 'products_identify_manage',
  'products_maintain_manage', 'products_stockcheck', 'products_allocate', 'products_manage_delete', 'sale_bill', 'sale_order', 'sale_booked',
  'sale_aftermarket', 'sale_gift', 'sale_settlement', 'sale_match', 'sale_customer', 'sale_daily_payments', 'sale_logistics', 'finance_account',
  'sale_applets', 'distribution_douyin', 'distribution_feiyu', 'distribution_95fen', 'distribution_kuaishou', 'distribution_xianyu',
  'other_peer_warehouse', 'other_peer_trade', 'other_b2b', 'products_public_price', 'products_market_price', 'products_check_price',
]

/** What the home page begins with, as far as the user may use it. */
export const usualFeatures: PermissionCode[] = [
  'products_manage', 'products_add', 'sale_bill', 'sale_order', 'sale_booked', 'sale_customer', 'products_stockcheck', 'sale_aftermarket',
  'products_stocktransfer', 'products_maintain_manage', 'products_market_price',
]
