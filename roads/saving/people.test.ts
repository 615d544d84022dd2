import { test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { press, shows } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'
import { keepsBoth } from './saving'

const merchant = seededWorld().merchants[0]!
const [shop] = merchant.shops
const { deptId } = merchant.departments.find(({ parentId, shopId }) => parentId && !shopId)!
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

test("SaveMerchantInfo doesn't bring back the name that the phone still shows", async () => {
  const phone = await openSignedIn('boss', 'pages/shop/list')
  const ask = await askAs(phone)
  await press(phone, '修改')
  await pageOnTop(phone).getByPlaceholder('请填写商户名称').waitFor()
  await ask('Shop/SaveMerchantInfo', { name: '壹藏集团' })
  await press(phone, '确认修改')
  await shows(phone, '商户名称：壹藏集团')
})
