/*
 * Checks in a real browser, where text has a layout, that a text field grows and shrinks with its
 * text.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { mountInPage } from '../testing'
import VnxTextarea from './vnx-textarea.vue'

test('the field is as high as its text, typed or set', async () => {
  const view = mountInPage(VnxTextarea, { props: { modelValue: '' } })
  const field = view.get('textarea').element
  const least = field.offsetHeight
  const fits = () => field.offsetHeight >= field.scrollHeight
  await view.setProps({ modelValue: '成色很好，带全套附件。'.repeat(20) })
  expect([field.offsetHeight > 2 * least, fits()]).toEqual([true, true])
  const before = field.offsetHeight
  await userEvent.type(field, '{Enter}{Enter}')
  expect([field.offsetHeight > before, fits()]).toEqual([true, true])
  await view.setProps({ modelValue: '好' })
  // Shrinking needs its own check: scrollHeight is never less than the field's present inner
  // height, so it can't by itself tell that less would do.
  expect(field.offsetHeight).toBe(least)
})
