import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { button, mountInPage } from '@/components/testing'
import type { ShopUserDetail } from '@/models/organisation'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'

const user: ShopUserDetail = {
  userName: '林婉清',
  userLogin: 'boss',
  deptId: 'd',
  deptName: '总部',
  roleId: 'r',
  roleName: '',
  deptLeader: 2,
  userStatus: 1,
}

test.each([
  ['the owner', '超级管理员', 'u2', ['复制新建', '修改']],
  ['herself', '店长', 'u1', ['复制新建', '修改']],
  ['a colleague', '店长', 'u2', ['删除', '复制新建', '冻结', '修改']],
])(
  'offers for %s only what the server lets happen, whether or not the role can be read',
  async (_, roleName, id, offered) => {
    vi.spyOn(orgService, 'getEmployeeDetail').mockResolvedValue(ok({ ...user, roleName }))
    vi.spyOn(orgService, 'getRoleDetails').mockResolvedValue({ code: 500, msg: '该角色已被删除', data: null })
    useUserStore().userInfo.userId = 'u1'
    mountInPage(Detail, { props: { id } })
    await flushPromises()
    expect(document.body.textContent).toContain('林婉清')
    expect(['删除', '复制新建', '冻结', '修改'].filter(button)).toEqual(offered)
  },
)
