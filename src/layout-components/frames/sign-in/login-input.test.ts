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

test('the phone may fill in its own number with blanks', async () => {
  const page = mountInPage(LoginInput, { props: { type: 'tel' } })
  await page.get('input').setValue('+86 138 0013 8000')
  expect(page.emitted('update:modelValue')).toEqual([['13800138000']])
})
