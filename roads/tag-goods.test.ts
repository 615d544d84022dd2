/*
 * Walks from the tag list to a tag's goods and on to one item, changes that item, and returns to
 * see whether the tag page has followed. The expected counts and rows are worked out from the
 * seeded world, through one list of goods shared by both tests. The first test makes the change by
 * hand on the item page, the second by a direct call while the tag page is already open.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { isHeld } from '../sandbox/store/goods'
import { back, press, showsAt, tapAt } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const { id, name } = merchant.entries.goodTags[0]!
const tagged = merchant.goods.filter((good) => id in good.tagged && !good.deleteTime)

test('an item that loses a tag on its own page is gone from the tag below', async () => {
  const [detail, item, tags] = [
    'pages/tag/tag-detail',
    'pages/good/detail/detail',
    'pages/good/detail/components/good-label',
  ] as const
  const phone = await openSignedIn('boss', 'pages/tag/list')
  // The count in brackets is part of the pattern, so a tag whose name merely begins with this one
  // doesn't match.
  await tapAt(phone, 'pages/tag/list', new RegExp(`^${name}\\s*（\\d+ 件）`))
  await showsAt(phone, detail, `商品：${tagged.length}件`)
  await tapAt(phone, detail, '最近入库')
  await pageOnTop(phone, detail).getByText('最早添加', { exact: true }).tap()
  const row = pageOnTop(phone, detail).locator('.good-row').first()
  // Each good keeps a time for its link to this tag. Sorted as strings, the first is the earliest,
  // and the top row must show it once the order is 最早添加.
  await expect.poll(() => row.innerText()).toContain(tagged.map(({ tagged: { [id]: link } }) => link!.time).sort()[0])

  await row.getByRole('heading').tap()
  await tapAt(phone, item, '添加标签')
  await press(phone, '重置', tags)
  await press(phone, '确认', tags)
  await back(phone, item)
  await showsAt(phone, detail, `商品：${tagged.length - 1}件`)
})

test('a tag shows that a colleague has taken an item off the shelf once its page has said so', async () => {
  const [detail, item] = ['pages/tag/tag-detail', 'pages/good/detail/detail'] as const
  const good = tagged
    .toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate))
    .find((good) => good.status === 3 && !isHeld(good))!
  const phone = await openSignedIn('boss', 'pages/tag/list')
  await tapAt(phone, 'pages/tag/list', new RegExp(`^${name}\\s*（\\d+ 件）`))
  const row = pageOnTop(phone, detail).locator('.good-row', { hasText: good.showCode })
  // The row must be drawn before the status changes. Otherwise the list could load with the new
  // status, and the last step would prove nothing.
  await row.waitFor()
  const ask = await askAs(phone)
  await ask('Product/SaveStatusInfo', { ids: [good.id], status: 1 })
  await row.getByRole('heading').tap()
  await showsAt(phone, item, '待上架')
  await back(phone, item)
  await row.getByText('待上架').waitFor()
})
