/*
 * Mounts the amount field in a form and checks that 0.01 passes validation, while an empty, zero
 * or negative amount is refused.
 */
import { expect, test } from 'vitest'
import { h, ref } from 'vue'
import VnxForm from '@/components/form/vnx-form.vue'
import { mountInPage } from '@/components/testing'
import AmountField from './amount-field.vue'

test.each([
  ['', false],
  ['0', false],
  ['0.00', false],
  ['-5', false],
  ['0.01', true],
])('a form with the amount "%s" can be saved: %s', async (modelValue, valid) => {
  const form = ref<InstanceType<typeof VnxForm>>()
  mountInPage({ render: () => h(VnxForm, { ref: form }, () => h(AmountField, { modelValue })) })
  // A refused form rejects, which is turned into false here.
  const answer = await form.value!.validateFields().then(
    () => true,
    () => false,
  )
  expect(answer).toBe(valid)
})
