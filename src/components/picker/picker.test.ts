/*
 * Works the pickers as a user would and compares the events they send, in their order. `open`
 * starts a page with one picker, feeds each new value back to it as v-model would, and presses the
 * button in its slot. The `tap` it returns finds buttons and options by their text. Covered are
 * single and multiple choice, a picker on a dialog page, wheels, and days without a value.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Component, h, ref } from 'vue'
import SimplePickerPage from '@/pages/modal/simple-picker.vue'
import { forgetStores } from '@/store/define'
import VnxDatePicker from '../date-picker/vnx-date-picker.vue'
import { startPages } from '../testing'
import VnxPicker from './vnx-picker.vue'
import VnxSimplePicker from './vnx-simple-picker.vue'

beforeEach(forgetStores)
afterEach(() => vi.restoreAllMocks())

const options = [
  { id: 1, name: '100% & 更多' },
  { id: 2, name: '二' },
  { id: 3, name: '禁止', permission: () => false },
]

/** A page with one picker, and the events that it hears. */
async function open(picker: Component, props: object) {
  const events: unknown[] = []
  const value = ref((props as { modelValue?: unknown }).modelValue)
  const page = {
    render: () =>
      h(
        picker,
        {
          ...props,
          modelValue: value.value,
          'onUpdate:modelValue': (now: unknown) => (events.push(['value', now]), (value.value = now)),
          ...(picker === VnxSimplePicker && { onChange: (now: unknown) => events.push(['change', now]) }),
          onCancel: () => events.push('cancel'),
        },
        () => h('button', { class: 'open' }, 'open'),
      ),
  }
  const shell = await startPages(
    { page, 'pages/modal/simple-picker': SimplePickerPage },
    { 'pages/modal/simple-picker': { transparent: true } },
  )
  const tap = async (text: string) => {
    await vi.waitFor(() => expect(find(text)).toBeTruthy())
    find(text)!.click()
    await flushPromises()
  }
  // The same text can occur more than once, so the last match in the document is taken, and
  // anything inside an inert element is passed over.
  const find = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('button, li')].findLast(
      (el) => el.textContent!.trim() === text && !el.closest('[inert]'),
    )
  await tap('open')
  return { events, tap, shell }
}

test('one choice: a pick closes, the current one can be cleared, a right that is missing keeps the sheet open', async () => {
  const { events, tap } = await open(VnxSimplePicker, { dataSource: options, modelValue: 2, clearable: true })
  await tap('禁止')
  expect(events).toEqual([])
  await tap('二')
  // Clearing sets the value to undefined, but `change` still names the option that was tapped.
  expect(events).toEqual([
    ['value', undefined],
    ['change', 2],
  ])
})

test('several choices count when they are confirmed', async () => {
  const { events, tap } = await open(VnxSimplePicker, { dataSource: options, modelValue: [2], multiple: true })
  await tap('100% & 更多')
  await tap('二')
  expect(events).toEqual([])
  await tap('确认选择')
  // From [2], the first tap adds 1 and the second takes 2 away, which leaves [1].
  expect(events).toEqual([
    ['value', [1]],
    ['change', [1]],
  ])
})

test('on a page of its own the picker gets its options whole, and checks rights again', async () => {
  const { events, tap, shell } = await open(VnxSimplePicker, { dataSource: options, root: true })
  // The name contains % and &, which have a meaning in a query string, so it is found only if the
  // options reached the dialog page undamaged.
  await tap('100% & 更多')
  await vi.waitFor(() =>
    expect(events).toEqual([
      ['value', 1],
      ['change', 1],
    ]),
  )
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(1))
  await tap('open')
  await tap('禁止')
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(1))
  await tap('open')
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(2))
  shell.pressBack()
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(1))
  // The two events are those of the first choice: neither the refused option nor the back key
  // added any.
  expect(events).toHaveLength(2)
})

test('turning a wheel puts those to its right at their first option; confirming takes a wheel that still turns', async () => {
  const regions = ['沪', '浙', '粤'].map((name, id) => ({
    id,
    name,
    children: ['一', '二', '三'].map((part, at) => ({ id: at, name: name + part })),
  }))
  // The text '1' has to match the number 1, and 2 is the third part.
  const { events, tap } = await open(VnxPicker, { dataSource: regions, column: 2, modelValue: ['1', 2] })
  // The third option stands at 96, so a row is 48 high. Scrolling the first wheel to 96 therefore
  // chooses the region with id 2, and the second wheel falls back to 0.
  await vi.waitFor(() => expect(document.querySelectorAll<HTMLElement>('.wheel')[1]?.scrollTop).toBe(96))
  document.querySelector('.wheel')!.scrollTop = 96
  await tap('确认')
  expect(events[0]).toEqual(['value', [2, 0]])
})

// Today lies after the first range, so its last day is nearest, and before the second, so there it
// is the first day.
test.each([
  { minDate: '2000-01-01', maxDate: '2024-02-10', day: '2024-02-10' },
  { minDate: '2124-03-05', maxDate: '2125-01-01', day: '2124-03-05' },
])('without a value, the days from $minDate to $maxDate open at the one nearest to today', async ({ day, ...days }) => {
  const { events, tap } = await open(VnxDatePicker, days)
  await tap('确认')
  expect(events).toEqual([['value', day]])
})
