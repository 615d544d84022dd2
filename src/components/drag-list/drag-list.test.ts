/*
 * Drives the drag list with input sent through the browser's debugging protocol, so that the
 * browser itself tells a scroll from a drag. The helper show mounts the list in a box that scrolls
 * and records what it emits; drag puts a finger down and moves it but leaves it on the screen, so
 * each drag has to be followed by lift before the result is read.
 */
import { expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { h, nextTick, ref } from 'vue'
import { lift, mountInPage, tapAt } from '../testing'
import VnxDragList from './vnx-drag-list.vue'

const HEIGHT = 50
type List = {
  reset: (list: string[]) => void
  add: (data: string) => void
  remove: (id: number) => void
  getList: () => string[]
}

/** A list in a page that scrolls. Its rows can't be dragged by their buttons. */
async function show(rows: string[], onTap?: (item: string) => void) {
  const list = ref<List>()
  // Collects the moveEnable updates: empty as long as no row was held, [true, false] after a
  // finished drag.
  const held: boolean[] = []
  const page = mountInPage({
    render: () =>
      h('div', { style: 'height: 300px; overflow: auto' }, [
        h(
          VnxDragList,
          { ref: list as never, itemHeight: HEIGHT, 'onUpdate:moveEnable': (now: boolean) => held.push(now) },
          {
            'drag-item': ({ item, id, sort }: { item: string; id: number; sort: number }) => [
              `${id}${item}${sort}`,
              onTap &&
                h('button', { onPointerdown: (event) => event.stopPropagation(), onClick: () => onTap(item) }, '移除'),
            ],
          },
        ),
        h('div', { style: 'height: 600px' }),
      ]),
  })
  // The rows come in through the list's own method, so it has to be mounted first, and rendered
  // once more before a row can be found.
  list.value!.reset(rows)
  await nextTick()
  return {
    list: list.value!,
    held,
    page: page.element as HTMLElement,
    // Finds a row by part of its text, so a name must not occur in the other rows.
    row: (name: string) => page.findAll('li').find((row) => row.text().includes(name))!.element,
  }
}

const middle = (row: Element) => row.getBoundingClientRect().top + HEIGHT / 2
/** A finger that moves, where it is to hold the row as soon as it does. The browser may draw the test's window smaller than it is. */
async function drag(row: Element, distance: number, hold = true) {
  // Touch points are sent in the pixels of the outer window: in a frame drawn at half size, 100
  // here is sent as 50.
  const scale = window.frameElement!.getBoundingClientRect().width / window.innerWidth
  const touch = (type: string, y: number) =>
    cdp().send('Input.dispatchTouchEvent' as never, { type, touchPoints: [{ x: 100 * scale, y: y * scale }] } as never)
  const y = middle(row)
  const touches = [touch('touchStart', y)]
  // Without hold the moves follow the touch at once, and the browser takes them for scrolling.
  if (hold) await vi.waitFor(() => expect(row.className).toContain('dragged'))
  // Four equal steps: a distance of -100 moves the finger by -25, -50, -75 and -100 from its
  // start.
  for (let step = 1; step <= 4; step++) touches.push(touch('touchMove', y + (distance * step) / 4))
  await Promise.all(touches)
}

/** Lets an element scroll by whole pixels only, as in older browsers. */
function dropFractions(scroller: Element) {
  // The property of the prototype is wrapped on this one element, so others keep scrolling as
  // before.
  const { get, set } = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollTop')!
  Object.defineProperty(scroller, 'scrollTop', { get, set: (top) => set!.call(scroller, Math.trunc(top)) })
}

test('a held row is dragged to its new place, the others make room', async () => {
  const { list, held, row } = await show(['a', 'b', 'c', 'd', 'e'])
  await drag(row('d'), -2 * HEIGHT)
  expect(held).toEqual([true])
  await lift()
  // The end of the drag is announced some time after the finger has gone, and the list is read
  // only then.
  await vi.waitFor(() => expect(held).toEqual([true, false]))
  expect(list.getList()).toEqual(['a', 'd', 'b', 'c', 'e'])
})

test('after a drag the buttons of all rows can be tapped', async () => {
  const tapped: string[] = []
  const { row } = await show(['a', 'b', 'c'], (item) => tapped.push(item))
  await drag(row('a'), HEIGHT)
  await lift()
  // Rows still sliding into place would be measured where they no longer are when the tap arrives.
  await vi.waitFor(() => expect(document.getAnimations()).toEqual([]))
  for (const name of ['a', 'c']) {
    const { x, y, width, height } = row(name).querySelector('button')!.getBoundingClientRect()
    await tapAt([x + width / 2, y + height / 2])
  }
  expect(tapped).toEqual(['a', 'c'])
})

test('a row held at the edge brings the rest of the list, and no more of the page', async () => {
  const { list, page, row } = await show([...'abcdefghij'])
  dropFractions(page)
  await drag(row('e'), HEIGHT)
  // Ten rows are 500 pixels high and the box shows 300, so the list ends after 200, which is 4 *
  // HEIGHT; the filler below it must stay out of reach.
  await vi.waitFor(() => expect(page.scrollTop).toBeGreaterThan(4 * HEIGHT - 5))
  await lift()
  expect(page.scrollTop).toBeLessThanOrEqual(4 * HEIGHT)
  expect(list.getList().at(-1)).toBe('e')
})

test('a finger that moves at once scrolls the page', async () => {
  const { list, held, page, row } = await show(['a', 'b', 'c', 'd', 'e'])
  await drag(row('d'), -2 * HEIGHT, false)
  await lift()
  await vi.waitFor(() => expect(page.scrollTop).toBeGreaterThan(HEIGHT))
  expect([held, list.getList()]).toEqual([[], ['a', 'b', 'c', 'd', 'e']])
})

test('a mouse that was let go outside the list drags nothing when it comes back', async () => {
  const { held, row } = await show(['a', 'b'])
  const scale = window.frameElement!.getBoundingClientRect().width / window.innerWidth
  const mouse = (type: string, y: number, button = 'none') =>
    cdp().send(
      'Input.dispatchMouseEvent' as never,
      {
        type,
        x: 100 * scale,
        y: y * scale,
        button,
        buttons: button === 'left' && type !== 'mouseReleased' ? 1 : 0,
        clickCount: 1,
      } as never,
    )
  const y = middle(row('a'))
  await mouse('mousePressed', y, 'left')
  // The list is 100 pixels high, so 200 below the first row's middle is outside it, and the
  // release doesn't happen over the list.
  await mouse('mouseMoved', y + 4 * HEIGHT, 'left')
  await mouse('mouseReleased', y + 4 * HEIGHT, 'left')
  // Back over the row with no button down: a list that still relied on the press would start to
  // drag here.
  await mouse('mouseMoved', y)
  expect([held, row('a').className]).toEqual([[], ''])
})

test('rows are numbered anew when one goes', async () => {
  const { list, page } = await show(['a', 'b', 'c', 'd'])
  // Ids count from 1, so this removes b; no row has the id 9, and that call must change nothing.
  list.remove(2)
  list.remove(9)
  list.add('e')
  await nextTick()
  expect(list.getList()).toEqual(['a', 'c', 'd', 'e'])
  // Each row shows id, item and sort: 1a0, 2c1, 3d2, 4e3, without a gap where b was.
  expect(page.textContent).toBe('1a02c13d24e3')
})
