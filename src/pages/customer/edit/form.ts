import { computed, reactive, toRef, watch } from 'vue'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSellerShops, currentEmployee } from '@/hooks/seller-shops'
import { getDicName } from '@/models/source-item'
import { customerService } from '@/services/customer'
import { useUserStore } from '@/store/user'
import { newValues, valuesOf } from './values'

/** There is no control for fields of a kind above it. */
const LAST_KIND = 5

/** All that the form of a customer knows. */
export function useCustomerForm(id?: string) {
  const user = useUserStore()
  /** How the customer is reached, where his money goes and what else the merchant asks is not for everybody. */
  const seesAll = computed(() => user.hasPermission('sale_customer_all_info'))

  const values = reactive(newValues(id ? undefined : currentEmployee()))
  /** Where lists have him. */
  let listedShop: string | undefined
  const customer = useEdited(values, {
    load: id ? () => customerService.getCustomerEditDetail({ id }) : undefined,
    read: valuesOf,
    filled: ({ shopId }) => void (listedShop ??= shopId),
  })
  const setting = useRecord(async () =>
    seesAll.value ? customerService.getCustomerEditSetting() : { code: 200, msg: '', data: [] },
  )
  watch(seesAll, setting.reload) // a page may open before the rights have come
  const fields = computed(() =>
    seesAll.value
      ? setting.record.value
          ?.filter(({ formType }) => formType <= LAST_KIND)
          .sort((one, other) => one.sort - other.sort)
      : undefined,
  )

  /** The customer stays in his shop as long as he keeps his maintainer, wherever that one works by now. */
  function ownShop() {
    const { shopId, maintainer } = customer.record.value ?? {}
    if (shopId && (maintainer || undefined) === values.maintainer?.id)
      return { id: shopId, name: user.userShops.find((shop) => shop.id === shopId)?.name ?? '当前门店' }
  }
  const shops = useSellerShops(() => values.maintainer ?? currentEmployee(), toRef(values, 'shopId'), ownShop)

  return {
    values,
    shops,
    useSaving: customer.useSaving,
    /** The shop that the user has moved him to; nothing where a colleague did, since nobody here knows what it is called. */
    movedTo() {
      const { shopId } = values
      if (shopId === listedShop) return {}
      return shopId === customer.record.value?.shopId ? undefined : { shopName: getDicName(shops.shops.value, shopId) }
    },
    /** What the merchant asks for besides; none for who may not see it. */
    fields,
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(customer, setting, shops),
  }
}
export type CustomerForm = ReturnType<typeof useCustomerForm>
