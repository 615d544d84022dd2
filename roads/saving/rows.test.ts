/*
 * Drives the app in a browser to see whether lists show the present state of a record without
 * loading it anew. The first test ages a row in a list, saves the form above it while the list
 * can't load, and compares what the row shows with a real load. The second hands each list old
 * states, opens the record behind the first row and comes back. In both, a route handler rewrites
 * answers according to flags that the steps switch, so the flags must change exactly between one
 * load and the next.
 */
import { expect, test } from 'vitest'
import type { Query } from '@/shell/address'
import { declaredChanges } from '../../tools/lint/declared-changes.mjs'
import { tapAt } from '../hands'
import { pageOnTop } from '../phone'
import { goThrough, openSweep, patient } from '../sweep/driver'
import { pagesWith, queries } from '../sweep/queries'
import { servers } from '../sweep/watch'
import { type Form, pressSave } from './saving'

/** A form that tells its list the new values of the row, so that the list stays where it is. */
interface ListedForm extends Form {
  /**
   * Without `pages/`, which `open` puts in front. `read` looks for a page whose `data-path` ends
   * with it.
   */
  list: string
  tab?: string
  /** The operation that loads the rows, and the key that names one. */
  rows: string
  rowKey?: string
  /**
   * Makes the query of the form from the id in the row. Without it the form gets just `{ id }`.
   */
  queryOf?: (id: string) => Query
}
const forms: ListedForm[] = [
  {
    operation: 'SaveCustomerInfo',
    page: 'customer/edit/edit',
    list: 'customer/list/list',
    rows: 'GetCustomersListById',
  },
  {
    operation: 'SaveOrderInfoNew',
    page: 'sell/edit/edit',
    list: 'sell/list/list',
    rows: 'GetOrderDataList',
    rowKey: 'orderId',
  },
  {
    operation: 'SaveBookedOrder',
    page: 'reserve/edit/edit',
    button: '修改预订',
    list: 'reserve/list',
    rows: 'GetBookedOrdersList',
  },
  {
    operation: 'SaveDepositMatch',
    page: 'find-goods/edit/edit',
    button: '确认修改',
    list: 'find-goods/list/list',
    rows: 'GetDepositMatchList',
  },
  {
    operation: 'SaveInteriorAppraisal',
    page: 'authenticate/edit/edit',
    list: 'authenticate/list/list',
    rows: 'GetAppraisalList',
    queryOf: (id) => ({ id, type: 1 }),
  },
  {
    operation: 'SaveInnerMaintain',
    page: 'curing/maintain',
    list: 'curing/list',
    tab: '养护中',
    rows: 'GetMaintainList',
    queryOf: (id) => ({ id, maintainType: 3, status: 1 }),
  },
  { operation: 'SaveProductInfo', page: 'good/edit/edit', list: 'good/list/list', rows: 'GetProductDataList' },
]

const isObject = (value: unknown): value is object => typeof value === 'object' && !!value
/**
 * The values at the bottom of a record, as texts: `{ a: 1, b: [2, null] }` gives '1', '2' and
 * 'null'. Lists need no case of their own, because `Object.values` takes them too.
 */
const valuesIn = (record: unknown): string[] =>
  isObject(record) ? Object.values(record).flatMap(valuesIn) : [String(record)]

/** What a row tells of its customer, its goods and who appraises them. The form doesn't change these. */
const others = ['customer', 'customerName', 'customerCodeName', 'appraiser']
/**
 * Kept only in goods inside a row. Where the row itself is the item, its form can change them, so
 * they age.
 */
const ofGoods = ['name', 'showCode', 'source', 'wareHouse', 'imageUrl', 'imgUrl']

/** A row as it was before others changed its names, amounts and pictures, as far as they are among the `known` ones. */
function outdated(value: unknown, known: string[], isRow = false): unknown {
  // `isRow` isn't passed on: what lies deeper is no longer the row, and a `showCode` there marks
  // goods.
  if (Array.isArray(value)) return value.map((one) => outdated(one, known))
  if (isObject(value)) {
    const kept = 'showCode' in value && !isRow ? [...others, ...ofGoods] : others
    // Ids must survive, or the list couldn't match the saved record with its row. A kept key keeps
    // all that is beneath it.
    const isKept = (key: string) => /id$/i.test(key) || kept.includes(key)
    return Object.fromEntries(
      Object.entries(value).map(([key, one]) => [key, isKept(key) ? one : outdated(one, known)]),
    )
  }
  const text = String(value)
  // The form can only correct what it knows, so any other value stays. The comparison is between
  // texts: the number 500 matches a known '500'. Empty values and 0 stay as well.
  if (!value || !known.includes(text)) return value
  // Takes two characters or more: '18' becomes 19, while 5 matches none of the three patterns and
  // stays. A date with hyphens stays too.
  if (/^\d[\d.]+$/.test(text)) return Number(value) + 1
  if (/^http/.test(text)) return `${value}?old`
  return /^\p{L}/u.test(text) ? `旧${value}` : value
}

test('after a save a row shows what it shows when it is loaded', patient, async () => {
  const { phone, rest } = await openSweep()
  async function open(path: string, query?: Query) {
    // `void` drops the result of `openPage`, so that nothing has to be carried out of the browser.
    await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
      path: `pages/${path}`,
      query,
    })
    await rest()
  }

  const stale: string[] = []
  for (const { list, tab, rows, rowKey = 'id', queryOf = (id: string) => ({ id }), ...form } of forms) {
    // Set by the handler below at each load of the list. The list must have come to rest before
    // the form is opened with it.
    let id = ''
    /** What the form has loaded and shows, as long as the list gets an old row. */
    let known: string[] | undefined
    /** The list can't load: some would ask for the row again, and show until then what the form has told. */
    let isOffline = false
    const answers: string[] = []
    await phone.route(/\/api\//i, async (route) => {
      const isList = route.request().url().endsWith(`/${rows}`)
      // Comes before the fetch, so that an offline list gets nothing at all.
      if (isList && isOffline) return route.abort()
      const response = await route.fetch()
      const text = await response.text()
      if (!isList) {
        answers.push(text)
        return route.fulfill({ response })
      }
      const json = JSON.parse(text)
      const [first] = json.data.list
      id = first[rowKey]
      // Only the first row ages, and only while `known` is set. `id` names that same row.
      if (known) json.data.list[0] = outdated(first, known, true)
      await route.fulfill({ response, json })
    })
    const { kind } = declaredChanges.find(({ path }) => path.endsWith(`/${form.operation}`))!
    async function reload() {
      await phone.evaluate((kind) => refresh(kind), kind)
      await rest()
    }
    const read = () =>
      phone
        .locator(`[data-path$="${list}"]`)
        .evaluate((page: HTMLElement) => [
          ...page.innerText.split('\n'),
          ...[...page.querySelectorAll('img')].map(({ src }) => src),
        ])

    // The order counts from here on: the list gives the id, the form gives the known values, the
    // list then gets its old row, and only after that is the form saved.
    await open(list)
    if (tab) await tapAt(phone, list, tab)
    await rest()
    await open(form.page, queryOf(id))
    // Answers have piled up since the list was opened. Those that mention the id are about this
    // record or refer to it.
    const stored = answers.filter((text) => text.includes(id)).flatMap((text) => valuesIn(JSON.parse(text)))
    // The lines on the form are added because it may show a value in another way than it was sent.
    // Setting `known` makes the next load old.
    known = [...stored, ...(await pageOnTop(phone, form.page).innerText()).split('\n')]
    await reload()
    known = undefined
    // From the save until `saved` is read, a corrected row can only come from what the form has
    // told.
    isOffline = true
    await pressSave(phone, form)
    await pageOnTop(phone, form.page).waitFor({ state: 'detached' })
    await rest()
    const saved = await read()
    isOffline = false
    await reload()
    const loaded = await read()
    // Lines that only one of the two readings has. With '9001' after the save and '9000' after the
    // load, both are reported: `1 - at` picks the other reading.
    const differing = [saved, loaded].flatMap((lines, at, both) =>
      lines.filter((line) => !both[1 - at]!.includes(line)),
    )
    stale.push(...differing.map((line) => `${list}: ${line}`))
    await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
    // Waits for handlers that are still running, so that none of them works on while the next form
    // is tested.
    await phone.unrouteAll({ behavior: 'wait' })
  }
  expect(stale).toEqual([])
})

/** A row as it was before colleagues sent or received the goods, finished the work, or got the money. */
function earlier(value: unknown, key = ''): unknown {
  if (Array.isArray(value)) return value.map((one) => earlier(one))
  if (isObject(value)) return Object.fromEntries(Object.entries(value).map(([key, one]) => [key, earlier(one, key)]))
  // Always gives another number: 2 becomes 1, and 1, 3 or 0 become 2. Numbers directly in a list
  // stay, since they come without a key.
  return typeof value === 'number' && /(status|stockTransfer)$/i.test(key) ? (value === 2 ? 1 : 2) : value
}

test('who comes back from the page of a record finds its present state in the list', patient, async () => {
  const faults: string[] = []
  const corrected = await goThrough(pagesWith(/<(summary-list|service-list|list-page)/), async () => {
    const { phone, openPages, closeOthers, ...sweep } = await openSweep()
    let isOld = false
    await phone.route(servers, async (route) => {
      const response = await route.fetch()
      const json = await response.json()
      // `earlier` is wrapped because `map` would otherwise pass the index as its key.
      if (isOld && Array.isArray(json.data?.list)) json.data.list = json.data.list.map((row: unknown) => earlier(row))
      await route.fulfill({ response, json })
    })
    return async (path) => {
      // Lines of a count stay where they are: the user goes on with the next one.
      if (/stock-counting.(status-list|search-result)/.test(path)) return []
      const row = phone.locator(`[data-path="${path}"] .place`).first()
      // Gives an empty text for a list without rows, where `innerText` would wait for one until it
      // timed out.
      const read = async () => ((await row.count()) ? row.innerText() : '')
      async function open() {
        await sweep.open(path, queries[path])
        return read()
      }

      // The old state is loaded last, so the list holds it when the row is tapped. The record
      // itself then loads its present state.
      const present = await open()
      isOld = true
      const old = await open()
      isOld = false
      const link = row.locator('.pressable').first()
      // Nothing to test if the row looks the same in both states, which includes an empty list, or
      // if it can't be tapped.
      if (old === present || !(await link.count())) return []
      await link.tap()
      await sweep.settle()
      if ((await openPages()).length === 1) return []
      await closeOthers()
      if ((await read()) === present) return [path]
      faults.push(`${path} goes on showing the old state`)
      return []
    }
  })
  expect(faults).toEqual([])
  // Pages that are skipped give no fault either. This keeps the test from passing when hardly any
  // row was really corrected.
  expect(corrected.length).toBeGreaterThan(8)
})
