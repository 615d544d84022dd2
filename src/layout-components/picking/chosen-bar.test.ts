/*
 * Opens the bar of chosen rows on a started page and taps it by coordinates, as a finger would.
 * What counts is therefore what lies under the point at that moment, not which element was looked
 * up before.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { doubleTap, inNoTime, startPages, tap, tapAt } from '@/components/testing'
import ChosenBar from './chosen-bar.vue'

const middleOf = (selector: string): [number, number] => {
  const { x, y, width, height } = document.querySelector(selector)!.getBoundingClientRect()
  return [x + width / 2, y + height / 2]
}

test('who looks at the chosen rows can finish at once', async () => {
  const done = vi.fn()
  const props = { label: '已选商品', empty: '当前暂无选中商品', keyOf: String, rows: ['金表'], onDone: done }
  await startPages({ 'pages/choice': () => h(ChosenBar<string>, props, { default: () => h('p', '金表') }) })
  await inNoTime(() => tap('已选商品'))
  await tapAt(middleOf('.chosen-bar .end'))
  expect(done).toHaveBeenCalledOnce()
})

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
  // The point is measured once, before the first tap. When 金表 has gone, 手袋 moves up under the same
  // point, so a second tap that counted would leave only 项链.
  await doubleTap(middleOf('[aria-label=移除]'))
  expect(rows.value).toEqual(['手袋', '项链'])
})
