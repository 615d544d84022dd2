import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import VnxBottomInset from '@/components/page/vnx-bottom-inset.vue'
import { startPages, tap } from '@/components/testing'
import { storage } from '@/device/storage'
import type { PagePath } from '@/shell'
import { openGuidance } from '@/utils/guidance'
import GuidancePage, { type GuidanceStep } from './guidance-page.vue'

const steps: GuidanceStep[] = [
  { text: '点击下方「新增」', sketch: ['person'], controls: true },
  { text: '点击「跟进」', sketch: [['person', '王女士', '跟进']] },
]
const guidance = { render: () => h(GuidancePage, { steps, tour: true }) }
const overlay = () => document.querySelector('[data-path=guidance]')

test('a guidance opens over its page once, and ends with its last step', async () => {
  await storage.removeStorage('GUIDANCE')
  const list = { render: () => h(VnxBottomInset, () => h('button', '新增')) }
  await startPages({ list, guidance }, { guidance: { transparent: true } })
  await openGuidance('GUIDANCE', 'guidance' as PagePath)
  await vi.waitFor(() => expect(overlay()?.textContent).toContain('1/2'))
  const dark = () => overlay()!.querySelector('.guidance')!.getBoundingClientRect().bottom
  expect(dark()).toBe(document.querySelector('.vnx-bottom-inset')!.getBoundingClientRect().top)
  await tap('下一步')
  await vi.waitFor(() => expect(overlay()!.textContent).toContain('2/2'))
  expect(dark()).toBe(innerHeight)
  await tap('知道啦')
  await vi.waitFor(() => expect(overlay()).toBeNull())
  await openGuidance('GUIDANCE', 'guidance' as PagePath)
  await new Promise((done) => setTimeout(done, 100))
  expect(overlay()).toBeNull()
})

test('a picture that does not come leaves the text alone', async () => {
  await startPages({
    guidance: { render: () => h(GuidancePage, { steps: [{ text: '点击「改价」', picture: '/static/missing.webp' }] }) },
  })
  const picture = () => overlay()!.querySelector('img')
  expect(picture()!.clientHeight).toBeGreaterThan(200) // its room is kept meanwhile
  await vi.waitFor(() => expect(picture()).toBeNull())
  expect(overlay()!.textContent).toContain('点击「改价」')
})
