import type { Ref } from 'vue'
import { useSave } from '@/hooks/save'
import { type Role, isSuperAdmin } from '@/models/organisation'
import { orgService } from '@/services/organisation'
import { showToast } from '@/utils/toast'

/** Deletes the role of the page. The server refuses this for a role that employees have. */
export const useRoleRemoval = (role: Ref<Role | undefined>) =>
  useSave({
    check() {
      const owners = isSuperAdmin(role.value!)
      if (owners) showToast({ message: '超级管理员不可删除' })
      return !owners
    },
    question: {
      title: '删除该角色？',
      message: '该角色下无关联员工才可以删除哦',
      confirmText: '删除',
      destructive: true,
    },
    send: () => orgService.removeRole({ roleId: role.value!.id }),
  })
