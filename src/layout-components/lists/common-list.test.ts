import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { mountInPage } from '@/components/testing'
import CommonList from './common-list.vue'

interface Row {
  id: number
  name: string
}

test('those chosen lately stand in front, drawn like the others, and go with a search that failed', async () => {
  let code = 200
  const request = vi.fn(async () => ({
    code,
    msg: '',
    data: { list: [{ id: 1, name: '王' }], common: [{ id: 2, name: '周' }], total: 1 },
  }))
  const list = mountInPage(CommonList<Row>, {
    props: { request, order: true, rowKey: 'id' },
    slots: { item: ({ item }: { item: Row }) => h('p', { class: 'row' }, item.name) },
  })
  const rows = () => list.findAll('.row').map((row) => row.text())
  await vi.waitFor(() => expect(rows()).toEqual(['周', '王']))
  code = 500
  void (list.vm as unknown as { setQuery(query: object): void }).setQuery({ keyWords: '李' })
  await vi.waitFor(() => expect(rows()).toEqual([]))
  expect(list.find('[role=alert] button').exists()).toBe(true)
})
