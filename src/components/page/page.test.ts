/*
 * Runs whole pages in a shell and checks what the page container puts around its content: toasts,
 * the question before leaving, the ways back, and the space kept clear at both ends of the screen.
 * The tests mostly build their pages with `frame`, start them under short paths and find them
 * again by `data-path`. Toasts and transitions take time to show up, so their effects are polled
 * for. The insets are custom properties of the root element, which outlive the pages of a test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type Component, h, nextTick, ref } from 'vue'
import { useSave } from '@/hooks/save'
import { ok } from '@/services/testing'
import { dismissLayer } from '@/shell/system'
import { hideToast, showToast } from '@/utils/toast'
import { button, startPages, tap } from '../testing'
import VnxBottomInset from './vnx-bottom-inset.vue'
import VnxPageContainer from './vnx-page-container.vue'

const frame = (props: object, content?: () => unknown): Component => ({
  render: () => h(VnxPageContainer, props, content),
})
const on = (path: string) => document.querySelector(`[data-path=${path}]`)!
const text = (path: string) => on(path)?.textContent ?? ''

// The list measured below must start at exactly 44, which holds only without an inset at the top.
beforeEach(() => document.documentElement.style.setProperty('--inset-top', '0px'))

test('a toast appears on the page on top; a loading one that is covered does not stay', async () => {
  const shell = await startPages({ list: frame({}), edit: frame({}) })
  showToast({ type: 'loading', message: '加载中' })
  await vi.waitFor(() => expect(text('list')).toContain('加载中'))
  // This asks what would receive a tap at that point, so it proves that the mask lies above the
  // content, not just that it exists.
  expect(document.elementFromPoint(50, 400)?.className).toBe('toast-mask')
  await shell.open('edit')
  showToast({ message: '请选择品牌' })
  await vi.waitFor(() => expect(text('edit')).toContain('请选择品牌'))
  // Nobody has called hideToast yet: being covered is enough to end the loading toast.
  await vi.waitFor(() => expect(on('list').querySelector('.toast-mask, .toast')).toBeNull())
  await shell.back()
  showToast({ type: 'loading' })
  // This time the page is covered without waiting for the toast to appear, and hideToast is called
  // while another page is on top. The list must still end up without a toast or a mask.
  await shell.open('edit')
  hideToast()
  await vi.waitFor(() => expect(on('list').querySelector('.toast-mask, .toast')).toBeNull())
})

test('a page that saves takes no taps until that has ended, whatever the user is told meanwhile', async () => {
  let answer = () => {}
  // The promise stays pending until the test calls `answer`, so the page goes on saving through
  // all the toasts in between.
  const send = () => new Promise<ReturnType<typeof ok>>((resolve) => (answer = () => resolve(ok(null))))
  const setup = () => {
    const { save } = useSave({ send, stays: true, done: () => {} })
    return () => h(VnxPageContainer, {}, () => h('button', { onClick: () => save() }, '保存'))
  }
  await startPages({ form: { setup } })
  await tap('保存')
  const isClosed = () => document.elementFromPoint(50, 400)?.className === 'toast-mask'
  await vi.waitFor(() => expect([text('form'), isClosed()]).toEqual([expect.stringContaining('加载中'), true]))
  hideToast()
  showToast({ message: '网络不佳', duration: 100 })
  // The loading toast was hidden and a plain message took its place, yet the mask must stay for as
  // long as the save is pending.
  await vi.waitFor(() => expect([text('form'), isClosed()]).toEqual([expect.stringContaining('网络不佳'), true]))
  // After its 100 ms the message goes, and the loading text returns without another call of
  // showToast.
  await vi.waitFor(() => expect([text('form'), isClosed()]).toEqual([expect.stringContaining('加载中'), true]))
  answer()
  await vi.waitFor(() => expect([text('form'), isClosed()]).toEqual(['保存', false]))
})

test('what loads after a question can be left by the back key, as without one', async () => {
  const shell = await startPages(
    { list: frame({}), question: { render: () => null } },
    { question: { transparent: true } },
  )
  await shell.open('question')
  const closed = shell.back()
  // The question is still closing here, as `back` is awaited only afterwards. The toast must end
  // up on the list and not vanish with the question.
  showToast({ type: 'loading', message: '保存中' })
  await closed
  await vi.waitFor(() => expect(text('list')).toContain('保存中'))
  // False means that there was no layer to dismiss, so the loading toast does not use up a press
  // of the back key.
  expect(dismissLayer()).toBe(false)
  hideToast()
  await vi.waitFor(() => expect(on('list').querySelector('.toast-mask, .toast')).toBeNull())
})

test('a page within a page leaves its messages to that', async () => {
  // Three containers are on the page, one around two others, but only the outer one may show the
  // toast, and outside its own content.
  await startPages({ tabs: frame({}, () => [h(VnxPageContainer), h(VnxPageContainer)]) })
  showToast({ type: 'loading', message: '加载中' })
  await vi.waitFor(() => expect(on('tabs').querySelectorAll('.toast')).toHaveLength(1))
  expect(on('tabs').querySelector('.page-content .toast')).toBeNull()
})

test('only a loading toast is ended from outside', async () => {
  await startPages({ list: frame({}) })
  showToast({ type: 'success', message: '保存成功', duration: 400 })
  hideToast()
  // If hideToast had ended the message, it would be gone by now; 250 ms is still well within its
  // own 400 ms.
  await new Promise((done) => setTimeout(done, 250))
  expect(text('list')).toContain('保存成功')
  await vi.waitFor(() => expect(text('list')).not.toContain('保存成功'))
})

test('a message stands in the middle, but above the buttons of a question', async () => {
  const shell = await startPages({ list: frame({}), edit: frame({ backConfirm: true }) })
  const placeOf = (selector: string) => document.querySelector(selector)!.getBoundingClientRect()
  showToast({ type: 'success', message: '保存成功' })
  await vi.waitFor(() => expect(text('list')).toContain('保存成功'))
  const { top, bottom } = placeOf('.toast')
  // With zero digits toBeCloseTo accepts a difference below half a pixel, which leaves room for
  // rounding.
  expect((top + bottom) / 2).toBeCloseTo(innerHeight / 2, 0)
  await shell.open('edit')
  await tap('返回')
  showToast({ type: 'warning', message: '保存失败' })
  await vi.waitFor(() => expect(text('edit')).toContain('保存失败'))
  // The tap on the arrow has opened the question, so the toast has to move up from the middle to
  // clear its buttons.
  expect(placeOf('[data-path=edit] .toast').bottom).toBeLessThan(placeOf('[data-path=edit] .vnx-confirm footer').top)
})

test('leaving asks first, for the arrow and the back key alike', async () => {
  const shell = await startPages({ list: frame({}), edit: frame({ title: '批量改价', backConfirm: true }) })
  await shell.open('edit')
  await tap('返回')
  await vi.waitFor(() => expect(text('edit')).toContain('是否确认退出批量改价?'))
  await tap('取消')
  await vi.waitFor(() => expect(on('edit').querySelector('.vnx-confirm')).toBeNull())
  // True means that the key was handled: it opened the question again and did not close the page.
  expect(shell.pressBack()).toBe(true)
  await vi.waitFor(() => expect(on('edit').querySelector('.vnx-confirm')).toBeTruthy())
  await tap('确认')
  await vi.waitFor(() => expect(on('edit')).toBeNull())
})

test('a page may take over the back key and the arrow', async () => {
  const onBack = vi.fn()
  const onBackPress = vi.fn()
  const shell = await startPages({ list: frame({}), sell: frame({ autoBack: false, onBack, onBackPress }) })
  await shell.open('sell')
  button('返回')!.click()
  shell.pressBack()
  // The arrow calls only `onBack` and the key only `onBackPress`; if one also set off the other, a
  // count would be two.
  expect([onBack.mock.calls.length, onBackPress.mock.calls.length]).toEqual([1, 1])
  await shell.back() // the app's own way back is never refused
  expect(shell.top()!.route.path).toBe('list')
})

test('the last content can be scrolled above the bar of actions, a list in the page ends above it', async () => {
  document.documentElement.style.setProperty('--inset-bottom', '34px')
  const long = () => [
    h('div', { style: 'height: 2000px' }),
    h('p', { id: 'last' }, '备注'),
    h(VnxBottomInset, () => '保存'),
  ]
  const list = () => [h('div', { id: 'fills', style: 'height: 100%' }), h(VnxBottomInset, () => '保存')]
  const shell = await startPages({
    long: frame({ bottomOperateInset: true }, long),
    list: frame({ bottomOperateInset: true }, list),
  })
  document.querySelector('#last')!.scrollIntoView()
  const bar = () =>
    document.querySelector(`[data-path=${shell.top()!.route.path}] .vnx-bottom-inset`)!.getBoundingClientRect().top
  expect(document.querySelector('#last')!.getBoundingClientRect().bottom).toBeLessThanOrEqual(bar())
  await shell.open('list')
  // Content of full height runs from 44 to the top of the bar, so the bar takes its room from the
  // page and does not lie over the end of a list.
  expect(document.querySelector('#fills')!.getBoundingClientRect()).toMatchObject({ top: 44, bottom: bar() })
  document.documentElement.style.removeProperty('--inset-bottom')
})

test("without a bar of actions the end keeps clear of the phone's own edge, also in a list, which reaches below it", async () => {
  const INSET = 34
  document.documentElement.style.setProperty('--inset-bottom', `${INSET}px`)
  const rows = () => [
    h('div', { style: 'height: 2000px' }),
    h('p', { class: 'last', style: 'height: 40px' }, '没有更多了'),
  ]
  // As a ref it lets the bar appear on a page that is already open, so the change from one way of
  // keeping clear to the other is tested too.
  const hasBar = ref(false)
  const list = () =>
    h('div', { class: 'page-column' }, [
      h('div', { class: 'list scrolls' }, rows()),
      hasBar.value && h(VnxBottomInset, () => '保存'),
    ])
  const shell = await startPages({ long: frame({}, rows), list: frame({}, list) })
  const place = (selector: string) => on(shell.top()!.route.path).querySelector(selector)!.getBoundingClientRect()
  const scrollToEnd = () => {
    // The browser limits scrollTop to the furthest possible position, so any number that is large
    // enough leads to the end.
    for (const box of on(shell.top()!.route.path).querySelectorAll('.scrolls')) box.scrollTop = 1e6
  }
  scrollToEnd()
  // In a window 800 high the last row would end at 766.
  expect(place('.last').bottom).toBe(innerHeight - INSET)
  await shell.open('list')
  scrollToEnd()
  // The box of the list reaches the very edge, while its last row stops 34 above it, so rows
  // scroll through the inset without ending in it.
  expect([place('.last').bottom, place('.list').bottom]).toEqual([innerHeight - INSET, innerHeight])
  hasBar.value = true
  await nextTick()
  scrollToEnd()
  // Now the row ends right at the bar, and the bar reaches the edge. If the list still kept its
  // own 34, there would be a gap between them.
  expect([place('.last').bottom, place('.vnx-bottom-inset').bottom]).toEqual([
    place('.vnx-bottom-inset').top,
    innerHeight,
  ])
  document.documentElement.style.removeProperty('--inset-bottom')
})

test('a phone with a notch shows the logo', async () => {
  await startPages({ list: frame({}) })
  const logo = document.querySelector('.statusbar > i')!
  expect(getComputedStyle(logo).backgroundImage).toContain('header-logo.png')
  document.documentElement.style.setProperty('--inset-top', '40px')
  // The two values stand on either side of the limit: 40 gives the logo no height, 41 gives it the
  // full inset. Reading clientHeight makes the browser apply the new style first, so nothing has
  // to be awaited.
  expect(logo.clientHeight).toBe(0)
  document.documentElement.style.setProperty('--inset-top', '41px')
  expect(logo.clientHeight).toBe(41)
})
