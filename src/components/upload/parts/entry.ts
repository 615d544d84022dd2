import { reactive } from 'vue'
import type { commonService } from '@/services/common'
import type { MediaStatus } from '../../media/media-tile.vue'

/** A picture or video of an upload list. */
export interface UploadEntry {
  id: number
  /** The address of the tile's picture: the local file, and after the upload the server's. */
  src: string
  url?: string
  status: MediaStatus
  /** In percent. */
  progress: number
  /** The local file can be deleted after the upload. */
  temporary?: boolean
}

let nextId = 1
export const localEntry = (path: string, temporary = false): UploadEntry =>
  reactive({ id: nextId++, src: path, status: 'uploading', progress: 0, temporary })
export const storedEntry = (address: string): UploadEntry =>
  reactive({ id: nextId++, src: address, url: address, status: 'success', progress: 100 })

/**
 * Uploads an entry, as long as it is `wanted`. It ends as "success" with an address, or as "fail" with the local file for
 * another attempt.
 */
export async function send(entry: UploadEntry, upload: typeof commonService.uploadFile, wanted: () => boolean) {
  try {
    const { code, data } = await upload(entry.src, ({ progress }) => {
      entry.progress = progress
      return wanted()
    })
    if (code !== 200 || !data) throw new Error(`the upload was answered with ${code}`)
    Object.assign(entry, { src: data, url: data, status: 'success' })
  } catch (error) {
    console.error(error)
    entry.status = 'fail'
  }
}

/** Why the entries can't be sent yet; undefined if they can. */
export function obstacle(entries: UploadEntry[]): 'uploading' | 'fail' | undefined {
  return (['uploading', 'fail'] as const).find((status) => entries.some((entry) => entry.status === status))
}
