import { afterEach, expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import { system } from '@/shell/system'
import { hideToast, showToast } from './toast'

afterEach(() => Object.assign(system, { toast: '', loading: undefined }))

test('the frame of the page on top shows it', () => {
  const frame = vi.fn()
  const stop = bus.on(GlobalEvents.SHOW_TOAST, frame)
  showToast({ message: '已保存' })
  stop()
  expect(frame).toHaveBeenCalledExactlyOnceWith({ message: '已保存' })
  expect(system.toast).toBe('')
})

test('without a frame the shell does, and a loading message never stays behind', () => {
  showToast({ message: '保存中', type: 'loading' })
  expect(system.loading).toBe('保存中')
  const stop = bus.on(GlobalEvents.SHOW_TOAST, () => {}) // a page with a frame has come to the top
  showToast({ message: '完成' })
  expect(system.loading).toBeUndefined()
  stop()
  showToast({ type: 'loading' })
  hideToast()
  expect(system.loading).toBeUndefined()
  showToast({ message: '失败' })
  expect(system.toast).toBe('失败')
})
