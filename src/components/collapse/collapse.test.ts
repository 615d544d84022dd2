/*
 * Checks the collapse in a real layout: taps toggle it and emit both events, and a disabled one
 * ignores taps but still follows its prop.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { mountInPage } from '../testing'
import VnxCollapse from './vnx-collapse.vue'

const show = (props: object) =>
  mountInPage(VnxCollapse, {
    props,
    slots: { header: () => '基础信息', default: () => h('p', { style: 'height: 100px' }) },
  })

test('a tap opens and closes, the height follows the content', async () => {
  const panel = show({})
  // The height without the content, to which the 100 or 150 pixels of the paragraph are added
  // below.
  const closed = panel.element.clientHeight
  await panel.get('[role=button]').trigger('click')
  await vi.waitFor(() => expect(panel.element.clientHeight).toBe(closed + 100))
  panel.get('p').element.style.height = '150px'
  // Read without waiting: an open panel has to follow its content at once, so a fixed height left
  // over from opening would fail here.
  expect(panel.element.clientHeight).toBe(closed + 150)
  await panel.get('[role=button]').trigger('click')
  await vi.waitFor(() => expect(panel.element.clientHeight).toBe(closed))
  expect([panel.emitted('update:modelValue'), panel.emitted('change')]).toEqual([
    [[true], [false]],
    [[true], [false]],
  ])
})

test('disabled: a tap does nothing, the page still moves it, which is announced', async () => {
  const panel = show({ disabled: true, modelValue: true })
  await panel.get('[role=button]').trigger('click')
  expect(panel.emitted('change')).toBeUndefined()
  await panel.setProps({ modelValue: false })
  expect(panel.emitted('change')).toEqual([[false]])
})
