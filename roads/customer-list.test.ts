/*
 * Searches, filters and edits the customer list as the boss and compares the rows with the seeded
 * customers. Both tests start from `openList`, whose `rows` and `count` read the page at the
 * moment of use, so they follow each change of the list.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { atTop, tap } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const { customers, employees } = seededWorld().merchants[0]!
const first = customers[0]!

async function openList() {
  const phone = await openSignedIn('boss', 'pages/customer/list/list')
  return {
    phone,
    rows: pageOnTop(phone).locator('[role=link]'),
    count: () => pageOnTop(phone).locator('.figures .figure').first().innerText(),
  }
}

test('customers are found by words of a kind, and by people and levels that the filter knows by name', async () => {
  const { phone, rows, count } = await openList()
  await pageOnTop(phone).getByRole('button', { name: '客户名称、手机号' }).tap()
  await tap(phone, '全部')
  await pageOnTop(phone).getByRole('option', { name: '手机号' }).tap()
  await pageOnTop(phone).getByPlaceholder('搜索名称').fill(first.mobile)
  await tap(phone, '搜索')
  // The figure must begin with 1 and go on to 人 at once, so 10 or 12 people do not pass.
  await expect.poll(count).toMatch(/^1\s*人/)
  expect(await rows.locator('h2').allInnerTexts()).toEqual([expect.stringContaining(first.name)])
  await pageOnTop(phone).getByRole('button', { name: first.mobile }).tap()
  await pageOnTop(phone).locator('.words', { hasText: first.mobile }).waitFor()
  await tap(phone, '手机号')
  await pageOnTop(phone).getByRole('option', { name: '名称' }).tap()
  // Choosing another kind of word drops the search made with the former one.
  await expect.poll(() => pageOnTop(phone).locator('.words').count()).toBe(0)
  await pageOnTop(phone).getByPlaceholder('搜索名称').fill('')
  await tap(phone, '搜索')

  // The customer holds only the id of the person in charge, while filter and rows show the name.
  const keeper = employees.find(({ userId }) => userId === first.maintainer)!.userName
  await tap(phone, '筛选')
  await tap(phone, '维护人')
  await pageOnTop(phone).getByText(keeper).last().tap()
  await tap(phone, '确认')
  await tap(phone, '黑金会员')
  await tap(phone, '确认')
  // `every` is true for an empty list, so the number of rows is asked for as well: no rows give 0,
  // a wrong row gives false, and the poll goes on in both cases.
  await expect
    .poll(
      async () =>
        (await rows.allInnerTexts()).every((text) => text.includes('黑金会员') && text.includes(keeper)) &&
        (await rows.count()),
    )
    .toBeGreaterThan(0)
  await tap(phone, '筛选')
  // The reopened filter must show the chosen level and person by name.
  await expect
    .poll(() => pageOnTop(phone).locator('.filter-section .names').allInnerTexts())
    .toEqual(expect.arrayContaining(['黑金会员', keeper]))
})

test('an edited customer changes his row', async () => {
  const { phone, rows } = await openList()
  await rows.first().getByText(first.name).tap()
  await atTop(phone, 'pages/customer/detail/detail')
  await pageOnTop(phone).getByRole('button', { name: '更多操作' }).tap()
  await tap(phone, '修改')
  await pageOnTop(phone).getByPlaceholder('请输入名称').fill('欧阳明月')
  await tap(phone, '同行')
  await tap(phone, '保存')
  await atTop(phone, 'pages/customer/detail/detail')
  await pageOnTop(phone).getByRole('button', { name: '返回' }).tap()
  await atTop(phone, 'pages/customer/list/list')
  // [^] also matches line breaks, so name and kind may stand on different lines of the row.
  await expect.poll(() => rows.first().innerText()).toMatch(/欧阳明月 \(0001\)[^]*同行 \|/)
})
