import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { mountInPage } from '@/components/testing'
import type { GoodListQuery } from '@/models/good/list'
import { goodService } from '@/services/good'
import { breakdowns, useFigures } from './figures'

/** Questions that the test answers when it wants; no data is a refusal. */
function server() {
  const answers: ((data?: object) => Promise<unknown>)[] = []
  const ask = () => new Promise<never>((resolve) => {
    answers.push((data) => {
      resolve({ code: data ? 200 : 500, msg: '', data } as never)
      return flushPromises()
    })
  })
  return { answers, ask }
}
function show() {
  const query = shallowRef<GoodListQuery>({ keyWords: 'Kelly' })
  let figures!: ReturnType<typeof useFigures>
  mountInPage({ setup: () => ((figures = useFigures(() => query.value, goodService.getGoodListSummary)), () => '') })
  return { query, figures }
}

test('a breakdown is asked for once a query, and an overtaken answer never passes for the new one', async () => {
  const { answers, ask } = server()
  vi.spyOn(breakdowns.storeCost, 'ask').mockImplementation(ask)
  const { query, figures } = show()
  figures.open('storeCost')
  expect(figures.drawer).toMatchObject({ kind: 'storeCost', visible: true, spinning: true, data: undefined })
  figures.open('storeCost')
  await answers[0]!({ cost: 1 })
  figures.close()
  figures.open('storeCost')
  expect(figures.drawer).toMatchObject({ spinning: false, data: { cost: 1 } })
  expect(answers).toHaveLength(1)

  query.value = { keyWords: 'Birkin' }
  figures.open('storeCost')
  query.value = { keyWords: 'Lindy' }
  figures.open('storeCost')
  expect(answers).toHaveLength(3)
  await answers[1]!({ cost: 2 })
  expect(figures.drawer).toMatchObject({ spinning: true, data: { cost: 1 } })
  await answers[2]!({ cost: 3 })
  expect(figures.drawer).toMatchObject({ spinning: false, data: { cost: 3 } })

  query.value = { keyWords: 'Kelly' }
  figures.open('storeCost')
  await answers[3]!()
  expect(figures.drawer).toMatchObject({ spinning: false, data: undefined })
  figures.open('storeCost')
  expect(answers).toHaveLength(5)
})

test('the figures outlive a failed reload, but not a failed question about other goods', async () => {
  const { answers, ask } = server()
  vi.spyOn(goodService, 'getGoodListSummary').mockImplementation(ask)
  const { query, figures } = show()
  const renew = () => figures.renew(query.value)
  renew()
  expect(figures).toMatchObject({ ready: false, summary: undefined })
  await answers[0]!({ stockCount: '35/件' })
  renew()
  await answers[1]!()
  expect(figures).toMatchObject({ ready: true, outdated: false, summary: { stockCount: '35/件' } })

  query.value = {}
  renew()
  expect(figures).toMatchObject({ outdated: true, summary: { stockCount: '35/件' } })
  await answers[2]!()
  expect(figures).toMatchObject({ outdated: false, summary: undefined })
})
