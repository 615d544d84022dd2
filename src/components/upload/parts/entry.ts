import { reactive } from 'vue'
import type { commonService } from '@/services/common'
import type { MediaStatus } from '../../media/media-tile.vue'

/** A picture or video of an upload list. */
export interface UploadEntry {
  id: number
  /** What its tile shows: the local file, once uploaded the address. */
  src: string
  url?: string
  status: MediaStatus
  /** In percent. */
  progress: number
  /** The local file is of no use once it is uploaded. */
  temporary?: boolean
}

let nextId = 1
export const localEntry = (path: string, temporary = false): UploadEntry =>
  reactive({ id: nextId++, src: path, status: 'uploading', progress: 0, temporary })
export const storedEntry = (address: string): UploadEntry =>
  reactive({ id: nextId++, src: address, url: address, status: 'success', progress: 100 })

/** Ends as "success" with an address, or as "fail" with the local file still there for another try. */
export async function send(entry: UploadEntry, upload: typeof commonService.uploadFile) {
  try {
    const { code, data } = await upload(entry.src, ({ progress }) => (entry.progress = progress))
    if (code !== 200 || !data) throw new Error(`the upload was answered with ${code}`)
    Object.assign(entry, { src: data, url: data, status: 'success' })
  } catch (error) {
    console.error(error)
    entry.status = 'fail'
  }
}

/** What keeps a form from sending these, if anything does. */
export function obstacle(entries: UploadEntry[]): 'uploading' | 'fail' | undefined {
  return (['uploading', 'fail'] as const).find((status) => entries.some((entry) => entry.status === status))
}
