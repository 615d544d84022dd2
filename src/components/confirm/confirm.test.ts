import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { mountInPage } from '../testing'
import VnxConfirm from './vnx-confirm.vue'
import WordText from './word-text.vue'

test.each([
  { props: {}, cancel: [[]] },
  { props: { maskClose: false }, cancel: undefined },
])('$props: what a tap beside the box does', async ({ props, cancel }) => {
  const view = mountInPage(VnxConfirm, { props: { visible: true, text: '确认删除？', ...props } })
  await nextTick()
  document.querySelector<HTMLElement>('.confirm-body')!.click()
  document.querySelector<HTMLElement>('.vnx-overlay')!.click()
  expect(view.emitted('cancel')).toEqual(cancel)
})

test('a long text scrolls, the buttons stay', async () => {
  mountInPage(VnxConfirm, {
    props: { visible: true, title: '提示', text: '该商品已被锁定。\n'.repeat(80), showCancel: false },
  })
  await nextTick()
  const button = document.querySelector('.vnx-confirm footer button')!.getBoundingClientRect()
  expect(button.bottom).toBeLessThan(812)
  expect(button.width).toBeGreaterThan(300)
})

test('lines break between words, and within those that are longer than a line', () => {
  const text = '该商品已删除，单号RS20251224000100010001'
  const { element } = mountInPage(WordText, { props: { text }, attrs: { style: 'display: block; width: 60px' } })
  const parts = [...element.childNodes].filter((node) => node instanceof Text && node.data)
  expect(parts.map(({ textContent }) => textContent).join('')).toBe(text)
  const broken = parts.filter((part) => {
    const range = document.createRange()
    range.selectNodeContents(part)
    return range.getClientRects().length > 1
  })
  expect(broken.map(({ textContent }) => textContent)).toEqual(['RS20251224000100010001'])
})

test('lines also break beside punctuation, which WebKit has to be told', () => {
  const { element } = mountInPage(WordText, { props: { text: '商品（编号601）入库，请核对' } })
  const shown = element.innerHTML.replace(/<wbr>/g, '|').replace(/<.*?>/g, '')
  expect(shown).toBe('商品|（编号|601）|入库，|请|核对')
})
