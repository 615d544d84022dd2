/*
 * Opens the notice in a small shell of pages, runs its countdown on a faked interval and follows
 * the button into the chat.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, onTestFinished, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { useImStore } from '@/store/im'
import NoticePreview from './notice-preview.vue'

test('the way into the chat opens after ten seconds of reading, and the notice counts as read', async () => {
  // Only intervals are faked, so the polling at the end still runs on real timeouts.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const im = useImStore()
  im.noticeInfo = { id: '7', content: '请文明交流', visible: true }
  const shell = await startPages({
    home: { render: () => null },
    notice: NoticePreview,
    'pages/chat/index': { render: () => '群聊' },
  })
  await shell.open('notice')
  const button = document.querySelector<HTMLButtonElement>('[data-path=notice] .base-button')!
  expect([button.innerText, button.disabled]).toEqual(['（10S）我已仔细阅读，即可开启同行群聊', true])
  vi.advanceTimersByTime(9000)
  await flushPromises()
  expect([button.innerText, button.disabled]).toEqual(['（1S）我已仔细阅读，即可开启同行群聊', true])
  // Far more than the one second left, to show that the count stops at its end and that time alone
  // doesn't mark the notice as read.
  vi.advanceTimersByTime(60_000)
  await flushPromises()
  expect([button.innerText, im.noticeInfo.visible]).toEqual(['我已仔细阅读，即可开启同行群聊', true])
  button.click()
  // The chat takes the place of the notice, so going back leads to home.
  await expect.poll(() => shell.state.stack.map(({ route }) => route.path)).toEqual(['home', 'pages/chat/index'])
  expect(im.noticeInfo.visible).toBe(false)
})
