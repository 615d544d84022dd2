/*
 * Checks a scrolling list in a real browser: pulling it down to refresh, announcing its end, and
 * its empty and failed states. Each test mounts the list anew with 3000 px of rows, moves it by
 * finger or through scrollTop, and then reads the emitted events and the transform of the content.
 * A finger that is left down by a swipe has to be lifted before the next one starts.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { lift, swipe } from '../testing'
import { damped } from './pull'
import VnxScrollList from './vnx-scroll-list.vue'

const HEIGHT = 50 // of the refresher, in a window of 375

function show(props: object = {}) {
  // The fixed container gives the list the height of the window, so that the rows overflow and
  // scroll inside it.
  document.body.innerHTML = '<style>:root { font-size: 50px } [data-v-app] { position: fixed; inset: 0 }</style>'
  return mount(VnxScrollList, {
    props,
    slots: { default: () => h('div', { style: 'height: 3000px' }, 'rows') },
    attachTo: document.body,
  })
}
const content = () => document.querySelector<HTMLElement>('.content')!

// With a height of 50, a pull of 40 counts in full; of the 80, the 30 beyond the refresher add
// only 15, and of the 140, the 90 beyond add 35.
test('the content follows a pull less and less', () =>
  expect([40, 80, 140].map((pull) => damped(pull, HEIGHT))).toEqual([40, 65, 85]))

test('a pull beyond the refresher refreshes, a shorter one springs back', async () => {
  const list = show()
  // 40 px, short of the refresher's 50; the finger stays down because the hint is read before the
  // release.
  await swipe([150, 200], [150, 200 + HEIGHT - 10], false)
  await vi.waitFor(() => expect(document.body.textContent).toContain('下拉即可刷新'))
  await lift()
  expect(list.emitted('refresh')).toBeUndefined()
  await swipe([150, 200], [150, 340], false)
  // The pull of 140 px would be damped to 85; the pattern accepts 70 to 99.
  await vi.waitFor(() => expect(content().style.transform).toMatch(/translateY\([789]\dpx\)/))
  expect(document.body.textContent).toContain('释放即可刷新')
  await lift()
  await vi.waitFor(() => expect(list.emitted('refresh')).toHaveLength(1))
  expect(list.emitted('update:loading')).toEqual([[true]])
})

test('a sideways swipe, and one in the middle of the list, pull nothing', async () => {
  const list = show()
  await swipe([100, 200], [300, 260], false)
  expect(content().style.transform).toBe('')
  await lift()
  list.element.scrollTop = 1000
  // The same movement downwards must scroll the rows here instead of pulling them, so scrollTop
  // falls below 1000.
  await swipe([150, 200], [150, 400])
  expect(content().style.transform).toBe('')
  expect(list.element.scrollTop).toBeLessThan(1000)
})

test('the end is announced once for each time it is reached', async () => {
  const list = show({ lowerThreshold: 200 })
  const scrollTo = async (top: number) => {
    list.element.scrollTop = top
    // Scroll events come with a later frame, not with the assignment.
    await new Promise((done) => setTimeout(done, 60))
  }
  await scrollTo(1000)
  expect(list.emitted('scrolltolower')).toBeUndefined()
  await scrollTo(2900)
  await scrollTo(2950)
  expect(list.emitted('scrolltolower')).toHaveLength(1)
  await list.setProps({ isComplete: true })
  // Leaving the end and coming back would count as reaching it again; only `isComplete` keeps the
  // count at one.
  await scrollTo(1000)
  await scrollTo(2950)
  expect(list.emitted('scrolltolower')).toHaveLength(1)
})

test('an empty list says so', () => {
  show({ noData: true, noDataDescription: '暂无商品' })
  expect(document.body.textContent).toContain('暂无商品')
})

test('a failure is in view at the top of a long list, too', () => {
  show({ failed: true })
  const retry = document.querySelector('button.footer')!.getBoundingClientRect()
  expect(retry.bottom).toBeLessThanOrEqual(innerHeight)
})
