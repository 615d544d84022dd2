/*
 * Scrolls through the splash pages and checks which button each position offers, then skips and
 * expects the home page alone on the stack and the stored flag set.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages, button } from '@/components/testing'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import Splash from './splash.vue'

test('can be skipped until its last page, which starts the app for good', async () => {
  // A flag left in the storage by an earlier run would satisfy the last check by itself.
  await storage.removeStorage(StorageTypes.VNX_SPLASH_SCREEN)
  const shell = await startPages({ home: { render: () => h('p') }, splash: Splash })
  await shell.open('splash')
  const pages = document.querySelector('.pages')!
  expect(button('立即体验')).toBeUndefined()
  // The browser limits this to the furthest position, which is the last page.
  pages.scrollLeft = pages.scrollWidth
  await vi.waitFor(() => expect(button('立即体验')).toBeTruthy())
  expect(button('跳过')).toBeUndefined()
  pages.scrollLeft = 2 * pages.clientWidth
  await vi.waitFor(() => expect(button('跳过')).toBeTruthy())
  button('跳过')!.click()
  await vi.waitFor(() => expect(shell.state.stack.map(({ url }) => url)).toEqual(['home']))
  expect(await storage.getStorage(StorageTypes.VNX_SPLASH_SCREEN)).toBe(true)
})
