import { sameName, useAdding } from '@/hooks/adding'
import { LogType } from '@/models/search'
import { orgService } from '@/services/organisation'
import type { ApiResponse } from '@/utils/request/types'

const kinds = { [LogType.department]: '部门', [LogType.role]: '角色', [LogType.employee]: '员工' }
interface Named { deptName?: string; roleName?: string; userName?: string }

/** Adds a department, a role or an employee once, also where the answer got lost. */
export const useAddingNamed = <Form extends Named>(dataType: keyof typeof kinds, send: (form: Form) => Promise<ApiResponse<unknown>>) => useAdding<Form, unknown>({
  send,
  async find({ userName, roleName, deptName }) {
    const name = (userName ?? roleName ?? deptName!).trim()
    const { data } = await orgService.orgnizationSearch({ dataType, keyWord: name })
    const { userData = [], roleData = [], deptData = [] } = data ?? {}
    return [...userData, ...roleData, ...deptData].find((found: Named) => [found.userName, found.roleName, found.deptName].includes(name))
  },
  question: sameName(kinds[dataType]),
})
