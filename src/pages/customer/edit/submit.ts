import { useSave } from '@/hooks/save'
import { type CustomerPickItem, type NewCustomer, CustomerType } from '@/models/customer/record'
import { isHidden } from '@/models/hidden'
import { getDicName, nameWithCode } from '@/models/source-item'
import { tellToPick } from '@/services/creates'
import { customerService } from '@/services/customer'
import { showToast } from '@/utils/toast'
import type { CustomerForm } from './form'
import { type CustomerValues, toCustomer } from './values'

/** Reports a missing shop, because its row is hidden then and can't show the mistake. */
function hasShop({ shopId }: CustomerValues) {
  if (!shopId) showToast({ message: '维护人没有所属门店，请更换维护人' })
  return !!shopId
}

/** Saves the changes to a customer. */
export function useEditing(id: string, { values, fields, useSaving, movedTo }: CustomerForm) {
  /** The customer's row in the lists, with the new values. */
  function listRow() {
    const { name, codeName, customerLogo, sex, customerType, maintainer } = values
    const moved = movedTo()
    return (
      moved && {
        id,
        name,
        codeName,
        customerLogo,
        sex,
        customerTypeName: getDicName(CustomerType, customerType),
        maintainer: maintainer?.name,
        ...moved,
      }
    )
  }
  return useSaving({
    check: () => hasShop(values),
    edit(merged, saved) {
      // The right to see them may have been taken away since the form was opened.
      const areHidden = [saved.mobile, saved.wechat, saved.account].some(isHidden)
      return customerService.updateCustomer(
        merged({ ...toCustomer(values, areHidden ? undefined : fields.value), id }),
        listRow,
      )
    },
  })
}

/** Creates a customer. `pick` answers him to the page that has opened the form to pick him. */
export function useCreating(
  { values, fields }: CustomerForm,
  createWay: number,
  pick?: (customer?: CustomerPickItem) => void,
) {
  return useSave({
    check: () => hasShop(values),
    send: () => customerService.addCustomer({ ...toCustomer(values, fields.value), createWay }),
    done:
      pick &&
      (async (added: NewCustomer | null) => {
        if (!added) await tellToPick('客户')
        if (!added) return pick()
        const { customerCode, customerGrade, points } = added
        pick({ id: customerCode, name: nameWithCode(values), customerGrade, points })
      }),
  })
}
