import { useAdding } from '@/hooks/adding'
import { useSave } from '@/hooks/save'
import {
  type CustomerPickItem,
  CustomerType,
  type Customers,
  type NewCustomer,
  SelectCustomerType,
} from '@/models/customer/record'
import { getDicName } from '@/models/source-item'
import { customerService } from '@/services/customer'
import { confirm } from '@/utils/dialogs'
import { merge } from '@/utils/merge'
import { hideToast, showToast } from '@/utils/toast'
import type { CustomerForm } from './form'
import { type CustomerValues, toCustomer, valuesOf } from './values'

/** What can be quoted when two people have changed it. */
const texts: Partial<Record<keyof CustomerValues, string>> = {
  name: '名称',
  mobile: '手机号',
  codeName: '客户编号',
  wechat: '微信号',
  account: '收款账户',
  remark: '备注',
}

/** Saves the customer and tells whoever shows him, or hands a new one to the picker that waits for him. */
export function useSubmit(
  { id, createWay, values, before, fields, shops }: CustomerForm,
  answer: (customer: CustomerPickItem) => void,
) {
  function check() {
    if (!values.shopId) showToast({ message: '维护人没有所属门店，请更换维护人' }) // the row that would say so is hidden
    return !!values.shopId
  }

  if (id) {
    let latest = values
    /** The form is sent whole: what a colleague has changed since it was opened stays. Where both changed the same, the user decides. */
    async function catchUp() {
      showToast({ type: 'loading', message: '加载中' })
      const { data } = await customerService.getCustomerEditDetail({ id: id! }).finally(hideToast)
      if (!data) return false
      const now = valuesOf(data)
      const { merged, disputed } = merge(values, valuesOf(before.value!), now)
      latest = merged
      const theirs = disputed.flatMap((key) => (texts[key] ? `${texts[key]}：${now[key] || '-'}` : []))
      return (
        !disputed.length ||
        (await confirm({
          title: '客户已被修改',
          message: ['其他账号刚刚修改了相同的内容', ...theirs, '是否以您填写的为准？'].join('\n'),
          confirmText: '确认',
        })) === 'confirm'
      )
    }
    /** What the lists show of him; nothing where nobody here knows what his new shop is called. */
    function edited() {
      const { name, codeName, customerLogo, sex, customerType, shopId, maintainer } = latest
      if (shopId !== values.shopId) return
      const moved = shopId !== before.value?.shopId && { shopName: getDicName(shops.shops.value, shopId) }
      return {
        id,
        name,
        codeName,
        customerLogo,
        sex,
        customerTypeName: getDicName(CustomerType, customerType),
        maintainer: maintainer?.name,
        ...moved,
      }
    }
    return useSave({
      check: async () => check() && catchUp(),
      send: () => customerService.updateCustomer({ ...toCustomer(latest, fields.value), id }, edited),
    })
  }

  const add = useAdding({
    send: customerService.addCustomer,
    async find({ name, codeName, customerType }: Customers): Promise<NewCustomer | undefined> {
      const { data } = await customerService.getCommonCustomers({
        keyWords: name,
        customerType,
        type: SelectCustomerType.sell,
        pageIndex: 1,
        pageSize: 20,
      })
      const found = data?.list.find((one) => one.name === name && one.codeName === codeName)
      return found && { customerCode: found.customerId, customerGrade: found.customerGrade, points: found.points }
    },
    question: () => ({
      title: '客户可能已创建',
      message: '上次提交没有收到结果，已有名称和编号相同的客户，是同一位吗？',
      cancelText: '不是，继续创建',
      confirmText: '是同一位',
    }),
  })
  return useSave({
    check,
    send: () => add({ ...toCustomer(values, fields.value), createWay }),
    ...(createWay !== 1
      ? {
          done: (added: NewCustomer | null) =>
            answer({
              id: added!.customerCode,
              name: `${values.name}(${values.codeName})`,
              customerGrade: added!.customerGrade,
              points: added!.points,
            }),
        }
      : {}),
  })
}
