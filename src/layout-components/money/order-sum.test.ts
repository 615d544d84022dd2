/*
 * Lays out an edit page in a real browser layout and measures it: the sum of an order must stay
 * whole and clear of the buttons at each text size and set of choices. One short choice leaves
 * room beside the amount, two long ones may push it above them.
 */
import { expect, test } from 'vitest'
import { h } from 'vue'
import { setTextSize, startPages } from '@/components/testing'
import EditorPage from '../frames/editor-page.vue'
import OrderSum from './order-sum.vue'

const short = [{ name: '保存' }]
const long = [{ name: '保存并新增' }, { name: '确认开单' }]

test.for([
  [1, short],
  [1.4, short],
  [1.4, long],
] as const)('at text size %s the whole amount stands beside or above the buttons', async ([size, choices]) => {
  setTextSize(size)
  const sum = () => h(OrderSum, { pieces: 12, amount: '1234567.89', rows: [] })
  await startPages({ edit: { render: () => h(EditorPage, { title: '', choices: [...choices] }, { sum }) } })

  // A range over the text yields one rectangle for each line, so a second one would mean that the
  // amount has wrapped.
  const text = document.createRange()
  text.selectNodeContents(document.querySelector('.order-sum b')!)
  expect(text.getClientRects()).toHaveLength(1)
  const amount = text.getBoundingClientRect()
  expect(amount.right).toBeLessThanOrEqual(innerWidth)
  for (const button of document.querySelectorAll('.base-button')) {
    const { left, top, right } = button.getBoundingClientRect()
    expect(right).toBeLessThanOrEqual(innerWidth)
    expect(amount.right <= left || amount.bottom <= top).toBe(true)
  }
})
