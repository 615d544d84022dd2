import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onMounted } from 'vue'
import { startPages, openPage } from '@/components/testing'
import type { ShopUserDetail } from '@/models/organisation'
import { orgService } from '@/services/organisation'
import { useAnswerPage } from '@/shell/testing'
import Edit from './edit.vue'

beforeEach(() => void vi.restoreAllMocks())
const done = { code: 200, msg: '', data: null }
/** Answers each opening with the next of these. */
const picker = (...answers: unknown[]) => ({
  setup() {
    const { answer } = useAnswerPage()
    onMounted(() => answer(answers.shift()))
    return () => null
  },
})
const role = (id: string) => ({ id, name: `静安旗舰店-${id}`, departmentId: '7', departmentName: '静安旗舰店' })
const row = (name: string) => page.getByRole('group', { name, exact: true })
const save = page.getByRole('button', { name: '保存' })

async function open(query: object, pages = {}) {
  await startPages({ list: () => null, form: Edit, ...pages })
  await openPage('form', query)
}

test('saving waits until it is known whether the role leaves the warehouses to her; a late answer for an earlier role does not count', async () => {
  const answers: ((allowed: boolean) => void)[] = []
  vi.spyOn(orgService, 'getRoleAppointPower').mockImplementation(
    () => new Promise((resolve) => answers.push((data) => resolve({ ...done, data }))),
  )
  const add = vi.spyOn(orgService, 'addEmployee').mockResolvedValue({ ...done, code: 500 })
  await open(
    {},
    {
      'pages/orgnization/select/role': picker(role('仓管'), role('专柜')),
      'pages/picker-pages/warehouse': picker([{ id: '3', name: '徐汇门店仓' }]),
    },
  )
  await row('员工名称').getByRole('textbox').fill('沈小满')
  await row('员工账号').getByRole('textbox').fill('+86 138 0013 8000') // as the phone's contacts copy it
  for (const name of ['仓管', '专柜']) {
    await row('所属角色').getByRole('button').click()
    await expect.element(row('所属角色')).toHaveTextContent(name)
  }
  await expect.element(save).toBeDisabled()
  answers[1]!(true)
  await expect.element(row('指定仓库')).toBeVisible()
  answers[0]!(false)
  await row('指定仓库').getByRole('button').click()
  await save.click()
  await vi.waitFor(() => expect(add).toHaveBeenCalled())
  expect(add.mock.calls[0]![0]).toMatchObject({
    userLogin: '13800138000',
    roleId: '专柜',
    deptId: '7',
    visibleWarehouse: ['3'],
    deptLeader: 2,
    subordinates: { userIdList: [], deptIdList: [] },
  })
})

test('a copy takes over role, warehouses and subordinates, but neither name nor account nor password', async () => {
  const known = {
    userName: '陈浩',
    userLogin: 'chenhao',
    mobile: '138',
    remark: '店长',
    deptId: '7',
    deptName: '静安旗舰店',
    roleId: '9',
    roleName: '店长',
    deptLeader: 1,
    dataScope: 2,
    userStatus: 1,
    subordinates: { userList: [{ userId: '2', userName: '周敏' }], deptList: [{ deptId: '8', deptName: '徐汇门店' }] },
    appointPower: true,
    visibleWarehouse: [{ id: '3', name: '徐汇门店仓' }],
  } as ShopUserDetail
  vi.spyOn(orgService, 'getEmployeeDetail').mockResolvedValue({ ...done, data: known })
  const add = vi.fn().mockResolvedValue({ ...done, code: 500 })
  vi.spyOn(orgService, 'addEmployee').mockImplementation(add)
  await open({ copyId: '1' })
  await expect.element(row('所属角色')).toHaveTextContent('静安旗舰店-店长')
  await save.click()
  await expect.element(row('员工名称')).toHaveTextContent('请输入员工名称')
  await row('员工名称').getByRole('textbox').fill('沈小满')
  await row('员工账号').getByRole('textbox').fill('manman')
  await save.click()
  await vi.waitFor(() => expect(add).toHaveBeenCalled())
  expect(add.mock.calls[0]![0]).toEqual({
    userName: '沈小满',
    userLogin: 'manman',
    userPwd: expect.stringMatching(/^\w{10}$/),
    mobile: '',
    remark: '',
    roleId: '9',
    deptId: '7',
    deptLeader: 1,
    dataScope: 2,
    subordinates: { userIdList: ['2'], deptIdList: ['8'] },
    visibleWarehouse: ['3'],
  })
  await page.getByText('全部下级').click()
  await save.click()
  await vi.waitFor(() =>
    expect(add).toHaveBeenLastCalledWith(
      expect.objectContaining({ dataScope: 1, subordinates: { userIdList: [], deptIdList: [] } }),
    ),
  )
})
