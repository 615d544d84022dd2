/*
 * Checks the drawer mounted alone, where the edges of its panel are compared in a window of 375 by
 * 812 pixels, and inside started pages, where stacking, the back key and double taps matter. The
 * drawer doesn't close by itself: it emits close, and the panel goes once the page has changed
 * visible. Since the panel slides, its place is polled until it fits.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { keyboardHeight } from '@/shell'
import VnxBottomInset from '../page/vnx-bottom-inset.vue'
import VnxPageContainer from '../page/vnx-page-container.vue'
import { doubleTap, mountInPage, startPages } from '../testing'
import TitledDrawer from './titled-drawer.vue'
import VnxDrawer from './vnx-drawer.vue'

const open = (props: object) =>
  mountInPage(VnxDrawer, {
    props: { visible: true, duration: 100, ...props },
    slots: { default: () => h('p', { style: 'height: 300px' }, '内容') },
  })
/**
 * The edges in the order top, right, bottom, left, rounded since a height in percent gives
 * fractions.
 */
const box = () => {
  const { top, right, bottom, left } = document.querySelector('.panel')!.getBoundingClientRect()
  return [top, right, bottom, left].map(Math.round)
}
const settled = (expected: number[]) => vi.waitFor(() => expect(box()).toEqual(expected))

// For a bottom panel 60% is of the height: 812 - 487.2 = 324.8, rounded to 325. For a left one 80
// is a percentage too, 300 of 375 pixels. With auto the content's 300 pixels count: 812 - 300 =
// 512, and 88 + 300 = 388.
test.each([
  { position: 'bottom', width: '60%', expected: [325, 375, 812, 0] },
  { position: 'bottom', width: 'auto', expected: [512, 375, 812, 0] },
  { position: 'left', width: 80, expected: [0, 300, 812, 0] },
  { position: 'top', width: 'auto', top: 88, expected: [88, 375, 388, 0] },
])('$position, $width wide: its place', async ({ expected, ...props }) => {
  open(props)
  await settled(expected)
})

test('opened again on its way out it stays open', async () => {
  const drawer = open({ position: 'bottom', width: 'auto' })
  await settled([512, 375, 812, 0])
  await drawer.setProps({ visible: false })
  // 40 of the 100 ms, so the panel is still on its way out when it is opened again.
  await new Promise((done) => setTimeout(done, 40))
  await drawer.setProps({ visible: true })
  // Longer than a whole slide, so that a removal left over from the first closing would have
  // happened by now.
  await new Promise((done) => setTimeout(done, 200))
  expect(box()).toEqual([512, 375, 812, 0])
  await drawer.setProps({ visible: false })
  await vi.waitFor(() => expect(document.querySelector('.panel')).toBeNull())
})

test('a tap beside the panel closes, also without a mask, and outside its area only with "opacityMask"', async () => {
  const drawer = open({ position: 'top', width: 'auto', top: 88, disabledLayout: true })
  await settled([88, 375, 388, 0])
  // The click goes to the topmost element at that height, as a finger's would.
  const tap = (y: number) =>
    document.elementFromPoint(100, y)!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  // The panel reaches from 88 to 388 and the drawer's area starts at 88: 200 is on the panel, 40
  // above the area, and 600 below on the empty part.
  tap(200)
  tap(40)
  expect(drawer.emitted('close')).toBeUndefined()
  tap(600)
  expect(drawer.emitted('close')).toHaveLength(1)
  await drawer.setProps({ opacityMask: true })
  tap(40)
  expect(drawer.emitted('close')).toHaveLength(2)
})

test('a bottom panel stays above the keyboard', async () => {
  open({ position: 'bottom', width: 'auto', keyboardAvoid: true })
  const moveWindow = vi.spyOn(window, 'scrollTo')
  keyboardHeight.value = 300
  // The panel moves up by the keyboard's 300 pixels: 512 becomes 212 and 812 becomes 512.
  await settled([212, 375, 512, 0])
  expect(moveWindow).toHaveBeenCalledExactlyOnceWith(0, 0) // an iPhone has moved it up
  // The height is shared with other tests, so the way back is checked and the state restored in
  // one step.
  keyboardHeight.value = 0
  await settled([512, 375, 812, 0])
})

test('a drawer in the header covers the buttons at the bottom of the page', async () => {
  const visible = ref(true)
  await startPages({
    list: {
      render: () =>
        h(VnxPageContainer, null, {
          'right-action': () => h(VnxDrawer, { visible: visible.value, duration: 0 }),
          default: () => h(VnxBottomInset, null, () => '新增'),
        }),
    },
  })
  // A point 20 pixels above the lower edge, where drawer and inset overlap; the class of the
  // topmost element tells which one covers the other.
  const atBottom = () => document.elementFromPoint(180, innerHeight - 20)!.className
  await vi.waitFor(() => expect(atBottom()).toContain('panel'))
  visible.value = false
  await vi.waitFor(() => expect(atBottom()).toBe('vnx-bottom-inset'))
})

test('the back key closes an open drawer before it concerns the page', async () => {
  const visible = ref(false)
  const askToLeave = vi.fn()
  const shell = await startPages({
    'pages/list': () => h('p'),
    'pages/form': () =>
      h(VnxPageContainer, { onBackPress: askToLeave }, () =>
        h(VnxDrawer, { visible: visible.value, onClose: () => (visible.value = false) }),
      ),
  })
  await shell.open('pages/form')
  visible.value = true
  await vi.waitFor(() => expect(document.querySelector('.panel')).not.toBeNull())
  shell.pressBack()
  // The first press is used up by the drawer, so the page's own handler hasn't run yet.
  expect([visible.value, askToLeave.mock.calls.length]).toEqual([false, 0])
  // The second press waits until the panel has gone, so that it concerns the page.
  await vi.waitFor(() => expect(document.querySelector('.panel')).toBeNull())
  shell.pressBack()
  expect(askToLeave).toHaveBeenCalledOnce()
})

test('the second tap of a double tap reaches neither an option that has come under the finger nor what lies below it', async () => {
  const visible = ref(false)
  const tapped: string[] = []
  // Each tap is recorded before the drawer changes: the row opens it, the option closes it.
  const button = (name: string, then: boolean) =>
    h(
      'button',
      { style: 'width: 100%; height: 200px', onClick: () => (tapped.push(name), (visible.value = then)) },
      name,
    )
  await startPages({
    'pages/form': () => [
      h('div', { style: 'position: fixed; inset: auto 0 0' }, [button('row', true)]),
      h(TitledDrawer, { visible: visible.value, title: '' }, () => button('option', false)),
    ],
  })
  // Both buttons lie under the same point, so the second tap would hit the option just opened, or
  // the row just uncovered. Emptying the record with splice starts the next round afresh.
  for (const name of ['row', 'option']) {
    await doubleTap([150, 700])
    expect(tapped.splice(0)).toEqual([name])
  }
})
