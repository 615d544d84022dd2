/*
 * Checks the rules for members: the levels that customers hold, and the points they earn and
 * redeem. Counts and amounts are read from the pages, changed in one place and looked for in
 * another, partly on a second phone that shares the first one's setup. The two pages for points
 * edit the same deduction, which is why one test goes back and forth between them.
 */
import type { Page, Response } from 'playwright-core'
import { expect, test } from 'vitest'
import { atTop, press, reads, saved, showsAt, tapAt } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const LEVELS = 'pages/setting/customer-operate/customer-level/list'
const level = (phone: Page, name: string) => pageOnTop(phone).locator('article').filter({ hasText: name })

test('a level takes its customers from those below, leads to them, and goes only when nobody holds it', async () => {
  const phone = await openSignedIn('boss', LEVELS)
  // parseInt takes the digits at the start of the button's text and drops what follows them.
  const held = async (name: string) =>
    parseInt(await level(phone, name).getByRole('button', { name: '客户数' }).innerText())
  const before = await held('普通会员')
  await press(phone, '新增')
  await pageOnTop(phone).getByPlaceholder('最多10个汉字').fill('铜卡会员')
  await pageOnTop(phone).getByPlaceholder('请输入').fill('2')
  await press(phone, '保存')
  await atTop(phone, LEVELS)
  // All customers of the old level must move to the new one. If '普通会员' had 12 before, '铜卡会员' has
  // to reach 12 and the old level 0. The first count is polled since the list may load again after
  // the save.
  await expect.poll(() => held('铜卡会员')).toBe(before)
  expect(await held('普通会员')).toBe(0)

  await level(phone, '铜卡会员').getByText('删除').tap()
  // This level now has the customers, so it can't be deleted; the emptied one, next, can.
  await reads(phone, '该会员等级已有相关客户不支持删除', () => press(phone, '确认'))
  await atTop(phone, LEVELS)
  await level(phone, '普通会员').getByText('删除').tap()
  await press(phone, '确认')
  await level(phone, '普通会员').waitFor({ state: 'detached' })

  await level(phone, '铜卡会员').getByText('客户数').tap()
  const customers = pageOnTop(phone, 'customer/list/list')
  // The number has to begin a line and be followed by '人'. Without the ^ a count of 112 would also
  // pass for 12.
  await expect.poll(() => customers.innerText()).toMatch(new RegExp(`^${before}\\s*人`, 'm'))
})

test('a sale that was begun before the points rule changed knows the new one', async () => {
  const phone = await openSignedIn('boss', 'pages/sell/edit/edit', { isNew: true })
  await press(phone, '去设置') // in the explanation
  await pageOnTop(phone).getByRole('textbox', { name: '可抵扣(元)' }).fill('25')
  // An answer with the old rule doesn't count: it has to come from this request and carry the 25
  // just entered.
  const isNew = async (answer: Response) =>
    answer.url().endsWith('/GetPointsRuleDetails') && (await answer.json()).data.useRule.deduct === 25
  // The form behind may load the rule as soon as the save is through, so the wait has to be
  // running before the press.
  await Promise.all([phone.waitForResponse(isNew), press(phone, '保存')])
})

test('the deduction is one rule, whichever page changes it, and keeps its numbers while it is off', async () => {
  const phone = await openSignedIn('peer', 'pages/setting/customer-operate/score-setting')
  // Takes the page as an argument because the test looks at the switch on several phones.
  const deduction = (page: Page) => pageOnTop(page).getByRole('group', { name: '使用积分抵扣规则' }).getByRole('switch')
  await pageOnTop(phone).getByRole('textbox', { name: '可抵扣(元)' }).fill('25')
  await Promise.all([phone.waitForResponse('**/SavePointsRuleDetails'), press(phone, '保存')])
  const other = await openSignedIn('peer', 'pages/lumea/setting/customer-operate/score-setting-lumea', {
    sharing: phone,
  })
  const amount = pageOnTop(other).getByRole('textbox', { name: '可抵扣(元)' })
  await expect.poll(() => amount.inputValue()).toBe('25')
  await deduction(other).tap()
  await Promise.all([other.waitForResponse('**/UpdatePointRuleNew'), press(other, '保存')])
  // A fresh phone shows what the server has kept, not what the first one still had on its screen.
  const again = await openSignedIn('peer', 'pages/setting/customer-operate/score-setting', { sharing: phone })
  await expect.poll(() => deduction(again).getAttribute('aria-checked')).toBe('false')
  // The amount is read after the rule is switched on again: 25 must have outlived the time it was
  // off.
  await deduction(again).tap()
  expect(await pageOnTop(again).getByRole('textbox', { name: '可抵扣(元)' }).inputValue()).toBe('25')
})

test('a further kind of business earns points by a rule of its own', async () => {
  const page = 'pages/lumea/setting/customer-operate/score-setting-lumea'
  const phone = await openSignedIn('peer', page)
  // Each rule has fields with the same labels. The one just added comes last, so last() reaches it
  // and leaves the first rule alone.
  const field = (phone: Page, name: string) => pageOnTop(phone, page).getByRole('textbox', { name }).last()
  await press(phone, '积分获取规则', page)
  await tapAt(phone, page, '寄卖商品')
  await field(phone, '每消费(元)').fill('500')
  await field(phone, '可获取(分)').fill('3')
  await saved(phone, 'UpdatePointRuleNew', () => press(phone, '保存', page))
  const again = await openSignedIn('peer', page, { sharing: phone })
  await showsAt(again, page, /获取积分场景2/)
  expect([await field(again, '每消费(元)').inputValue(), await field(again, '可获取(分)').inputValue()]).toEqual([
    '500',
    '3',
  ])
  // The kind is offered in both rules, and it has to be pressed in the second one.
  const scenarios = pageOnTop(again, page).getByRole('button', { name: '寄卖商品' })
  await expect.poll(() => scenarios.last().getAttribute('aria-pressed')).toBe('true')
})
