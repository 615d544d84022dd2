import type { FileChooser, Page } from 'playwright-core'
import { expect } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { password } from '../sandbox/constants/sign-in'
import { answerTo, loseAnswer, openSignedIn, pageOnTop } from './phone'

// What a user does and reads. Functions with "At" name the page, because the former page may still be there and show
// the same words.

/** Taps several texts, one after the other. */
export async function tapAt(phone: Page, path: string, ...texts: (string | RegExp)[]) {
  for (const text of texts) await pageOnTop(phone, path).getByText(text, { exact: true }).last().tap()
}
export const tap = (phone: Page, ...texts: (string | RegExp)[]) => tapAt(phone, '', ...texts)
/** Taps a button by its name. Buttons with only an icon have the name that screen readers say. */
export const press = (phone: Page, name: string, path = '') =>
  pageOnTop(phone, path).getByRole('button', { name, exact: true }).tap()
export const back = (phone: Page, path = '') => press(phone, '返回', path)
/** Leaves a form without saving what was entered. */
export async function giveUp(phone: Page, path = '') {
  await back(phone, path)
  await pageOnTop(phone, path).getByRole('alertdialog').getByText('确认', { exact: true }).tap()
}
/** Answers the question that is open. */
export const agree = (phone: Page, answer = '确认') => tapAt(phone, 'modal/confirm', answer)

/** Loses the answer to a new record, and the line until the app has given up. The user doesn't look whether it is there. */
export async function loseLine(phone: Page, operation: string, act: () => Promise<unknown>) {
  await phone.clock.install()
  await loseAnswer(phone, operation, act, true)
  await phone.clock.runFor(15_000)
  await agree(phone, '稍后')
  await phone.unroute('**/api/**')
}
/**
 * After a lost answer the app can't always find out whether the record is there. Then the user goes to the page where it stands,
 * sees it at once, comes back to the form and says so.
 */
export async function findByHand(phone: Page, form: string, found: string) {
  await agree(phone, '去核对')
  const list = phone.locator(`.page.on-top:not([data-path$="${form}"], [data-path$="modal/confirm"])`)
  const record = list.getByText(found).first()
  await record.waitFor()
  const { y, height } = (await record.boundingBox())!
  expect(y + height).toBeLessThan(phone.viewportSize()!.height - 100) // above the button at the bottom
  await list.getByRole('button', { name: '返回', exact: true }).tap()
  await phone.getByRole('menuitem', { name: '已在列表中' }).tap()
}

/** Signs in on the page for that, and waits for the home tab. */
export async function signIn(phone: Page, name: string, secret = password) {
  await phone.getByRole('tab', { name: '密码登录' }).tap()
  await phone.getByPlaceholder('账号').fill(name)
  await phone.getByPlaceholder('密码').fill(secret)
  await phone.getByRole('checkbox').tap()
  await press(phone, '登录')
  await atTop(phone, 'pages/tab-pages/home/index')
}

export const atTop = (phone: Page, path: string) => pageOnTop(phone, path).waitFor()
/** The text of a page without its short message, which may have the same words as what it says has changed. */
const textOf = (page: HTMLElement) =>
  [...page.querySelectorAll<HTMLElement>('.toast')].reduce(
    (left, toast) => left.replace(toast.innerText, ''),
    page.innerText,
  )
/** Waits until the page shows a text. Spaces are ignored. */
export const showsAt = (phone: Page, path: string, text: string | RegExp) =>
  expect.poll(async () => (await pageOnTop(phone, path).evaluate(textOf)).replace(/\s/g, '')).toMatch(text)
export const shows = (phone: Page, text: string | RegExp) => showsAt(phone, '', text)

/** The row of a form with this label. */
export const row = (phone: Page, label: string, path = '') =>
  pageOnTop(phone, path).getByRole('group', { name: label, exact: true })

/**
 * Waits for a message while doing what causes it: short ones might be gone afterwards. A field or a button may say the same,
 * such as "请选择分类", and doesn't count.
 */
export const reads = (phone: Page, message: string | RegExp, act: () => Promise<unknown>) =>
  Promise.all([
    phone.locator('[role=status], [role=alert], [role=alertdialog]').filter({ hasText: message }).first().waitFor(),
    act(),
  ])

/** Chooses pictures in the phone's album, which `act` opens. */
export async function choosePictures(
  phone: Page,
  pictures: Parameters<FileChooser['setFiles']>[0],
  act: () => Promise<unknown>,
) {
  const [album] = await Promise.all([phone.waitForEvent('filechooser'), act()])
  await album.setFiles(pictures)
}
/** Adds a photo from the album to a form. `at` is the index of the place, if the form has several. */
export async function takePhoto(phone: Page, path = '', at = 0) {
  const photo = { name: 'photo.png', mimeType: 'image/png', buffer: await phone.screenshot() }
  await choosePictures(phone, photo, async () => {
    await pageOnTop(phone, path).getByRole('button', { name: '添加图片' }).nth(at).tap()
    await tapAt(phone, path, '从手机相册选择')
  })
}
/** Waits until the picture that `act` adds is uploaded. Before that the form can't be saved. */
export async function uploads(phone: Page, act: () => unknown) {
  await Promise.all([phone.waitForResponse('**/storage/upload'), act()])
  await phone.locator('.media-tile.uploading').first().waitFor({ state: 'detached' })
}
export const addPhoto = (phone: Page, path?: string, at?: number) => uploads(phone, () => takePhoto(phone, path, at))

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

/** How a customer pays: in cash, by payment code, from his wallet. */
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
/** Taps a button on the sandbox's page: a customer pays, or the shop does. */
export async function outside(phone: Page, text: string) {
  const page = await phone.context().newPage()
  await page.goto('sandbox')
  await page.getByText(text).first().tap()
  await page.getByText(text).waitFor({ state: 'detached' })
  await page.close()
}

/** Opens a page of the owner on two phones, which share their data. */
export async function openTwo(path: string) {
  const first = await openSignedIn('boss', path)
  return [first, await openSignedIn('boss', path, { sharing: first })] as const
}

// For roads about whole days of a shop.

/**
 * Opens a page in a new start of the app, with the props that the page before would pass. `path` begins after "pages/".
 */
export async function open(phone: Page, path: string, query?: Query) {
  await phone.goto('about:blank')
  await phone.goto(`#/${toUrl(`pages/${path}`, query)}`)
}
/** Saves something with `act`, checks that the server has accepted it, and answers the data. */
export async function saved<Data>(phone: Page, operation: string, act: () => Promise<unknown>): Promise<Data> {
  const { code, msg, data } = await answerTo<Data>(phone, operation, act)
  expect([code, msg]).toEqual([200, 'ok'])
  return data
}
/** An item to take into stock. `condition` is an index in the list of conditions. */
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
/** Fills in the form for new goods. */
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
/**
 * Takes goods into stock and puts them on the shelf. Waits until the form has deleted its copy of the entries: opened
 * earlier, the next form would offer them as a draft.
 */
export async function takeIn(phone: Page, arrival: Arrival) {
  const form = 'good/edit/edit'
  await enterArrival(phone, arrival)
  const added = await saved<{ id: string; showCode: string }>(phone, 'AddProductInfo', () =>
    press(phone, '立即上架', form),
  )
  await pageOnTop(phone, form).waitFor({ state: 'hidden' })
  return added
}
