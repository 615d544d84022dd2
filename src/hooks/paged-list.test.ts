/*
 * Runs `usePagedList` against servers in memory, whose rows change between requests or while one
 * is under way. A removal by the user takes two steps: the id leaves the server first, then
 * `removeRow` drops the row from the list and asks the server again. A change by a colleague is
 * the first step alone, so the list learns of it only from later answers, and a row that had
 * loaded stays in the expected result.
 */
import { expect, test, vi } from 'vitest'
import { dice } from '../../sandbox/seed/random'
import { usePagedList } from './paged-list'

/** A list whose rows leave the server while the user scrolls; ten stand on a page. */
function setUp(count: number, growsAtEnd = false) {
  let ids = Array.from({ length: count }, (_, at) => at)
  const asked: number[] = []
  let isCut = false
  const list = usePagedList<{ id: number }>({
    pageSize: 10,
    rowKey: 'id',
    growsAtEnd,
    async request({ pageIndex }) {
      // Noted before the cut is checked, so a failed request counts, too.
      asked.push(pageIndex)
      if (isCut) throw new Error('no network')
      const rows = ids.slice((pageIndex - 1) * 10, pageIndex * 10).map((id) => ({ id }))
      return { code: 200, msg: '', data: { list: rows, total: ids.length } }
    },
  })
  return {
    list,
    asked,
    leave: (gone: number[]) => void (ids = ids.filter((id) => !gone.includes(id))),
    come: (more: number[]) => void ids.push(...more),
    cut: (cuts: boolean) => void (isCut = cuts),
    comeFirst: (id: number) => void ids.unshift(id),
  }
}
const from = (first: number, end: number) => Array.from({ length: end - first }, (_, at) => first + at)

// `gone` says what leaves before each further page, `pages` which requests must follow. When 0, 3
// and 4 leave after page 1, page 2 answers a total of 42 instead of 45, so page 1 is asked for
// again and yields 10, 11 and 12, which have moved up. `unseen` rows left before they could load.
test.each([
  { what: 'nothing', gone: [], pages: [1, 2, 3, 4, 5] },
  { what: 'some of a page', gone: [[0, 3, 4], [11, 12], [13]], pages: [1, 2, 1, 3, 2, 4, 3] },
  { what: 'a whole page', gone: [from(0, 10)], pages: [1, 2, 1, 3, 4] },
  { what: 'several pages', gone: [[], from(0, 20)], pages: [1, 2, 3, 1, 2] },
  { what: 'some that are not loaded yet', gone: [from(20, 30)], unseen: from(20, 30), pages: [1, 2, 1, 3, 4] },
  { what: 'more than a page, over and over', gone: [from(1, 8), [0, ...from(8, 15)], from(15, 22)] },
])('no row is missed or shown twice when $what has left the list', async ({ gone, unseen = [], pages }) => {
  const { list, asked, leave } = setUp(45)
  await list.refresh()
  // The empty rounds let the list reach its end: with nothing gone they load pages 2 to 5, and
  // page 5 has only five rows, which makes the list complete.
  for (const rows of [...gone, [], [], [], []]) {
    leave(rows)
    await list.next()
  }
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 45).filter((id) => !unseen.includes(id)))
  expect(list.state.complete).toBe(true)
  if (pages) expect(asked).toEqual(pages)
})

test('no row is missed if a colleague has sold one just before the user sells another', async () => {
  const { list, leave } = setUp(45)
  await list.refresh()
  leave([2])
  leave([5])
  // Row 2 is still shown, so row 5 still has index 5. Page 1 now ends with 10 and 11: both must be
  // taken, not just one for the removed row.
  await list.removeRow(5)
  for (let page = 2; page < 7; page++) await list.next()
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 45).filter((id) => id !== 5))
})

test('no row is missed if one has come at the top before the user removes one, and a colleague another', async () => {
  const { list, leave, comeFirst } = setUp(45)
  await list.refresh()
  comeFirst(99)
  leave([5])
  // 99 in and 5 out leave the total at 45, which the list must take over. Otherwise the 44 after
  // row 2 has left could pass for no loss, and row 10 would be skipped.
  await list.removeRow(5)
  leave([2])
  for (let page = 2; page < 7; page++) await list.next()
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 45).filter((id) => id !== 5))
})

test('no row is missed if the one that moves up for a removed row could not be loaded', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { list, leave, cut } = setUp(45)
  await list.refresh()
  leave([5])
  cut(true)
  // The request that should bring row 10 fails; only the count in `unfilled` stays, and a later
  // page must make up for it.
  await list.removeRow(5)
  cut(false)
  for (let page = 2; page < 7; page++) await list.next()
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 45).filter((id) => id !== 5))
})

test('no row is missed if the user scrolls on while the one for a removed row still loads', async () => {
  const { list, leave } = setUp(45)
  await list.refresh()
  leave([5])
  const removing = list.removeRow(5)
  // Called while `filling` is set, so page 2 waits until row 10 is in, and then brings 11 to 20.
  await list.next()
  await removing
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 21).filter((id) => id !== 5))
})

test('a row that is removed while the list loads again stays away', async () => {
  const { list, leave } = setUp(45)
  await list.refresh()
  // Not awaited, so that the removal meets `reloading`: `removeRow` then starts a second reload,
  // and the answer to this one no longer counts.
  const reloading = list.refresh(true)
  leave([5])
  await Promise.all([reloading, list.removeRow(5)])
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 11).filter((id) => id !== 5))
})

test('no row is missed if as many have come at the end as have left', async () => {
  const { list, leave, come } = setUp(45, true)
  await list.refresh()
  leave([2, 5])
  // Two out and two in keep the total at 45, which hides that 10 and 11 have moved up onto page 1;
  // hence `growsAtEnd`.
  come([45, 46])
  for (let page = 2; page < 7; page++) await list.next()
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 47))
})

test('no row is missed if a colleague sells one while the pages that the user keeps load again', async () => {
  const { list, asked, leave } = setUp(45)
  await list.refresh()
  await list.next()
  await list.next()
  const reloading = list.refresh(true)
  // Page 1 has been read with row 3, but pages 2 and 3 are read afterwards and begin at 11 and 21.
  // Row 10 is found only by asking for page 1 again.
  leave([3])
  await reloading
  expect(list.rows.map(({ id }) => id)).toEqual(from(0, 31))
  expect(asked.slice(0, 6)).toEqual([1, 2, 3, 1, 2, 3])
})

test('a reload that has failed keeps the loaded pages when it is repeated, unless the query has changed', async () => {
  let online = true
  const list = usePagedList<{ id: number }>({
    rowKey: 'id',
    async request({ pageIndex }) {
      if (!online) throw new Error('no network')
      const rows = from(20 * (pageIndex - 1), 20 * pageIndex).map((id) => ({ id }))
      return { code: 200, msg: '', data: { list: rows, total: 100 } }
    },
  })
  await list.refresh()
  await list.next()
  online = false
  await list.refresh(true)
  online = true
  // The failed reload has set the page back to 0, so this loads page 1 again, and page 2 with it,
  // as 40 rows were shown.
  await list.next()
  expect(list.rows).toHaveLength(40)
  list.query = { status: 1 }
  await list.refresh(true)
  expect(list.rows).toHaveLength(20)
})

test('a late answer about a row never puts back the price that has been changed since', async () => {
  let price = 100
  const answers: (() => void)[] = []
  const list = usePagedList<{ id: number; price: number }>({
    rowKey: 'id',
    request() {
      const answer = { code: 200, msg: '', data: { list: [{ id: 1, price }], total: 1 } }
      return new Promise((done) => answers.push(() => done(answer)))
    },
  })
  const loading = list.refresh()
  answers[0]!()
  await loading
  const renewing = list.renewRow(0)
  list.rows[0]!.price = price = 120
  answers[1]!()
  // The late answer still says 100, but the row has changed since it was asked for, so `renewRow`
  // asks once more.
  await expect.poll(() => answers.length).toBe(3)
  answers[2]!()
  await renewing
  expect(list.rows).toEqual([{ id: 1, price: 120 }])
})

test('a row that has moved onto another page by what came or went above it is still found', async () => {
  let ids = from(0, 60)
  const list = usePagedList<{ id: number }>({
    rowKey: 'id',
    request: async ({ pageIndex, pageSize }) => {
      const rows = ids.slice((pageIndex - 1) * pageSize, pageIndex * pageSize).map((id) => ({ id }))
      return { code: 200, msg: '', data: { list: rows, total: ids.length } }
    },
  })
  await list.refresh()
  await list.next()
  ids = from(1, 59)
  // Row 20 stood on page 2, which now runs from 21 to 40; it is found at the end of page 1.
  expect(await list.renewRow(20)).toBe('same')
  ids = [-2, -1, ...ids]
  expect(await list.renewRow(19)).toBe('same')
  ids = ids.filter((id) => id !== 20)
  expect(await list.renewRow(20)).toBe('gone')
})

test('a row that was asked for again is renewed although a further page has loaded meanwhile', async () => {
  let state = '未发货'
  let late: (() => void) | undefined
  const list = usePagedList<{ id: number; state: string }>({
    rowKey: 'id',
    async request({ pageIndex }) {
      const rows = from(20 * (pageIndex - 1), 20 * pageIndex).map((id) => ({ id, state }))
      if (pageIndex === 1 && state === '已发货') await new Promise<void>((done) => (late = done))
      return { code: 200, msg: '', data: { list: rows, total: 60 } }
    },
  })
  await list.refresh()
  state = '已发货'
  const renewing = list.renewRow(3)
  // Page 2 is now the latest request, but unlike a new first page it must not void the one for row
  // 3.
  await list.next()
  late!()
  expect(await renewing).toBe('changed')
  expect(list.rows[3]!.state).toBe('已发货')
})

test('the list has all rows of the server and no others, whatever is removed while it loads', async () => {
  async function day(seed: number) {
    const { whole, pick } = dice(`list ${seed}`)
    const rest = () => new Promise((resolve) => setTimeout(resolve, whole(0, 4)))
    let rows = from(0, whole(12, 60)).map((id) => ({ id }))
    const list = usePagedList<{ id: number }>({
      pageSize: 10,
      rowKey: 'id',
      async request({ pageIndex }) {
        // Waiting before and after the read lets rows leave both before the server looks and while
        // its answer is on the way.
        await rest()
        const data = { list: rows.slice((pageIndex - 1) * 10, pageIndex * 10), total: rows.length }
        await rest()
        return { code: 200, msg: '', data }
      },
    })
    await list.refresh()
    const running: unknown[] = []
    for (let step = 0; step < 12; step++) {
      const what = whole(0, 8)
      if (what < 4 && list.rows.length) {
        const { id } = pick(list.rows)
        rows = rows.filter((row) => row.id !== id)
        running.push(list.removeRow(list.rows.findIndex((row) => row.id === id)))
      } else running.push(what < 8 ? list.next() : list.refresh(true))
      await rest()
    }
    await Promise.all(running)
    while (!list.state.complete) await list.next()
    // Sorted, because only missing, surplus and repeated rows matter here, not their order.
    expect(
      list.rows.map(({ id }) => id).sort((one, other) => one - other),
      `day ${seed}`,
    ).toEqual(rows.map(({ id }) => id))
  }
  await Promise.all(from(0, 500).map(day))
})
