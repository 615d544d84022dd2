/*
 * Checks the form, its rows and the controls that register with them through useField. Most cases
 * mount a form with show, around rows that hold the minimal Control. Values go from the controls
 * to the form for validateFields and getFields, and from setFieldsValue back to the controls;
 * messages are read from the page. A check that fails rejects its promise, which answer turns into
 * a plain result. Changes need a rendering step before they can be seen, hence the nextTick calls.
 */
import { expect, test, vi } from 'vitest'
import { type Component, type VNodeChild, defineComponent, h, nextTick, ref, shallowRef } from 'vue'
import VnxFormDatePicker from '../form-picker/vnx-form-date-picker.vue'
import VnxFormPagePicker from '../form-picker/vnx-form-page-picker.vue'
import VnxFormSimplePicker from '../form-picker/vnx-form-simple-picker.vue'
import VnxInputNumber from '../input-number/vnx-input-number.vue'
import VnxInput from '../input/vnx-input.vue'
import VnxTabList from '../tab-list/vnx-tab-list.vue'
import VnxTextarea from '../textarea/vnx-textarea.vue'
import { mountInPage } from '../testing'
import { type FormControlType, useField } from './registry'
import type { FormRule } from './rules'
import VnxFormItem from './vnx-form-item.vue'
import VnxForm from './vnx-form.vue'

/** A control as small as one can be; a tap is the user's change to "new". */
const Control = defineComponent<{ value?: unknown; type?: FormControlType }>(
  (props) => {
    // The prop is read once, so later only a tap or the form changes the value.
    const value = ref(props.value)
    const { clearValidate } = useField({
      type: props.type ?? 'input',
      // A function, so that the form reads the value of the moment and not the one at
      // registration.
      getValue: () => value.value,
      setValue: (now) => void (value.value = now),
    })
    return () =>
      h('button', { class: 'field', onClick: () => ((value.value = 'new'), clearValidate()) }, String(value.value))
  },
  { props: ['value', 'type'] },
)
const row = (
  name: string,
  value?: unknown,
  { type, ...props }: { type?: FormControlType; required?: boolean; rules?: FormRule[]; labelWidth?: number } = {},
) => h(VnxFormItem, { key: name, name, label: `(${name})`, ...props }, () => h(Control, { value, type }))

/**
 * The rows are passed as a function and run while the form renders, so a ref read in them can add,
 * rename or remove rows later.
 */
function show(rows: () => VNodeChild) {
  const form = ref<InstanceType<typeof VnxForm>>()
  const page = mountInPage({ render: () => h(VnxForm, { ref: form }, rows) })
  return { page, form: form.value!, messages: () => page.findAll('[role=alert]').map((message) => message.text()) }
}
const refused = Symbol('refused')
/**
 * A failed check rejects with an empty message. Another error is handed back as it is, so that a
 * rule that throws isn't mistaken for a refusal.
 */
const answer = (check: Promise<object>) => check.catch((error: Error) => (error.message === '' ? refused : error))

const short: FormRule = { validate: (text) => text.length < 4, message: '太长' }
/**
 * This throws on an array, so the cases with an empty list also show that the rules don't get to
 * see it.
 */
const small: FormRule = { validate: (text) => text === text.toLowerCase(), message: '不能大写' }
// The number 0 and false count as empty in a required row, the text "0" doesn't. The type picks
// the wording, to enter or to choose. Rules run in their order and the first that fails gives the
// message: "TOOLONG" breaks both but shows that of short, while "BIG" with its three letters
// passes short and fails small.
test.each<[value: unknown, type: FormControlType, required: boolean, message?: string]>([
  [undefined, 'input', true, '请输入(a)'],
  ['', 'textarea', true, '请输入(a)'],
  [0, 'input', true, '请输入(a)'],
  ['0', 'input', true],
  [false, 'switch', true, '请输入(a)'],
  [null, 'calendar-picker', true, '请选择(a)'],
  [[], 'multiple-simple-picker', true, '请选择(a)'],
  [[], 'multiple-simple-picker', false], // a rule that reads it would throw
  ['', 'input', false],
  ['TOOLONG', 'input', false, '太长'],
  ['BIG', 'input', true, '不能大写'],
])('%j in a row of type %s, required: %s', async (value, type, required, message) => {
  const { form, messages } = show(() => row('a', value, { type, required, rules: [short, small] }))
  expect(await answer(form.validateFields())).toEqual(message ? refused : { a: value })
  expect(messages()).toEqual(message ? [message] : [])
})

test('a check looks at every row, or at the named ones, and gives their values', async () => {
  const { form, messages } = show(() => [
    row('a', '', { required: true }),
    row('b', 'x'),
    row('c', undefined, { required: true }),
    row('d', 0),
  ])
  // The result holds null for the number 0 and for a name without a row, whereas getFields below
  // still gives 0. The empty required rows aren't named, so they neither fail the check nor get a
  // message.
  expect(await answer(form.validateFields(['b', 'd', 'nowhere']))).toEqual({ b: 'x', d: null, nowhere: null })
  expect(messages()).toEqual([])
  expect(await answer(form.validateFields())).toBe(refused)
  expect(messages()).toEqual(['请输入(a)', '请输入(c)'])
  expect(form.getFields()).toEqual({ a: '', b: 'x', c: undefined, d: 0 })
})

test('a message stays until the user edits the field or the form sets or clears it', async () => {
  const { page, form, messages } = show(() => ['a', 'b', 'c'].map((name) => row(name, '', { required: true })))
  await answer(form.validateFields())
  // The first field is that of row a, so its message alone goes.
  await page.find('.field').trigger('click')
  expect(messages()).toEqual(['请输入(b)', '请输入(c)'])
  // A value set by the form clears the message of its row as well; the name without a row is
  // passed over and doesn't turn up in getFields.
  await form.setFieldsValue({ b: 'given', nowhere: 1 })
  await nextTick()
  expect(messages()).toEqual(['请输入(c)'])
  form.clearValidate()
  await nextTick()
  expect(messages()).toEqual([])
  expect(form.getFields()).toEqual({ a: 'new', b: 'given', c: '' })
})

test('a value that the page fills in is no longer asked for, but may still be wrong', async () => {
  const text = ref('')
  const { form, messages } = show(() =>
    h(VnxFormItem, { name: 'a', label: '(a)', required: true, rules: [short] }, () =>
      h(VnxInput, { modelValue: text.value }),
    ),
  )
  await answer(form.validateFields())
  expect(messages()).toEqual(['请输入(a)'])
  // The page changes the value here, not the user. The old message goes, but the rules aren't run
  // until the next check, which then finds the text too long.
  text.value = 'TOOLONG'
  await vi.waitFor(() => expect(messages()).toEqual([]))
  await answer(form.validateFields())
  expect(messages()).toEqual(['太长'])
})

test('the form knows the rows on screen, by their present names', async () => {
  const names = shallowRef(['a', 'b'])
  // The key is the position, so the second row stays the same component while its name changes.
  const { form } = show(() =>
    names.value.map((name, at) => h(VnxFormItem, { key: at, name }, () => h(Control, { value: at }))),
  )
  // A rename and a new row in one step. The call below comes before the new row is rendered, so
  // setFieldsValue has to wait for it, or the value would be lost.
  names.value = ['a', 'renamed', 'late']
  await form.setFieldsValue({ late: 'filled in the step that shows it' })
  expect(form.getFields()).toEqual({ a: 0, renamed: 1, late: 'filled in the step that shows it' })
  names.value = ['a']
  await nextTick()
  // Rows that have left the screen are forgotten along with their values.
  expect(form.getFields()).toEqual({ a: 0 })
})

test('of rows with the same name, as each of several goods has them, only those on screen are checked', async () => {
  const values = shallowRef(['known', ''])
  const { form } = show(() =>
    values.value.map((value) =>
      h(VnxFormItem, { key: value, name: 'place', required: true }, () => h(Control, { value })),
    ),
  )
  expect(await answer(form.validateFields())).toBe(refused)
  // The row with the empty value goes while one of the same name stays; if the form still knew the
  // former, the check would go on failing.
  values.value = ['known']
  await nextTick()
  expect(await answer(form.validateFields())).toEqual({ place: 'known' })
})

test('a text field has the name of its row, is tied to its message, and takes the focus from a tap on the label', async () => {
  const { page, form } = show(() =>
    h(VnxFormItem, { name: 'count', label: '数量', required: true }, () => [h(Control), h(VnxInputNumber)]),
  )
  // The check has to fail first: the message that the field points to comes from it.
  await answer(form.validateFields())
  await nextTick()
  const input = page.get('input')
  expect(input.attributes()).toMatchObject({ 'aria-label': '数量', 'aria-required': 'true', 'aria-invalid': 'true' })
  // The attribute holds the id of the message, so following it proves that the two are tied
  // together.
  expect(document.getElementById(input.attributes('aria-describedby')!)!.textContent).toBe('请输入数量')
  await page.get('label').trigger('click')
  expect(document.activeElement).toBe(input.element)
})

test('a tap on the label opens a choice, unless it is locked', async () => {
  const locked = ref(true)
  const { page } = show(() =>
    h(VnxFormItem, { label: '成色' }, () =>
      h(VnxFormSimplePicker, { title: '成色', dataSource: [{ id: 1, name: 'N' }], disabled: locked.value }),
    ),
  )
  // The source has a single entry, so the count of options is 1 when the list is open and 0 when
  // the tap was ignored.
  const shows = async () => {
    await page.get('label').trigger('click')
    return document.querySelectorAll('[role=option]').length
  }
  expect(await shows()).toBe(0)
  locked.value = false
  await nextTick()
  expect(await shows()).toBe(1)
})

test('a required row shows a star, unless its label has no width', () => {
  const { page } = show(() => [row('a', '', { required: true }), row('b', '', { required: true, labelWidth: 0 })])
  expect(page.text()).toMatch(/^\(a\)\s\*/)
  // Both rows are required, so a single star shows that the row without a label width has none.
  expect(page.text().match(/\*/g)).toHaveLength(1)
})

/**
 * The real controls, each with a value in the form that a page would bind to it; the page picker
 * takes a whole record, the others a text.
 */
const fields: [string, Component, unknown][] = [
  ['line of text', VnxInput, 'Z'],
  ['long text', VnxTextarea, 'Z'],
  ['row of choices', VnxTabList, '1'],
  ['list to pick from', VnxFormSimplePicker, '1'],
  ['record from another page', VnxFormPagePicker, { id: '1', name: 'Chanel' }],
  ['day', VnxFormDatePicker, '2026-12-01'],
]
test.each(fields)(
  'a %s is what the page binds, also when that is taken away, and may stay empty once it is locked',
  async (_, field, value) => {
    const bound = shallowRef<object>({ modelValue: value })
    const { form } = show(() => h(VnxFormItem, { name: 'a', required: true }, () => h(field, bound.value)))
    expect(await form.validateFields()).toEqual({ a: value })
    // A bound value that becomes undefined has to empty the field; if the last one were kept, the
    // required check would pass.
    bound.value = { modelValue: undefined }
    await nextTick()
    expect(await answer(form.validateFields())).toBe(refused)
    // The row is still required and empty, but a user can't fill a locked field, so the check must
    // let it pass.
    bound.value = { disabled: true }
    await nextTick()
    expect(await answer(form.validateFields())).not.toBe(refused)
  },
)

test('a row works without a form, a control without a row', async () => {
  const page = mountInPage({ render: () => [row('a', 1), h(Control, { value: 2 })] })
  // A tap calls clearValidate in both, which must not throw although there is no form, or not even
  // a row, to tell.
  for (const field of page.findAll('.field')) await field.trigger('click')
  expect(page.findAll('.field').map((field) => field.text())).toEqual(['new', 'new'])
})
