/*
 * Browser tests of the editor for the common features: tiles are dragged, removed and added, and
 * the changes are saved or dropped. The order of the tiles is taken from their places on the
 * screen, because that is what the user sees, whatever the order in the document. The first test
 * follows one choice from the home page to the editor and back, and through a new start. The
 * second counts save requests to tell the ways out of the editor apart.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { atTop, reads } from '../hands'
import { openSignedIn, pageOnTop, pass, swipe } from '../phone'

/** The tiles in the order on the screen. */
const tiles = (phone: Page) =>
  phone
    .locator('.common li')
    .evaluateAll((all) =>
      all
        .map((tile) => ({ name: tile.textContent!.trim(), ...(tile.getBoundingClientRect().toJSON() as DOMRect) }))
        .sort((one, other) => one.y - other.y || one.x - other.x),
    )
const order = async (phone: Page) => (await tiles(phone)).map(({ name }) => name)
/**
 * A point inside the tile, a third from the left and 60 % down: a tile of 90 by 80 at [100, 200]
 * gives [130, 248]. It is measured anew at each call, since tiles move.
 */
const middle = async (phone: Page, index: number): Promise<[number, number]> => {
  const { x, y, width, height } = (await tiles(phone))[index]!
  return [x + width / 3, y + height * 0.6]
}
/** Drags a tile to another place. */
const drag = async (phone: Page, index: number, to: [number, number]) =>
  swipe(phone, await middle(phone, index), to, 300, 300)
const onHome = async (phone: Page) =>
  (await phone.locator('.home .grid').innerText())
    .split('\n')
    .map((name) => name.trim())
    .filter(Boolean)

test('the common features are chosen and put in order, and the home page follows', async () => {
  const phone = await openSignedIn('wuyue')
  await expect.poll(() => onHome(phone)).toHaveLength(12)
  // The last of the 12 entries is "全部功能", which leads to the full list and can't be chosen. That
  // leaves 11 features.
  const before = (await onHome(phone)).slice(0, -1)
  await phone.locator('.home .grid').getByText('全部功能').tap()
  await phone.getByRole('button', { name: '编辑' }).tap()
  await atTop(phone, 'pages/feature/edit')
  await expect.poll(() => order(phone)).toEqual(before)

  const [first, second, third, ...rest] = before
  // The dragged tile is inserted and the others move up: A, B, C becomes C, A, B, not C, B, A.
  await drag(phone, 2, await middle(phone, 0))
  await expect.poll(() => order(phone)).toEqual([third, first, second, ...rest])

  // A tile that is dropped outside stays in the grid.
  await drag(phone, 3, [370, 780])
  await pass(phone, 1000) // the browser ignores taps right after a fast movement
  // The drop may have changed the order, so the names are compared sorted.
  expect((await order(phone)).toSorted()).toEqual(before.toSorted())
  const slots = await tiles(phone)
  // 11 different places mean that no tile lies on another.
  expect(new Set(slots.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`)).size).toBe(11)
  const grid = (await phone.locator('.common ul').boundingBox())!
  for (const { right, bottom } of slots)
    expect([right <= grid.x + grid.width + 1, bottom <= grid.y + grid.height + 1]).toEqual([true, true])

  // 11 tiles are the limit, so adding is refused until one is removed. A feature that is added
  // again goes to the end.
  await reads(phone, '常用功能已到达上限', () => phone.getByRole('button', { name: '添加回收站' }).tap())
  await phone.getByRole('button', { name: `移除${third}` }).tap()
  await phone.getByRole('button', { name: '添加回收站' }).tap()
  await phone.getByRole('button', { name: '移除回收站' }).tap()
  await phone.getByRole('button', { name: `添加${third}` }).tap()
  const chosen = await order(phone)
  expect(chosen).toHaveLength(11)
  expect(chosen.at(-1)).toBe(third)
  await phone.getByRole('button', { name: '完成' }).tap()
  await atTop(phone, 'pages/feature/list')
  await phone.goBack()
  await expect.poll(() => onHome(phone)).toEqual([...chosen, '全部功能'])
  // Leaving the app and opening it again drops what it held in memory, so the order must come from
  // what was saved.
  await phone.goto('sandbox')
  await phone.goto('')
  await expect.poll(() => onHome(phone)).toEqual([...chosen, '全部功能'])
})

test('whoever leaves the editor is asked whether to save', async () => {
  const phone = await openSignedIn('zhaoyi', 'pages/feature/list')
  let saved = 0
  phone.on('request', (request) => request.url().endsWith('SaveCommonModule') && saved++)
  const question = phone.getByText('当前设置未保存，是否需要保存？')
  const change = async () => {
    await phone.getByRole('button', { name: '编辑' }).tap()
    await atTop(phone, 'pages/feature/edit')
    await phone.getByRole('button', { name: '移除商品入库' }).tap()
  }
  await change()
  await phone.goBack()
  await question.waitFor()
  await atTop(phone, 'pages/modal/confirm')
  await phone.goBack() // the user goes back without an answer: the changes are still there
  await atTop(phone, 'pages/feature/edit')
  expect(await order(phone)).toHaveLength(10)
  await phone.getByRole('button', { name: '取消' }).tap()
  await atTop(phone, 'pages/modal/confirm')
  // The editor below has a button with the same name; `pageOnTop` picks the one in the question.
  await pageOnTop(phone).getByRole('button', { name: '取消' }).tap()
  await atTop(phone, 'pages/feature/list')
  expect(saved).toBe(0)

  // This works only if the first change was really dropped: the feature has to be back among the
  // tiles to be removed again.
  await change()
  await phone.getByRole('button', { name: '取消' }).tap()
  await atTop(phone, 'pages/modal/confirm')
  await phone.getByRole('button', { name: '确认' }).tap()
  await atTop(phone, 'pages/feature/list')
  expect(saved).toBe(1)
})
