/*
 * Goes from the market home page to a style in two ways, by the suggested keyword and by a photo,
 * and from the list of new watches to an official price. What was read in a list, a picture or a
 * name, is kept and sought again on the page that follows.
 */
import { expect, test } from 'vitest'
import { atTop, back, choosePictures, press, tap } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const HOME = 'pages/check-market/home/home'
const STYLE = 'pages/check-market/market-detail/market-detail'

test('the keyword on show leads to a style, which is then the latest that was looked up', async () => {
  const phone = await openSignedIn('boss', HOME)
  const words = pageOnTop(phone, HOME).getByRole('textbox')
  // The keyword may arrive after the page, and a search before that would have nothing to look
  // for.
  await expect.poll(() => words.inputValue()).not.toBe('')
  await press(phone, '搜索')
  const found = pageOnTop(phone, 'check-market/search/search').locator('.rank-row').last()
  const picture = await found.locator('img').getAttribute('src')
  await found.tap()
  await atTop(phone, STYLE)
  await pageOnTop(phone, STYLE).getByRole('heading', { name: '市场行情' }).waitFor()
  await back(phone, STYLE)
  await back(phone, 'check-market/search/search')
  // Entries inside an inert part are skipped, so this is the first one that can be used. Its
  // picture is compared, as that was noted before the style was opened.
  const latest = pageOnTop(phone, HOME).locator('.checks:not([inert] *) > button').first()
  await expect.poll(() => latest.locator('img').getAttribute('src')).toBe(picture)
  expect(await latest.innerText()).toContain('1分钟前有人查过')
})

test('a photo of a bag, cut to a square, finds its style', async () => {
  const phone = await openSignedIn('boss', HOME)
  const buffer = await (await phone.request.get('/storage/goods/flap-black-gold/0.jpg')).body()
  await choosePictures(phone, { name: 'bag.jpg', mimeType: 'image/jpeg', buffer }, async () => {
    await press(phone, '拍照查行情', HOME)
    await tap(phone, '从手机相册选择')
  })
  await pageOnTop(phone, 'cropper/cropper').locator('cropper-image').waitFor()
  await press(phone, '完成', 'cropper/cropper')
  await pageOnTop(phone, 'check-market/identify/index').locator('.rank-row').first().waitFor()
})

test('new watches of one brand lead to their official price', async () => {
  const phone = await openSignedIn('boss', 'pages/official-price/list/new-list')
  await tap(phone, '钟表', '欧米茄')
  // The rows are filtered by brand as well, so a row of another brand left from before the choice
  // is not taken.
  const first = pageOnTop(phone).locator('.rank-row', { hasText: '欧米茄' }).first()
  const name = await first.locator('strong').innerText()
  await first.tap()
  await pageOnTop(phone, 'official-price/detail/detail').getByText(name).first().waitFor()
})
