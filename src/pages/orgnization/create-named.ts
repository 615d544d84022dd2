import { sameName, useCreateOnce } from '@/hooks/create-once'
import { LogType } from '@/models/search'
import { orgService } from '@/services/organisation'
import type { ApiResponse } from '@/utils/request/types'

/** What each is called, and where a search tells of it. */
const kinds = {
  [LogType.department]: { what: '部门', key: 'deptName', rows: 'deptData' },
  [LogType.role]: { what: '角色', key: 'roleName', rows: 'roleData' },
  [LogType.employee]: { what: '员工', key: 'userName', rows: 'userData' },
} as const
/** The name, as each of them calls it. */
interface NameFields {
  deptName?: string
  roleName?: string
  userName?: string
}

/** Adds a department, a role or an employee once, also where the answer got lost. */
export function useCreateNamed<Form extends NameFields>(
  dataType: keyof typeof kinds,
  send: (form: Form) => Promise<ApiResponse<unknown>>,
) {
  const { what, key, rows } = kinds[dataType]
  return useCreateOnce<Form, unknown>({
    send,
    async find(form) {
      const name = form[key]!.trim()
      const { data } = await orgService.orgnizationSearch({ dataType, keyWord: name })
      const found: NameFields[] | undefined = data?.[rows]
      return found?.find((row) => row[key] === name)
    },
    question: sameName(what),
  })
}
