import type { ShallowRef } from 'vue'
import { useSave } from '@/hooks/save'
import type { Action } from '@/layout-components/lists/action-bar.vue'
import type { CustomerCard } from '@/models/customer/record'
import { isFrozen } from '@/models/in-use'
import { customerService } from '@/services/customer'
import { openPage } from '@/shell'
import { showToast } from '@/utils/toast'

/** The actions on a customer besides writing down a follow-up. */
export function useCustomerActions(id: string, customer: ShallowRef<CustomerCard | undefined>) {
  const change = (customerStatus: 1 | 2) => ({
    stays: true,
    send: () => customerService.changeCustomerStatus({ id, customerStatus }),
    done() {
      customer.value = { ...customer.value!, userStatus: customerStatus }
      showToast({ message: '操作成功' })
    },
  })
  const { busy, save: freeze } = useSave({
    ...change(2),
    question: {
      title: '冻结该客户？',
      message: '冻结后该客户将无法关联新业务，\n您可继续解除冻结状态',
      confirmText: '冻结',
      destructive: true,
    },
  })
  const { save: unfreeze } = useSave(
    {
      ...change(1),
      question: {
        title: '解除冻结该客户？',
        message: '解冻后该客户将正常关联新业务',
        confirmText: '解冻',
        destructive: true,
      },
    },
    busy,
  )
  const { save: remove } = useSave(
    {
      send: () => customerService.removeCustomer({ id }),
      question: {
        title: '删除该客户？',
        message: '该客户未操作过任何业务才可以删除哦',
        confirmText: '删除',
        destructive: true,
      },
    },
    busy,
  )

  const more: Action<CustomerCard>[] = [
    {
      name: '修改',
      allowed: ({ editStatus }) => !!editStatus,
      run: () => openPage('pages/customer/edit/edit', { id }),
    },
    { name: '冻结', shown: (card) => !isFrozen(card), run: () => freeze() },
    { name: '解冻', shown: isFrozen, run: () => unfreeze() },
    { name: '删除', run: () => remove() },
  ]
  return { busy, more }
}
