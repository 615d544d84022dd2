/*
 * The tests find goods in the list by words, filters, a sort order and a photo. Small functions
 * read the page afresh at each call, and because such reads don't wait, most checks poll them
 * until the list has caught up. The first test moves between two kinds of search to show that
 * their histories stay apart; the second compares the sorted list with the seeded goods.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { answerTo, openSignedIn, pageOnTop } from './phone'
import { choosePictures } from './hands'

/** Goods in stock that are not on the shelf yet. */
const waiting = seededWorld().merchants[0]!.goods.filter(({ status, deleteTime }) => status === 1 && !deleteTime)

test('goods are found by words, each kind with a history of its own', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/search?from=home')
  const page = pageOnTop(phone)
  const words = () => page.locator('.words').allTextContents()
  const names = () => page.locator('.good-row .name').allTextContents()
  const choose = async (from: string, to: string) => {
    await page.getByRole('button', { name: from, exact: true }).tap()
    await page.getByRole('option', { name: to }).tap()
  }

  await page.getByText('Kelly', { exact: true }).tap()
  // An empty list passes every(), so the length is what gets checked: no rows give 0, a name that
  // doesn't fit gives false, and both keep the poll going. Only a list that fits completely yields
  // its length.
  await expect
    .poll(async () => (await names()).every((name) => name.includes('Kelly')) && (await names()).length)
    .toBeGreaterThan(1)

  // The search was opened from the list, so its answer changes this list. The words are remembered for their kind of
  // search.
  await page.getByRole('button', { name: 'Kelly', exact: true }).tap()
  await choose('全部', '名称')
  // Kelly was searched under the other kind, so it must not turn up here.
  await expect.poll(words).toEqual(['Classic Flap'])
  await page.getByPlaceholder('搜索名称').fill('Speedy')
  await page.getByText('搜索', { exact: true }).tap()
  await expect
    .poll(async () => (await names()).every((name) => name.includes('Speedy')) && (await names()).length)
    .toBeGreaterThan(0)
  await page.getByRole('button', { name: 'Speedy', exact: true }).tap()
  // The latest words come first.
  await expect.poll(words).toEqual(['Speedy', 'Classic Flap'])

  await page.getByRole('button', { name: '删除' }).tap()
  await phone.getByRole('button', { name: '确认删除' }).tap()
  await expect.poll(words).toEqual([])
  await choose('名称', '全部')
  // Deleting the history of one kind must leave that of the other alone.
  await expect.poll(words).toContain('Kelly')
  // An empty history is answered with null, not with an empty list. The words of the previous kind
  // must still disappear from the page.
  expect((await answerTo(phone, 'GetSearchLogByType', () => choose('全部', '名称'))).data).toBeNull()
  await expect.poll(words).toEqual([])
})

test('goods are found by filters, orders and a photo, in three layouts', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/list')
  const page = pageOnTop(phone)
  const rows = page.locator('.good-row')
  const names = () => rows.locator('.name').allTextContents()
  const prices = async () =>
    (await rows.locator('.prices').allTextContents()).map((text) => Number(/^销售\s([\d.]+)/.exec(text)?.[1]))
  const figure = () => page.locator('.figures .figure').first().innerText()

  await expect.poll(figure).toMatch(/\d/)
  // The figure before filtering is kept, so that the change can be noticed without knowing the new
  // value.
  const all = await figure()
  await page.getByText('状态', { exact: true }).tap()
  await page.getByText('待上架', { exact: true }).last().tap()
  await page.getByText('确认', { exact: true }).last().tap()
  await expect
    .poll(
      async () =>
        (await rows.locator('.status').allTextContents()).every((text) => text === '待上架') && (await rows.count()),
    )
    .toBeGreaterThan(1)
  await expect.poll(figure).not.toBe(all)

  await page.getByText('价格排序', { exact: true }).tap()
  await page.getByText('销售价', { exact: true }).last().tap()
  await page.getByText('从高到低', { exact: true }).tap()
  await page.getByText('销售价最高', { exact: true }).waitFor()
  // Computed from the whole seed, so sorting only the rows already loaded wouldn't be enough to
  // pass.
  const dearest = Math.max(...waiting.map(({ sellPrice }) => Number(sellPrice)))
  await expect.poll(async () => (await prices())[0]).toBe(dearest)
  const shown = await prices()
  expect(shown.length).toBeGreaterThan(1)
  // toSorted returns a copy. With sort the list would be compared with itself and always match.
  expect(shown).toEqual(shown.toSorted((one, other) => other - one))

  // The first name is kept to show that another layout doesn't lose the order. The second tap
  // brings the tiles, the third closes the round.
  const [first] = await names()
  const next = page.getByRole('button', { name: '切换布局' })
  await next.tap()
  await expect.poll(async () => (await names())[0]).toBe(first)
  await next.tap()
  await page.locator('.tiles .good-photo').nth(2).waitFor()
  await next.tap()

  // A photo without any similar goods finds nothing. Without the photo all goods are listed again.
  const buffer = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
    'base64',
  )
  await choosePictures(phone, { name: 'blank.png', mimeType: 'image/png', buffer }, async () => {
    await page.getByText('识图', { exact: true }).tap()
    await page.getByText('从手机相册选择').tap()
  })
  await page.getByText('当前条件下暂无商品哦～').waitFor()
  await page.getByRole('button', { name: '结束识图' }).tap()
  await expect.poll(() => rows.count()).toBeGreaterThan(1)
})
