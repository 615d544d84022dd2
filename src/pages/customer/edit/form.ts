import { computed, reactive, toRef, watch } from 'vue'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import { useSellerShops } from '@/hooks/seller-shops'
import { getDicName } from '@/models/source-item'
import { customerService } from '@/services/customer'
import { useUserStore } from '@/store/user'
import { newValues, valuesOf } from './values'

/** The form has inputs for kinds of fields up to this one. */
const LAST_KIND = 5

/** The values of a customer's form, its records, and what the user may see and change. */
export function useCustomerForm(id?: string, customerType?: number) {
  const user = useUserStore()
  /** Contacts, account and the merchant's own fields need this right. */
  const seesAll = computed(() => user.hasPermission('sale_customer_all_info'))

  const values = reactive(newValues(id ? undefined : currentEmployee(), customerType))
  /** The shop under which the lists show him. */
  let listedShop: string | undefined
  const customer = useEdited(values, {
    load: id ? () => customerService.getCustomerEditDetail({ id }) : undefined,
    read: valuesOf,
    filled: ({ shopId }) => void (listedShop ??= shopId),
  })
  const setting = useRecord(async () =>
    seesAll.value ? customerService.getCustomerEditSetting() : { code: 200, msg: '', data: [] },
  )
  watch(seesAll, setting.reload) // the rights may come after the page has opened
  const fields = computed(() =>
    seesAll.value
      ? setting.record.value
          ?.filter(({ formType }) => formType <= LAST_KIND)
          .sort((one, other) => one.sort - other.sort)
      : undefined,
  )

  /**
   * The customer's shop, which he keeps as long as he keeps his maintainer, even if that one works for another shop by
   * now.
   */
  function ownShop() {
    const { shopId, maintainer } = customer.record.value ?? {}
    if (shopId && (maintainer || undefined) === values.maintainer?.id) return { id: shopId }
  }
  const shops = useSellerShops(toRef(values, 'maintainer'), toRef(values, 'shopId'), ownShop)

  return {
    values,
    shops,
    useSaving: customer.useSaving,
    /**
     * The shop that the user has chosen for him. Nothing if a colleague has changed it, because its name isn't known
     * here.
     */
    movedTo() {
      const { shopId } = values
      if (shopId === listedShop) return {}
      return shopId === customer.record.value?.shopId ? undefined : { shopName: getDicName(shops.shops.value, shopId) }
    },
    /** The merchant's own fields; none for users who may not see them. */
    fields,
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(customer, setting, shops),
  }
}
export type CustomerForm = ReturnType<typeof useCustomerForm>
