import { topPage } from '@/shell'
import { showToast } from './toast'

/** Shows pictures full screen, beginning with one of them. The viewer is loaded when it is first used. */
export async function previewImages(urls: string[], current = 0) {
  const page = topPage()
  try {
    const { openViewer } = await import('./photo-viewer')
    if (urls.length && page === topPage()) openViewer(urls, current, page)
  } catch (error) {
    console.error(error)
    showToast({ message: '图片打开失败，请重试' })
  }
}
