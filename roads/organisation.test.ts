/*
 * Walks through the organisation tree as the boss: a department is added, moved and deleted,
 * entries of each kind are searched, and subordinates are picked for an employee. A tap on a row
 * is about the entry itself, while its 下一级 button goes one level down, so the tests keep the two
 * apart.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { back, press, showsAt } from './hands'
import { openSignedIn, pageOnTop, pass } from './phone'

/**
 * hasText matches any part of a row's text, so a name that several rows contain needs first().
 */
const row = (phone: Page, name: string) => pageOnTop(phone).locator('.item', { hasText: name })

test('a department is added where one stands, moved, and gone once it is deleted', async () => {
  const phone = await openSignedIn('boss', 'pages/orgnization/list')
  await row(phone, '静安旗舰店').tap() // shops have no page here
  // If the tap did open something, it would be there by now, and the next press would miss its
  // button.
  await pass(phone, 400)
  await press(phone, '静安旗舰店的下一级')
  await row(phone, '周敏').waitFor()

  await press(phone, '新增')
  await pageOnTop(phone).getByRole('option', { name: '部门' }).tap()
  await pageOnTop(phone).getByPlaceholder('如 销售部').fill('二楼贵宾室')
  // The level where 新增 was pressed is already filled in as the parent.
  await pageOnTop(phone, 'department/edit').getByText('静安旗舰店').waitFor()
  await press(phone, '保存')
  await row(phone, '二楼贵宾室').tap()

  await press(phone, '修改')
  await pageOnTop(phone).getByText('静安旗舰店').tap()
  await row(phone, '总部').waitFor()
  await press(phone, '财务部的下一级')
  await pageOnTop(phone).getByText('当前部门下暂无下级部门哦').waitFor()
  await pageOnTop(phone).getByRole('navigation').getByText('总部').tap()
  await row(phone, '财务部').tap()
  await press(phone, '保存')
  await phone.getByRole('button', { name: '确认', exact: true }).tap()
  await press(phone, '删除')
  await phone.getByRole('button', { name: '确认删除' }).tap()
  // 周敏 belongs to the level where the department was added. Waiting for this row makes sure that
  // the list is drawn before the count, which doesn't wait.
  await row(phone, '周敏').waitFor()
  expect(await row(phone, '二楼贵宾室').count()).toBe(0)
})

test('people, roles and departments are found, each kind with a history of its own', async () => {
  const phone = await openSignedIn('boss', 'pages/orgnization/list')
  const box = pageOnTop(phone).getByPlaceholder('搜索名称')
  const words = () => pageOnTop(phone).locator('.words').allTextContents()
  const search = async (text: string) => {
    await box.fill(text)
    await box.press('Enter')
  }
  await press(phone, '员工、角色、部门名称')
  await search('吴')
  await row(phone, '吴悦').tap()
  await showsAt(phone, 'orgnization/employee/detail', '吴悦')
  await back(phone, 'orgnization/employee/detail')
  await press(phone, '员工')
  await pageOnTop(phone).getByRole('option', { name: '部门' }).tap()
  // 吴 was searched among employees, so the departments have no history yet.
  await expect.poll(words).toEqual([])
  await search('徐汇')
  await press(phone, '徐汇门店的下一级')
  await row(phone, '吴悦').waitFor()

  // The search box of that level leads back to the results, ready for typing.
  await press(phone, '员工、角色、部门名称')
  await row(phone, '徐汇门店').waitFor()
  await expect.poll(() => box.evaluate((input) => input === document.activeElement)).toBe(true)
  await press(phone, '清空')
  await expect.poll(words).toEqual(['徐汇'])
  await press(phone, '部门')
  await pageOnTop(phone).getByRole('option', { name: '员工' }).tap()
  await expect.poll(words).toEqual(['吴'])

  await press(phone, '删除')
  await press(phone, '确认删除')
  // Only the employees' history is emptied: at the end 徐汇 is still there for departments.
  await expect.poll(words).toEqual([])
  await press(phone, '员工')
  await pageOnTop(phone).getByRole('option', { name: '角色' }).tap()
  await search('店长')
  await row(phone, '店长').first().tap()
  await showsAt(phone, 'n-role/detail/detail', '店长')
  await back(phone, 'n-role/detail/detail')
  await press(phone, '角色')
  await pageOnTop(phone).getByRole('option', { name: '部门' }).tap()
  await expect.poll(words).toEqual(['徐汇'])
})

test('who is chosen with a department, or by name, is answered together', async () => {
  const phone = await openSignedIn('boss', 'pages/orgnization/employee/edit')
  const chosen = pageOnTop(phone).getByRole('group', { name: '指定下属' }).locator('.picker-layout')
  await pageOnTop(phone).getByText('负责人').tap()
  await pageOnTop(phone).getByText('指定下属').tap()
  await chosen.tap()
  await row(phone, '采购部').tap()
  // A picked department closes its next level, which opens again below once the department is
  // removed.
  expect(await pageOnTop(phone).getByRole('button', { name: '采购部的下一级' }).isDisabled()).toBe(true)
  await press(phone, '财务部的下一级')
  await row(phone, '唐丽').tap()
  await press(phone, '完成')
  // One department and one person, 采购部 and 唐丽, make 2.
  await chosen.getByText('2').tap()

  await press(phone, '已选(2)')
  // The last entry has to be 采购部, although it was picked first, because its next level must open
  // below. 唐丽 remains, which makes 1.
  await pageOnTop(phone).getByRole('dialog').getByRole('button', { name: '移除' }).last().tap()
  await press(phone, '关闭')
  await press(phone, '采购部的下一级')
  await row(phone, '钱磊').waitFor()
  await press(phone, '完成')
  await chosen.getByText('1').waitFor()
})
