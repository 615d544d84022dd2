/*
 * Takes a photo of a bag through the price search and on into stock. The results are narrowed to
 * one brand, and the name and price of the first are kept. They have to turn up again in the
 * history of the tool, in the stock form and on the page of the finished item, so each stage
 * depends on what the earlier ones have read.
 */
import { expect, test } from 'vitest'
import { addPhoto, atTop, back, choosePictures, open, press, row, saved, showsAt, tapAt } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const TOOL = 'pages/official-price/index'
const RESULT = 'official-price/result/result'
const ITEM = 'official-price/detail/detail'
const EDIT = 'good/edit/edit'

test('a photo of a bag leads to its official price, and the bag into stock', async () => {
  const phone = await openSignedIn('boss', TOOL)
  const bag = await (await phone.request.get('/storage/goods/flap-black-gold/0.jpg')).body()
  await choosePictures(phone, { name: 'bag.jpg', mimeType: 'image/jpeg', buffer: bag }, async () => {
    await pageOnTop(phone, TOOL).getByRole('button', { name: '查价' }).first().tap()
    await phone.getByText('从手机相册选择').tap()
  })
  await pageOnTop(phone, 'cropper/cropper').locator('cropper-image').waitFor()
  await press(phone, '完成', 'cropper/cropper')

  const found = pageOnTop(phone, RESULT).locator('.official-row')
  await found.first().waitFor()
  // The address of the uploaded photo is noted here, to recognise this search later under '我的'.
  const photo = await pageOnTop(phone, RESULT)
    .getByRole('button', { name: '查看图片' })
    .locator('img')
    .getAttribute('src')
  await tapAt(phone, RESULT, '品牌', '香奈儿')
  // Polls until every name starts with the brand. The names are cut to three characters and put in
  // a set, so one row of another brand gives a second entry. An empty list gives an empty set and
  // doesn't pass either.
  await expect
    .poll(async () => new Set((await found.locator('strong').allInnerTexts()).map((name) => name.slice(0, 3))))
    .toEqual(new Set(['香奈儿']))
  // Read after the filter has taken effect; before that the first row could still be another one.
  const name = await found.first().locator('strong').innerText()
  await found.first().tap()
  const official = await pageOnTop(phone, ITEM).locator('.official-prices tbody').innerText()
  await back(phone, ITEM)
  await back(phone, RESULT)

  // Both tabs show it.
  await press(phone, '我的', TOOL)
  await expect
    .poll(() => pageOnTop(phone, TOOL).getByRole('button', { name: '重查图片1' }).locator('img').getAttribute('src'))
    .toContain(photo)
  await press(phone, '首页', TOOL)
  // Copies inside an inert part can't be tapped and are left out.
  await pageOnTop(phone, TOOL).locator('.home-view .viewed-item:not([inert] *)').first().tap()
  await pageOnTop(phone, ITEM).getByRole('heading', { name }).first().waitFor()

  await tapAt(phone, ITEM, '快速入库')
  await tapAt(phone, ITEM, /到货入库/)
  await atTop(phone, EDIT)
  // Waits until the form has taken over the name, so that the counter price isn't read from a form
  // still empty.
  await expect.poll(() => row(phone, '商品名称').getByRole('textbox').inputValue()).toBe(name)
  const counter = await row(phone, '专柜价').getByRole('textbox').inputValue()
  expect(official).toContain(`¥${counter}`)
  await row(phone, '品牌').getByText('香奈儿').waitFor()
  await row(phone, '品类').getByText('包袋').waitFor()
  await row(phone, '商品来源').getByText('客户回收').tap()
  for (const [label, choice] of [
    ['商品来源方', '张婉'],
    ['存放仓库', '静安旗舰店仓'],
  ] as const) {
    // Each choice opens a page of its own. The form has to be back on top before the next row is
    // sought.
    await row(phone, label).locator('.picker-layout').tap()
    await pageOnTop(phone).getByText(choice).first().tap()
    await atTop(phone, EDIT)
  }
  await row(phone, '成本价').getByRole('textbox').fill('10000')
  await row(phone, '销售价').getByRole('textbox').fill('15888')
  await addPhoto(phone, EDIT)
  // The id comes from the server's answer and leads straight to the new item.
  const { id } = await saved<{ id: string }>(phone, 'AddProductInfo', () => press(phone, '立即上架', EDIT))
  await open(phone, 'good/detail/detail', { id })
  // The blanks are taken out of the name, since the page's text is compared without them.
  for (const text of [name.replace(/\s/g, ''), '香奈儿', counter]) await showsAt(phone, 'good/detail/detail', text)
})
