/*
 * Checks the confirm box and WordText, the text that decides where its lines may break. The box is
 * looked up in the document, not in the mounted wrapper, and its cases count on a window 812
 * pixels high. The keyboard is simulated through the shared keyboardHeight, which has to go back
 * to 0 after the test.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { keyboardHeight } from '@/shell'
import { mountInPage } from '../testing'
import VnxConfirm from './vnx-confirm.vue'
import WordText from './word-text.vue'

test.each([
  { props: {}, cancel: [[]] },
  { props: { maskClose: false }, cancel: undefined },
])('$props: what a tap beside the box does', async ({ props, cancel }) => {
  const view = mountInPage(VnxConfirm, { props: { visible: true, text: '确认删除？', ...props } })
  await nextTick()
  // A tap inside the box must not cancel: after both taps one cancel without arguments is
  // expected, or none with maskClose off.
  document.querySelector<HTMLElement>('.confirm-body')!.click()
  document.querySelector<HTMLElement>('.vnx-overlay')!.click()
  expect(view.emitted('cancel')).toEqual(cancel)
})

test('a long text scrolls, the buttons stay', async () => {
  mountInPage(VnxConfirm, {
    props: { visible: true, title: '提示', text: '该商品已被锁定。\n'.repeat(80), showCancel: false },
  })
  await nextTick()
  // Eighty lines are higher than the window, so the button stays on screen only if the text
  // scrolls by itself.
  const button = document.querySelector('.vnx-confirm footer button')!.getBoundingClientRect()
  expect(button.bottom).toBeLessThan(812)
  expect(button.width).toBeGreaterThan(300)
})

test('the keyboard covers neither the buttons nor the field that is typed into', async () => {
  mountInPage(VnxConfirm, {
    props: { visible: true, title: '修改价格' },
    slots: { default: () => [h('div', { style: 'flex: none; height: 300px' }), h('input', { id: 'field' })] },
  })
  await nextTick()
  document.querySelector<HTMLElement>('#field')!.focus()
  // Spied on after the focus, so that scrolling caused by the focus isn't counted.
  const moveWindow = vi.spyOn(window, 'scrollTo')
  keyboardHeight.value = 450
  onTestFinished(() => void (keyboardHeight.value = 0))
  const boxOf = (selector: string) => document.querySelector(selector)!.getBoundingClientRect()
  // The keyboard leaves 812 - 450 = 362 pixels, and the footer has to end above that line.
  await vi.waitFor(() => expect(boxOf('.vnx-confirm footer').bottom).toBeLessThan(812 - 450))
  expect(boxOf('#field').bottom).toBeLessThan(boxOf('.vnx-confirm footer').top + 1)
  expect(boxOf('.vnx-overlay').height).toBe(812)
  expect(moveWindow).toHaveBeenCalledExactlyOnceWith(0, 0) // an iPhone has moved it up
})

test('lines break between words, and within those that are longer than a line', () => {
  const text = '该商品已删除，单号RS20251224000100010001'
  const { element } = mountInPage(WordText, { props: { text }, attrs: { style: 'display: block; width: 60px' } })
  // Empty text nodes, such as Vue puts around fragments, are left out.
  const parts = [...element.childNodes].filter((node) => node instanceof Text && node.data)
  expect(parts.map(({ textContent }) => textContent).join('')).toBe(text)
  // A piece that runs over several lines has one rectangle per line, so more than one means that
  // it was broken inside.
  const broken = parts.filter((part) => {
    const range = document.createRange()
    range.selectNodeContents(part)
    return range.getClientRects().length > 1
  })
  expect(broken.map(({ textContent }) => textContent)).toEqual(['RS20251224000100010001'])
})

test.each(['2027-01-02', '01-02 12:28'])('%s stays in one line', (moment) => {
  const heightOf = (text: string) =>
    mountInPage(WordText, { props: { text }, attrs: { style: 'display: block; width: 60px' } }).element.offsetHeight
  // At 60 pixels a broken date would be higher than the four digits, which fit in one line.
  expect(heightOf(moment)).toBe(heightOf('2027'))
})

test.each([
  '商品|（编号|601）|入库，|请|核对', // beside punctuation, which WebKit has to be told
  '电话|0571-62580011，|2027-01-02|保存',
])('where lines may break: %s', (broken) => {
  const { element } = mountInPage(WordText, { props: { text: broken.replaceAll('|', '') } })
  // The wbr tags have to become bars before the other tags are removed, or the breaks would be
  // lost with them.
  expect(element.innerHTML.replace(/<wbr>/g, '|').replace(/<.*?>/g, '')).toBe(broken)
})
