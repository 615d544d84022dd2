import { beforeEach, expect, it } from 'vitest'
import { toEdit, toPowerList } from '@/pages/orgnization/role/edit/modules'
import { type Ask, openSandbox } from './testing'

let as: ReturnType<typeof openSandbox>
let boss: Ask
beforeEach(async () => {
  as = openSandbox()
  boss = await as('boss')
})
const roleOf = async (ask: Ask) =>
  (await boss('Role/GetRoleDetailsNew', { roleId: (await ask('ModuleAction/GetPowerInfoByUser')).data.role.id })).data
/** An answer as the client has it, without nulls. */
const asRead = (answer: object) => JSON.parse(JSON.stringify(answer), (_, value) => value ?? undefined)
const toForm = ({ id, name, ...role }: { id: string; name: string }) => ({
  ...role,
  roleId: id,
  roleName: name,
  powerList: undefined,
})

it('shows costs in the next list once a role may see them', async () => {
  const sales = await as('sales')
  const costs = async () =>
    new Set(
      (await sales('Product/GetProductDataList', { select: { status: [3] } })).data.list.map(
        ({ costPrice }: { costPrice: string }) => costPrice === '***',
      ),
    )
  expect(await costs()).toEqual(new Set([true]))
  const role = await roleOf(sales)
  role.specialPowerList.product.push(
    { actionCode: 'products_manage_costprice' },
    { actionCode: 'products_manage_costprice_visible_products' },
  )
  expect((await boss('Role/SaveRoleInfoNew', toForm(role))).code).toBe(200)
  expect(await costs()).toEqual(new Set([false]))
})

it.each(['chenhao', 'sales', 'tangli'])(
  'grants the same by its tree of modules: the role of %s, saved as it was read, stays what it was',
  async (name) => {
    const role = await roleOf(await as(name))
    const { data: modules } = await boss('ModuleAction/GetModuleActionInfo')
    const powerList = toPowerList(toEdit(asRead(modules), asRead(role.powerList)))
    const { id: roleId, name: roleName, deptId, remark } = role
    expect((await boss('Role/SaveRoleInfoNew', { roleId, roleName, deptId, remark, powerList })).code).toBe(200)
    expect(await roleOf(await as(name))).toEqual(role)
  },
)

it("deletes a role that nobody has, and keeps the owner's as it is", async () => {
  const [own, used] = [await roleOf(boss), await roleOf(await as('sales'))]
  expect(await boss('Role/DelRoleInfo', { roleId: used.id })).toMatchObject({
    code: 500,
    msg: '该角色下有2名关联员工，不可删除',
  })
  expect((await boss('Role/DelRoleInfo', { roleId: own.id })).msg).toBe('超级管理员不可删除')
  expect((await boss('Role/SaveRoleInfoNew', toForm(own))).msg).toBe('超级管理员不可修改')
  expect((await (await as('sales'))('Role/SaveRoleInfoNew', toForm(used))).code).toBe(100401)
  expect((await boss('Role/AddRoleInfoNew', { ...toForm(used), roleId: undefined, roleName: '见习销售' })).code).toBe(
    200,
  )
  const unused = async () =>
    (await boss('Department/GetDeptInfoByUser', { deptId: used.deptId })).data.roleList.find(
      ({ roleName }: { roleName: string }) => roleName === '见习销售',
    )
  expect((await boss('Role/DelRoleInfo', { roleId: (await unused()).roleId })).code).toBe(200)
  expect(await unused()).toBeUndefined()
})
