import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import VnxFormItem from '@/components/form/vnx-form-item.vue'
import VnxInput from '@/components/input/vnx-input.vue'
import { startPages, tap } from '@/components/testing'
import LongRows from '@/layout-components/lists/long-rows.vue'
import EditorPage from './editor-page.vue'

const on = (selector: string) => document.querySelector<HTMLElement>(`[data-path=edit] ${selector}`)!

test('who saves a form of many goods at its end is led to the row above them that is missing', async () => {
  const goods = [...Array(280).keys()]
  const good = ({ row }: { row: number }) => h('p', { style: `height: ${80 + (row % 3) * 40}px` }, `商品${row}`)
  const form = () => [
    h(VnxFormItem, { label: '退货原因', name: 'reason', required: true }, () => h(VnxInput)),
    h(LongRows<number> as never, { rows: goods, keyOf: String }, { default: good }),
  ]
  const edit = { render: () => h(EditorPage, { title: '采购退货' }, form) }
  await (await startPages({ list: { render: () => null }, edit })).open('edit')
  await vi.waitFor(() => {
    on('.rows').scrollTop = 1e6 // past most of the goods, as with a flick
    expect(on('.rows').textContent).toContain('商品279')
  })
  await tap('保存')
  await vi.waitFor(() => expect(on('[role=alert]').getBoundingClientRect().top).toBeGreaterThan(0))
})
