import { expect, test } from 'vitest'
import { phoneTail, plainNumber } from '@/utils/plain-number'
import { mountInPage, paste } from '../testing'
import VnxInput from './vnx-input.vue'

test.each([
  ['3.456', '3.46'],
  ['7.00', '7'],
  ['-3', '0'],
  ['¥ 1,236,000.50', '1236000.5'],
  ['36,5', '36.5'],
  ['12000 元', '12000'],
  ['３０。５', '30.5'],
  ['￥１２，８００', '12800'],
  ['.', ''],
  ['', ''],
])('"%s" becomes the amount "%s" when its field is left', async (written, amount) => {
  const page = mountInPage(VnxInput, { props: { type: 'digit' } })
  const field = page.get('input')
  await field.setValue(written)
  await field.trigger('blur')
  expect(field.element.value).toBe(amount)
})

test.each(['\u202D138 0013 8000\u202C', '+86 138 0013 8000', '138-0013-8000', '１３８００１３８０００'])(
  'a phone number that was copied as "%s" is complete',
  async (copied) => {
    const page = mountInPage(VnxInput, { props: { type: 'tel', maxlength: 11 } })
    await paste(page.get('input').element, copied)
    expect(page.emitted('update:modelValue')).toEqual([['13800138000']])

    const filled = mountInPage(VnxInput, { props: { type: 'tel' } }).get('input') // by the phone itself
    await filled.setValue(copied)
    await filled.trigger('blur')
    expect(filled.element.value).toBe('13800138000')
  },
)

test.each([
  ['a bank card', { maxlength: 20, pasteAs: plainNumber }, '6222 0212 3456 7890 123', '6222021234567890123'],
  ['a Japanese phone', { type: 'tel', maxlength: 11 }, '090-1234-5678', '09012345678'],
  ['the last four digits', { type: 'number', maxlength: 4, pasteAs: phoneTail }, '138 0013 8765', '8765'],
  ['a WeChat name that turns round what follows it', { maxlength: 3 }, '\u202E陈小雨\u202C', '陈小雨'],
] as const)('%s: what is copied is not cut off at the wrong place', async (_, props, copied, text) => {
  const page = mountInPage(VnxInput, { props })
  await paste(page.get('input').element, copied)
  expect(page.emitted('update:modelValue')).toEqual([[text]])
})

test('a field for amounts ignores what makes no number, so that a price is not saved as 0', async () => {
  const page = mountInPage(VnxInput, { props: { type: 'digit' } })
  const field = page.get('input')
  for (const written of ['12000.', '12000..', '12000 0']) await field.setValue(written)
  expect([field.element.value, page.emitted('update:modelValue')]).toEqual(['12000.', [['12000.']]])
})
