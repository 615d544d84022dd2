/*
 * Puts a button inside the permission gate and checks, for one right and for several, whether a
 * click gets through and whether the button is rendered at all. Each row mounts the gate twice,
 * first in `prevent` mode and then in `hidden`. A refusal is heard on the event bus.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { GlobalEvents } from '@/configs/events'
import type { PermissionCode } from '@/models/rights'
import { bus } from '@/shell'
import { useUserStore } from '@/store/user'
import { mountInPage } from '../testing'
import VnxPermission from './vnx-permission.vue'

const refused = vi.fn()
bus.on(GlobalEvents.SHOW_TOAST, refused)

// The user holds only `sale_bill`. A list needs all of its codes, with `custom` one is enough, and
// an empty list is refused.
test.each<{ code: PermissionCode | PermissionCode[]; custom?: boolean; allowed: boolean }>([
  { code: 'sale_bill', allowed: true },
  { code: ['sale_bill', 'sale_order'], allowed: false },
  { code: ['sale_bill', 'sale_order'], custom: true, allowed: true },
  { code: [], allowed: false },
])('$code, custom $custom: allowed $allowed', async ({ allowed, ...props }) => {
  useUserStore().permission.powerList = ['sale_bill']
  refused.mockClear()
  const inside = vi.fn()
  const around = vi.fn()
  let gate!: { emitted: (name: string) => unknown[] | undefined }
  const show = (mode: 'prevent' | 'hidden') => {
    const view = mountInPage({
      render: () =>
        h(
          'div',
          { onClick: around },
          h(VnxPermission, { ...props, mode }, () => h('button', { onClick: inside })),
        ),
    })
    gate = view.getComponent(VnxPermission)
    return view.find('button')
  }
  const button = show('prevent')
  await new Promise((done) => setTimeout(done, 2)) // Vue passes over events of the millisecond in which a listener was added
  button.element.click()
  expect([inside.mock.calls.length, gate.emitted('pm-tap')?.length ?? 0, refused.mock.calls.length]).toEqual(
    allowed ? [1, 1, 0] : [0, 0, 1],
  )
  // The click must not reach the element around the gate, whether it was allowed or refused.
  expect(around).not.toHaveBeenCalled()
  expect(show('hidden').exists()).toBe(allowed)
})
