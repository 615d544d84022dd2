import { readFile } from '@/device/read-file'
import { getImageInfo, recompressImage } from '@/device/images'

const SMALL = 180 * 1024

/** Makes a large picture small enough to be shared in a chat. */
export async function compressShareImg(path: string): Promise<string> {
  const [{ size }, { width, height }] = await Promise.all([readFile(path), getImageInfo(path)])
  return recompressImage(path, size < SMALL ? {} : width > height ? { width: 930 } : { height: 920 })
}

/** Lowers the quality of a photo, so that it is uploaded faster for a search. */
export const compressImage = (path: string) => recompressImage(path, { quality: 50 })
