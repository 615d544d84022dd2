/*
 * Drives the figures of a list and their drawer with two fake servers, whose answers each test
 * releases in the order it needs. What is checked is which data is shown between a question and
 * its answer, and how many questions were asked. The last test mounts the card alone and reads its
 * texts.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { shallowRef } from 'vue'
import { mountInPage } from '@/components/testing'
import { type Figure, breakdown, useListFigures } from './figures'
import SummaryData from './parts/summary-data.vue'

interface Summary {
  stock: string
  cost: string
  sold: string
}

/** Questions that the test answers when it wants; no data is a refusal. */
function server() {
  // One entry for each question, in the order of asking: `answers[1]` answers the second one, even
  // after the third.
  const answers: ((data?: object) => Promise<unknown>)[] = []
  const ask = () =>
    new Promise<never>((resolve) => {
      answers.push((data) => {
        resolve({ code: data ? 200 : 500, msg: '', data } as never)
        return flushPromises()
      })
    })
  return { answers, ask }
}
const summary = server()
const costs = server()
const figures: Figure<Summary>[] = [
  { key: 'stock', title: '库存量' },
  {
    key: 'cost',
    title: '库存成本',
    parts: breakdown<{ cost: number }>(costs.ask, ({ cost }) => [{ level: 0, name: '成本', value: `¥${cost}` }]),
  },
  { key: 'sold', title: '销售', missing: '0/件' },
]
const [, cost] = figures
// The arrays are emptied in place, because `ask` goes on pushing into them; so indexes begin at 0
// in each test.
beforeEach(() => [summary, costs].forEach(({ answers }) => (answers.length = 0)))

function show() {
  const query = shallowRef<object>({ keyWords: 'Kelly' })
  let list!: ReturnType<typeof useListFigures<Summary>>
  mountInPage({ setup: () => ((list = useListFigures(figures, summary.ask, () => query.value)), () => '') })
  return { query, list }
}

test('a breakdown is asked for once a query, and an overtaken answer never passes for the new one', async () => {
  const { answers } = costs
  const { query, list } = show()
  list.open(cost!)
  expect(list.drawer).toMatchObject({ figure: cost, visible: true, spinning: true, data: undefined })
  list.open(cost!)
  await answers[0]!({ cost: 1 })
  list.close()
  list.open(cost!)
  expect(list.drawer).toMatchObject({ spinning: false, data: { cost: 1 } })
  expect(answers).toHaveLength(1)

  query.value = { keyWords: 'Birkin' }
  list.open(cost!)
  query.value = { keyWords: 'Lindy' }
  list.open(cost!)
  expect(answers).toHaveLength(3)
  // The answer for Birkin comes after Lindy was asked for: it is dropped, and the drawer goes on
  // spinning with the data of Kelly.
  await answers[1]!({ cost: 2 })
  expect(list.drawer).toMatchObject({ spinning: true, data: { cost: 1 } })
  await answers[2]!({ cost: 3 })
  expect(list.drawer).toMatchObject({ spinning: false, data: { cost: 3 } })

  query.value = { keyWords: 'Kelly' }
  list.open(cost!)
  // A refusal leaves Lindy's answer stored, but that belongs to another query, so nothing is
  // shown; opening once more asks again, the fifth question.
  await answers[3]!()
  expect(list.drawer).toMatchObject({ spinning: false, data: undefined })
  list.open(cost!)
  expect(answers).toHaveLength(5)
})

test('what has changed or is pulled down is counted anew, in the card and in the drawer', async () => {
  const { query, list } = show()
  list.open(cost!)
  await costs.answers[0]!({ cost: 9 })
  list.close()
  // The query object is the same, so the 9 stays in sight; but the breakdown is marked outdated,
  // and opening it asks again.
  list.renew(query.value)
  expect(summary.answers).toHaveLength(1)
  list.open(cost!)
  expect(list.drawer).toMatchObject({ spinning: true, data: { cost: 9 } })
})

test('the figures outlive a failed reload, but not a failed question about other goods', async () => {
  const { answers } = summary
  const { query, list } = show()
  const renew = () => list.renew(query.value)
  renew()
  expect(list).toMatchObject({ ready: false, summary: undefined })
  await answers[0]!({ stock: '35/件' })
  renew()
  // The stored answer still belongs to the present query object, so the failure takes nothing
  // away.
  await answers[1]!()
  expect(list).toMatchObject({ ready: true, outdated: false, summary: { stock: '35/件' } })

  query.value = {}
  renew()
  // Another query object: the old figures stay, marked as outdated, only while the new answer is
  // under way.
  expect(list).toMatchObject({ outdated: true, summary: { stock: '35/件' } })
  await answers[2]!()
  expect(list).toMatchObject({ outdated: false, summary: undefined })
})

test.each([
  [undefined, ['-', '-', '-']],
  [{ stock: '35/件', cost: '', sold: '' }, ['35件', '-', '0件']],
])('the card of %o', (summary, expected) => {
  // Without a summary even `missing` isn't used; with one, the empty `sold` falls back to "0/件"
  // and the empty `cost` to a dash. Only the figure with `parts` is a button.
  const card = mountInPage(SummaryData<Summary>, { props: { figures, summary } as never })
  expect(card.findAll('.figure').map((figure) => figure.text())).toEqual(expected)
  expect(card.findAll('button').map((button) => button.text())).toEqual([`${expected[1]}库存成本`])
})
