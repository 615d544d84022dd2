/*
 * Two browser tests that rename the merchant and a shop through the app's own forms, then look for
 * the new names on other pages. The first also changes the shop's logo and leaves a dialog without
 * saving; the second makes the same renames through loseAnswer. Within a test the order counts,
 * since later lookups expect what earlier steps typed.
 */
import { expect, test } from 'vitest'
import { choosePictures, press, reads } from './hands'
import { loseAnswer, openSignedIn, pageOnTop } from './phone'

test('a new name of the merchant or a shop shows on other pages at once, a dialog that is left changes nothing', async () => {
  const phone = await openSignedIn('boss', 'pages/tab-pages/mine/index')
  await pageOnTop(phone).getByText('门店管理').tap()
  await pageOnTop(phone).getByText('商户名称：壹藏名品').waitFor()

  await press(phone, '修改')
  await pageOnTop(phone).getByPlaceholder('请填写商户名称').fill('没有保存')
  await phone.goBack()
  await press(phone, '修改')
  const name = pageOnTop(phone).getByPlaceholder('请填写商户名称')
  expect(await name.inputValue()).toBe('壹藏名品')
  await name.fill('')
  await reads(phone, '请输入商户名称', () => press(phone, '确认修改'))
  await name.fill('壹藏集团')
  await press(phone, '确认修改')
  await pageOnTop(phone).getByText('商户名称：壹藏集团').waitFor()

  await pageOnTop(phone).getByText('静安旗舰店').tap()
  await pageOnTop(phone).getByPlaceholder('请输入名称').fill('静安嘉里店')
  // A function, because the src must be read anew each time: expect.poll calls it until the
  // picture differs from `before`, and later until the reopened form shows `after`.
  const logo = () => pageOnTop(phone, 'pages/shop/edit').locator('.logo img').getAttribute('src')
  const before = await logo()
  await pageOnTop(phone).getByText('门店Logo').tap()
  const photo = { name: 'logo.png', mimeType: 'image/png', buffer: await phone.screenshot() }
  await choosePictures(phone, photo, () => pageOnTop(phone).getByText('从手机相册选择').tap())
  await expect.poll(logo).not.toBe(before)
  const after = await logo()
  await press(phone, '保存')
  await pageOnTop(phone).getByText('门店管理').waitFor()
  await pageOnTop(phone).getByText('静安嘉里店').tap()
  await expect.poll(logo).toBe(after)
  await press(phone, '返回')
  // Changing the hash moves within the running app without loading the document again, so a fresh
  // start can't be what brings the new name.
  await phone.evaluate(() => void (location.hash = '#/pages/sell/list/filter'))
  await pageOnTop(phone).getByText('静安嘉里店').waitFor()
})

test('new names whose answers got lost show, too', async () => {
  const phone = await openSignedIn('boss', 'pages/shop/list')
  await press(phone, '修改')
  await pageOnTop(phone).getByPlaceholder('请填写商户名称').fill('壹藏集团')
  await loseAnswer(phone, 'SaveMerchantInfo', () => press(phone, '确认修改'))
  await pageOnTop(phone).getByText('商户名称：壹藏集团').waitFor()

  await pageOnTop(phone).getByText('静安旗舰店').tap()
  await pageOnTop(phone).getByPlaceholder('请输入名称').fill('静安嘉里店')
  await loseAnswer(phone, 'UpdateShopInfo', () => press(phone, '保存'))
  await phone.evaluate(() => void (location.hash = '#/pages/sell/list/filter'))
  await pageOnTop(phone).getByText('静安嘉里店').waitFor()
})
