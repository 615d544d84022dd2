/*
 * Runs the gift picker over a small stock and checks which gifts and counts it hands back. open
 * stubs the stock, opens the page with a former choice and returns helpers that work on the live
 * page; done presses 完成, after which answer resolves if the counts are valid.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { startPages, openForAnswer } from '@/components/testing'
import { GlobalEvents } from '@/configs/events'
import { orderService } from '@/services/order'
import { bus } from '@/shell'
import GiftPage from './gift.vue'

const gift = (id: string, name: string, count = 5) => ({ id, name, count, imageUrl: '' })
const stock = [gift('1', '丝巾'), gift('2', '护理套装'), gift('3', '香氛', 3)]

/** The page over a form that has chosen `value` before. */
async function open(value: object[] = []) {
  vi.spyOn(orderService, 'getGiftList').mockImplementation(async (request) => {
    const list = stock.filter(({ name }) => name.includes((request as { keywords: string }).keywords))
    return { code: 200, msg: '', data: { list, total: list.length } } as never
  })
  await startPages({ opener: { render: () => 'opener' }, gifts: GiftPage })
  const answer = openForAnswer('gifts', { multiple: 1, value })
  const field = (name: string) => document.querySelector<HTMLInputElement>(`input[aria-label="${name}"]`)!
  const count = (name: string) => field(`${name}赠送数量`)
  const enter = (input: HTMLInputElement, text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  await vi.waitFor(() => expect(count('丝巾')).toBeTruthy())
  return {
    answer,
    count,
    enter,
    // The text is entered first and the blur follows a tick later, so that the page has taken up
    // the text before the field is left.
    async search(text: string) {
      enter(field('赠品名称'), text)
      await nextTick()
      field('赠品名称').dispatchEvent(new Event('blur'))
    },
    chosen: () => [...document.querySelectorAll('[role=checkbox][aria-checked=true]')].map((box) => box.ariaLabel),
    /** What was typed is shown by then. */
    done: async () => (
      await nextTick(),
      [...document.querySelectorAll('button')].find((button) => button.textContent!.trim() === '完成')!.click()
    ),
  }
}

test('the former choice comes back without gifts that are gone, and its counts outlive a search', async () => {
  const { answer, chosen, count, enter, search, done } = await open([
    { id: '3', name: '香氛', count: 3 },
    { id: '9', name: '旧礼盒', count: 1 },
  ])
  expect([chosen(), count('香氛').value]).toEqual([['香氛'], '3'])
  enter(count('丝巾'), '2')
  await search('香')
  // The count field of 丝巾 is gone once the search shows only 香氛, so its 2 must be kept apart from
  // the rows on screen.
  await vi.waitFor(() => expect(count('丝巾')).toBeNull())
  expect(count('香氛').value).toBe('3')
  enter(count('香氛'), '1')
  await done()
  // Gift 9 is not in stock and drops out. The former choice comes first, then the gift added
  // later, though the search had hidden it.
  expect(await answer).toEqual([
    { id: '3', name: '香氛', count: 1 },
    { id: '1', name: '丝巾', count: 2 },
  ])
})

test('each chosen gift is given at least once and at most as often as there is stock', async () => {
  const { answer, chosen, count, enter, done } = await open()
  const told = vi.fn()
  bus.on(GlobalEvents.SHOW_TOAST, told)
  // Typing a count is enough to choose the gift. The stock is 5: '' is no count, '00' is zero, and
  // '-6' is refused as too many, so its sign is not counted.
  for (const text of ['', '00', '-6']) {
    enter(count('丝巾'), text)
    await done()
  }
  expect(chosen()).toEqual(['丝巾'])
  expect(told.mock.calls.map(([{ message }]) => message)).toEqual([
    '请输入赠送数量',
    '赠送数量不可为0',
    '赠送数量不可超出剩余数量',
  ])
  // The fraction is cut off, which leaves 2.
  enter(count('丝巾'), '2.5')
  await done()
  expect(await answer).toEqual([{ id: '1', name: '丝巾', count: 2 }])
})
