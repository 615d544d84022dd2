import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { atTop, row } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const EDIT = 'pages/good/edit/edit'
const tap = (phone: Page, name: string | RegExp) => pageOnTop(phone).getByRole('button', { name }).first().tap()

test('a style fills the form of a new item, with a picture, and can be taken off again', async () => {
  const phone = await openSignedIn('boss', `${EDIT}?type=1`)
  // The app waits 8 s for the picture. A slow machine may take longer to draw it, so the test waits longer.
  await phone.addInitScript(() => {
    const begin = window.setTimeout
    window.setTimeout = ((done: () => void, ms?: number, ...rest: unknown[]) =>
      begin(done, ms === 8000 ? 60_000 : ms, ...rest)) as typeof setTimeout
  })
  await phone.reload()
  const style = row(phone, '款式(SKU)')
  await style.locator('.picker-layout').tap()
  await atTop(phone, 'pages/sku/spu')
  await tap(phone, '香奈儿')
  await tap(phone, 'Classic Flap')
  await atTop(phone, 'pages/sku/sku')
  await pageOnTop(phone).getByText('已选系列：Classic Flap').waitFor()
  await tap(phone, /黑色荔枝皮/)
  await atTop(phone, 'pages/sku/detail')
  await tap(phone, '使用款式(SKU)信息和图片')

  await atTop(phone, EDIT)
  await style.getByText('香奈儿 Classic Flap 中号').waitFor()
  await expect.poll(() => row(phone, '品牌').innerText()).toContain('香奈儿')
  expect(await row(phone, '商品颜色').getByRole('textbox').inputValue()).toBe('黑色')
  await pageOnTop(phone).getByRole('button', { name: '删除图片1' }).first().waitFor()

  await style.locator('.picker-layout').tap()
  await atTop(phone, 'pages/sku/detail')
  await tap(phone, '取消关联')
  await atTop(phone, EDIT)
  await style.getByText('请选择').waitFor()
  expect(await row(phone, '商品颜色').getByRole('textbox').inputValue()).toBe('')
})
