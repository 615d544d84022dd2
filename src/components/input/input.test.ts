/*
 * Types, pastes and composes text in a real field, and checks that the owner gets what was meant
 * while the field shows what was written. Most tests compare the two: the bound value must be
 * right after each key, and the field is tidied when it is left. What can't be meant or is too
 * long must leave value, caret and selection as they were. Amounts, phone numbers, cards and names
 * differ in how they are read and in how their length is limited.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import { phoneTail, plainNumber } from '@/utils/plain-number'
import { compose, mountInPage, paste } from '../testing'
import VnxInput from './vnx-input.vue'

/** A field with its value bound, as on every page. */
function show(props: object, start = '') {
  // The ref plays the owner: each update comes back as modelValue. The field must recognise its
  // own value there, or "12." would turn into "12" before the cents are typed.
  const value = ref(start)
  const page = mountInPage({
    render: () =>
      h(VnxInput, {
        ...props,
        modelValue: value.value,
        'onUpdate:modelValue': (text: string) => (value.value = text),
      }),
  })
  return { value, field: page.get('input').element }
}

// A comma with three digits behind it groups thousands, one with a single digit behind it stands
// for the decimal point. More than two decimals are rounded: 3.456 gives 3.46.
test.each([
  ['3.456', '3.46'],
  ['7.00', '7'],
  ['-43000', '43000'],
  ['43 000', '43000'],
  ['43,000', '43000'],
  ['4-3000', '43000'],
  ['12..5', '12.5'],
  ['12.', '12'],
  ['36,5', '36.5'],
  ['３０。５', '30.5'],
  ['.', ''],
])('"%s", key by key, is the amount "%s", whether the field is left or not', async (written, amount) => {
  const { value, field } = show({ type: 'digit' })
  await userEvent.type(field, written)
  // Looked at before the field is left, because a form can be sent without that.
  expect(value.value).toBe(amount)
  await userEvent.tab()
  expect([value.value, field.value]).toEqual([amount, amount])
})

// The last two can't be read as an amount, so the 99 stays instead of becoming 1.25 or 2027.
test.each([
  ['¥ 1,236,000.50', '1236000.5'],
  ['-43,000', '43000'],
  ['12000 元', '12000'],
  ['￥１２，８００', '12800'],
  ['1.25万', '99'],
  ['2027-06-16', '99'],
])('a copied "%s" makes a price of 99 "%s"', async (copied, amount) => {
  const { value, field } = show({ type: 'digit' }, '99')
  field.select()
  await paste(field, copied)
  expect(value.value).toBe(amount)
})

test('a slip leaves the caret where it was, and what is selected is still replaced by the next digit', async () => {
  const { value, field } = show({ type: 'digit' }, '1234')
  field.focus()
  field.setSelectionRange(1, 1)
  await userEvent.keyboard('-')
  // While text is being composed the field leaves it alone; it is refused when the composition
  // ends, and the caret goes back to where it was at the start. So the 0 lands behind the 1:
  // 10234. With the caret at the end it would be 12340.
  await compose(field, ['s', 'san'], '三')
  await userEvent.keyboard('0')
  expect(value.value).toBe('10234')
  field.select()
  // The refused "-" must restore the selection, so that 5 replaces the whole number.
  await userEvent.keyboard('-5')
  expect([value.value, field.value]).toEqual(['5', '5'])
})

test('a hidden amount stays as it is until somebody types another one', async () => {
  const { value, field } = show({ type: 'digit' }, '***')
  // The 5 makes "***5" for a moment. Deleting it leaves exactly the text the owner gave, which
  // counts as that value although it is no number.
  await userEvent.type(field, '5{Backspace}') // a slip
  expect(value.value).toBe('***')
  await userEvent.tab()
  expect([value.value, field.value]).toEqual(['***', '***'])
  await userEvent.type(field, '5')
  expect(value.value).toBe('5')
  await userEvent.tab()
  expect(field.value).toBe('5')
})

// Some of these are longer than 11 characters, the second has 17. The limit therefore has to count
// the digits that are meant, not the characters copied.
test.each(['\u202D138 0013 8000\u202C', '+86 138 0013 8000', '138-0013-8000', '１３８００１３８０００'])(
  'a phone number that was copied as "%s" is complete',
  async (copied) => {
    const { value, field } = show({ type: 'tel', maxlength: 11 })
    await paste(field, copied)
    expect(value.value).toBe('13800138000')
  },
)

// The card has 23 characters with its blanks, but 19 digits, which fit into 20. A landline keeps
// the hyphen behind its area code, so its limit is 13.
test.each([
  ['a bank card', { maxlength: 20, readAs: plainNumber }, '6222 0212 3456 7890 123', '6222021234567890123'],
  ['a phone', { type: 'tel', maxlength: 11 }, '138 0013 8000', '13800138000'],
  ['a landline', { type: 'tel', maxlength: 13 }, '0571-88886666', '0571-88886666'],
  ['a landline in brackets', { type: 'tel', maxlength: 13 }, '(0571) 8888-6666', '0571-88886666'],
  ['a Japanese phone', { type: 'tel', maxlength: 11 }, '090-1234-5678', '09012345678'],
] as const)('%s keeps its end, typed in groups or copied', async (_, props, written, number) => {
  for (const write of [userEvent.type, paste]) {
    const { value, field } = show(props)
    await write(field, written)
    expect(value.value).toBe(number)
  }
})

// Cutting before reading would go wrong in both: the first four characters of the phone number are
// "138 ", and the invisible sign before the name would take one of its three places.
test.each([
  ['the last four digits', { type: 'number', maxlength: 4, readAs: phoneTail }, '138 0013 8765', '8765'],
  ['a WeChat name that turns round what follows it', { maxlength: 3 }, '\u202E陈小雨\u202C', '陈小雨'],
] as const)('%s: what is copied is not cut off at the wrong place', async (_, props, copied, text) => {
  const { value, field } = show(props)
  await paste(field, copied)
  expect(value.value).toBe(text)
})

test('a number that is too long is not cut off: the field says so, and keeps what it has', async () => {
  const told = vi.fn()
  // What bus.on returns is called when the test ends, so the listener doesn't outlive it.
  onTestFinished(bus.on(GlobalEvents.SHOW_TOAST, told))
  const { value, field } = show({ type: 'tel', maxlength: 11 }, '13900000001')
  field.select()
  // These are 12 digits. Cut to 11 they would look like a proper number of somebody else, so the
  // old one stays.
  await paste(field, '138 0013 80001')
  expect(value.value).toBe('13900000001')
  expect(told).toHaveBeenCalledExactlyOnceWith({ message: '最多11位' })
})

test.each([
  ['¥9,000', '9000', { type: 'digit' }],
  ['-500', '500', { type: 'digit' }],
  ['138 0013 1111', '1111', { type: 'number', maxlength: 4, readAs: phoneTail }],
  ['+86 138 0013 8000', '13800138000', { type: 'tel', maxlength: 11 }],
] as const)('a copied "%s" is shown as %s, can be taken back and deleted', async (copied, meant, props) => {
  const { value, field } = show(props, '77')
  field.select()
  await paste(field, copied)
  expect([value.value, field.value]).toEqual([meant, meant])
  // The cleaned text has to go in as a step that the browser can undo; then Ctrl+Z brings back the
  // 77 in the field and in the value.
  await userEvent.keyboard('{Control>}z{/Control}')
  expect([value.value, field.value]).toEqual(['77', '77'])
  field.select()
  await paste(field, copied)
  // 20 presses are more than the longest text here needs, so 88 starts in an empty field.
  await userEvent.keyboard('{Backspace>20/}88')
  expect([value.value, field.value]).toEqual(['88', '88'])
})

// 9,000 goes in as 9000, which gives 190002. 000.50 alone would mean 0.5, but behind 12 that would
// make 120.5 instead of 12000.50, so it goes in as copied.
test.each([
  ['9,000', 1, '19000|2'],
  ['000.50', 2, '12000.50|'],
])('a copied "%s" goes into a 12 at %d, and the caret stands behind it', async (copied, at, shown) => {
  const { value, field } = show({ type: 'digit' }, '12')
  field.setSelectionRange(at, at)
  await paste(field, copied)
  const caret = field.selectionStart!
  expect(`${field.value.slice(0, caret)}|${field.value.slice(caret)}`).toBe(shown)
  // Compared as numbers, because the field may show 12000.50 while the value is 12000.5.
  expect(Number(value.value)).toBe(Number(field.value))
})

test('a sign that has lost its number can be deleted, too, and is no price', async () => {
  const { value, field } = show({ type: 'digit' }, '9')
  field.focus()
  // The text is "¥9" before Backspace. The "¥" left over can't be read, yet a deletion is let in,
  // and the value becomes empty.
  await userEvent.keyboard('{Home}¥{End}{Backspace}')
  expect([value.value, field.value]).toEqual(['', '¥'])
  await userEvent.tab()
  expect(field.value).toBe('')
})

test('an amount has as many digits as can be calculated with, and cents', async () => {
  const told = vi.fn()
  onTestFinished(bus.on(GlobalEvents.SHOW_TOAST, told))
  const { value, field } = show({ type: 'digit' })
  // The 13th digit is refused with a message, and ".99" then follows the 12 digits that are there.
  // The result has 15 characters, because cents don't count towards the 12.
  await userEvent.type(field, '1234567890123.99')
  field.select()
  // The copied amount is refused as a whole, which gives the second message and leaves the value
  // from typing.
  await paste(field, '1234567890123.99')
  expect(value.value).toBe('123456789012.99')
  expect(told.mock.calls).toEqual([[{ message: '最多12位' }], [{ message: '最多12位' }]])
})
