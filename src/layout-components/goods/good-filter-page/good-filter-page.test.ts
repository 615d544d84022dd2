/*
 * Opens the goods filter page for an answer, as a list does, and compares the values that it
 * returns with those it was given; the last tests call `sectionsFor` and `toSelect` directly.
 * `open` fills the category tree before the page starts and returns `tap`, which presses a button
 * by its text, and `answer`, a promise for the page's result. The user's rights are set before
 * each test; a test that needs others has to replace them before it calls `open`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, onMounted } from 'vue'
import { startPages, openForAnswer } from '@/components/testing'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import { GoodTask } from '@/models/good/list'
import { commonService } from '@/services/common'
import { useAnswerPage } from '@/shell/testing'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import { showToast } from '@/utils/toast'
import GoodFilterPage from './good-filter-page.vue'
import { goodSections, sectionsFor } from './sections'

vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
/** Picks one of each. */
const picker = {
  // The answer is given on mounting, so a test only has to open the picker to have 11 (under 1)
  // and 41 (under 4) chosen.
  setup() {
    const { answer } = useAnswerPage()
    onMounted(() => answer(['11', '41']))
    return () => null
  },
}
const tree = [
  ['1', '箱包', '11', '手提包'],
  ['4', '腕表', '41', '机械表'],
].map(([id, name, child, childName]) => ({
  id: id!,
  name: name!,
  children: [{ id: child!, name: childName!, children: [] }],
}))

beforeEach(
  () =>
    void (useUserStore().permission.powerList = [
      'products_manage_sellprice',
      'products_manage_costprice',
      'products_manage_costprice_visible_products',
    ]),
)
async function open(value?: object, query = {}) {
  vi.spyOn(commonService, 'getCategoryList').mockResolvedValue({
    code: 200,
    msg: '',
    data: { list: [], common: [{ id: '41', name: '机械表' }] },
  })
  useAppStore().category = tree
  await startPages({ list: () => null, filter: GoodFilterPage, 'pages/modal/secondary-picker': picker })
  const answer = openForAnswer<Record<string, unknown>>('filter', { value, ...query })
  await vi.waitFor(() => expect(document.querySelector('.filter-form')).toBeTruthy())
  // The text has to match as a whole, and of several such buttons the last in the document is
  // pressed. The tick lets the page render before the next step looks at it.
  const tap = async (text: string) => {
    ;[...document.querySelectorAll<HTMLElement>('[data-path=filter] button')]
      .findLast((button) => button.textContent!.trim() === text)!
      .click()
    await nextTick()
  }
  return { tap, answer }
}

test('the list gets back what it gave; only one kind of dates and of prices holds a range', async () => {
  const kept = {
    minSellPrice: '100',
    buyer: [{ id: '7', name: '周敏' }],
    tagList: [{ id: '3', name: '特价', type: 2 }],
    status: [3],
    overdue: 1,
    childCategory: ['11'],
    category: ['1'],
  }
  // Two kinds of dates come in, but only the arrival range comes back; the start of the stock-in
  // range is dropped.
  const { tap, answer } = await open({ ...kept, stockInStartDate: '2026-01-01', arrivalEndDate: '2026-02-01' })
  expect(document.body.textContent).toContain('特价(不看)')
  await tap('确认')
  // These sections take several values and answer an empty array when nothing is chosen, so their
  // keys turn up although they weren't passed in.
  const empty = { businessType: [], brand: [], targetUserType: [], identifyStatus: [], maintainStatus: [] }
  expect(await answer).toEqual({ ...empty, ...kept, arrivalEndDate: '2026-02-01' })
})

test('a category of the second level comes and goes with its first level', async () => {
  const { tap, answer } = await open({ category: ['1'], childCategory: ['11'] })
  const line = [...document.querySelectorAll<HTMLElement>('.filter-line')].find(({ textContent }) =>
    textContent!.includes('二级品类'),
  )!
  line.click()
  await vi.waitFor(() => expect(line.textContent).toContain('手提包,机械表'))
  // Category 4 was added when 41 was picked. This tap takes 1 away and 11 goes with it, which
  // leaves 4 and 41.
  await tap('箱包')
  await tap('确认')
  expect(await answer).toMatchObject({ category: ['4'], childCategory: ['41'] })
})

test('prices the wrong way round are refused, a reset leaves nothing', async () => {
  const { tap, answer } = await open({
    minCostPrice: '500',
    maxCostPrice: '100',
    payment: 1,
    provider: [{ customerId: '5', name: '王女士' }],
  })
  // The refusal leaves the page open and `answer` pending, so the reset can follow on the same
  // page.
  await tap('确认')
  expect(showToast).toHaveBeenCalledWith({ message: '成本价最小金额不可大于最大金额' })
  await tap('重置')
  await tap('确认')
  const left = await answer
  // An empty array vanishes in `flat`, so sections with several values may answer one, while a
  // single value that was left over would show up here.
  expect(Object.values(left!).flat()).toEqual([])
  expect(left).not.toHaveProperty('provider')
})

test.each([
  ['when goods came', 'products_businesstime_power', '入库时间', 'stockInStartDate', '2026-01-01'],
  ['every cost', 'products_manage_costprice_oneself', '成本价', 'minCostPrice', '100'],
  ['where goods came from', 'products_manage', /商品来源(?!方)/, 'source', ['2']],
] as const)('who may not see %s cannot filter by it', async (_, right, label, key, value) => {
  // Each row's right is in the list and still its filter is missing, on the page as well as in the
  // answer, although a value for it was passed in. The pattern for 商品来源 must not match 商品来源方,
  // which is the label of another section.
  useUserStore().permission.powerList = [right, 'products_manage_costprice', 'products_manage_sellprice']
  const { tap, answer } = await open({ [key]: value })
  expect(document.body.textContent).not.toMatch(label)
  await tap('确认')
  expect(await answer).not.toHaveProperty(key)
})

test.each([
  [-1, false, []],
  [GoodTask.MOVE, false, []],
  [-1, true, ['targetUserType']],
  [GoodTask.MOVE, true, ['businessType', 'targetUserType']],
  [GoodTask.SETTLE_CONSIGNMENT, true, ['provider', 'status', 'targetUserType']],
] as const)('task %i, picking %s: without %o', (type, picking, missing) => {
  // The list without a task has all sections, so the difference is what the task or the picking
  // takes away. Both sides are sorted, so the order of the names in the table above doesn't
  // matter.
  const all = sectionsFor(-1, false).map(({ name }) => name)
  const shown = sectionsFor(type, picking).map(({ name }) => name)
  expect(all.filter((name) => !shown.includes(name)).sort()).toEqual([...missing].sort())
})

test('the server is asked with tags by what is wished of them, and with second-level categories only under their own', () => {
  useAppStore().category = tree
  const tag = (id: string, type: number) => ({ id, name: id, type })
  // 11 is sent under its parent 1 only; 4 has no chosen child and gets an empty list.
  expect(
    toSelect(goodSections, {
      category: ['4', '1'],
      childCategory: ['11'],
      tagList: [tag('a', 2)],
      maxCostPrice: '500',
    }),
  ).toMatchObject({
    category: [
      { parentCategoryId: '4', children: [] },
      { parentCategoryId: '1', children: ['11'] },
    ],
    tagList: { lookNotList: ['a'] },
    maxCostPrice: '500',
  })
  expect(toSelect(goodSections, { tagList: [tag('a', 1), tag('b', 2)] }).tagList).toEqual({
    lookList: ['a'],
    lookNotList: ['b'],
  })
})
