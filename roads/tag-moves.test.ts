/*
 * Moves all goods that a brand filter finds into a tag, takes three out again, and compares the
 * count on the tag page after each step. The number moved in is read from the page, while the
 * starting count comes from the seeded world. Afterwards the removal has to show up in the tag's
 * record, in the tag list and in the answer for one of the goods.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { agree, atTop, back, press, showsAt, tapAt } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const { id, name } = merchant.entries.goodTags[2]!
const before = merchant.goods.filter((good) => id in good.tagged && !good.deleteTime).length

test('all goods of a brand move into a tag, three leave it again, and everybody knows', async () => {
  const phone = await openSignedIn('boss', 'pages/tag/list')
  const [list, detail, into, out] = [
    'pages/tag/list',
    'pages/tag/tag-detail',
    'pages/tag/tag-shiftIn',
    'pages/tag/tag-shiftOut',
  ] as const
  await pageOnTop(phone, list).getByText(name).tap()
  await showsAt(phone, detail, `商品：${before}件`)
  await tapAt(phone, detail, '移入商品')
  await tapAt(phone, into, /^可移入商品：\d+ 件$/, '筛选')
  await tapAt(phone, 'pages/tag/tag-filter/filter', 'Hermès', '确认')
  // The pattern below takes a single digit, so a total of ten or more from before the filter
  // doesn't match, and reading waits for the narrowed one.
  const count = Number(
    /\d+/.exec(
      await pageOnTop(phone, into)
        .getByText(/^可移入商品：\d 件$/)
        .innerText(),
    ),
  )
  await pageOnTop(phone, into).getByRole('checkbox', { name: '全选' }).tap()
  await pageOnTop(phone, into).getByText('所有商品全选').tap()
  await showsAt(phone, 'modal/confirm', `将${count}移入商品`)
  await press(phone, '确认添加', 'modal/confirm')
  // Adding the full count holds only if none of the filtered goods had the tag before. With 10
  // before and 4 moved in, the page must say 14, and 11 after the removal.
  await showsAt(phone, detail, `商品：${before + count}件`)

  await tapAt(phone, detail, '移出商品')
  const boxes = pageOnTop(phone, out).locator('.good-row').getByRole('checkbox')
  const names: (string | null)[] = []
  for (const at of [0, 1]) {
    // The label is read before the tap, because these names are compared with the record later.
    names.push(await boxes.nth(at).getAttribute('aria-label'))
    await boxes.nth(at).tap()
  }
  // A third good with the tag, by a name not chosen yet. It is ticked after a search, so the
  // confirmation of 3 also proves that the two earlier ticks outlive the search.
  const last = merchant.goods.find((good) => id in good.tagged && !good.deleteTime && !names.includes(good.name))!
  await pageOnTop(phone, out).getByPlaceholder('商品名称').fill(last.showCode)
  await pageOnTop(phone, out).getByPlaceholder('商品名称').press('Enter')
  await showsAt(phone, out, '可移出商品：1件')
  // Tapping demands exactly one match, which is why the page must first say that one item is left.
  await boxes.tap()
  await tapAt(phone, out, '确认移出')
  await showsAt(phone, 'modal/confirm', '会将3件商品移出此标签')
  await agree(phone, '移出')
  await showsAt(phone, detail, `商品：${before + count - 3}件`)

  await press(phone, '更多操作', detail)
  await tapAt(phone, detail, '操作记录')
  await tapAt(phone, 'tag/operate-record-two', '商品记录')
  await pageOnTop(phone, 'tag/operate-record-two').getByText('移出商品').first().tap()
  await atTop(phone, 'components/tag-record-product')
  await expect
    .poll(async () => (await pageOnTop(phone).getByRole('heading', { level: 2 }).allInnerTexts()).sort())
    .toEqual([...names, last.name].sort())
  for (const page of ['components/tag-record-product', 'tag/operate-record-two', detail]) await back(phone, page)
  await showsAt(phone, list, `${name}（${before + count - 3}件）`)
  const ask = await askAs(phone)
  expect((await ask('Product/GetProductBase', { id: last.id })).tagList ?? []).not.toContainEqual(
    expect.objectContaining({ id }),
  )
})
