/*
 * Checks the way of a role's rights from its saved shape to a set of codes and back, and the ticks
 * that change the set in between. codesOf reads a saved role, toggleRight applies one tick, and
 * collectRolePowers writes the outcome, with the saved role passed once more so that codes unknown
 * to the tables survive. Further tests pin down what a new role starts with and how the changes of
 * two users are merged.
 */
import { expect, test } from 'vitest'
import { merge } from '@/utils/merge'
import { codesOf, toggleRight, collectRolePowers, defaultRights, tipOf, toChoices, RoleMenus, Sensitives } from './role'

/**
 * A set keeps the order in which codes were added, and renewed options are added last, so the
 * codes are sorted before they are compared.
 */
const sorted = (codes: Iterable<string>) => [...codes].sort()
/**
 * Builds a role as collectRolePowers returns it: all four sections are there, those without rights
 * as empty lists. toEqual would fail on a missing section.
 */
const power = (base: string[], special: Record<string, string[]> = {}) => ({
  basePowerList: base.map((moduleCode) => ({ moduleCode })),
  specialPowerList: Object.fromEntries(
    ['product', 'customer', 'business', 'lumea'].map((key) => [
      key,
      (special[key] ?? []).map((actionCode) => ({ actionCode })),
    ]),
  ),
})

// In the second case `quality_manage`, `newer_function` and `newer_right` are not offered without
// lumea and come back from the saved role, while `products_tag_power` stands in the options and
// comes back because it is granted.
test.each([
  [
    'goods can be deleted by one tick, which stands in both lists',
    power(['products_manage', 'products_manage_delete']),
    false,
    power(['products_manage', 'products_manage_delete'], { product: ['products_manage_delete'] }),
  ],
  [
    'what is not offered goes back as it came',
    power(['quality_manage', 'newer_function'], { lumea: ['products_tag_power'], product: ['newer_right'] }),
    false,
    power(['quality_manage', 'newer_function'], { lumea: ['products_tag_power'], product: ['newer_right'] }),
  ],
  [
    'who adjusts points may not give them for that',
    power([], { customer: ['sysconfig_member_set_point_balance'] }),
    true,
    power([], { customer: ['sysconfig_member_set_point_balance'] }),
  ],
  ['a role without rights has four empty lists', { basePowerList: [], specialPowerList: {} }, false, power([])],
])('a role that is read and saved: %s', (_, saved, lumea, expected) => {
  expect(collectRolePowers(codesOf(saved), lumea, saved)).toEqual(expected)
})

test('the right to delete goods can be taken away', () => {
  const saved = power(['products_manage_delete'], { product: ['products_manage_delete'] })
  // `saved` still has the code in both lists. It goes from the base list because collectRolePowers
  // never keeps this code from the role before, and from the product list because it is an offered
  // option that is no longer granted.
  expect(collectRolePowers(toggleRight(codesOf(saved), 'products_manage_delete', false), false, saved)).toEqual(
    power([]),
  )
})

const ranges = ['business_order_edit_oneself', 'business_order_view_oneself']
const others = ['back_export', 'products_identify_manage_complete', 'products_maintain_manage_complete']
const money = ['business_order_deal', 'business_order_profit']
// Each row is one call of toggleRight: the codes before, the code that is ticked, the codes after.
// A tick on a code that is already granted removes it, except in a single choice, where it stays.
test.each([
  ['a range replaces the other', ['sale_customer_all'], 'sale_customer_oneself', ['sale_customer_oneself']],
  ['a chosen range stays', ['sale_customer_all'], 'sale_customer_all', ['sale_customer_all']],
  [
    'customers bring what is usual',
    [],
    'sale_customer',
    ['sale_customer', 'sale_customer_base_info', 'sale_customer_edit_oneself', 'sale_customer_oneself'],
  ],
  [
    'without customers nothing of them is left',
    ['sale_customer', 'sale_customer_all', 'sysconfig_member_set_wallet_balance'],
    'sale_customer',
    [],
  ],
  [
    'the first kind of documents brings what is usual',
    [],
    'sale_booked',
    ['sale_booked', ...ranges, ...others, ...money],
  ],
  ['with the last one all of it goes', ['sale_booked', 'business_order_view_all', 'back_export'], 'sale_booked', []],
  [
    'orders bring their amounts, and leave the ranges',
    ['sale_booked', 'business_order_view_all'],
    'sale_order',
    ['sale_booked', 'sale_order', 'business_order_view_all', ...money],
  ],
  [
    "costs begin with one's own",
    [],
    'products_manage_costprice',
    ['products_manage_costprice', 'products_manage_costprice_oneself'],
  ],
  [
    'without costs nobody sees any',
    ['products_manage_costprice', 'products_manage_costprice_visible_products'],
    'products_manage_costprice',
    [],
  ],
  [
    'without orders their amounts go, and other documents keep their range',
    ['sale_booked', 'sale_order', 'business_order_view_all', ...money],
    'sale_order',
    ['sale_booked', 'business_order_view_all'],
  ],
])('a tick: %s', (_, before, code, after) => {
  expect(sorted(toggleRight(new Set(before), code, false))).toEqual(sorted(after))
})

test('a new role opens everything and sees little', () => {
  const first = defaultRights(false)
  const functions = RoleMenus.filter(({ permission }) => !permission).flatMap(({ children }) => children)
  expect(functions.filter(({ id }) => !first.has(id))).toEqual([])
  // Beyond the base functions a new role has just the options marked `defaultChecked`. No option
  // for cost prices is among them, as the right to see costs is missing too.
  expect([...first].filter((code) => !functions.some(({ id }) => id === code)).sort()).toEqual([
    'back_export',
    'business_order_deal',
    'business_order_edit_oneself',
    'business_order_profit',
    'business_order_view_oneself',
    'products_identify_manage_complete',
    'products_maintain_manage_complete',
    'products_manage_edit_oneself',
    'products_manage_select_oneself_warehouse',
    'sale_customer_base_info',
    'sale_customer_edit_oneself',
    'sale_customer_oneself',
  ])
  expect(['quality_manage', 'products_manage_costprice', 'sale_customer_all'].some((code) => first.has(code))).toBe(
    false,
  )
  const range = Sensitives.business.actions.find(({ id }) => id === 'viewRange')!
  // The kinds of documents follow the order of the table in the model, not that of the set.
  expect(tipOf('business', range, new Set(['business_order_view_oneself', 'sale_order', 'sale_daily_payments']))).toBe(
    '查看自己创建或业务员为自己的单据，包括如下业务：\n销售/日常收支',
  )
})

test.each([
  [
    'each grants another right',
    ['products_tag'],
    ['sale_bill'],
    ['products_tag', 'sale_bill', 'sale_customer_oneself'],
    [],
  ],
  ['each chose another range', ['sale_customer_all'], ['sale_customer_peer'], ['sale_customer_all'], ['rights']],
])('two phones change a role: %s', (_, ours, theirs, expected, conflicts) => {
  // Both users start from this set. It can be shared between the calls because toggleRight works
  // on a copy.
  const before = new Set(['sale_customer_oneself'])
  const changed = (codes: string[]) => ({
    rights: toChoices(
      codes.reduce<Set<string>>((granted, code) => toggleRight(granted, code, false), before),
      false,
    ),
  })
  // The state before both changes stands in the middle. In the second case both sides changed the
  // entry with the id `choice sale_customer_all`, so one range remains, ours, and `rights` is
  // reported as a conflict.
  const result = merge(changed(ours), changed([]), changed(theirs))
  expect(sorted(result.merged.rights.map(({ right }) => right.id))).toEqual(expected)
  expect(result.conflicts).toEqual(conflicts)
})
