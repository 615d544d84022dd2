import { secondStoreDomain } from '@/configs'
import { isLocalFile } from '@/device/files'

/** The address of a smaller picture: cropped to the size, or scaled to the width if the height is -1. */
export function get7NiuThumbnail<Address extends string | undefined>(
  address: Address,
  size: { width?: number; height?: number } = {},
  prefix = 'http',
): Address | string {
  if (!address || isLocalFile(address) || address.includes(secondStoreDomain) || !address.includes(prefix))
    return address
  const { width, height } = size
  return height === -1
    ? `${address}?imageView2/0/w/${width || 300}`
    : `${address}?imageView2/1/w/${width || 300}/h/${height || 300}`
}

/** Asks for a thumbnail as JPEG, for receivers that can't show the format that the object store would choose. */
export const bind7NiuFormat = (address: string) => (address.includes('?imageView2') ? `${address}/format/jpg` : address)

const PROGRESSIVE = 'x-oss-process=image/interlace,1/format,jpg'
/** Makes a picture of the second object store load progressively: coarse first, then sharp. */
export const addAliyunEnd = (address: string | null = '') =>
  address?.includes(secondStoreDomain) && !address.includes(PROGRESSIVE) ? `${address}?${PROGRESSIVE}` : (address ?? '')
