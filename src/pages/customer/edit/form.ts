import { computed, reactive, toRef } from 'vue'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSellerShops } from '@/hooks/seller-shops'
import { customerService } from '@/services/customer'
import { useUserStore } from '@/store/user'
import { newValues, valuesOf } from './values'

/** Kinds of fields that there is a control for. */
const KINDS = 5

/** All that the form of a customer knows. */
export function useCustomerForm(id?: string) {
  const user = useUserStore()
  const self = () => (user.userInfo.userId ? { id: user.userInfo.userId, name: user.userInfo.userName } : undefined)
  /** How the customer is reached, where his money goes and what else the merchant asks is not for everybody. */
  const seesAll = user.hasPermission('sale_customer_all_info')

  const values = reactive(newValues(id ? undefined : self()))
  const known = useRecord(id ? () => customerService.getCustomerEditDetail({ id }) : undefined, {
    loaded: (view) => void Object.assign(values, valuesOf(view)),
  })
  const setting = useRecord(seesAll ? customerService.getCustomerEditSetting : undefined)
  const fields = computed(() =>
    setting.record.value?.filter(({ formType }) => formType <= KINDS).sort((one, other) => one.sort - other.sort),
  )

  /** The customer stays in his shop as long as he keeps his maintainer, wherever that one works by now. */
  function ownShop() {
    const { shopId, maintainer } = known.record.value ?? {}
    if (shopId && (maintainer || undefined) === values.maintainer?.id)
      return { id: shopId, name: user.userShops.find((shop) => shop.id === shopId)?.name ?? '当前门店' }
  }
  const shops = useSellerShops(() => values.maintainer ?? self(), toRef(values, 'shopId'), ownShop)

  return {
    values,
    shops,
    /** The customer as he was. */
    before: known.record,
    /** What the merchant asks for besides; none for who may not see it. */
    fields,
    needed: joinRecords(known, setting, shops),
  }
}
export type CustomerForm = ReturnType<typeof useCustomerForm>
