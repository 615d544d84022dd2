/*
 * Scrolls a real box and reads three things from the picture header: whether it has a title, which
 * anchor is selected and whether the anchors are visible. They are read again until they fit, as
 * they follow the scroll with a delay.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { lift, mountInPage, swipe } from '@/components/testing'
import PictureHeader from './picture-header.vue'

const anchors = [
  { id: 'goods', name: '商品' },
  { id: 'prices', name: '公价' },
  { id: 'last', name: '细节' },
]
const part = (id: string, height: number) => h('div', { 'data-section': id, style: { height: `${height}px` } })

test('the header turns white once the picture is under it; its anchors follow the scroll, and lead', async () => {
  const page = mountInPage({
    render: () =>
      h('main', { style: 'height: 600px; overflow: auto' }, [
        h(PictureHeader, { title: 'Classic Flap', anchors }, () => part('goods', 400)),
        part('prices', 900),
        part('last', 100),
      ]),
  })
  const main = page.element as HTMLElement
  const state = () => [page.find('h1').exists(), page.get('[aria-selected=true]').text()]
  const shown = () => getComputedStyle(page.get('.anchors').element).visibility
  await vi.waitFor(() => expect([...state(), shown()]).toEqual([false, '商品', 'hidden']))

  // At 390 the second part still begins 10px below the box's upper edge, but the header already
  // covers that place, so its anchor is the selected one.
  main.scrollTo(0, 390)
  await vi.waitFor(() => expect([...state(), shown()]).toEqual([true, '公价', 'visible']))

  await page.findAll('[role=tab]')[2]!.trigger('click') // too short to reach the header
  // The parts are 400 + 900 + 100 = 1400px high in a box of 600px, so it stops at 800, though the
  // last part begins at 1300. The tapped anchor stays selected all the same, until the user
  // scrolls by hand.
  await vi.waitFor(() => expect(main.scrollTop).toBe(800))
  expect(state()).toEqual([true, '细节'])
  await swipe([100, 300], [100, 400])
  await lift().catch(() => {})
  await vi.waitFor(() => expect(state()).toEqual([true, '公价']))

  main.scrollTo(0, 0)
  await vi.waitFor(() => expect([...state(), shown()]).toEqual([false, '商品', 'hidden']))
})
