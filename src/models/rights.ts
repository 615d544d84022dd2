/** The rights of a merchant's roles: what pages ask for, and what the server grants. */
export const permissions = [
  // Goods
  'products_accessory', 'products_overdue', 'products_manage_edit', 'products_manage_del', 'products_manage_onsale', 'products_manage_editimg',
  'products_manage_customers_visible_products', 'products_manage_lock', 'products_manage_unlock', 'products_manage_products_source',
  'products_manage_businessstatus', 'products_manage_operating_record', 'products_manage_sellprice', 'products_manage_peerprice',
  'products_manage_liveprice', 'products_manage_costprice', 'products_manage_otherprice', 'products_manage_distributionprice', 'products_manage',
  'products_comprehensivecost_add', 'products_comprehensivecost_type_manage', 'products_manage_customers_disable',
  'products_manage_costprice_visible_products', 'products_manage_costprice_oneself', 'products_manage_costprice_disable', 'products_tag',
  'products_purchasereturn', 'products_identify_manage', 'products_maintain_manage',
  'products_stocktransfer', 'products_stocktransfer_all', 'products_add',
  'products_identify_manage_stock_set', 'products_identify_manage_mechanism', 'products_identify_manage_add_or_edit',
  'products_identify_manage_complete', 'products_identify_manage_cancel', 'products_maintain_manage_complete', 'products_allocate_send',
  'products_allocate_receive', 'products_tag_power',
  /** Held, it hides when goods were bought and sold. */
  'products_businesstime_power', 'products_manage_delete',
  // Sales and customers
  'sale_booked', 'sale_order', 'sale_channel', 'sale_order_edit', 'sale_order_cancel', 'sale_order_deal', 'sale_order_net_receipts',
  'sale_order_profit', 'sale_match', 'sale_match_add_or_edit', 'sale_match_find', 'sale_match_cancel', 'sale_aftermarket', 'sale_aftermarket_return',
  'sale_aftermarket_change', 'sale_aftermarket_refund', 'sale_customer', 'sale_customer_source', 'sale_follow_type', 'sale_customer_label',
  'sale_customer_analyse', 'sale_customer_add_or_edit', 'sale_customer_del_or_disable', 'sale_customer_base_info', 'sale_customer_all_info',
  'sale_settlement_cycle', 'sale_settlement_settlement', 'sale_settlement_cancel', 'sale_customer_give_points', 'sale_logistics', 'sale_bill',
  'sale_daily_payments',
  // Money
  'finance_account', 'finance_accounttype', 'finance_account_add_or_edit', 'finance_account_del_or_disable',
  // Organisation and settings; the server does write "_ro_"
  'sysconfig_organization_role_add_ro_edit', 'sysconfig_organization_role_del_ro_disable', 'sysconfig_organization_user_add_or_edit',
  'sysconfig_organization_user_del_or_disable', 'sysconfig_organization_dept_add_or_edit', 'sysconfig_organization_dept_del', 'sysconfig_member_add',
  'sysconfig_member_edit', 'sysconfig_member_del', 'sysconfig_member_set_rule', 'sysconfig_member_set_wallet_balance',
  'sysconfig_member_set_point_balance', 'sysconfig_member_set_extras', 'sysconfig_printset', 'sysconfig_customform', 'sysconfig_shop',
  'sysconfig_organization', 'sysconfig_warehouse', 'sysconfig_member', 'sysconfig_set',
  // Distribution and the trade between peers
  'distribution_douyin', 'distribution_feiyu', 'distribution_95fen', 'distribution_kuaishou', 'distribution_xianyu', 'other_b2b',
  'other_b2b_products_manage', 'other_b2b_setting', 'peer_group', 'peer_group_manager',
  // What a role's users see and may change
  'products_manage_select_all_warehouse', 'products_manage_select_specify_warehouse', 'products_manage_select_oneself_warehouse',
  'products_manage_edit_visible', 'products_manage_edit_oneself', 'sale_customer_all',
  'sale_customer_peer', 'sale_customer_direct', 'sale_customer_oneself',
  'sale_customer_edit_visible', 'sale_customer_edit_oneself', 'business_order_deal', 'business_order_profit', 'business_order_view_all',
  'business_order_view_oneself', 'business_order_edit_all', 'business_order_edit_oneself', 'back_export',
  // Others
  'finance_payment', 'backstage', 'backstage_operatelog', 'customer_wxapp_power',
  'quality_order_add', 'quality_order_edit', 'quality_manage', 'statement_sales_daily', 'receipt_bill_zhaoshang', 'customer_point_power',
  'lumea_power',
  // Features of the home page that no page asks for
  'products_stockcheck', 'products_allocate', 'sale_gift', 'sale_settlement', 'sale_applets', 'other_peer_warehouse', 'other_peer_trade',
  'products_public_price', 'products_market_price', 'products_check_price',
] as const

/**
 * A union of the exact strings in the list, so the list is the one place to add or remove a code.
 * It depends on the `as const` above: without it the elements would widen to `string`, and a
 * misspelled code would compile. With it 'sale_order' fits and 'sale_orders' is an error. The
 * order of the entries means nothing to the type, and a duplicate would merge into one member.
 * Removing an entry turns each typed use of that code into a compile error. The type is gone at
 * run time, so text that arrives from outside has to be compared with the array itself.
 */
export type PermissionCode = (typeof permissions)[number]

/** What the server sends in place of a value that the user may not see. It is never sent back. */
export const HIDDEN = '***'
/**
 * Strict equality with the whole text: 0, an empty string, null and undefined are not hidden, they
 * are just values or gaps. It takes `unknown` because prices come as numbers or as text. Ask
 * before calculating, since `Number('***')` is NaN. Payloads use it to drop a field: with an
 * unpaid line at '***' and a paid one at 5, `returnSums` gives a cost of '***' and 5 due, so
 * `toPurchaseReturn` leaves out `returnAmount`. `editedBookingRow` uses it the other way round, to
 * keep the mask in a row when the edit brings a real number.
 */
export const isHidden = (value: unknown) => value === HIDDEN
