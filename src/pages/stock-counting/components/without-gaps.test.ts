/*
 * Reads a shrinking list page by page through `withoutGaps` and checks that every row turns up.
 * The fake server cuts its pages from the rows left at that moment, `readAll` plays the scrolling
 * list, and rows leave between two of its pages. All three share `ids`, so each test needs a
 * server of its own.
 */
import { expect, test } from 'vitest'
import type { PageRequest } from '@/hooks/paged-list'
import { withoutGaps } from './without-gaps'

/** A server's list of rows that leave it; ten stand on a page. */
function serverOf(count: number) {
  let ids = Array.from({ length: count }, (_, at) => `${at}`)
  // Records the pages that reach the server, including those that `withoutGaps` loads again by
  // itself.
  const asked: number[] = []
  const next = withoutGaps(async ({ pageIndex, pageSize }: PageRequest) => {
    asked.push(pageIndex)
    return {
      code: 200,
      msg: '',
      data: {
        list: ids.slice((pageIndex - 1) * pageSize, pageIndex * pageSize).map((id) => ({ id })),
        total: ids.length,
      },
    }
  })
  /** All that a list shows which goes on until its end. */
  async function readAll(between: (page: number) => void) {
    const seen = new Set<string>()
    for (let pageIndex = 1; pageIndex < 20; pageIndex++) {
      const before = seen.size
      const { data } = await next({ pageIndex, pageSize: 10, listTotal: false })
      for (const { id } of data!.list) seen.add(id)
      // A page without new rows also ends the reading, so `next` must not answer with known rows
      // while unseen ones remain.
      if (data!.list.length < 10 || seen.size === before) break
      between(pageIndex)
    }
    return seen
  }
  const leave = (...gone: number[]) => void (ids = ids.filter((id) => !gone.includes(Number(id))))
  return { asked, readAll, leave }
}

test('each page is asked for once while nothing leaves', async () => {
  const { asked, readAll } = serverOf(35)
  expect((await readAll(() => {})).size).toBe(35)
  expect(asked).toEqual([1, 2, 3, 4])
})

// If rows 0 to 9 leave after page 1, the total falls from 45 to 35. Page 2 then starts at row 20,
// so `next` goes back to page 1 for rows 10 to 19.
test.each([
  { name: 'some of a page', gone: [[0, 3, 4], [11, 12], [13]] },
  { name: 'a whole page', gone: [Array.from({ length: 10 }, (_, at) => at)] },
  {
    name: 'more than a page, over and over',
    gone: [
      [1, 2, 3, 4, 5, 6, 7],
      [0, 8, 9, 10, 11, 12, 13, 14],
      [15, 16, 17, 18, 19, 20, 21],
    ],
  },
])('no row is missed when $name has left', async ({ gone }) => {
  const { readAll, leave } = serverOf(45)
  const seen = await readAll((page) => leave(...(gone[page - 1] ?? [])))
  expect(seen.size).toBe(45)
})
