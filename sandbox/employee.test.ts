/*
 * Tests how staff are kept, through the operations as a page calls them: what is refused, who may
 * change whom, when somebody is signed out, and what a colleague limited to one warehouse gets to
 * see. A new sandbox is opened before every test, so changes do not carry over. formOf turns what
 * is read of somebody into what a form sends, and the tests change single fields of it, while
 * grant replaces the rights of a role. hire adds a colleague with one warehouse and plants
 * recognisable costs, on which the last two tests rest.
 */
import { beforeEach, expect, it } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import { isInTransit } from '@/models/good/states'
import type { LetterSection } from '@/models/lettered-list'
import type { Employee, ShopUser, ShopUserDetail } from '@/models/organisation'
import type { RolePowers } from '@/models/role'
import { password } from './constants/sign-in'
import { type Ask, openSandbox } from './testing'

let ask: ReturnType<typeof openSandbox>
let boss: Ask
let people: Employee[]
beforeEach(async () => {
  ask = openSandbox()
  boss = await ask('boss')
  // The list comes in sections and is flattened. It is read once per test, so idOf goes on finding
  // somebody by his first name after a rename, but not who is hired later.
  people = (await boss('ShopUser/GetChooseUserList', { isIncludedFreeze: 1 })).data.list.flatMap(
    ({ children }: LetterSection<Employee>) => children,
  )
})
const idOf = (name: string) => people.find(({ userName }) => userName === name)!.userId
const read = async (name: string): Promise<ShopUserDetail> =>
  (await boss('ShopUser/GetUserDetails', { userId: idOf(name) })).data
/** What the form sends of somebody when nothing was changed. */
async function formOf(name: string): Promise<ShopUser> {
  // The details hold whole people, departments and warehouses where the form sends their ids, and
  // may hold null where it sends an empty list. The empty userPwd leaves the password as it is, on
  // which the sign-out test below relies.
  const { subordinates, visibleWarehouse, ...user } = await read(name)
  return {
    ...user,
    userId: idOf(name),
    userPwd: '',
    subordinates: {
      userIdList: subordinates?.userList?.map(({ userId }) => userId) ?? [],
      deptIdList: subordinates?.deptList?.map(({ deptId }) => deptId) ?? [],
    },
    visibleWarehouse: visibleWarehouse?.map(({ id }) => id) ?? [],
  }
}
/** Gives the role of somebody these rights and no others. */
async function grant(name: string, powers: Partial<RolePowers>) {
  // Rights hang on the role, not on the person: others with the same role get them too.
  const { roleId, roleName, deptId } = await read(name)
  await boss('Role/SaveRoleInfoNew', { roleId, roleName, deptId, ...powers })
}

it.each<[what: string, path: string, name: string, change: object, msg: string]>([
  ['a login that exists', 'UpdateUserInfo', '唐丽', { userLogin: 'sales' }, '该员工账号已存在'],
  [
    'a mobile number that signs somebody else in',
    'UpdateUserInfo',
    '唐丽',
    { mobile: '13800000002' },
    '此手机号已被其他账号使用',
  ],
  ['freezing the owner', 'UpdateUserStatus', '林婉清', { userStatus: 2 }, '超级管理员不可冻结或删除'],
  ['deleting the owner', 'DelUserInfo', '林婉清', {}, '超级管理员不可冻结或删除'],
  ['deleting who has sold something', 'DelUserInfo', '周敏', {}, '该员工已操作过业务，不可删除'],
])('refuses %s and keeps all entries', async (_, path, name, change, msg) => {
  // The details are compared whole before and after, since a refusal that came after a partial
  // change would still answer with the right code and message.
  const before = await read(name)
  expect(await boss(`ShopUser/${path}`, { ...(await formOf(name)), ...change })).toMatchObject({ code: 500, msg })
  expect(await read(name)).toEqual(before)
})

it('lets the owner change his own name and account, but not leave his role', async () => {
  const own = { ...(await formOf('林婉清')), userName: '林婉', userLogin: 'linwan' }
  const { roleId } = await read('周敏')
  expect((await boss('ShopUser/UpdateUserInfo', { ...own, roleId })).msg).toBe('商户负责人须为超级管理员')
  expect((await boss('ShopUser/UpdateUserInfo', own)).code).toBe(200)
  expect((await (await ask('linwan'))('PersonalCenter/GetMyInfo')).data.userName).toBe('林婉')
})

it('lets nobody but super administrators make others so, or change them', async () => {
  await grant('唐丽', { basePowerList: [{ moduleCode: 'sysconfig_organization' }] })
  const keeper = await ask('tangli')
  const { roleId } = await read('林婉清')
  const refused = { code: 500, msg: '仅超级管理员可设置或修改超级管理员' }
  const promoted = { ...(await formOf('周敏')), roleId }
  // The keeper may save staff in general, so these refusals come from the role of the person
  // concerned: she may neither hand out the owner's role nor set the owner's password.
  expect(await keeper('ShopUser/UpdateUserInfo', promoted)).toMatchObject(refused)
  expect(await keeper('ShopUser/UpdateUserInfo', { ...(await formOf('林婉清')), userPwd: 'New12345' })).toMatchObject(
    refused,
  )
  // Read before the promotion, because formOf would give the owner's role afterwards. Sent by the
  // keeper it would take that role away, which is refused as well; the boss then undoes the
  // promotion with it.
  const former = await formOf('周敏')
  expect((await boss('ShopUser/UpdateUserInfo', promoted)).code).toBe(200)
  expect((await (await ask('sales'))('Role/GetRoleDetailsNew', { roleId })).data.users).toHaveLength(2)
  expect(await keeper('ShopUser/UpdateUserInfo', former)).toMatchObject(refused)
  expect((await boss('ShopUser/UpdateUserInfo', former)).code).toBe(200)
})

it('lets who keeps the staff freeze others, not himself', async () => {
  await grant('唐丽', { basePowerList: [{ moduleCode: 'sysconfig_organization' }] })
  const keeper = await ask('tangli')
  expect((await keeper('ShopUser/UpdateUserStatus', { userId: idOf('唐丽'), userStatus: 2 })).msg).toBe(
    '不可冻结或删除自己的账号',
  )
  expect((await keeper('ShopUser/UpdateUserStatus', { userId: idOf('周敏'), userStatus: 2 })).code).toBe(200)
  expect(
    (await (await ask('chenhao'))('ShopUser/UpdateUserStatus', { userId: idOf('唐丽'), userStatus: 2 })).code,
  ).toBe(100401)
})

it('signs somebody out who is frozen or gets another password, also where she had changed it herself', async () => {
  const sales = await ask('sales')
  const asks = async () => (await sales('PersonalCenter/GetMyInfo')).code
  // Changing her own password leaves her session alive, and so does a form saved with an empty
  // password; a new password set by somebody else ends it with 1401.
  await sales('PersonalCenter/UpdateMyPwd', { pwd: password, newPwd: 'Own12345' })
  expect(await asks()).toBe(200)
  await boss('ShopUser/UpdateUserInfo', await formOf('周敏'))
  expect(await asks()).toBe(200)
  await boss('ShopUser/UpdateUserInfo', { ...(await formOf('周敏')), userPwd: 'New12345' })
  expect(await asks()).toBe(1401)

  // Needs a new session, as the first has ended already and could not show what freezing does.
  const again = await ask('sales', 'New12345')
  await boss('ShopUser/UpdateUserStatus', { userId: idOf('周敏'), userStatus: 2 })
  expect((await again('PersonalCenter/GetMyInfo')).code).toBe(1401)
})

it('keeps who sees a warehouse in one place, and leaves it alone where the role has no say', async () => {
  const { list } = (await boss('Warehouse/GetWarehouseList', { pageIndex: -1 })).data
  const [first, second] = list.map(({ id }: { id: string }) => id)
  const sales = await formOf('周敏')
  // Her role has no right to specified warehouses yet, so the choice is dropped and null is read
  // back.
  await boss('ShopUser/UpdateUserInfo', { ...sales, visibleWarehouse: [first] })
  expect((await read('周敏')).visibleWarehouse).toBeNull()

  await grant('周敏', { specialPowerList: { product: [{ actionCode: 'products_manage_select_specify_warehouse' }] } })
  await boss('ShopUser/UpdateUserInfo', { ...sales, visibleWarehouse: [first] })
  const staff = async (id: string) =>
    (await boss('Warehouse/GetVisibleUserInfo', { id })).data.userList.map(({ userName }: Employee) => userName)
  expect(await staff(first)).toContain('周敏')

  const warehouse = (await boss('Warehouse/GetWarehouseDetails', { id: second })).data
  // Opens the second warehouse to her whole department, so she now sees the first by her own entry
  // and the second by her department's. An empty choice would have to take the second away, which
  // her form cannot do, hence the message; choosing the second alone just drops the first.
  await boss('Warehouse/SaveWarehouseInfo', { ...warehouse, visibleUserList: [], visibleDeptList: [sales.deptId] })
  expect((await formOf('周敏')).visibleWarehouse.toSorted()).toEqual([first, second].toSorted())
  expect((await boss('ShopUser/UpdateUserInfo', { ...sales, visibleWarehouse: [] })).msg).toContain('请在仓库中修改')
  await boss('ShopUser/UpdateUserInfo', { ...sales, visibleWarehouse: [second] })
  expect((await read('周敏')).visibleWarehouse?.map(({ id }) => id)).toEqual([second])
})

/** Goods of one warehouse, and no costs. One item has cost 7654321 and some more. */
async function hire(codes: string[] = []) {
  const {
    children: [{ deptId }],
  } = (await boss('Department/GetDeptInfoByUser')).data
  const product = [
    'products_manage_select_specify_warehouse',
    'products_manage_sellprice',
    'products_manage_operating_record',
    ...codes,
  ].map((actionCode) => ({ actionCode }))
  await boss('Role/AddRoleInfoNew', {
    roleName: '专柜',
    deptId,
    basePowerList: [{ moduleCode: 'products_manage' }],
    specialPowerList: { product },
  })
  const { roleId } = (await boss('Department/GetDeptInfoByUser', { deptId })).data.roleList.at(-1)
  // Read before the price and the cost are saved below, so own and foreign show the goods as they
  // were until then.
  const { list } = (await boss('Product/GetProductDataList', { pageIndex: -1 })).data
  const { id: warehouse, name } = (await boss('Warehouse/GetWarehouseList', { pageIndex: -1 })).data.list.find(
    (one: { name: string }) => one.name === '徐汇门店仓',
  )
  const user = {
    userName: '沈小满',
    userLogin: 'manman',
    userPwd: password,
    deptLeader: 2,
    deptId,
    roleId,
    subordinates: { userIdList: [], deptIdList: [] },
  }
  await boss('ShopUser/AddUserInfo', { ...user, visibleWarehouse: [warehouse] })

  const own = list.filter(({ wareHouse }: GoodListItem) => wareHouse === name)
  // She knows the label of what may be on its way to her.
  const foreign = list.filter((good: GoodListItem) => good.wareHouse !== name && !isInTransit(good))
  // Two different amounts, so that the last digit tells which of them got out: 7654321 is the
  // price saved here, 7654322 the other cost.
  await boss('Product/SavePriceInfo', [{ id: own[0].id, priceType: 2, price: '7654321', remark: '' }])
  await boss('OtherCost/AddOtherCostInfo', {
    productId: own[0].id,
    typeId: (await boss('OtherCostType/GetOtherCostTypeList')).data.list[0].id,
    amount: '7654322',
  })
  return { colleague: await ask('manman'), own, foreign }
}

it('shows her the goods of her warehouse only, in every list, figure and scan, and no costs', async () => {
  const { colleague, own, foreign } = await hire()
  const one = { id: own[0].id }
  const all = { pageIndex: -1 }
  // The scan is given the codes of foreign goods too, so their absence from the answer is not for
  // want of asking.
  const questions = {
    GetProductDataList: all,
    GetProductDataListByBatch: all,
    GetSavePriceProductList: all,
    GetProductListStats: all,
    GetStockCostStats: all,
    GetOverdueStats: all,
    GetProductInfoByShowCode: [...own, ...foreign].map(({ showCode }) => showCode),
    SearchVNXV2ProductList: { imgUrl: '/storage/goods/flap-black-gold/0.jpg' },
    GetProductDetails: one,
    GetProductBase: one,
    GetProductInfo: one,
    GetComprehensiveCost: one,
    GetOperatingRecord: one,
  }
  // Searches the whole answer as text, so that a foreign code or a cost is found in whatever field
  // it stands. The path is compared along with the rest to name the question that fails.
  for (const [path, body] of Object.entries(questions)) {
    const { code, data } = await colleague(`Product/${path}`, body)
    const text = JSON.stringify(data)
    expect([
      path,
      code,
      foreign.filter(({ showCode }: { showCode: string }) => text.includes(showCode)),
      /765432\d/.exec(text),
    ]).toEqual([path, 200, [], null])
  }
  // Shows that the costs are there to be found: the boss sees both, the one saved later first.
  expect(JSON.stringify(await boss('Product/GetOperatingRecord', one))).toMatch(/7654322.*7654321/)
  expect((await colleague('Product/GetProductListStats')).data).toMatchObject({
    totalHistory: `${own.length}/件`,
    cost: '***/元',
  })
  expect((await colleague('Product/GetStockCostStats')).data.cost).toBe('***')
  // A filter by cost would betray the cost by the number of hits. It is ignored for her, so all
  // her goods are counted and not just the item at 7654321.
  expect((await colleague('Product/GetProductDataList', { select: { minCostPrice: '7000000' } })).data.total).toBe(
    own.length,
  )
})

it('refuses her what lies elsewhere, and leaves alone what she does not see', async () => {
  const { colleague, own, foreign } = await hire(['products_manage_edit_visible', 'products_tag_power'])
  const { id } = own[0]
  // Made for the boss, over his goods. Asking for its second page must not hand her his result, so
  // she is told to reload.
  const { resultId } = (await boss('Product/GetProductDataList')).data
  for (const [path, body] of Object.entries({
    'Product/GetProductDetails': { id: foreign[0].id },
    'Product/SavePriceInfo': [{ id, priceType: 2, price: '1', remark: '' }],
    'Product/GetStatusRecord': { id },
    'Product/GetRecycledList': {},
    'OperateLog/GetOperateList': {},
  }))
    expect([path, (await colleague(path, body)).code]).toEqual([path, 100401])
  // A colleague may have moved one of the many that she has chosen: she is told which.
  expect((await colleague('Product/SaveStatusInfo', { ids: [id, foreign[0].id], status: 1 })).msg).toMatch(
    /^商品\d+不在您可查看的范围内$/,
  )
  expect((await colleague('Product/GetProductDataList', { pageIndex: 2, resultId })).msg).toBe('列表已更新，请重新加载')

  const tags = async () =>
    (await boss('Product/GetProductBase', { id })).data.tagList.map(({ name }: { name: string }) => name)
  const { list } = (await boss('ProductTag/GetProductTagList', { pageIndex: -1 })).data
  // She does not see the tag that has a group, so the list she saves lacks it. Saving has to keep
  // what is hidden from her: the boss then finds both, the grouped one and hers, 2 in all.
  const grouped = list.find(({ groupName }: { groupName?: string }) => groupName)
  await boss('Product/SaveProductTags', { id, tagList: [grouped.id] })
  expect((await colleague('Product/GetProductBase', { id })).data.tagList).toBeNull()
  await colleague('Product/SaveProductTags', {
    id,
    tagList: [list.find(({ groupName }: { groupName?: string }) => !groupName).id],
  })
  expect(await tags()).toContain(grouped.name)
  expect(await tags()).toHaveLength(2)
})
