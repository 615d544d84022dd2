import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { today } from '../src/utils/day'
import { agree, atTop, back, collectCash, loseLine, open, reads, row, saved, showsAt, tapAt } from './hands'
import { loseAnswer, openPhone, openSignedIn, pageOnTop } from './phone'
import { countSent } from './saving/saving'

const list = 'daily-ie/list/list'
const edit = 'daily-ie/edit/edit'
const detail = 'daily-ie/detail/detail'
/** The number in a text: "收入：¥210" is 210. */
const numberIn = async (text: Promise<string>) => Number((await text).replace(/[^\d.-]/g, ''))
const monthIncome = (phone: Page) => numberIn(pageOnTop(phone, list).locator('.figure').nth(1).innerText())
const dayIncome = (phone: Page) =>
  numberIn(pageOnTop(phone, list).locator('section').filter({ hasText: today() }).getByText('收入：').innerText())
async function cash(phone: Page) {
  await phone.goto('about:blank')
  await phone.goto('#/pages/settlement-account/list/list')
  return numberIn(
    pageOnTop(phone, 'settlement-account/list/list')
      .locator('[role=link]')
      .filter({ hasText: '收银台' })
      .locator('dd')
      .first()
      .innerText(),
  )
}

test('an income in cash, of a category that is added on the way, counts in its day, its month and its account', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const before = await cash(phone)
  await phone.goto('about:blank')
  await phone.goto(`#/pages/${list}`)
  const [month, day] = [await monthIncome(phone), await dayIncome(phone)]

  await tapAt(phone, list, '新增收支')
  await tapAt(phone, edit, '快递费')
  await tapAt(phone, edit, '收入')
  await pageOnTop(phone, edit).getByPlaceholder('0.00').fill('180')
  await reads(phone, '请选择分类', () => tapAt(phone, edit, '保存'))
  await tapAt(phone, edit, '新增')
  await pageOnTop(phone, 'daily-ie/category/edit').getByRole('textbox').fill('换表带')
  await tapAt(phone, 'daily-ie/category/edit', '保存')
  await pageOnTop(phone, edit).getByRole('button', { name: '换表带', pressed: true }).waitFor()

  await collectCash(phone, '180')
  await pageOnTop(phone, edit).getByText('¥ 180').waitFor()
  await pageOnTop(phone, edit).getByPlaceholder('0.00').fill('200')
  await tapAt(phone, edit, '保存')
  await phone.getByText('收款明细金额与应收款项金额不相等').waitFor()
  await phone.getByText('取消', { exact: true }).tap()
  await pageOnTop(phone, edit).getByText('¥ 180').tap()
  await pageOnTop(phone, 'picker-pages/collection-detail').getByPlaceholder('请输入').fill('200')
  await tapAt(phone, 'picker-pages/collection-detail', '保存')
  await tapAt(phone, edit, '保存')

  await pageOnTop(phone, list).getByText('换表带').waitFor()
  await expect.poll(() => Promise.all([monthIncome(phone), dayIncome(phone)])).toEqual([month + 200, day + 200])
  expect(await cash(phone)).toBe(before + 200)
})

test('an income whose money is entered later, in two parts, counts as received on its own page, too', async () => {
  const phone = await openSignedIn('boss', `pages/${list}`)
  await pageOnTop(phone, list).getByText('未收', { exact: true }).first().tap()
  await tapAt(phone, detail, '修改')
  await collectCash(phone, '20')
  await agree(phone)
  await tapAt(phone, edit, '保存')
  await pageOnTop(phone, detail).getByText('部分已收').waitFor()
  await reads(phone, '已收款 ¥20，不可删除', () => tapAt(phone, detail, '删除'))
  await back(phone, detail)
  await pageOnTop(phone, list).getByText('未收', { exact: true }).first().tap()
  await pageOnTop(phone, detail).getByText('部分已收').waitFor()
  await tapAt(phone, detail, '修改')
  await pageOnTop(phone, edit).getByText('¥ 20').tap()
  await pageOnTop(phone, 'picker-pages/collection-detail').getByPlaceholder('请输入').fill('60')
  await tapAt(phone, 'picker-pages/collection-detail', '保存')
  await tapAt(phone, edit, '保存')
  await pageOnTop(phone, detail).getByText('已收', { exact: true }).waitFor()
  expect(await pageOnTop(phone, detail).getByText('修改').count()).toBe(0)
  await phone.reload()
  await pageOnTop(phone, detail).getByText('已收', { exact: true }).waitFor()
})

/** Fills in a new entry. */
async function fillIn(phone: Page, amount: string) {
  await pageOnTop(phone, edit).getByPlaceholder('0.00').fill(amount)
  await tapAt(phone, edit, '房租')
}

test('an entry that was lost along with the line is booked once, whatever was corrected since', async () => {
  const phone = await openSignedIn('boss', `pages/${edit}`)
  const sent = countSent(phone, 'AddExpenseInfo')
  await fillIn(phone, '12.5')
  await loseLine(phone, 'AddExpenseInfo', () => tapAt(phone, edit, '保存'))
  await pageOnTop(phone, edit).getByPlaceholder('0.00').fill('15')
  await tapAt(phone, edit, '保存')
  await showsAt(phone, 'modal/confirm', '提交的收支已保存，如需更正请修改原记录')
  await agree(phone, '不新增')
  await pageOnTop(phone, edit).getByPlaceholder('0.00').fill('12.5')
  await tapAt(phone, edit, '保存')
  await atTop(phone, 'pages/tab-pages/home/index')
  expect(sent()).toBe(1)
})

test('who leaves a form while it is saved hears that it was', async () => {
  const phone = await openSignedIn('boss', `pages/${edit}`)
  await fillIn(phone, '12.5')
  let answer = () => {}
  await phone.route('**/AddExpenseInfo', async (route) => {
    await new Promise<void>((done) => (answer = done))
    await route.continue()
  })
  await Promise.all([phone.waitForRequest('**/AddExpenseInfo'), tapAt(phone, edit, '保存')])
  await phone.goBack()
  await pageOnTop(phone, edit).getByRole('alertdialog').getByText('确认', { exact: true }).tap()
  await atTop(phone, 'pages/tab-pages/home/index')
  await reads(phone, '操作成功', async () => answer())
})

test.each(['删除', '修改'])('an entry is booked once, also if one like it had %s before', async (change) => {
  const phone = await openSignedIn('boss', `pages/${list}`)
  const enter = async () => {
    await tapAt(phone, list, '新增收支')
    await fillIn(phone, '77.7')
  }
  await enter()
  await tapAt(phone, edit, '保存')
  await tapAt(phone, list, /^\D*77.7$/)
  await tapAt(phone, detail, change)
  if (change === '删除') await agree(phone, '确认删除')
  else {
    await row(phone, '备注', edit).getByRole('textbox').fill('一月')
    await tapAt(phone, edit, '保存')
    await back(phone, detail)
  }

  await enter()
  await loseAnswer(phone, 'AddExpenseInfo', () => tapAt(phone, edit, '保存'))
  await atTop(phone, list)
})

test('an entry that never arrived can be sent again', async () => {
  const phone = await openSignedIn('boss', `pages/${edit}`)
  await fillIn(phone, '12.5')
  await phone.clock.install()
  await phone.route('**/AddExpenseInfo', (route) => route.abort(), { times: 1 })
  await Promise.all([phone.waitForResponse('**/GetExpenseList'), tapAt(phone, edit, '保存')])
  await reads(phone, '没有查到收支，请重试', () => phone.clock.runFor(15_000))
  await saved(phone, 'AddExpenseInfo', () => tapAt(phone, edit, '保存'))
})

test('a type in use stays, a new one gets an account, and a frozen account takes no money', async () => {
  const phone = await openSignedIn('boss', 'pages/settlement-account/list/list')
  const [accounts, types, type, form, detail] = [
    'list/list',
    'account-type/list',
    'account-type/edit',
    'edit',
    'detail/detail',
  ].map((path) => `settlement-account/${path}`) as [string, string, string, string, string]
  await tapAt(phone, accounts, '更多操作')
  await tapAt(phone, accounts, '取消')
  await pageOnTop(phone, accounts).getByRole('button', { name: '更多操作' }).tap()
  await tapAt(phone, accounts, '账户类型管理')
  await pageOnTop(phone, types).getByRole('button', { name: '编辑现金' }).tap()
  await tapAt(phone, type, '删除')
  await reads(phone, '该类型下有关联账户，不可删除', () => phone.getByText('确认删除').tap())
  await pageOnTop(phone, type).getByRole('textbox').fill('现钞')
  await tapAt(phone, type, '保存')
  await pageOnTop(phone, types).getByText('现钞').waitFor()
  await phone.goBack()

  await pageOnTop(phone, accounts).locator('[role=link]').filter({ hasText: '收银台' }).getByText('现钞').waitFor()
  await tapAt(phone, accounts, '新增')
  await tapAt(phone, form, '请选择')
  await tapAt(phone, 'picker-pages/account-type', '现钞')
  await pageOnTop(phone, form).getByRole('textbox', { name: '账户名称' }).fill('备用金')
  await tapAt(phone, form, '确认新增')
  await tapAt(phone, accounts, '备用金')
  await tapAt(phone, detail, '冻结')
  await pageOnTop(phone).getByText('冻结', { exact: true }).last().tap()
  await pageOnTop(phone, detail).getByText('解冻', { exact: true }).waitFor()
  await phone.goBack()
  await pageOnTop(phone, accounts).locator('[role=link]').filter({ hasText: '备用金' }).getByText('冻结').waitFor()

  await open(phone, 'picker-pages/collection-detail', { shouldGet: 5 })
  await pageOnTop(phone, 'picker-pages/collection-detail').getByText('请选择收款账户').tap()
  await phone.getByText('现钞-收银台').last().waitFor()
  expect(await phone.getByText('现钞-备用金').count()).toBe(0)
})
