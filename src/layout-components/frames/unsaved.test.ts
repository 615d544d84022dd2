/*
 * Drives an editor page as a user would and checks whether leaving it raises the question about
 * unsaved entries. Most cases run for two kinds of form: one that hands over its values, and one
 * that can be judged only by what it shows. A test opens the form on top of a list, touches or
 * changes something, and calls `leave`, which tells whether the list is back in sight. The values
 * are shared by the helpers and made anew for each test.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { h, nextTick, reactive, ref } from 'vue'
import VnxFormItem from '@/components/form/vnx-form-item.vue'
import VnxInput from '@/components/input/vnx-input.vue'
import VnxSwitch from '@/components/switch/vnx-switch.vue'
import VnxTabList from '@/components/tab-list/vnx-tab-list.vue'
import { startPages, tap } from '@/components/testing'
import { useForm } from '@/hooks/edited'
import { useSave } from '@/hooks/save'
import { ok } from '@/services/testing'
import type { Stack } from '@/shell/stack'
import EditorPage from './editor-page.vue'

const send = vi.fn(async () => ok(null))
let values: { name: string; shop: string; price: string; isOwn: boolean }
beforeEach(() => {
  send.mockReset().mockResolvedValue(ok(null))
  values = reactive({ name: '', shop: '', price: '', isOwn: false })
})

const field = (label: string, key: 'name' | 'price', type?: 'digit') =>
  h(VnxFormItem, { label, name: key, required: key === 'name' }, () =>
    h(VnxInput, { type, modelValue: values[key], 'onUpdate:modelValue': (text: string) => void (values[key] = text) }),
  )
/**
 * The shop is shown as plain text and has no field, so a change of it can't come from the user.
 */
const frame = ({ busy, save }: { busy: { value: boolean }; save: () => unknown }) =>
  h(EditorPage, { title: '新增赠品', busy: busy.value, onSave: () => void save() }, () => [
    field('名称', 'name'),
    field('价格', 'price', 'digit'),
    h(VnxSwitch, { modelValue: values.isOwn, 'onUpdate:modelValue': (is: boolean) => void (values.isOwn = is) }),
    h('p', values.shop),
  ])
const saving = (stays: boolean) => ({ stays, add: send, edit: send })
const forms = {
  'whose values are known': (stays = false) => {
    // This form is compared by what `read` answers. The one below hands over no values, so the
    // texts, fields and switches on its page have to tell.
    const form = useForm(values, { read: () => values, ...saving(stays) })
    return () => frame(form)
  },
  'that only shows them': (stays = false) => {
    const form = useSave({ send, stays })
    return () => frame(form)
  },
}

let shell: Stack
async function open(form: () => () => unknown) {
  shell = await startPages({ list: { render: () => null }, edit: { setup: () => form() } as object })
  await shell.open('edit')
}
const on = <Found extends HTMLElement>(selector: string) =>
  document.querySelector<Found>(`[data-path=edit] ${selector}`)!
function enter(label: string, text: string) {
  const input = on<HTMLInputElement>(`[aria-label="${label}"] input`)
  // The focus comes first, as with a real user: what the form holds at the first click, focus or
  // input is what later states are compared with. Setting `value` from a script fires no event, so
  // that follows by hand.
  input.focus()
  input.value = text
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
}
const question = () => on('[role=alertdialog]')
/** Taps the arrow; answers whether the page is closed. */
async function leave() {
  on('[aria-label=返回]').click()
  await flushPromises()
  // False if the question has appeared. Otherwise it waits for the list, so a page that neither
  // asks nor closes fails the test instead of counting as closed.
  return !question() && vi.waitUntil(() => shell.top()!.route.path === 'list')
}

test.each(Object.entries(forms))('a form %s lets go who has entered nothing', async (_, setup) => {
  await open(setup)
  values.shop = '静安旗舰店' // came late
  await nextTick()
  // Enters nothing, but begins the comparison. The late shop is already there and so counts as
  // part of the untouched form.
  on('.label label').click()
  await tap('保存') // a message says that the name is missing
  // The message is now part of the form but may not count as an entry; `shownIn` leaves out
  // `[role=alert]` for that.
  await vi.waitFor(() => expect(on('[role=group] [role=alert]')).toBeTruthy())
  expect(await leave()).toBe(true)
})

const shops = ['静安店', '徐汇店'].map((name, at) => ({ id: `${at}`, name }))
// Things with an id are the same if their ids are, whatever their names or order; photos are plain
// strings, whose order matters. Nothing chosen may be undefined or an empty list.
test.each([
  ['none of the offered ones is chosen', undefined, [], true],
  [
    'the same brand is chosen, which its list names in full',
    { id: '1', name: '爱马仕' },
    { id: '1', name: 'Hermès/爱马仕' },
    true,
  ],
  ['the same shops are chosen in another order', shops, [...shops].reverse(), true],
  ['a shop is taken away', shops, shops.slice(1), false],
  ['photos change places', ['1.png', '2.png'], ['2.png', '1.png'], false],
])('a form lets go or asks when %s', async (_, before, now, letsGo) => {
  const choice = reactive({ chosen: before as unknown })
  await open(() => {
    const form = useForm(choice, { read: () => choice, ...saving(false) })
    return () => frame(form)
  })
  // Has to come before the change: the first touch fixes the state to compare with, and a choice
  // made earlier would belong to it.
  on('.label label').click()
  choice.chosen = now
  await nextTick()
  expect(await leave()).toBe(letsGo)
})

test.each(Object.entries(forms))('a form %s asks before an entry is lost', async (_, setup) => {
  await open(setup)
  on('[role=switch]').click()
  await nextTick()
  // The back key has to lead to the same question as the arrow, which `leave` taps further down.
  expect(shell.pressBack()).toBe(true)
  await vi.waitFor(() => expect(question().textContent).toContain('是否确认退出新增赠品?'))
  await tap('取消')
  await vi.waitFor(() => expect(question()).toBeNull())
  // Who stays keeps his entry. It's then taken back, so that the second question is about the name
  // alone.
  expect(values.isOwn).toBe(true)
  on('[role=switch]').click() // as it was before
  await nextTick()
  enter('名称', '丝巾')
  expect(await leave()).toBe(false)
  await tap('确认')
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('list'))
})

test('a form that only shows its values asks also about a choice among tabs', async () => {
  // Here the page gets neither `useForm` nor `useSave`. The tab's text is the same before and
  // after the tap, so only its state, which `entryIn` reads from the ARIA attributes, can give the
  // choice away.
  const chosen = ref<number>()
  const tabs = () =>
    h(VnxTabList, {
      source: [{ id: 1, name: '同行寄卖' }],
      modelValue: chosen.value,
      'onUpdate:modelValue': (id: unknown) => void (chosen.value = id as number),
    })
  await open(() => () => h(EditorPage, { title: '入库设置' }, tabs))
  await tap('同行寄卖')
  expect(await leave()).toBe(false)
})

test.each(Object.entries(forms))('a form %s asks nothing about what has just been saved', async (_, setup) => {
  await open(setup)
  enter('名称', '丝巾')
  await tap('保存')
  await vi.waitFor(() => expect(on('.toast')?.textContent).toContain('操作成功'))
  expect(await leave()).toBe(true)
})

test('a form that stays open asks about what is entered after a save', async () => {
  await open(() => forms['whose values are known'](true))
  enter('名称', '丝巾')
  await tap('保存')
  await vi.waitFor(() => expect(on('.toast')?.textContent).toContain('操作成功'))
  // The save has made the name part of the saved state, so the price alone has to raise the
  // question. After the second save nothing is left to ask about.
  enter('价格', '9')
  expect(await leave()).toBe(false)
  await tap('取消')
  await vi.waitFor(() => expect(question()).toBeNull())
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  // `send` has been called, but its answer still has to be dealt with before the form counts as
  // saved.
  await flushPromises()
  expect(await leave()).toBe(true)
})

test('who leaves while a save is under way is asked, until it has succeeded', async () => {
  let answer = () => {}
  // A promise runs its function at once, so `answer` is set before the save begins, and the save
  // hangs until it's called.
  send.mockReturnValue(new Promise((resolve) => (answer = () => resolve(ok(null)))))
  await open(forms['that only shows them'])
  enter('名称', '丝巾')
  await tap('保存')
  await vi.waitFor(() => expect(on('.toast-mask')).toBeTruthy())
  shell.pressBack()
  await vi.waitFor(() => expect(question()).toBeTruthy())
  on('.toast-place').style.pointerEvents = 'auto' // so that the browser tells what covers the question, too
  const { x, y, width, height } = question().getBoundingClientRect()
  // The saving mask covers the page, so the middle of the question is probed: the topmost element
  // there has to belong to the question, or nobody could tap its buttons.
  await vi.waitFor(() =>
    expect(question().contains(document.elementFromPoint(x + width / 2, y + height / 2))).toBe(true),
  )
  // Nobody has answered the question. The success settles it, and the page closes by itself; that
  // may take longer than the one second `waitFor` allows by default.
  answer()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('list'), 5000)
})
