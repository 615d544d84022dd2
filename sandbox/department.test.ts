import { beforeEach, expect, it } from 'vitest'
import { type Ask, openSandbox } from './testing'

interface Row {
  deptId: string
  deptName: string
}
let as: (user: string) => Promise<Ask>
let boss: Ask
let ids: Record<string, string>
beforeEach(async () => {
  const signIn = openSandbox()
  as = async (userName) => {
    const ask = await signIn(userName)
    return (path, body) => ask(`Department/${path}`, body)
  }
  boss = await as('boss')
  const top = (await boss('GetDeptInfoByUser')).data
  ids = Object.fromEntries([top, ...top.children].map(({ deptId, deptName }: Row) => [deptName, deptId]))
})
const below = async (name: string) =>
  (await boss('GetDeptInfoByUser', { deptId: ids[name] })).data.children?.map(({ deptName }: Row) => deptName)

it('keeps departments that can be moved and deleted with all below them', async () => {
  await boss('AddDeptInfo', { deptName: '线上', parentId: ids['采购部'] })
  const online = (await boss('GetDeptInfoByType', { dataType: 1, keyWord: '线上' })).data.deptData[0].deptId
  await boss('AddDeptInfo', { deptName: '直播组', parentId: online })
  expect((await boss('SaveDeptInfo', { deptId: online, deptName: '线上部', parentId: ids['总部'] })).code).toBe(200)
  expect([await below('采购部'), (await below('总部')).at(-1)]).toEqual([undefined, '线上部'])
  expect((await boss('DelDeptInfo', { deptId: online })).code).toBe(200)
  expect((await boss('GetDeptInfoByType', { dataType: 1, keyWord: '播' })).data.deptData).toBeNull()
})

it.each<[what: string, path: string, body: () => object, msg: string]>([
  [
    'a department with people',
    'DelDeptInfo',
    () => ({ deptId: ids['采购部'] }),
    '该部门及其下属部门有2名员工，不可删除',
  ],
  [
    'a department below itself',
    'SaveDeptInfo',
    () => ({ deptId: ids['总部'], deptName: '总部', parentId: ids['采购部'] }),
    '上级部门不能是该部门自己或其下属部门',
  ],
  ['a shop', 'DelDeptInfo', () => ({ deptId: ids['徐汇门店'] }), '门店请在门店管理中维护'],
  ['a department without a place', 'AddDeptInfo', () => ({ deptName: '线上', parentId: '' }), '请选择上级部门'],
])('refuses %s', async (_, path, body, msg) => {
  expect((await boss(path, body())).msg).toBe(msg)
  expect(await below('总部')).toHaveLength(6)
})

it('finds people and roles in one part of the organisation, for who may look there', async () => {
  const within = { deptId: ids['静安旗舰店'] }
  expect((await boss('GetDeptInfoByType', { ...within, dataType: 2, keyWord: '销' })).data.roleData).toMatchObject([
    { roleName: '销售', deptName: '静安旗舰店', userJoinSize: 2 },
  ])
  expect((await boss('GetDeptInfoByType', { ...within, dataType: 3, keyWord: '吴' })).data.userData).toBeNull()
  expect((await (await as('sales'))('GetDeptInfoByUser')).code).toBe(100401)
})
