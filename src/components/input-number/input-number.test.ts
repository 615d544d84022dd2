/*
 * Tests the number field as its owner sees it: the buttons, typing over a number, and what remains
 * after leaving. The value is kept as text in a ref and handed back after each update, so the
 * field works with a bound value as in a form. Shown text and value are compared separately,
 * because they may differ until the field is left.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { mountInPage } from '../testing'
import VnxInputNumber from './vnx-input-number.vue'

function show(start: string, bounds: object = {}) {
  const value = ref(start)
  const page = mountInPage({
    render: () =>
      h(VnxInputNumber, {
        ...bounds,
        modelValue: value.value,
        'onUpdate:modelValue': (text: string) => (value.value = text),
      }),
  })
  const input = page.find('input').element
  return { value, input, step: (name: '减少' | '增加') => page.find(`[aria-label=${name}]`).trigger('click') }
}

// Without bounds the number stays between 0 and 999. An empty field steps up to 1, but not down.
test.each([
  { start: '', step: '增加', to: '1' },
  { start: '', step: '减少', to: '' },
  { start: '9', step: '增加', to: '10' },
  { start: '999', step: '增加', to: '999' },
  { start: '1', step: '减少', to: '0' },
  { start: '0', step: '减少', to: '0' },
] as const)('$start, $step: $to', async ({ start, step, to }) => {
  const stepper = show(start)
  await stepper.step(step)
  expect(stepper.value.value).toBe(to)
})

test('what is typed replaces the number', async () => {
  const { value, input } = show('3')
  // These listeners put the caret behind the 3. If that were the last word, typing 2 would give 32
  // instead of 2.
  for (const event of ['focus', 'click']) input.addEventListener(event, () => input.setSelectionRange(1, 1)) // as WebKit does
  await userEvent.click(input, { delay: 60 })
  await userEvent.keyboard('2')
  expect(value.value).toBe('2')
})

// "taken" is the value while typing, and is listed only where it differs from what is shown. 1234
// loses its last digit because 999 has three. With a minimum of 1, leaving turns 0 into an empty
// field and 007 into 7.
test.each([
  { typed: '1234', shown: '123', left: '123' },
  { typed: '12x', shown: '12', left: '12' },
  { typed: '-3.7', shown: '3.7', taken: '3', left: '3' },
  { typed: '.5', shown: '.5', taken: '', left: '' },
  { typed: '１２', shown: '１２', taken: '12', left: '12' },
  { typed: '007', shown: '007', left: '7' },
  { typed: '0', shown: '0', left: '' },
])('typed $typed: shows $shown, then $left', async ({ typed, shown, taken = shown, left }) => {
  const { value, input } = show('', { min: 1 })
  await userEvent.type(input, typed)
  expect([input.value, value.value]).toEqual([shown, taken])
  await userEvent.tab()
  expect([input.value, value.value]).toEqual([left, left])
})
