/*
 * Builds the set of rights for each role and turns such a set into the powers that a role stores.
 * A set has two sources: codes from the default rights whose start fits a pattern, and codes named
 * one by one. The pattern leaves out codes that end in `_oneself`, `_oneself_warehouse` or
 * `_base_info`, so a narrow right like `sale_customer_edit_oneself` has to be named.
 */
import { type Granted, collectRolePowers, defaultRights } from '@/models/role'

/**
 * Patterns pick from this set, but named codes go in without a look at it, so a misspelt one would
 * go unnoticed. The pattern `/^$/` fits no real code, so sales staff have just what is named.
 */
const all = defaultRights(false)
/** All functions of some areas, and further rights. */
const rightsIn = (areas: RegExp, codes = ''): Granted =>
  new Set([
    ...[...all].filter((code) => areas.test(code) && !/_(oneself|oneself_warehouse|base_info)$/.test(code)),
    ...codes.split(' ').filter(Boolean),
  ])

/**
 * Lists are split at spaces, so these can be put into a longer list as they are.
 */
const seesGoods = 'products_manage_select_all_warehouse products_manage_sellprice products_manage_products_source'
const seesCosts =
  'products_manage_costprice products_manage_costprice_visible_products products_manage_peerprice products_manage_liveprice products_manage_otherprice products_manage_customers_visible_products products_manage_businessstatus products_manage_operating_record'
const changesGoods = 'products_manage_edit_visible products_manage_lock products_manage_editimg products_manage_delete'

/** The rights of each role. */
export const roles: Record<string, Granted> = {
  店长: rightsIn(
    /^(products|sale|peer|other|distribution|statement|business|back)_/,
    `finance_account finance_payment sysconfig_warehouse ${seesGoods} ${seesCosts} ${changesGoods} sale_customer_all_info sysconfig_member_set_point_balance sysconfig_member_set_wallet_balance sale_customer_all sale_customer_edit_visible business_order_view_all business_order_edit_all`,
  ),
  销售: rightsIn(
    /^$/,
    `products_manage products_public_price products_market_price sale_bill sale_order sale_booked sale_match sale_customer sale_applets sale_aftermarket sale_settlement ${seesGoods} products_manage_edit_oneself sale_customer_base_info sale_customer_all sale_customer_edit_visible business_order_view_all business_order_edit_oneself`,
  ),
  采购: rightsIn(
    /^products_/,
    `sale_customer other_b2b peer_group ${seesGoods} ${seesCosts} ${changesGoods} sale_customer_base_info sale_customer_all sale_customer_edit_oneself`,
  ),
  鉴定养护: rightsIn(
    /^products_(identify|maintain)/,
    `products_manage products_manage_select_all_warehouse products_manage_edit_visible sale_customer_base_info sale_customer_all`,
  ),
  财务: rightsIn(
    /^(finance|statement)_/,
    `sysconfig_member_set_wallet_balance sale_settlement sale_daily_payments products_manage sale_order ${seesGoods} products_manage_costprice products_manage_costprice_visible_products business_order_deal business_order_profit business_order_view_all sale_customer_all_info sale_customer_all`,
  ),
}
/** What the phone's form doesn't offer: an edit there has to keep it. */
const grantedElsewhere = {
  basePowerList: [{ moduleCode: 'sale_customer_analyse' }],
  specialPowerList: { product: [{ actionCode: 'products_overdue' }] },
}
/**
 * The extra powers go along with each call, whatever the role, and needn't be in its set.
 */
export const powersOf = (rights: Granted) => collectRolePowers(rights, false, grantedElsewhere)
