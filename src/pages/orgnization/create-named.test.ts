import { expect, it, vi } from 'vitest'
import { creates } from '@/services/changes'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { RequestFailure } from '@/utils/request/transport'
import { createEmployee } from './create-named'

it.each([
  ['himself', 'manman', 200],
  ['no colleague who is called so, too', 'xiaoman', 0],
])('takes for a lost employee %s', async (_, userLogin, code) => {
  const add = vi.fn().mockRejectedValue(new RequestFailure(-1, 'no answer'))
  vi.spyOn(orgService, 'addEmployee').mockImplementation(creates('employee', add))
  vi.spyOn(orgService, 'getDepartments').mockResolvedValue(
    ok({ userList: [{ userId: '7', userName: '沈小满' }] }) as never,
  )
  vi.spyOn(orgService, 'getEmployeeDetail').mockResolvedValue(ok({ userLogin }) as never)
  const lost = { userName: '沈小满 ', userLogin: 'manman', userPwd: '', deptId: '1', roleId: '2', deptLeader: 2 }
  const answer = await createEmployee({
    ...lost,
    subordinates: { userIdList: [], deptIdList: [] },
    visibleWarehouse: [],
  })
  expect(answer.code).toBe(code)
})
