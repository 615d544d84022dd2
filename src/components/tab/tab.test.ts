/*
 * Checks a switch of segments in which one always shows as chosen, the first if nothing is set.
 * The tests tell apart what a tap does, which is announced, and what a form or parent sets, which
 * shows without a `change` event.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import VnxFormItem from '../form/vnx-form-item.vue'
import VnxForm from '../form/vnx-form.vue'
import { mountInPage } from '../testing'
import VnxTab from './vnx-tab.vue'

const source = [
  { id: 1, name: '增加' },
  { id: 2, name: '减少' },
]
/**
 * Reads the choice from the attribute that screen readers use, so the tests don't depend on class
 * names.
 */
const chosen = (view: { find: (selector: string) => { text: () => string } }) => view.find('[aria-checked=true]').text()

test('the first segment shows as chosen without an event; only a new choice is announced', async () => {
  const view = mountInPage(VnxTab, { props: { source } })
  expect(chosen(view)).toBe('增加')
  const [first, second] = view.findAll('button')
  // This segment already shows as chosen, so the tap changes nothing and must stay silent.
  await first!.trigger('click')
  expect(view.emitted()).not.toHaveProperty('change')
  await second!.trigger('click')
  expect([view.emitted('update:modelValue'), view.emitted('change')]).toEqual([[[2]], [[2]]])
  expect(chosen(view)).toBe('减少')
})

test('a form reads the segment that shows as chosen, and sets it without an event', async () => {
  const form = ref<InstanceType<typeof VnxForm>>()
  const page = mountInPage({
    render: () => h(VnxForm, { ref: form }, () => h(VnxFormItem, { name: 'change' }, () => h(VnxTab, { source }))),
  })
  // Nobody has set a value: the form must get the id 1 that the user sees as chosen.
  expect(form.value!.getFields()).toEqual({ change: 1 })
  await form.value!.setFieldsValue({ change: 2 })
  await vi.waitFor(() => expect(chosen(page)).toBe('减少'))
  expect(page.getComponent(VnxTab).emitted()).not.toHaveProperty('change')
})

test('disabled: taps do nothing, the parent still sets it', async () => {
  const view = mountInPage(VnxTab, { props: { source, modelValue: 1, disabled: true } })
  // A native click, because `trigger` of the test utilities does nothing on a disabled element and
  // would prove nothing here.
  view.findAll('button')[1]!.element.click()
  expect(view.emitted()).toEqual({})
  await view.setProps({ modelValue: 2 })
  expect(chosen(view)).toBe('减少')
})
