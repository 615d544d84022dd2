import { beforeEach, expect, it, vi } from 'vitest'
import { creates } from '@/services/changes'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { RequestFailure } from '@/utils/request/transport'
import { createEmployee } from './create-named'

const pages = vi.hoisted(() => [{ route: {} }])
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openPages: () => pages }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const found = vi.spyOn(orgService, 'getEmployeeDetail')
const add = vi.fn()
beforeEach(() => {
  add.mockReset().mockRejectedValue(new RequestFailure(-1, ''))
  vi.spyOn(orgService, 'addEmployee').mockImplementation(creates('employee', add))
  const userList = [{ userId: crypto.randomUUID(), userName: '沈小满' }]
  vi.spyOn(orgService, 'getDepartments').mockImplementation(
    async () => ok({ userList: add.mock.calls.length ? userList : [] }) as never,
  )
})
const enter = (userLogin: string, userPwd = '') =>
  createEmployee({
    ...{ userName: '沈小满 ', userLogin, userPwd, deptId: '1', roleId: '2', deptLeader: 2 },
    ...{ subordinates: { userIdList: [], deptIdList: [] }, visibleWarehouse: [] },
  })

it.each([
  ['himself', 'manman', 200],
  ['no colleague who is called so, too', 'xiaoman', 0],
])('takes for a lost employee %s', async (_, userLogin, code) => {
  found.mockResolvedValue(ok({ userLogin }) as never)
  expect((await enter('manman')).code).toBe(code)
})

it('tells who enters him once more in a new form that its password is none', async () => {
  found.mockResolvedValue(ok({ userLogin: 'again' }) as never)
  add.mockRejectedValueOnce(new Error('the app closes'))
  await expect(enter('again', 'the first')).rejects.toThrow()
  pages[0] = { route: {} }
  vi.mocked(confirm).mockResolvedValue('confirm')
  await enter('again', 'the next')
  expect(showTipConfirm).toHaveBeenCalledWith(
    '员工「沈小满」上次已经保存，本次提交中不同的内容（包括重传的图片、新密码）没有保存，请核对',
  )
})
