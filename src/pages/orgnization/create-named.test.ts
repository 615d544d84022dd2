import { expect, it, vi } from 'vitest'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { createRole } from './create-named'

it('takes no role for the lost one because its department is called so', async () => {
  const role = { roleId: '1', roleName: '销售部主管', deptName: '销售部', userJoinSize: 0 }
  vi.spyOn(orgService, 'orgnizationSearch').mockResolvedValue(ok({ roleData: [role] }))
  const send = vi.spyOn(orgService, 'addRole').mockRejectedValueOnce(new Error('no answer')).mockResolvedValue(ok(null))
  const form = { roleName: '销售部', deptId: '1' }
  await expect(createRole(form)).rejects.toThrow()
  expect(await createRole(form)).toMatchObject({ code: 200 })
  expect(send).toHaveBeenCalledTimes(2)
})
