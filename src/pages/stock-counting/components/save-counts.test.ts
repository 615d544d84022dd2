/*
 * Checks what `saveCounts` makes of entries when the stock or a colleague's results have changed
 * since the lines were loaded. Each test builds the user's lines, lets `getRFIDCheckList` answer
 * with the lines as they are now, and looks at what reaches `send` and what was written into the
 * user's own lines. `send` is one mock for all tests and keeps its calls, so they read its last
 * call, or clear it first where none is expected.
 */
import { expect, test, vi } from 'vitest'
import { type CheckItem, countShown } from '@/models/count'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { saveCounts } from './save-counts'

const line = (id: string, values: Partial<CheckItem['productInfo']> = {}) =>
  ({ id, productInfo: { id, name: id, showCode: '', quantity: 1, planStatus: 1, ...values } }) as CheckItem
/**
 * The result equals the former one, so the user has changed nothing himself and a colleague's
 * differing result is taken over without a question.
 */
const entryOf = (line: CheckItem) => ({ line, before: countShown(line), count: countShown(line) })
const send = vi.fn().mockResolvedValue(ok(null))

test("what a colleague has counted by hand since a reader saw it stays, and so does the colleague's name", async () => {
  const [seen, counted, agreed] = [line('bag'), line('watch'), line('ring')]
  const theirs = { operator: '陈浩', remark: '在修' }
  // The answer comes in the reverse order of the entries: lines are matched by item, not by place.
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(
    ok([line('ring', { ...theirs, actualQuantity: 1 }), line('watch', { ...theirs, actualQuantity: 0 }), line('bag')]),
  )
  await saveCounts('plan', [seen, counted, agreed].map(entryOf), send)
  expect(send.mock.calls[0]![1]).toEqual([entryOf(seen)])
  expect([counted, agreed].map(({ productInfo }) => productInfo)).toMatchObject([
    { ...theirs, actualQuantity: 0 },
    { ...theirs, actualQuantity: 1 },
  ])
})

test('pieces that were sold since the line was loaded are neither missing nor too many', async () => {
  const seen = line('bag', { quantity: 3 })
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(ok([line('bag', { quantity: 2 })]))
  await saveCounts('plan', [{ ...entryOf(seen), count: { quantity: '2', remark: '' } }], send)
  // The line itself gets the new stock, so the 2 pieces entered are compared with 2 and not with
  // the 3 that were loaded.
  expect(seen.productInfo.quantity).toBe(2)
  const found = line('bag', { quantity: 3 })
  await saveCounts('plan', [{ ...entryOf(found), asExpected: true }], send)
  // Three were seen and two are expected now, so the smaller number is saved.
  expect(send.mock.lastCall![1][0].count.quantity).toBe('2')
})

// The smaller of stock and find is taken unless it is 0, when the find counts. The rows give
// min(0, 1) = 0 and so 1, min(2, 1) = 1, and again 0 and so 1.
test.each([
  ['moved it elsewhere since the line was loaded', 1, 0],
  ['taken another piece back since', 1, 2],
  ['moved it elsewhere before', 0, 0],
])('one piece that was found is one, also if a colleague has %s', async (_, expected, quantity) => {
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(ok([line('bag', { quantity })]))
  await saveCounts('plan', [{ ...entryOf(line('bag', { quantity: expected })), asExpected: true }], send)
  expect(send.mock.lastCall![1][0]).toMatchObject({ line: { productInfo: { quantity } }, count: { quantity: '1' } })
})

test('a bag that was sold after a reader has seen it is left out; one that should lie elsewhere is one too many', async () => {
  // Both `sold` and `strayed` have a stock of 0 now. Only `sold` had 1 when it was read, so it has
  // left since, while `strayed` was never expected and is saved as 1.
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(
    ok(['sold', 'strayed', 'bag'].map((id) => line(id, { quantity: id === 'bag' ? 1 : 0 }))),
  )
  const read = [line('sold'), line('strayed', { quantity: 0 }), line('bag')]
  await saveCounts(
    'plan',
    read.map((one) => ({ ...entryOf(one), asExpected: true, isFresh: true })),
    send,
  )
  expect(send.mock.lastCall![1]).toMatchObject(
    ['strayed', 'bag'].map((id) => ({ line: { id }, count: { quantity: '1' } })),
  )
})

test('an item that a colleague has deleted since a reader saw it keeps no other from being counted', async () => {
  const [bag, deleted] = [line('bag'), line('watch')]
  // The answer has no line for the watch, so its entry is dropped and the bag is still sent.
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(ok([line('bag')]))
  await saveCounts('plan', [bag, deleted].map(entryOf), send)
  expect(send.mock.lastCall![1]).toEqual([entryOf(bag)])
})

test('pieces of one item that lie in two warehouses are counted apart', async () => {
  const [shop, store] = [
    line('bag', { quantity: 3, warehouse: { id: 'shop' } }),
    line('bag', { quantity: 1, warehouse: { id: 'store' } }),
  ]
  // Both lines carry the same item id, so the warehouse decides which of them is the current one
  // for the entry.
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(ok([shop, store]))
  await saveCounts('plan', [{ ...entryOf(store), asExpected: true }], send)
  expect(send.mock.lastCall![1][0].count.quantity).toBe('1')
})

test('nothing is counted where nobody knows what colleagues have counted', async () => {
  // The calls of earlier tests have to go, or the check that nothing was sent would fail.
  send.mockClear()
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue({ code: 500, msg: '', data: null })
  expect((await saveCounts('plan', [entryOf(line('bag'))], send)).code).not.toBe(200)
  expect(send).not.toHaveBeenCalled()
})

test('nobody is asked about a line that is missing only because a colleague has ended the count', async () => {
  send.mockClear()
  const seen = line('bag')
  vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(
    ok([line('bag', { operator: '陈浩', actualQuantity: 0 })]),
  )
  // A status of 2 is no longer in progress, so the conflict ends the saving before the user is
  // asked.
  vi.spyOn(inventoryService, 'getCheckList').mockResolvedValue(ok({ status: 2, list: [], total: 0 } as never))
  // Written out because `entryOf` would make no conflict: here the user went from nothing to 1
  // while the colleague's result is 0.
  const entry = { line: seen, before: { quantity: '', remark: '' }, count: { quantity: '1', remark: '' } }
  expect((await saveCounts('plan', [entry], send)).code).not.toBe(200)
  expect(send).not.toHaveBeenCalled()
})

test('twice as many tags take twice the work, not four times', async () => {
  async function stepsFor(count: number) {
    let steps = 0
    const lines = Array.from({ length: count }, (_, at) => line(`${at}`))
    const now = lines.map(({ id, productInfo }) => ({
      id,
      // Each look at a line of the answer is counted, which, unlike a measured time, doesn't
      // depend on the machine.
      get productInfo() {
        steps++
        return { ...productInfo }
      },
    }))
    vi.spyOn(inventoryService, 'getRFIDCheckList').mockResolvedValue(ok(now))
    await saveCounts('plan', lines.map(entryOf), send)
    expect(send.mock.lastCall![1]).toHaveLength(count)
    return steps
  }
  // Work that grows with the number of lines gives about 2, and a search through all lines for
  // each entry about 4.
  expect((await stepsFor(200)) / (await stepsFor(100))).toBeLessThan(2.5)
})
