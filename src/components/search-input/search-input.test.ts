/*
 * Checks what a search box makes of typed, pasted and composed text, and when it confirms a
 * search. The page owns the text in `words` and hands each update back as modelValue, so a text
 * that the box changes makes the full round before it is compared. Keys, clicks and insertions
 * mostly come from the browser itself, because focus and composition are part of what is tested.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { compose, mountInPage, paste } from '../testing'
import VnxSearchInput from './vnx-search-input.vue'

/** The box with its text bound, as on every page. */
function show(props: object = {}, start = '') {
  const words = ref(start)
  const page = mountInPage({
    render: () =>
      h(VnxSearchInput, {
        ...props,
        modelValue: words.value,
        'onUpdate:modelValue': (text: string) => (words.value = text),
      }),
  })
  const box = page.getComponent(VnxSearchInput)
  return {
    words,
    box,
    input: page.find('input').element,
    // The first argument of each event in order, or an empty list if there was none.
    events: (name: string) => (box.emitted(name) ?? []).map(([value]) => value),
  }
}

test.each([{ autoConfirm: true }, { autoConfirm: false }])(
  '%o: the search key confirms once and leaves the field',
  async (props) => {
    const { events, input } = show(props)
    await userEvent.click(input)
    await userEvent.keyboard('LV{Enter}')
    // Enter also takes the focus away, and with `autoConfirm` leaving the field confirms as well;
    // the single 'LV' below shows that the two don't add up.
    expect(document.activeElement).not.toBe(input)
    expect(events('change')).toEqual(['L', 'LV'])
    expect(events('confirm')).toEqual(['LV'])
  },
)

test('the search key works while the last word is underlined; the Enter that accepts a word does not search', async () => {
  const { events, input } = show({}, 'LV')
  await userEvent.click(input)
  // Dispatched directly on the field and handled before the call returns, so the expectations need
  // no waiting.
  const enter = (how: KeyboardEventInit) => input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', ...how }))
  enter({ keyCode: 229 })
  expect(events('confirm')).toEqual([])
  // The keyCode decides, not `isComposing`: 229 is passed over, while 13 confirms even during a
  // composition.
  enter({ keyCode: 13, isComposing: true })
  expect(events('confirm')).toEqual(['LV'])
})

test.each([
  ['a phone number that was copied from the contacts finds its customer', '138 0013 8000', '13800138000'],
  ['a label that a hand scanner types finds its item', 'NO.A-0815', 'A-0815'],
  ['a perfume keeps its name', 'NO.5 香水', 'NO.5 香水'],
])('%s', async (_, typed, searched) => {
  const { words, input } = show()
  await userEvent.click(input)
  await userEvent.keyboard(typed)
  // Both are compared because the field itself must show the changed text, not only the page's
  // ref.
  expect([words.value, input.value]).toEqual([searched, searched])
})

test('the name of a perfume can be written with a Chinese keyboard', async () => {
  const { words, input } = show({}, 'NO.5')
  // The letters stand in the field between the steps; changing the text at that moment could break
  // the composition, and only the finished words may be left after 'NO.5'.
  await compose(input, ['x', 'xiang', "xiang'shui"], '香水')
  expect([words.value, input.value]).toEqual(['NO.5香水', 'NO.5香水'])
})

test("the name that a customer's page copies finds his orders", async () => {
  const { words, input } = show()
  // The digits in brackets go, but 'Birkin (30)' further down keeps its own.
  await paste(input, '李女士(1234)')
  expect(words.value).toBe('李女士')
  await paste(input, ' Chanel ') // a word that the keyboard proposes brings the blank before the next one
  expect(words.value).toBe('李女士 Chanel ')
  // With the whole text selected, the next paste replaces it instead of adding to it.
  input.select()
  await paste(input, 'Birkin (30)')
  expect(words.value).toBe('Birkin (30)')
})

test('leaving the field confirms only with "autoConfirm"', async () => {
  for (const autoConfirm of [true, false]) {
    // The page of the first round is still mounted in the second; `input` is looked up within its
    // own page, so the two don't mix.
    const { events, input } = show({ autoConfirm }, 'LV')
    await userEvent.click(input)
    input.blur()
    expect(events('confirm')).toEqual(autoConfirm ? ['LV'] : [])
  }
})

test('the clear button is there while a text is being edited, and keeps the field', async () => {
  const { box, events, input, words } = show({}, 'LV')
  const clear = () => box.find('[aria-label=清空]')
  expect(clear().exists()).toBe(false)
  await userEvent.click(input)
  // A real click on a button normally takes the focus from the field, yet the field must still be
  // the active element afterwards.
  await userEvent.click(clear().element)
  expect([words.value, document.activeElement]).toEqual(['', input])
  expect(Object.fromEntries(['tap', 'clear', 'change', 'confirm'].map((name) => [name, events(name).length]))).toEqual({
    tap: 1,
    clear: 1,
    change: 1,
    confirm: 0,
  })
  // The field still has the focus here, so it is the empty text that hides the button.
  expect(clear().exists()).toBe(false)
})
