/*
 * The first test builds a role and an employee, signs her in on a second phone that shares the
 * owner's data, and compares what she sees with the goods the owner gets from the API. It ends by
 * freezing her while she is still signed in. The second test edits the owner's own record and
 * follows the new name back to the home page.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import type { GoodListItem } from '../src/models/good/list'
import type { LetterSection } from '../src/models/lettered-list'
import type { DepartmentRow, Employee } from '../src/models/organisation'
import { agree, atTop, back, press, row, saved, shows, showsAt, signIn } from './hands'
import { askAs, openPhone, openSignedIn, pageOnTop } from './phone'

const owner = seededWorld().merchants[0]!.employees[0]!
const FORM = 'pages/orgnization/employee/edit'
/**
 * Matches text inputs as well as pickers, so one helper serves both for filling and for tapping.
 */
const field = (phone: Page, name: string) =>
  pageOnTop(phone).getByRole('group', { name }).locator('input, .picker-layout')

test('a colleague sees the goods of her warehouse only, without costs, until she is frozen', async () => {
  const boss = await openSignedIn('boss', FORM)
  const ask = await askAs(boss)
  const { children } = await ask('Department/GetDeptInfoByUser')
  const { deptId } = children.find(({ deptName }: DepartmentRow) => deptName === '静安旗舰店')
  // The two special actions are turned into the objects the role expects. Neither concerns costs,
  // which is why the cost figure must be masked later.
  const product = ['products_manage_select_specify_warehouse', 'products_manage_sellprice'].map((actionCode) => ({
    actionCode,
  }))
  await ask('Role/AddRoleInfoNew', {
    roleName: '专柜',
    deptId,
    basePowerList: [{ moduleCode: 'products_manage' }],
    specialPowerList: { product },
  })

  await field(boss, '员工名称').fill('沈小满')
  await field(boss, '员工账号').fill('manman')
  // The form comes with a password already in it. It has to be read before saving, because the new
  // employee signs in with it.
  const password = await field(boss, '登录密码').inputValue()
  await field(boss, '所属角色').tap()
  await press(boss, '静安旗舰店的下一级')
  await pageOnTop(boss).getByText('专柜').tap()
  await field(boss, '指定仓库').tap()
  await pageOnTop(boss).getByText('徐汇门店仓').first().tap()
  await press(boss, '确认')
  await field(boss, '指定仓库').getByText('徐汇门店仓').waitFor()
  // Waiting starts before the button is pressed, otherwise a quick answer could be missed.
  await Promise.all([boss.waitForResponse('**/AddUserInfo'), press(boss, '保存')])

  const phone = await openPhone('', { sharing: boss })
  await signIn(phone, 'manman', password)
  await pageOnTop(phone).getByText('商品管理').first().waitFor()

  // The owner asks, so goods of all warehouses come back. The employee's share is counted from
  // them rather than written down here.
  const goods: GoodListItem[] = (await ask('Product/GetProductDataList', { pageIndex: -1 })).list
  const own = goods.filter(({ wareHouse }) => wareHouse === '徐汇门店仓')
  await pageOnTop(phone).getByText('商品管理', { exact: true }).tap()
  const figures = pageOnTop(phone).locator('.vnx-page-container')
  await expect
    .poll(() => figures.innerText())
    .toMatch(new RegExp(`\\*{3}\\s*元\\s*库存成本\\s*${own.length}\\s*件\\s*历史总量`))
  await pageOnTop(phone).getByText(own[0]!.name).first().waitFor()
  expect(
    await pageOnTop(phone)
      .getByText(/静安旗舰店仓|杭州万象店仓/)
      .count(),
  ).toBe(0)

  // An address typed by hand must not get round the restriction. The name is looked for on the
  // whole phone, not just on the top page.
  const foreign = goods.find(({ wareHouse }) => wareHouse !== '徐汇门店仓')!
  await phone.goto(`#/pages/good/detail/detail?id=${foreign.id}`)
  await pageOnTop(phone).getByText('暂无该项数据查看权限，请联系管理员').waitFor()
  expect(await phone.getByText(foreign.name).count()).toBe(0)
  await phone.goto('#/')
  await pageOnTop(phone).getByText('商品管理', { exact: true }).waitFor()

  const { list } = await ask('ShopUser/GetChooseUserList')
  // The employees come in sections by letter, which are flattened before the search.
  const { userId } = list
    .flatMap(({ children }: LetterSection<Employee>) => children)
    .find(({ userName }: Employee) => userName === '沈小满')
  await boss.goto(`#/pages/orgnization/employee/detail?id=${userId}`)
  await press(boss, '冻结')
  await pageOnTop(boss).getByText('冻结该员工？').waitFor()
  await press(boss, '冻结')
  await pageOnTop(boss).getByText('该员工已被冻结，启用请操作解冻').waitFor()
  // Her open page doesn't change by itself. The next tap makes the app notice the freeze and go to
  // the sign-in.
  await pageOnTop(phone).getByText('商品管理', { exact: true }).tap()
  await atTop(phone, 'pages/login/index')
})

test('the owner changes her own name and account, which the app shows at once', async () => {
  const phone = await openSignedIn('boss', `pages/orgnization/employee/detail?id=${owner.userId}`)
  await shows(phone, '超级管理员')
  expect(
    await pageOnTop(phone)
      .getByRole('button', { name: /冻结|删除/ })
      .count(),
  ).toBe(0)
  await press(phone, '修改')
  await row(phone, '员工名称', FORM).getByRole('textbox').fill('林婉')
  await row(phone, '员工账号', FORM).getByRole('textbox').fill('linwan')
  await press(phone, '保存', FORM)
  await saved(phone, 'UpdateUserInfo', () => agree(phone))
  await showsAt(phone, 'employee/detail', '员工名称林婉员工账号linwan')
  await back(phone, 'employee/detail')
  // The lookahead rejects a longer name that merely begins with the new one.
  await showsAt(phone, 'tab-pages/home/index', /^林婉(?!清)/)
})
