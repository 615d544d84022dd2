/*
 * Renders a receipt row 320 pixels wide in a large text and compares the boxes of its parts.
 */
import { expect, test } from 'vitest'
import { h } from 'vue'
import { setTextSize, startPages } from '@/components/testing'
import { ReceiptType } from '@/models/finance'
import DetailPriceItem from './detail-price-item.vue'

test('in a large text the state of a long amount moves below it, and the arrow stays in the row', async () => {
  setTextSize()
  const receipt = {
    label: '实收金额',
    content: '1001200.55',
    pay: ReceiptType.PortionGet,
    showTag: true,
    showAngle: true,
  }
  await startPages({ detail: { render: () => h('div', { style: 'width: 320px' }, h(DetailPriceItem, receipt)) } })

  // Positions are taken from the document in the order of the names on the left; the arrow is
  // found as the last child of the value.
  const [row, amount, state, arrow] = ['.row', '.amount', '.state-tag', '.value > :last-child'].map((part) =>
    document.querySelector(part)!.getBoundingClientRect(),
  )
  // The state starts no higher than the amount ends, so the two don't share a line.
  expect(state!.top).toBeGreaterThanOrEqual(amount!.bottom)
  expect(arrow!.right).toBeLessThanOrEqual(row!.right)
})
