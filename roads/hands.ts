import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { pageOnTop } from './phone'

// What a user does and reads on the page on top. "At" names that page: the one before may still be there, with the same words.

/** Taps texts, one after the other. */
export async function tapAt(phone: Page, path: string, ...texts: (string | RegExp)[]) {
  for (const text of texts) await pageOnTop(phone, path).getByText(text, { exact: true }).last().tap()
}
export const tap = (phone: Page, ...texts: (string | RegExp)[]) => tapAt(phone, '', ...texts)
/** Taps a button by its name, which may be that of its icon. */
export const press = (phone: Page, name: string, path = '') => pageOnTop(phone, path).getByRole('button', { name, exact: true }).tap()
export const back = (phone: Page, path = '') => press(phone, '返回', path)
/** Answers the question that was asked. */
export const agree = (phone: Page, answer = '确认') => tapAt(phone, 'modal/confirm', answer)

export const atTop = (phone: Page, path: string) => pageOnTop(phone, path).waitFor()
/** What can be read, without blanks. */
export const showsAt = (phone: Page, path: string, text: string | RegExp) =>
  expect.poll(async () => (await pageOnTop(phone, path).innerText()).replace(/\s/g, '')).toMatch(text)
export const shows = (phone: Page, text: string | RegExp) => showsAt(phone, '', text)

/** The row of a form. */
export const row = (phone: Page, label: string, path = '') => pageOnTop(phone, path).getByRole('group', { name: label, exact: true })

/** An item's own page is explained on the first visit. */
export async function learnGoodPage(phone: Page) {
  for (const step of ['下一步', '知道啦']) await phone.getByRole('button', { name: step }).tap()
}

// The form of an order.
export async function chooseBuyer(phone: Page, name: string) {
  await tap(phone, '准确填写有助于生成客户画像')
  await pageOnTop(phone, 'picker-pages/customer-order').getByText(name).first().tap()
}
export async function chooseChannel(phone: Page, hint = '方便统计各渠道业绩') {
  await tap(phone, hint)
  await pageOnTop(phone).getByRole('dialog').getByText(/-/).first().tap()
}
export async function chooseShop(phone: Page, name: string) {
  await tap(phone, '请选择所属门店')
  await pageOnTop(phone).getByRole('dialog').getByText(name, { exact: true }).tap()
}

// The page where collected money is entered.
export async function enterReceipt(phone: Page, account: string, amount: string) {
  await tap(phone, '请选择收款账户', account)
  await pageOnTop(phone).getByPlaceholder('请输入').last().fill(amount)
}
export async function collectCash(phone: Page, amount: string) {
  await tap(phone, '我方收取款项的账户明细')
  await enterReceipt(phone, '现金-收银台', amount)
  await tap(phone, '保存')
}
