import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { startPages } from '@/components/testing'
import { ok } from '@/services/testing'
import { goBack, usePage } from '@/shell'
import { useRecord } from '@/hooks/record'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'

test('a change renews the record in sight and the next one below; deeper ones follow when they are shown again', async () => {
  const asked: unknown[] = []
  const load = async (id: unknown) => (asked.push(id), ok(id))
  const detail = defineComponent(() => {
    const { id } = usePage().query
    const { record } = useRecord(() => load(id), { refreshOn: ['good-detail'] })
    return () => h('p', String(record.value))
  })
  const { open } = await startPages({ home: detail, detail })
  for (const id of ['1', '2', '3']) await open(`detail?id=${id}`)
  asked.length = 0

  dispatchRefreshEvent('good-detail')
  dispatchRefreshEvent('good-detail')
  expect(asked.toSorted()).toEqual(['2', '2', '3', '3'])
  await goBack()
  await goBack()
  await vi.waitFor(() => expect(asked.slice(4)).toEqual(['1']))
})
