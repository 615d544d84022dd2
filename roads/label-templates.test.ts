/*
 * Makes print templates on one page and looks on a second page, which shares the first one's
 * session, at what the print button then offers. The label test takes a template through its life:
 * refused while incomplete, saved, stopped and deleted. The sheet test holds back the upload of
 * the logo to see that a template cannot be saved without it, and then prints an order. Goods and
 * orders come from the seeded world.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { agree, atTop, press, reads, row, shows, tap, takePhoto } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const { goods, orders } = seededWorld().merchants[0]!
/**
 * The template below is made for jewellery, so the good has to be of that category for its label
 * to be offered.
 */
const ring = goods.find((good) => String(good.parentCategoryId) === '7' && good.status === 3 && !good.deleteTime)!
const sale = orders.find(({ state, parcel }) => state === 1 && !parcel.done)!
const NONE = '当前暂无匹配模版，请创建相应模版后打印'
const LABELS = 'pages/setting/print/print-commodity'
const LABEL = 'pages/setting/print/print-createPrint'
const SHEET = 'pages/setting/sale-print/add'
const nameOf = (phone: Page) => pageOnTop(phone).getByPlaceholder('最长支持10个字')
const says = (phone: Page, message: string, button: string) => reads(phone, message, () => press(phone, button))

test('a ring has a label as soon as jewellery has a template, until that is stopped', async () => {
  const phone = await openSignedIn('boss', LABELS)
  await press(phone, '新增')
  await atTop(phone, LABEL)
  await nameOf(phone).fill('珠宝吊牌')
  await says(phone, '请选择适用品类', '保存配置')
  await tap(phone, '请选择', '珠宝', '确认选择')
  await press(phone, '商户名称')
  await tap(phone, '40x60', '25x30(珠宝标签)')
  // Saving is refused although a content was pressed before the size was chosen.
  await says(phone, '请选择打印内容', '保存配置')
  await press(phone, '品牌')
  await press(phone, '店铺货编')
  await shows(phone, '品牌:香奈儿54213211')
  await press(phone, '保存配置')
  await atTop(phone, LABELS)
  // Opens the template again now, so that this page stands in the editor when it is stopped
  // further down.
  await press(phone, '编辑珠宝吊牌')

  const shop = await openSignedIn('boss', `pages/good/detail/detail?id=${ring.id}`, { sharing: phone })
  await press(shop, '打印')
  await expect.poll(() => pageOnTop(shop).getByRole('option').allInnerTexts()).toEqual(['珠宝吊牌'])

  await atTop(phone, LABEL)
  await row(phone, '启用此模版').getByRole('switch').tap()
  await press(phone, '保存配置')
  await atTop(phone, LABELS)
  await tap(phone, '已停用')
  await pageOnTop(phone).getByText('珠宝吊牌').waitFor()
  // The other page still has the answer from before the template was stopped, so it has to load
  // again.
  await shop.reload()
  await says(shop, NONE, '打印')

  await press(phone, '编辑珠宝吊牌')
  await press(phone, '更多操作', LABEL)
  await tap(phone, '删除模版')
  await agree(phone)
  await atTop(phone, LABELS)
  await pageOnTop(phone).getByText('旧版吊牌').waitFor()
  // The older label is waited for first. Without it, a list that is still loading would also count
  // zero.
  expect(await pageOnTop(phone).getByText('珠宝吊牌').count()).toBe(0)
})

test('an order is printed under the logo of a new template, which has to be there first', async () => {
  const phone = await openSignedIn('boss', 'pages/setting/sale-print/list')
  await press(phone, '新增')
  await atTop(phone, SHEET)
  await nameOf(phone).fill('节日销售单')
  await says(phone, '请选择页眉店铺logo', '创建')

  let send = () => {}
  // The executor runs at once, so `send` is the real release before the route can be used.
  const held = new Promise<void>((done) => (send = done))
  // The upload stays here until `send` is called, which keeps the form in its uploading state long
  // enough to press the button.
  await phone.route('**/storage/upload', async (route) => (await held, route.continue()))
  await takePhoto(phone)
  await says(phone, '图片上传中，请稍后', '创建')
  send()
  await pageOnTop(phone).locator('.sheet .logo').waitFor()
  await pageOnTop(phone).locator('textarea').fill('新年快乐')
  await shows(phone, /预览新年快乐/)
  await press(phone, '创建')
  await atTop(phone, 'pages/setting/sale-print/list')
  await pageOnTop(phone).getByText('节日销售单').waitFor()

  const shop = await openSignedIn('boss', `pages/sell/detail/detail?id=${sale.id}`, { sharing: phone })
  await press(shop, '打印')
  // Waiting starts together with the tap, or the response could be over before anyone listens. It
  // listens on the whole context, as the PDF may load in another page.
  const [sheet] = await Promise.all([
    shop.context().waitForEvent('response', (answer) => answer.url().endsWith('.pdf')), // a browser without windows shows the PDF as another page
    pageOnTop(shop).getByRole('option', { name: '节日销售单' }).tap(),
  ])
  expect(sheet.headers()['content-type']).toBe('application/pdf')
})
