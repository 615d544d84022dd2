/*
 * Leaves a page while its search is still unanswered, lets that search fail while a form is
 * saving, and checks that the failure changes nothing there. `hang` catches the search and the
 * save as routes, so the test decides when one dies and the other goes on.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { atTop, back, press, tapAt } from './hands'
import { openSignedIn, pageOnTop, pass } from './phone'

const home = 'tab-pages/home/index'
const form = 'daily-ie/edit/edit'

/** Keeps the request that `act` causes without an answer. */
async function hang(phone: Page, operation: string, act: () => Promise<unknown>) {
  // Replaced at once, as a promise runs its executor immediately. The route therefore finds the
  // real function.
  let hangs = (_: Route) => {}
  const hanging = new Promise<Route>((done) => (hangs = done))
  await phone.route(`**/${operation}`, (route) => hangs(route))
  await act()
  return hanging
}

test('a search that dies after its page was left is no word about the form that saves, which stays closed', async () => {
  const phone = await openSignedIn('boss')
  const search = await hang(phone, 'GetProductDataList', () => tapAt(phone, home, '商品管理'))
  await back(phone, 'good/list/list')
  await tapAt(phone, home, '全部功能')
  await tapAt(phone, 'feature/list', '日常收支')
  await tapAt(phone, 'daily-ie/list/list', '新增收支')
  const amount = pageOnTop(phone, form).getByPlaceholder('0.00')
  await amount.fill('77')
  await tapAt(phone, form, '房租')
  const save = await hang(phone, 'AddExpenseInfo', () => press(phone, '保存', form))

  await Promise.all([phone.waitForEvent('requestfailed'), search.abort()])
  await pass(phone, 100)
  expect(await phone.locator('.toast').allInnerTexts()).toEqual(['加载中'])
  // Taps by position, because `tap` on the field would wait until nothing covers it, and here the
  // field is meant to be out of reach.
  const { x, y } = (await amount.boundingBox())!
  await phone.touchscreen.tap(x + 9, y + 9)
  await phone.keyboard.type('88')
  expect(await amount.inputValue()).toBe('77')
  await save.continue()
  await atTop(phone, 'daily-ie/list/list')
})
