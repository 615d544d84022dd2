import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { mountInPage } from '../testing'
import VnxConfirm from './vnx-confirm.vue'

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
