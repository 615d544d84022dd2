import { expect, test } from 'vitest'
import { h, ref } from 'vue'
import { doubleTap, inNoTime, startPages, tap } from '@/components/testing'
import ChosenBar from './chosen-bar.vue'

test('a double tap removes one chosen row, not also the one that moves up', async () => {
  const rows = ref(['金表', '手袋', '项链'])
  const props = { label: '已选商品', empty: '当前暂无选中商品', keyOf: (row: string) => row }
  const remove = (row: string) => (rows.value = rows.value.filter((other) => other !== row))
  await startPages({
    'pages/choice': () =>
      h(
        ChosenBar<string>,
        { ...props, rows: rows.value, onRemove: remove },
        { default: ({ row }: { row: string }) => h('p', { style: 'height: 60px' }, row) },
      ),
  })
  await inNoTime(() => tap('已选商品'))
  const { x, y, width, height } = document.querySelector('[aria-label=移除]')!.getBoundingClientRect()
  await doubleTap([x + width / 2, y + height / 2])
  expect(rows.value).toEqual(['手袋', '项链'])
})
