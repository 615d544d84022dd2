/*
 * Walks `allRows` through a fake search of three pages and checks that a failed page throws, after
 * the rows before it were handed out.
 */
import { expect, test } from 'vitest'
import type { ApiResponse, PageData, Paging } from './types'
import { allRows } from './all-rows'

test('a record is looked for on all pages, and a page that is missing is no end', async () => {
  const pages = [['a', 'b'], ['c'], ['d']]
  const load = async ({ pageIndex, resultId }: Paging): Promise<ApiResponse<PageData<string>>> => {
    const list = pageIndex === 1 || resultId === 'r1' ? pages[pageIndex - 1] : undefined
    // The total of 5 is one more than the four rows, so a fourth page is asked for.
    return list
      ? { code: 200, msg: '', data: { list, total: 5, ...(pageIndex === 1 && { resultId: 'r1' }) } }
      : { code: 500, msg: 'no answer', data: null }
  }
  const found: string[] = []
  await expect(async () => {
    for await (const row of allRows(load)) found.push(row)
  }).rejects.toThrow('no answer')
  expect(found).toEqual(['a', 'b', 'c', 'd'])
})
