/*
 * Pastes into the sign-in input and checks the value it emits. The list of emitted events has to
 * match as a whole, so a second event with an uncleaned value would fail, too.
 */
import { expect, test } from 'vitest'
import { mountInPage, paste } from '@/components/testing'
import LoginInput from './login-input.vue'

test.each([
  ['text', 'chenchen '],
  ['password', ' a123456A'],
] as const)('a blank that was copied with an entry (%s) refuses nobody', async (type, copied) => {
  const page = mountInPage(LoginInput, { props: { type } })
  await paste(page.get('input').element, copied)
  expect(page.emitted('update:modelValue')).toEqual([[copied.replaceAll(' ', '')]])
})

test.each([
  ['its own number', { type: 'tel' }, '+86 138 0013 8000', '13800138000'],
  ['a code', { type: 'number', maxLength: 6 }, '123 456', '123456'],
] as const)('the phone may fill in %s with blanks', async (_, props, filled, number) => {
  const page = mountInPage(LoginInput, { props })
  await paste(page.get('input').element, filled)
  expect(page.emitted('update:modelValue')).toEqual([[number]])
})
