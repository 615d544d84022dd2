import { topPage } from '@/shell'
import { newestOnly } from './newest'
import { showToast } from './toast'

const newest = newestOnly()

/**
 * Shows pictures full screen, beginning with one of them. The viewer is loaded when it is first used: who taps again
 * meanwhile sees only the last picture, not one over the other.
 */
export async function previewImages(urls: string[], current = 0) {
  const page = topPage()
  const isNewest = newest.begin()
  try {
    const { openViewer } = await import('./photo-viewer')
    if (urls.length && page === topPage() && isNewest()) openViewer(urls, current, page)
  } catch (error) {
    console.error(error)
    showToast({ message: '图片打开失败，请重试' })
  }
}
