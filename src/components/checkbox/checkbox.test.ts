/*
 * Checks how checkboxClick divides the taps: with false both label and box toggle, with true just
 * the box does.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '../testing'
import VnxCheckbox from './vnx-checkbox.vue'

test.each([
  { checkboxClick: false, label: [[true]], box: [[true], [false]] },
  { checkboxClick: true, label: undefined, box: [[true]] },
])('$checkboxClick: what the label and the box do', async ({ checkboxClick, label, box }) => {
  const view = mountInPage(VnxCheckbox, {
    props: { modelValue: false, checkboxClick },
    slots: { default: () => '同意' },
  })
  await view.find('button + span').trigger('click')
  expect(view.emitted('update:modelValue')).toEqual(label)
  await view.find('[role=checkbox]').trigger('click')
  // The events add up: with false, the label's tap has already given true, so the box's tap adds
  // false.
  expect(view.emitted('update:modelValue')).toEqual(box)
})
