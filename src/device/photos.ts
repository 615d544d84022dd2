import { showSystemToast } from '@/shell'
import { keepFile } from './files'

export type PhotoSource = 'album' | 'camera'

/**
 * Opens the phone's own picker. The answered list is empty if the user picks nothing; older phones never answer then, so
 * nothing may wait for that.
 */
function pick(accept: string, source: PhotoSource, multiple: boolean): Promise<File[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  input.multiple = multiple
  if (source === 'camera') input.setAttribute('capture', 'environment')
  input.hidden = true
  document.body.append(input) // an iPhone may drop an input that isn't in the document, and the chosen files with it
  return new Promise<File[]>((resolve) => {
    input.onchange = () => resolve([...input.files!])
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

/** Answers the local paths of the chosen pictures, at most `count`. */
export async function chooseImages({ source, count = 9 }: { source: PhotoSource; count?: number }): Promise<string[]> {
  const files = await pick('image/*', source, count > 1 && source === 'album')
  if (files.length > count) showSystemToast(`最多选择${count}张`)
  return files.slice(0, count).map((file) => keepFile(file, file.name))
}

export async function chooseVideo({ source }: { source: PhotoSource }): Promise<string | undefined> {
  const [file] = await pick('video/*', source, false)
  return file && keepFile(file, file.name)
}

/** The length of a video in seconds. */
export function getVideoDuration(path: string): Promise<number> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  return new Promise((resolve, reject) => {
    video.onloadedmetadata = () => resolve(video.duration)
    video.onerror = () => reject(video.error)
    video.src = path
  })
}
