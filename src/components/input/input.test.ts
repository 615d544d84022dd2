import { expect, test } from 'vitest'
import { mountInPage } from '../testing'
import VnxInput from './vnx-input.vue'

test.each([
  ['3.456', '3.46'],
  ['7.00', '7'],
  ['-3', '0'],
  ['¥ 1,236,000.50', '1236000.5'],
  ['36,5', ''],
  ['.', ''],
  ['', ''],
])('"%s" becomes the amount "%s" when its field is left', async (written, amount) => {
  const page = mountInPage(VnxInput, { props: { type: 'digit' } })
  const field = page.get('input')
  await field.setValue(written)
  await field.trigger('blur')
  expect(field.element.value).toBe(amount)
})
