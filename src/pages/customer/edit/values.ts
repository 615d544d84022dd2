import {
  type CustomerEditView,
  type CustomerFieldConfig,
  type SentCustomer,
  emptyCustomer,
  formFieldsOf,
} from '@/models/customer/record'
import type { Named } from '@/models/named'

/** The customer's wishes: kinds of `IntentionType` with their details. */
export interface Intent {
  type: number[]
  content: string
}

/** Fields of this kind take several choices. */
const SEVERAL = 3

/** The first values of the form. */
export const newValues = (maintainer?: Named, customerType = 1) => ({
  ...emptyCustomer(),
  customerType,
  maintainer,
  shopId: undefined as string | undefined,
  customerSource: undefined as Named | undefined,
  tagList: [] as Named[],
  choosable: {} as Record<string, string | string[]>,
})
export type CustomerValues = ReturnType<typeof newValues>

export const valuesOf = (view: CustomerEditView): CustomerValues => ({
  ...formFieldsOf(view),
  shopId: view.shopId,
  maintainer: view.maintainer ? { id: view.maintainer, name: view.maintainerName ?? '' } : undefined,
  customerSource: view.customerSource ? { id: view.customerSource, name: view.customerSourceName ?? '' } : undefined,
  tagList: (view.tagList ?? []).map(({ id, tag: name }) => ({ id, name })),
  choosable: Object.fromEntries((view.choosable ?? []).map(({ key, value }) => [key, value])),
})

/**
 * The customer as the server takes him. Without `fields` the user may not see everything, and what he can't see is left
 * out and so stays unchanged.
 */
export function toCustomer(
  { maintainer, customerSource, shopId, tagList, mobile, wechat, account, choosable, ...values }: CustomerValues,
  fields?: CustomerFieldConfig[],
): SentCustomer {
  const fieldValues = Object.fromEntries(
    fields?.map(({ configCode, formType }) => [
      configCode,
      choosable[configCode] ?? (formType === SEVERAL ? [] : ''),
    ]) ?? [],
  )
  return {
    ...fieldValues, // the server takes the merchant's own fields under their codes, too
    ...values,
    maintainer: maintainer?.id,
    customerSource: customerSource!.id,
    shopId: shopId!,
    tagList: tagList.map(({ id }) => id),
    // The value of a field that is no longer asked for is sent along, because the field may come back.
    ...(fields && {
      mobile,
      wechat,
      account,
      choosable: Object.entries({ ...choosable, ...fieldValues }).map(([key, value]) => ({ key, value })),
    }),
  }
}
