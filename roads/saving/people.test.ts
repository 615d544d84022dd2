import { test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { press, row, shows } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
const [shop] = merchant.shops
const department = merchant.departments.find(({ parentId, shopId }) => parentId && !shopId)!
const { deptId, deptName } = department
const employee = merchant.employees.at(-1)!
const manager = merchant.employees.findLast(({ leads }) => leads)!
const role = merchant.roles.find(({ id }) => id === employee.roleId)!

keepsBoth([
  {
    operation: 'UpdateUserInfo',
    page: 'orgnization/employee/edit',
    query: { id: manager.userId },
    one: ['员工名称', '沈小满'],
    other: ['员工备注', '周末休息'],
  },
  {
    operation: 'SaveRoleInfoNew',
    page: 'orgnization/n-role/edit/edit',
    query: { id: role.id },
    one: ['角色名称', '早班导购'],
    other: ['角色备注', '只在早上'],
  },
  {
    operation: 'SaveDeptInfo',
    page: 'orgnization/department/edit',
    query: { id: deptId },
    one: ['部门名称', '门店运营'],
    other: ['部门备注', '两家门店'],
  },
  {
    operation: 'UpdateShopInfo',
    page: 'shop/edit',
    query: { id: shop!.shopId },
    one: ['门店名称', '静安二店'],
    other: ['门店电话', '0571-625800'],
  },
  {
    operation: 'SaveWarehouseInfo',
    page: 'warehouse/list/edit',
    query: { id: merchant.warehouses[1]!.warehouseId },
    one: ['名称', '二楼仓'],
    other: ['备注', '钥匙在前台'],
  },
])

const opened = { department: { id: deptId, name: deptName } }
makesOnce([
  {
    operation: 'AddDeptInfo',
    page: 'orgnization/department/edit',
    query: opened,
    fill: (phone) => row(phone, '部门名称').getByRole('textbox').fill('直播部'),
  },
  {
    operation: 'AddUserInfo',
    differs: true, // the password
    page: 'orgnization/employee/edit',
    query: { copyId: employee.userId },
    async fill(phone) {
      await row(phone, '员工名称').getByRole('textbox').fill('沈小满')
      await row(phone, '员工账号').getByRole('textbox').fill('manman')
    },
  },
  {
    operation: 'AddRoleInfoNew',
    page: 'orgnization/n-role/edit/edit',
    query: opened,
    async fill(phone) {
      await row(phone, '角色名称').getByRole('textbox').fill('夜班导购')
      await row(phone, '所属部门').locator('.picker-layout').tap()
      await pageOnTop(phone, 'select/department').locator('.item', { hasText: deptName }).tap()
    },
  },
  {
    operation: 'AddWarehouseInfo',
    page: 'warehouse/list/edit',
    fill: (phone) => row(phone, '名称').getByRole('textbox').fill('二楼仓'),
  },
])

test("SaveMerchantInfo doesn't bring back the name that the phone still shows", async () => {
  const phone = await openSignedIn('boss', 'pages/shop/list')
  const ask = await askAs(phone)
  await press(phone, '修改')
  await pageOnTop(phone).getByPlaceholder('请填写商户名称').waitFor()
  await ask('Shop/SaveMerchantInfo', { name: '壹藏集团' })
  await press(phone, '确认修改')
  await shows(phone, '商户名称：壹藏集团')
})
