import { copyText } from '@/device/clipboard'
import { showToast } from './toast'

export async function setClipboardData(text: string, message = '复制成功') {
  try {
    await copyText(text)
    showToast({ message })
  } catch (error) {
    console.error(error)
    showToast({ message: '复制失败' })
  }
}
