import { copyText } from '@/device/clipboard'
import type { TapOffer } from '@/device/fresh-tap'
import { showToast } from './toast'

/**
 * Copies a text and says so. What is copied only after a request needs an `offer`, which tells that the request has
 * succeeded: iPhones copy only after another tap then.
 */
export async function setClipboardData(text: string, message = '复制成功', offer: Partial<TapOffer> = {}) {
  try {
    if (await copyText(text, { content: '是否复制？', confirmText: '复制', ...offer })) showToast({ message })
  } catch (error) {
    console.error(error)
    showToast({ message: '复制失败' })
  }
}
