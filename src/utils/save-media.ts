import { type MediaKind, saveToAlbum } from '@/device/album'
import { isLocalFile } from '@/device/files'
import { isGivenUp } from '@/device/read-file'
import { hideToast, showToast } from './toast'

/** Makes the object store send the file as a download with this ending. */
export const bindImageSuffix = (address: string, ending = 'png') =>
  isLocalFile(address) ? address : `${address}${address.includes('?') ? '&' : '?'}attname=${Date.now()}.${ending}`

export const saveImage = (address: string) => saveToAlbum(bindImageSuffix(address), 'image')
export const saveVideo = (address: string) => saveToAlbum(bindImageSuffix(address, 'mp4'), 'video')

type Media = [address: string, kind: MediaKind][]

/** Saves one file after the other. Failed ones are skipped and counted in the closing message. */
async function saveNow(media: Media): Promise<string[]> {
  if (!media.length) return []
  showToast({ message: '保存中', type: 'loading' })
  const saved: string[] = []
  for (const [address, kind] of media) {
    try {
      saved.push(await (kind === 'image' ? saveImage(address) : saveVideo(address)))
    } catch (error) {
      console.error('not saved:', address, error)
      if (isGivenUp(error)) break
    }
  }
  hideToast()
  const failed = media.length - saved.length
  showToast(failed ? { message: `${failed}个文件保存失败`, type: 'warning' } : { message: '保存成功', type: 'success' })
  return saved
}

const underway = new Map<string, Promise<string[]>>()
/** Files that are being saved already, as after a double tap, aren't saved once more. */
function saveAll(media: Media) {
  const files = JSON.stringify(media)
  const saving = underway.get(files) ?? saveNow(media).finally(() => underway.delete(files))
  underway.set(files, saving)
  return saving
}

const withKind = (addresses: string[], kind: MediaKind) => addresses.map((address): Media[number] => [address, kind])

/** Resolves with the places of the saved pictures; failed ones are missing. */
export const saveImages = (addresses: string[]) => saveAll(withKind(addresses, 'image'))
export const saveVideos = (addresses: string[]) => saveAll(withKind(addresses, 'video'))
export const savePhotosAndVideos = (photos: string[], videos: string[]) =>
  saveAll([...withKind(photos, 'image'), ...withKind(videos, 'video')])
