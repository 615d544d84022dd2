import { useCreateOnce } from '@/hooks/create-once'
import { useSave } from '@/hooks/save'
import {
  type CustomerPickItem,
  CustomerType,
  type Customers,
  type NewCustomer,
  SelectCustomerType,
} from '@/models/customer/record'
import { getDicName, nameWithCode } from '@/models/source-item'
import { customerService } from '@/services/customer'
import { confirm } from '@/utils/dialogs'
import { merge } from '@/utils/merge'
import { hideToast, showToast } from '@/utils/toast'
import type { CustomerForm } from './form'
import { type CustomerValues, toCustomer, valuesOf } from './values'

/** What can be quoted when two people have changed it. */
const quotable: Partial<Record<keyof CustomerValues, string>> = {
  name: '名称',
  mobile: '手机号',
  codeName: '客户编号',
  wechat: '微信号',
  account: '收款账户',
  remark: '备注',
}

/** Says so where it is missing: the row of the shop is hidden then. */
function hasShop({ shopId }: CustomerValues) {
  if (!shopId) showToast({ message: '维护人没有所属门店，请更换维护人' })
  return !!shopId
}

/** Saves what the user has changed of a customer. */
export function useEditing(id: string, { values, before, fields, shops }: CustomerForm) {
  let latest = values

  /** The form is sent whole: what a colleague has changed since it was opened stays. Where both changed the same, the user decides. */
  async function catchUp() {
    showToast({ type: 'loading', message: '加载中' })
    const { data } = await customerService.getCustomerEditDetail({ id }).finally(hideToast)
    if (!data) return false
    const now = valuesOf(data)
    const { merged, disputed } = merge(values, valuesOf(before.value!), now)
    latest = merged
    if (!disputed.length) return true
    const theirs = disputed.flatMap((key) => (quotable[key] ? `${quotable[key]}：${now[key] || '-'}` : []))
    const answer = await confirm({
      title: '客户已被修改',
      message: ['其他账号刚刚修改了相同的内容', ...theirs, '是否以您填写的为准？'].join('\n'),
      confirmText: '确认',
    })
    return answer === 'confirm'
  }

  /** What the lists show of him; nothing where nobody here knows what his new shop is called. */
  function listRow() {
    const { name, codeName, customerLogo, sex, customerType, shopId, maintainer } = latest
    if (shopId !== values.shopId) return
    const hasMoved = shopId !== before.value?.shopId
    return {
      id,
      name,
      codeName,
      customerLogo,
      sex,
      customerTypeName: getDicName(CustomerType, customerType),
      maintainer: maintainer?.name,
      ...(hasMoved && { shopName: getDicName(shops.shops.value, shopId) }),
    }
  }

  return useSave({
    check: async () => hasShop(values) && catchUp(),
    send: () => customerService.updateCustomer({ ...toCustomer(latest, fields.value), id }, listRow),
  })
}

/** Creates a customer. `pick` hands him to the page that waits for him, where one does. */
export function useCreating(
  { values, fields }: CustomerForm,
  createWay: number,
  pick?: (customer: CustomerPickItem) => void,
) {
  const add = useCreateOnce({
    send: customerService.addCustomer,
    async find({ name, codeName, customerType }: Customers): Promise<NewCustomer | undefined> {
      const { data } = await customerService.getCommonCustomers({
        keyWords: name,
        customerType,
        type: SelectCustomerType.sell,
        pageIndex: 1,
        pageSize: 20,
      })
      const found = data?.list.find((customer) => customer.name === name && customer.codeName === codeName)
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
    check: () => hasShop(values),
    send: () => add({ ...toCustomer(values, fields.value), createWay }),
    done:
      pick &&
      ((added: NewCustomer | null) => {
        const { customerCode, customerGrade, points } = added!
        pick({ id: customerCode, name: nameWithCode(values), customerGrade, points })
      }),
  })
}
