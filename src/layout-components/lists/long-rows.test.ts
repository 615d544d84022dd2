/*
 * Mounts two lists under a heading in a 500px window with rows of 50px, so that each row's place
 * can be reckoned from the heading's height and the scroll position. The tests scroll or resize
 * the heading and wait until the expected rows stand where the sums put them.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { mountInPage } from '@/components/testing'
import LongRows from './long-rows.vue'

/** Two lists under a heading, in a part that is as high as ten rows. */
function openLists(height: number) {
  const heading = ref(height)
  const people = Array.from({ length: 2000 }, (_, at) => `员工${at}`)
  const list = (rows: string[]) =>
    h(LongRows<string> as never, { rows, keyOf: String }, { default: ({ row }: { row: string }) => h('p', row) })
  const page = mountInPage({
    render: () => [
      h('style', 'p { height: 50px }'),
      h('div', { class: 'scrolls', style: 'height: 500px' }, [
        h('h2', { style: `height: ${heading.value}px` }),
        list(people),
        list(['静安店', '徐汇店']),
      ]),
    ],
  })
  const view = page.get('.scrolls').element
  const edge = view.getBoundingClientRect().top
  /** The rows in the window, with their distance from its upper edge. */
  const inSight = () =>
    page
      .findAll('p')
      .map((row) => [row.text(), row.element.getBoundingClientRect().top - edge] as const)
      .filter(([, top]) => top > -50 && top < 500)
  return { heading, page, view, inSight, texts: () => inSight().map(([text]) => text) }
}

test('of thousands of rows only those in sight are drawn, wherever they begin', async () => {
  const { heading, page, view, inSight, texts } = openLists(100)
  // Row n stands at 100 + 50n, so row 7 is at 450 and row 8, at 500, is out of the window.
  await vi.waitFor(() => expect(inSight().at(-1)).toEqual(['员工7', 450]))
  view.scrollTop = 50_000
  await vi.waitFor(() => expect(inSight()).toContainEqual(['员工998', 0]))
  expect(page.findAll('p').length).toBeLessThan(40)
  heading.value = 3000
  view.scrollTop = 50_500
  // Row 950 begins at 3000 + 47500 = 50500, the very edge, so 950 to 959 fill the window.
  await vi.waitFor(() => expect(texts()).toHaveLength(10))
  // More than the whole height; the browser stops at the end, where the short second list follows
  // the long one.
  view.scrollTop = 1e6
  await vi.waitFor(() => expect(texts().slice(-3)).toEqual(['员工1999', '静安店', '徐汇店']))
})

test('rows that move up are drawn, though nobody scrolls: what stood above them was folded', async () => {
  const { heading, inSight } = openLists(3000)
  await vi.waitFor(() => expect(inSight()).toEqual([]))
  heading.value = 0
  await vi.waitFor(() => expect(inSight().at(-1)).toEqual(['员工9', 450]))
})
