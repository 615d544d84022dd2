import { expect, it, vi } from 'vitest'
import { LogType } from '@/models/search'
import { orgService } from '@/services/organisation'
import { useCreateNamed } from './create-named'

it('takes no role for the lost one because its department is called so', async () => {
  const role = { roleId: '1', roleName: '销售部主管', deptName: '销售部', userJoinSize: 0 }
  vi.spyOn(orgService, 'orgnizationSearch').mockResolvedValue({ code: 200, msg: '', data: { roleData: [role] } })
  const send = vi
    .fn()
    .mockRejectedValueOnce(new Error('no answer'))
    .mockResolvedValue({ code: 200, msg: '', data: null })
  const add = useCreateNamed(LogType.role, send)
  await expect(add({ roleName: '销售部' })).rejects.toThrow()
  expect(await add({ roleName: '销售部' })).toMatchObject({ code: 200 })
  expect(send).toHaveBeenCalledTimes(2)
})
