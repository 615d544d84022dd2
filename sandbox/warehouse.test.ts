/*
 * Sends requests to a sandbox as signed-in users and checks warehouses and shops by what later
 * requests return. Before each test a sandbox is opened and the boss signs in; the helpers read
 * lists and build forms through him unless a test passes another user's `ask`. The tests follow
 * one pattern: read the state, save a change or have it refused, then read again. Users who sign
 * in during a test share the boss's sandbox, so they see what he saved.
 */
import { beforeEach, expect, it } from 'vitest'
import type { WarehouseRow } from '@/models/warehouse'
import { type Ask, openSandbox } from './testing'

let signIn: ReturnType<typeof openSandbox>
let boss: Ask
beforeEach(async () => {
  signIn = openSandbox()
  boss = await signIn('boss')
})
/**
 * The default for `ask` is evaluated at each call, so it is the boss of the running test.
 */
const list = async (status: number, ask = boss): Promise<WarehouseRow[]> =>
  (await ask('Warehouse/GetWarehouseList', { pageIndex: -1, select: { status }, isCalWarehouseStock: true })).data.list
const shops = async () =>
  (await boss('Shop/GetShopList', { pageIndex: -1 })).data.list.map(({ shopId }: { shopId: string }) => shopId)
/**
 * `more` is spread last and so overrides any default. Without an `id` the form suits adding; with
 * one, the defaults are saved too, including the name and status 1.
 */
const form = async (more = {}) => ({
  name: '二楼样品间',
  shopId: (await shops())[0],
  status: 1,
  visibleShopType: 2,
  visibleShopIds: await shops(),
  visibleUserList: [],
  visibleDeptList: [],
  ...more,
})

it('moves a warehouse to the stopped ones with who did it and when, and back without', async () => {
  await boss('Warehouse/AddWarehouseInfo', await form())
  // Relies on the new warehouse being the first in the list.
  const [{ id, ...row }] = (await list(1)) as [WarehouseRow]
  expect(row).toMatchObject({ name: '二楼样品间', createUser: '林婉清', stock: 0, visibleDeptTotal: 0 })
  await boss('Warehouse/SaveWarehouseInfo', await form({ id, status: 2 }))
  expect((await list(1)).map((one) => one.id)).not.toContain(id)
  expect((await list(2))[0]).toMatchObject({ id, stopUser: '林婉清', stopTime: expect.stringMatching(/^\d{4}-/) })
  // The form's default status 1 brings the warehouse back, which also has to clear the stop time.
  await boss('Warehouse/SaveWarehouseInfo', await form({ id }))
  expect((await list(1))[0]).toMatchObject({ id, stopTime: null })
})

it('shows the goods of a warehouse to whom it is made visible, by name or with the department, and counts what each sees', async () => {
  const {
    data: {
      list: [{ children }],
    },
  } = await boss('ShopUser/GetChooseUserList')
  const [person] = children
  const { data: user } = await boss('ShopUser/GetUserDetails', { userId: person.userId })
  await boss('Role/SaveRoleInfoNew', {
    roleId: user.roleId,
    roleName: user.roleName,
    deptId: user.deptId,
    basePowerList: [{ moduleCode: 'products_manage' }],
    specialPowerList: { product: [{ actionCode: 'products_manage_select_specify_warehouse' }] },
  })
  // Signs in after the role was saved, so the session can't start with the former powers.
  const ask = await signIn(user.userLogin)
  const goods = async () => (await ask('Product/GetProductDataList', { select: { status: [1, 2, 3] } })).data.total
  const warehouse = (await list(1)).find(({ stock }) => stock)!
  expect(await goods()).toBe(0)
  // The form empties both lists unless told otherwise, so the second round drops the person and
  // shows that the department alone is enough.
  for (const chosen of [{ visibleUserList: [person.userId] }, { visibleDeptList: [user.deptId] }]) {
    await boss('Warehouse/SaveWarehouseInfo', await form({ id: warehouse.id, ...chosen }))
    expect(await goods()).toBe(warehouse.stock)
    // Warehouses with a stock of 0 are filtered out, so exactly one with goods may remain.
    expect((await list(1, ask)).map(({ stock }) => stock).filter(Boolean)).toEqual([warehouse.stock])
  }
})

it('refuses to delete a warehouse with goods, to hide one from all shops, and who may not keep them', async () => {
  const before = await list(1)
  const full = before.find(({ stock }) => stock)!
  expect(await boss('Warehouse/DelWarehouseInfoById', { id: full.id })).toMatchObject({
    code: 500,
    msg: '该仓库下有商品，不可删除',
  })
  expect(await boss('Warehouse/SaveWarehouseInfo', await form({ id: full.id, visibleShopIds: [] }))).toMatchObject({
    code: 500,
    msg: '请选择可见门店',
  })
  const sales = await signIn('sales')
  for (const path of ['AddWarehouseInfo', 'SaveWarehouseInfo', 'DelWarehouseInfoById'])
    expect((await sales(`Warehouse/${path}`, await form({ id: full.id }))).code).toBe(100401)
  // None of the refused requests may have left a trace, so the list must equal the one read at the
  // start.
  expect(await list(1)).toEqual(before)
  await boss('Warehouse/DelWarehouseInfoById', { id: before.find(({ stock }) => !stock)!.id })
  expect(await list(1)).toHaveLength(before.length - 1)
})

it('calls a renamed shop by its new name everywhere', async () => {
  const [shopId] = await shops()
  const { data: shop } = await boss('Shop/GetShopDetails', { shopId })
  // Joins four answers into one string to search. The shop's name followed by 仓 is cut out first,
  // because a warehouse called so keeps its name and would look like a leftover of the old one.
  const texts = async () =>
    JSON.stringify(
      await Promise.all([
        boss('Product/GetProductDataList', { pageIndex: -1 }),
        boss('Warehouse/GetWarehouseChoiceListV2'),
        boss('Department/GetDeptInfoByUser'),
        (await signIn('sales'))('ModuleAction/GetPowerInfoByUser'),
      ]),
    ).replaceAll(`${shop.shopName}仓`, '')
  // Shows that the old name does occur before the change; otherwise its absence afterwards would
  // prove nothing.
  expect(await texts()).toContain(shop.shopName)
  expect((await (await signIn('sales'))('Shop/UpdateShopInfo', { ...shop, shopName: '别人的店' })).code).toBe(100401)
  await boss('Shop/UpdateShopInfo', { ...shop, shopName: '静安嘉里店' })
  expect(await texts()).not.toContain(shop.shopName)
  expect((await boss('OperateLog/GetOperateList', { module: 5 })).data.list[0]).toMatchObject({
    title: '修改门店信息',
    contents: [{ content: shop.shopName }, { content: '静安嘉里店' }, { content: '林婉清' }],
  })
})
