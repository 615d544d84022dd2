/*
 * The tests bring goods into forms by scanning a label and by picking from a list, and expect the
 * same result and the same refusals either way. One sequence runs against four forms, which differ
 * in their path and picker only. The seeded goods are chosen at the top so that a refusal can have
 * just the reason under test.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { isFree } from '../sandbox/store/goods'
import { agree, press, reads } from './hands'
import { openSignedIn, pageOnTop } from './phone'
import { scanLabel } from './pictures/codes'

const { goods, orders } = seededWorld().merchants[0]!
/**
 * Number() also drops goods whose price is zero or empty.
 */
const onShelf = goods.filter((good) => isFree(good) && good.status === 3 && Number(good.sellPrice))
/**
 * Several pieces are in stock, so the second scan is refused as a repetition and not because the
 * bag has run out.
 */
const bag = onShelf.find(({ productCount }) => productCount > 1)!
const other = onShelf.find((good) => good !== bag)!
const soldElsewhere = goods.filter(({ soldOn }) => soldOn.has('fen') || soldOn.has('xy'))
/**
 * An exchange needs an order that has arrived and has no after-sale case yet.
 */
const order = orders.findLast(({ parcel, cases }) => parcel.done && !cases.length)!

/** An item in a form as the user sees it, with what its fields contain. */
const seen = (phone: Page, form: string, name: string) =>
  pageOnTop(phone, form)
    .getByRole('article', { name, exact: true })
    .evaluate((item: HTMLElement) => [item.innerText, ...[...item.querySelectorAll('input')].map(({ value }) => value)])

test.each([
  ['a sale', 'sell/edit/edit', 'good-batch-picker'],
  ['a reservation', 'reserve/edit/edit', 'good-batch-picker'],
  ['an exchange', `after-sale/exchange/edit?orderId=${order.id}`, 'good-batch-picker'],
  ['a transfer', 'shifting-parking/edit/edit', 'shifting-batch-picker'],
])(
  'an item comes into %s by its label as it does from the list, once, and leaves it alone',
  async (_, path, picker) => {
    const phone = await openSignedIn('boss', `pages/${path}`)
    // The form is known by its path without the query: "after-sale/exchange/edit?orderId=5"
    // becomes "after-sale/exchange/edit".
    const form = path.split('?')[0]!
    const button = (name: RegExp) => pageOnTop(phone, form).getByRole('button', { name })
    const scan = ({ showCode }: typeof bag) => scanLabel(phone, `NO.${showCode}`, () => button(/^扫码/).tap())
    await scan(bag)
    // This is the yardstick for the end of the test, so it has to be read before the bag is
    // removed.
    const scanned = await seen(phone, form, bag.name)
    await reads(phone, /请勿重复添加/, () => scan(bag))
    await scan(other)
    await press(phone, `移除${bag.name}`, form)
    await agree(phone)
    // Each item has one such button, so the single one left belongs to the other item.
    await expect.poll(() => button(/^移除/).count()).toBe(1)

    await button(/^搜索/).tap()
    const list = pageOnTop(phone, `picker-pages/${picker}`)
    const search = list.getByRole('search').getByRole('textbox')
    await search.fill(bag.showCode)
    await search.press('Enter')
    await list.getByRole('checkbox', { name: bag.name }).tap()
    await press(phone, '完成')
    expect(await seen(phone, form, bag.name)).toEqual(scanned)
    // This waits for the other item and fails if picking from the list has replaced it.
    await seen(phone, form, other.name)
  },
)

test('what another channel has sold is neither offered for an exchange nor taken by its label', async () => {
  const form = 'after-sale/exchange/edit'
  const phone = await openSignedIn('boss', `pages/${form}?orderId=${order.id}`)
  const button = (name: RegExp) => pageOnTop(phone, form).getByRole('button', { name })
  // Without this check the loops below would pass without testing anything if the seed had no such
  // goods.
  expect(soldElsewhere).toHaveLength(2)
  for (const { showCode } of soldElsewhere)
    await reads(phone, /商品已被(95分|闲鱼)锁定/, () => scanLabel(phone, `NO.${showCode}`, () => button(/^扫码/).tap()))

  await button(/^搜索/).tap()
  const list = pageOnTop(phone, 'picker-pages/good-batch-picker')
  const search = list.getByRole('search').getByRole('textbox')
  for (const { showCode } of soldElsewhere) {
    await search.fill(showCode)
    await search.press('Enter')
    // The search itself works by the code, but the result stays empty.
    await list.getByText('已上架商品：0 件').waitFor()
  }
})
