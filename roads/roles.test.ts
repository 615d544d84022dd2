import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import type { World } from '../sandbox/store/world'
import { open, press, row, saved, tapAt } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const [{ roles, employees, goods }] = seededWorld().merchants as [World['merchants'][number]]
const role = roles.find(({ id }) => id === employees.find(({ userLogin }) => userLogin === 'chenhao')!.roleId)!
const button = (phone: Page, name: string) => pageOnTop(phone).getByRole('button', { name, exact: true })

test('a right that is taken away or given holds at once, also for who has the app open', async () => {
  const good = goods.find((one) => isFree(one) && !one.payment)!
  const manager = await openSignedIn('chenhao', `pages/good/detail/detail?id=${good.id}`)
  await button(manager, '更多操作').waitFor()

  const boss = await openSignedIn('boss', `pages/orgnization/n-role/detail/detail?id=${role.id}`, { sharing: manager })
  await pageOnTop(boss).getByRole('tab', { name: '敏感权限' }).tap()
  await pageOnTop(boss).getByText('商品删除').waitFor()
  await button(boss, '修改').tap()
  await pageOnTop(boss).getByRole('heading', { name: '编辑角色' }).waitFor()
  await pageOnTop(boss).getByRole('tab', { name: '敏感权限' }).tap()
  await pageOnTop(boss).getByRole('checkbox', { name: '商品删除', checked: true }).tap()
  await button(boss, '保存').tap()
  await Promise.all([boss.waitForResponse('**/SaveRoleInfoNew'), button(boss, '确认').tap()])
  await pageOnTop(boss).getByText('查看员工').waitFor()
  await expect.poll(() => pageOnTop(boss).getByText('商品删除').count()).toBe(0)

  await button(manager, '更多操作').tap()
  await pageOnTop(manager).getByRole('option', { name: '删除' }).tap()
  await button(manager, '确认').tap()
  await manager.getByText('暂无该项数据查看权限，请联系管理员').waitFor()
  await button(manager, '确认').tap()
  await pageOnTop(manager).getByText('全部功能').tap()
  await pageOnTop(manager).getByText('同行调拨').waitFor()
  await expect.poll(() => pageOnTop(manager).getByText('回收站').count()).toBe(0)

  // Once the right is granted again, it applies when the manager comes back to the app.
  const ask = await askAs(boss)
  await ask('Role/SaveRoleInfoNew', { ...role.powers, roleId: role.id, roleName: role.name, deptId: role.deptId })
  await manager.clock.setFixedTime(Date.now() + 61_000)
  await manager.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await pageOnTop(manager).getByText('回收站').waitFor()
})

test('a role that sees the goods of some tags only keeps the groups of these tags', async () => {
  const form = 'pages/orgnization/n-role/edit/edit'
  const phone = await openSignedIn('peer', form)
  await pageOnTop(phone, form).getByPlaceholder('请输入角色名称').fill('陈列员')
  await tapAt(phone, form, '请选择所属部门')
  await pageOnTop(phone, 'select/department').locator('.item').first().tap()
  await tapAt(phone, form, '敏感权限', '指定可见标签组', '请选择指定标签组')
  await tapAt(phone, 'picker-pages/label-group', /^陈列/)
  await press(phone, '确认', 'picker-pages/label-group')
  await saved(phone, 'AddRoleInfoNew', () => press(phone, '保存', form))
  const ask = await askAs(phone, 'peer')
  const { roleData } = await ask('Department/GetDeptInfoByType', { dataType: 2, keyWord: '陈列员' })
  await open(phone, 'orgnization/n-role/edit/edit', { id: roleData[0].roleId })
  await tapAt(phone, form, '敏感权限')
  await row(phone, '指定标签组', form).getByText('陈列').waitFor()
})
