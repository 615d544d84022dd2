/*
 * Phones marked as new are led through introductions, and these tests check that each one appears
 * once and not again. The table below drives the second test: a first round presses the listed
 * buttons page by page, a second opens the same pages and expects them to stay undisturbed.
 */
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { atTop, open, press } from './hands'
import { openPhone, openSignedIn, pass } from './phone'

const { goods, orders, countPlans } = seededWorld().merchants[0]!
const shipped = orders.find(({ state, parcel }) => state === 1 && parcel.done)!
/** Nothing comes over the page. */
async function stays(phone: Page, path: string) {
  // The page is checked again after some time has passed, since something that opens late would
  // slip by a single check.
  await atTop(phone, path)
  await pass(phone, 400)
  await atTop(phone, path)
}
/** The pages that explain themselves, and the buttons that lead through it. */
const explained: [path: string, query: { id?: string }, ...steps: string[]][] = [
  ['good/list/list', {}, '知道了'],
  ['good/detail/detail', { id: goods[0]!.id }, '下一步', '知道啦'],
  ['sell/edit/edit', {}, '下一步', '知道啦'],
  ['sell/detail/detail', { id: shipped.id }, '知道啦'],
  ['stock-counting/detail', { id: countPlans[0]!.id }, '下一步', '知道啦'],
  ['customer/list/list', {}, '跳过'],
  ['orgnization/list', {}, '跳过'],
]

test('a new phone introduces the app before the sign-in, once', async () => {
  const phone = await openPhone('', { isNew: true })
  await press(phone, '跳过')
  await atTop(phone, 'login/index')
  await phone.reload()
  await stays(phone, 'login/index')
})

test('a new phone explains the chat and some pages, each once', async () => {
  const home = 'tab-pages/home/index'
  const phone = await openSignedIn('boss', '', { isNew: true })
  await press(phone, '不再提醒')
  await atTop(phone, home)
  for (const [path, query, ...steps] of explained) {
    await open(phone, path, query)
    for (const step of steps) await press(phone, step)
    await atTop(phone, path)
  }
  // The second round starts only after the first is complete, so each page is revisited after
  // others were open. The home page joins in, and the steps are ignored because no button should
  // be needed.
  for (const [path, query] of [[home, {}] as const, ...explained]) {
    await open(phone, path, query)
    await stays(phone, path)
  }
})
