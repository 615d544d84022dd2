import { readFile } from '@/device/files'
import { getImageInfo, recompressImage } from '@/device/images'

const SMALL = 180 * 1024

/** A picture small enough to be shared in a chat. */
export async function compressShareImg(path: string): Promise<string> {
  const [{ size }, { width, height }] = await Promise.all([readFile(path), getImageInfo(path)])
  return recompressImage(path, size < SMALL ? {} : width > height ? { width: 930 } : { height: 920 })
}

/** A photo small enough to search by. */
export const compressImage = (path: string) => recompressImage(path, { quality: 50 })
