/*
 * Checks which events the button emits for taps, and that it grows in height with its label. The
 * case with quick taps runs on fake timers, so that the pauses between taps are exact.
 */
import { expect, test, vi } from 'vitest'
import { mountInPage, setTextSize } from '../testing'
import VnxButton from './vnx-button.vue'

test('of quick taps each is a click, only the first is acted on', () => {
  vi.useFakeTimers()
  const button = mountInPage(VnxButton, { slots: { default: () => '保存' } })
  for (let tap = 0; tap < 10; tap++) {
    button.element.click()
    vi.advanceTimersByTime(100)
  }
  expect(button.emitted('click')).toHaveLength(10)
  expect(button.emitted('debounce-tap')).toHaveLength(1)
  // The last tap is 600 ms old after this, 100 from the loop and 500 from here, so the next one
  // counts as a first tap again.
  vi.advanceTimersByTime(500)
  button.element.click()
  expect(button.emitted('debounce-tap')).toHaveLength(2)
  vi.useRealTimers()
})

test.each([{ disabled: true }, { loading: true }])('%o: no events', (props) => {
  const button = mountInPage(VnxButton, { props: props as object })
  button.element.click()
  expect(button.emitted()).toEqual({})
})

test('a long label and a large text size make the button higher, not the text smaller', () => {
  setTextSize()
  const button = mountInPage(VnxButton, {
    slots: { default: () => '把这件商品移到线上仓库并同步到全部渠道，同时通知负责人重新拍照' },
  })
  expect(button.element.offsetHeight).toBeGreaterThan(44)
  // A larger scrollWidth would mean that the label sticks out sideways instead of wrapping.
  expect(button.element.scrollWidth).toBeLessThanOrEqual(button.element.offsetWidth)
})
