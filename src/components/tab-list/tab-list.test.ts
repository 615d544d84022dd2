/*
 * Checks a row of choices, of which one or several can be chosen, alone and as a field of a form.
 * The table taps buttons and compares the whole series of events; the form test goes the other way
 * and sets the value from outside.
 */
import { expect, test } from 'vitest'
import { h, nextTick, ref } from 'vue'
import VnxFormItem from '../form/vnx-form-item.vue'
import VnxForm from '../form/vnx-form.vue'
import { mountInPage } from '../testing'
import VnxTabList from './vnx-tab-list.vue'

/**
 * The first id is 0, so a check for truthiness would lose a valid choice.
 */
const source = [
  { id: 0, name: '全新' },
  { id: 1, name: '98新' },
  { id: 2, name: '95新' },
]

// `taps` are positions of buttons. Several choices keep the order of the taps, and a second tap
// takes one out: 2, 0, 2 gives [2], [2, 0], [0].
test.each([
  { multiple: false, taps: [0, 2], values: [0, 2] },
  { multiple: false, taps: [0, 0], values: [0, undefined] },
  { multiple: true, taps: [2, 0, 2], values: [[2], [2, 0], [0]] },
  { multiple: true, modelValue: ['2', '0'], taps: [2], values: [['0']] }, // a server's numbers, written as texts
  { multiple: true, disabledId: [2], taps: [2, 0], values: [[0]] },
  { multiple: false, disabled: true, taps: [0], values: undefined },
])('%o', async ({ taps, values, ...props }) => {
  const tabs = mountInPage(VnxTabList, { props: { source, ...props } })
  for (const at of taps) await tabs.findAll('button')[at]!.trigger('click')
  // Without any event `emitted` returns undefined, which is why the disabled case expects
  // undefined and not an empty list.
  expect(tabs.emitted('change')).toEqual(values?.map((value) => [value]))
  expect(tabs.emitted('update:modelValue')).toEqual(tabs.emitted('change'))
})

test('in a form it is read and filled, and a tap clears the message', async () => {
  const form = ref<InstanceType<typeof VnxForm>>()
  const page = mountInPage({
    render: () =>
      h(VnxForm, { ref: form }, () =>
        h(VnxFormItem, { name: 'state', label: '成色', required: true }, () =>
          h(VnxTabList, { source, multiple: true }),
        ),
      ),
  })
  await expect(form.value!.validateFields()).rejects.toThrow()
  await nextTick()
  expect(page.find('[role=alert]').text()).toBe('请选择成色')
  await page.findAll('button')[1]!.trigger('click')
  expect(page.find('[role=alert]').exists()).toBe(false)
  // A single id is given to a list of several; it is read back as [2].
  await form.value!.setFieldsValue({ state: 2 })
  await nextTick()
  expect(page.findAll('[aria-pressed=true]').map((tab) => tab.text())).toEqual(['95新'])
  expect(form.value!.getFields()).toEqual({ state: [2] })
})
