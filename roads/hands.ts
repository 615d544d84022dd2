import type { FileChooser, Page } from 'playwright-core'
import { expect } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { answerTo, pageOnTop } from './phone'

// What a user does and reads on the page on top. "At" names that page: the one before may still be there, with the same words.

/** Taps texts, one after the other. */
export async function tapAt(phone: Page, path: string, ...texts: (string | RegExp)[]) {
  for (const text of texts) await pageOnTop(phone, path).getByText(text, { exact: true }).last().tap()
}
export const tap = (phone: Page, ...texts: (string | RegExp)[]) => tapAt(phone, '', ...texts)
/** Taps a button by its name, which may be that of its icon. */
export const press = (phone: Page, name: string, path = '') =>
  pageOnTop(phone, path).getByRole('button', { name, exact: true }).tap()
export const back = (phone: Page, path = '') => press(phone, '返回', path)
/** Answers the question that was asked. */
export const agree = (phone: Page, answer = '确认') => tapAt(phone, 'modal/confirm', answer)

export const atTop = (phone: Page, path: string) => pageOnTop(phone, path).waitFor()
/** What can be read, without blanks. */
export const showsAt = (phone: Page, path: string, text: string | RegExp) =>
  expect.poll(async () => (await pageOnTop(phone, path).innerText()).replace(/\s/g, '')).toMatch(text)
export const shows = (phone: Page, text: string | RegExp) => showsAt(phone, '', text)

/** The row of a form. */
export const row = (phone: Page, label: string, path = '') =>
  pageOnTop(phone, path).getByRole('group', { name: label, exact: true })

/** Does what a short message follows, and reads that: it may be gone before a slow machine looks for it. */
export const reads = (phone: Page, message: string | RegExp, act: () => Promise<unknown>) =>
  Promise.all([phone.getByText(message).first().waitFor(), act()])

/** Does what opens the phone's album, and takes pictures from there. */
export async function choosePictures(
  phone: Page,
  pictures: Parameters<FileChooser['setFiles']>[0],
  act: () => Promise<unknown>,
) {
  const [album] = await Promise.all([phone.waitForEvent('filechooser'), act()])
  await album.setFiles(pictures)
}
/** Takes a photo from the album into a form, which may have several places for some. */
export async function takePhoto(phone: Page, path = '', at = 0) {
  const photo = { name: 'photo.png', mimeType: 'image/png', buffer: await phone.screenshot() }
  await choosePictures(phone, photo, async () => {
    await pageOnTop(phone, path).getByRole('button', { name: '添加图片' }).nth(at).tap()
    await tapAt(phone, path, '从手机相册选择')
  })
}
/** Does what uploads a picture, and waits until the form has it: sent before, the form would stay where it is. */
export async function uploads(phone: Page, act: () => unknown) {
  await Promise.all([phone.waitForResponse('**/storage/upload'), act()])
  await phone.locator('.media-tile.uploading').first().waitFor({ state: 'detached' })
}
export const addPhoto = (phone: Page, path?: string, at?: number) => uploads(phone, () => takePhoto(phone, path, at))

/** An item's own page is explained on the first visit, and so is a count. */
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

/** How somebody pays: in cash, by a code, from the wallet. */
export interface Payment {
  cash?: number
  code?: number
  wallet?: number
}
export async function collect(
  phone: Page,
  form: string,
  { cash, code, wallet }: Payment,
  page = 'picker-pages/collection-detail-merchants',
) {
  await tapAt(phone, form, '我方收取款项的账户明细')
  if (wallet) {
    await pageOnTop(phone, page).getByRole('switch').tap()
    await pageOnTop(phone, page).getByPlaceholder('请输入').first().fill(String(wallet))
  }
  if (code) await tapAt(phone, page, '二维码收款')
  if (cash || code) await enterReceipt(phone, cash ? '现金-收银台' : '微信-静安旗舰店', String(cash ?? code))
  await tapAt(phone, page, '保存')
}
/** Presses a button on the page of the sandbox: a customer pays, or the shop does. */
export async function outside(phone: Page, text: string) {
  const page = await phone.context().newPage()
  await page.goto('sandbox')
  await page.getByText(text).first().tap()
  await page.getByText(text).waitFor({ state: 'detached' })
  await page.close()
}

// Whole days of a shop.

/** Opens a page afresh, with what the one before would give it. */
export async function open(phone: Page, path: string, query?: Query) {
  await phone.goto('about:blank')
  await phone.goto(`#/${toUrl(`pages/${path}`, query)}`)
}
/** Does what saves, and sees that the server has taken it. */
export async function saved<Data>(phone: Page, operation: string, act: () => Promise<unknown>): Promise<Data> {
  const { code, msg, data } = await answerTo<Data>(phone, operation, act)
  expect([code, msg]).toEqual([200, 'ok'])
  return data
}
/** What comes in. Its `condition` is a place in the list of them. */
interface Arrival {
  name?: string
  condition?: number
  source: string
  provider: string
  warehouse: string
  cost: number
  price: number
  count?: number
}
/** Fills the form of goods that come in. */
export async function enterArrival(
  phone: Page,
  { name, condition = 0, source, provider, warehouse, cost, price, count }: Arrival,
) {
  const form = 'good/edit/edit'
  const field = (label: string) => row(phone, label, form).getByRole('textbox')
  const pick = async (label: string, page: string, option: string) => {
    await row(phone, label, form).locator('.picker-layout').tap()
    await pageOnTop(phone, `picker-pages/${page}`).getByText(option).first().tap()
  }
  await addPhoto(phone, form)
  if (name) await field('商品名称').fill(name)
  await row(phone, '成色', form).locator('.picker-layout').tap()
  await pageOnTop(phone, form).getByRole('option').nth(condition).tap()
  await row(phone, '商品来源', form).getByText(source).tap()
  await pick('商品来源方', 'customer', provider)
  await pick('存放仓库', 'warehouse', warehouse)
  await field('成本价').fill(String(cost))
  await field('销售价').fill(String(price))
  if (count) await field('商品数量').fill(String(count))
}
/** The same, puts them on the shelf, and waits until the form has forgotten them: opened again before, it would offer them as a draft. */
export async function takeIn(phone: Page, arrival: Arrival) {
  const form = 'good/edit/edit'
  await enterArrival(phone, arrival)
  const added = await saved<{ id: string; showCode: string }>(phone, 'AddProductInfo', () =>
    press(phone, '立即上架', form),
  )
  await pageOnTop(phone, form).waitFor({ state: 'hidden' })
  return added
}
