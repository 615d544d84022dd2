import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { mountInPage, setTextSize } from '@/components/testing'
import HeaderAction from './header-action.vue'

test.each([
  [320, 1, 10],
  [375, 1, 10],
  [450, 1, 12],
  [375, 1.4, 14],
  [320, 1.4, 11.9], // there is no room for more
])('in a window of %i points with a text size of %f a caption has %f', async (width, scale, size) => {
  await page.viewport(width, 568)
  onTestFinished(() => page.viewport(375, 812))
  setTextSize(scale)
  const { element } = mountInPage(HeaderAction, { props: { icon: 'scan', name: '扫码' } })
  expect(parseFloat(getComputedStyle(element).fontSize)).toBeCloseTo(size, 1)
})
