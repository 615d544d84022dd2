import type { Media } from '@/models/good/record'
import { showToast } from './toast'

interface UploadList { getImages: () => 'uploading' | 'fail' | string[]; getVideo: () => string }

const messages = {
  picture: { uploading: '图片上传中，请稍后', fail: '图片上传失败，请重新上传' },
  video: { uploading: '视频上传中，请稍后', fail: '视频上传失败，请重新上传' },
}

/** The pictures and the video of a list, ready to be sent. Nothing while one is missing, and the user reads why. */
export function readMedia(list: UploadList, emptyMessage?: string): Media[] | undefined {
  const pictures = list.getImages()
  const video = list.getVideo()
  const stop = (message: string) => void showToast({ message })
  if (typeof pictures === 'string') return stop(messages.picture[pictures])
  if (video === 'uploading' || video === 'fail') return stop(messages.video[video])
  if (!pictures.length && emptyMessage) return stop(emptyMessage)
  return [...pictures.map((url) => ({ url, type: 1 as const })), ...(video ? [{ url: video, type: 3 as const }] : [])]
}
