/*
 * Drives the list with a real pointer, since it depends on layout: which letter is under the
 * finger, where a section lies and which rows are near the window. Positions are measured from the
 * top of the rows, so "F 0" means that section F has reached the top. Scrolling and drawing take
 * time, hence the waiting before each comparison.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h } from 'vue'
import { mountInPage } from '../testing'
import VnxIndexList from './vnx-index-list.vue'

/**
 * 100 rows of 52px make a section 5200px high, over ten times the window of 500px. Section A shows
 * its indexKey as its title.
 */
const source = [...'ABCDEFGH'].map((index) => ({
  index,
  indexKey: index === 'A' ? '最近' : undefined,
  children: Array.from({ length: 100 }, (_, at) => index + at),
}))

function show() {
  const page = mountInPage({
    render: () => [
      h(
        'div',
        { style: 'height: 500px' },
        h(
          VnxIndexList<string> as never,
          { source },
          {
            header: () => h('p', { style: 'height: 80px' }),
            default: ({ item }: { item: string }) => h('p', { class: 'row', style: 'height: 52px' }, item),
          },
        ),
      ),
      h('footer', '确认'),
    ],
  })
  /** The titles that are drawn, with their distance from the top of the list. */
  const titles = () =>
    page
      .findAll('h2')
      .map(
        (title) =>
          `${title.text()} ${Math.round(title.element.getBoundingClientRect().top - page.get('.rows').element.getBoundingClientRect().top)}`,
      )
  const letter = (name: string) => page.findAll('.letters > span').find((letter) => letter.text() === name)!.element
  return { page, titles, letter }
}

test('the letter under the finger brings its section to the top, below the bar the last one', async () => {
  const { page, titles, letter } = show()
  // The header is 80px high, so the first title starts there; the next one is too far down to be
  // drawn.
  await vi.waitFor(() => expect(titles()).toEqual(['最近 80']))
  await userEvent.dragAndDrop(letter('C'), letter('F'))
  await vi.waitFor(() => expect(titles()).toContain('F 0'))
  // The drag ends on the footer, below all letters, and the last section counts.
  await userEvent.dragAndDrop(letter('B'), page.get('footer').element)
  await vi.waitFor(() => expect(titles()).toContain('H 0'))
})

test('of many rows only those near the window are drawn', async () => {
  const { page } = show()
  // Waits for rows first, because an empty list would also have fewer than 40. About ten of the
  // 800 fit into the window.
  await vi.waitFor(() => expect(page.findAll('.row').length).toBeGreaterThan(5))
  expect(page.findAll('.row').length).toBeLessThan(40)
})
