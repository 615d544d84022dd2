import { type Granted, type SectionKey, type Sensitives, businessesOf, changeLumeaPermissions } from '@/models/role'
import type { PermissionCode } from '@/models/rights'

type Question = (granted: Granted) => boolean
const has =
  (code: PermissionCode): Question =>
  (granted) =>
    granted.has(code)
const lacks =
  (code: PermissionCode): Question =>
  (granted) =>
    !granted.has(code)

/** The rights that a section, group or option depends on. */
const needs: Record<string, Question[]> = {
  customer: [has('sale_customer')],
  business: [(granted) => businessesOf(granted).length > 0],
  'product/costPrice': [has('products_manage_costprice'), lacks('products_manage_select_oneself_warehouse')],
  'product/edit': [lacks('products_manage_select_oneself_warehouse')],
  'customer/edit': [lacks('sale_customer_oneself')],
  'business/order': [has('sale_order')],
  'business/edit': [lacks('business_order_view_oneself')],
  products_identify_manage_complete: [has('products_identify_manage')],
  products_maintain_manage_complete: [has('products_maintain_manage')],
  back_export: [has('backstage')],
}

/** The sensitive rights that can be chosen with the granted ones. */
export function offered(granted: Granted, lumea: boolean) {
  const isOffered = (what: string) => (needs[what] ?? []).every((holds) => holds(granted))
  const sections = Object.entries(changeLumeaPermissions(lumea)) as [SectionKey, (typeof Sensitives)[SectionKey]][]
  return sections
    .filter(([key, { permission }]) => (!permission || lumea) && isOffered(key))
    .map(([key, { name, actions }]) => ({
      key,
      name,
      groups: actions
        .filter(({ id }) => isOffered(`${key}/${id}`))
        .map((group) => ({ ...group, actions: group.actions.filter(({ id }) => isOffered(id)) }))
        .filter((group) => group.actions.length),
    }))
}
