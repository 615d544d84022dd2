import { type Bytes, startsWith, viewOf } from './bytes'

const ORIENTATION = 0x0112

/** How a photo has to be turned, from 1 (not at all) to 8. */
function orientationOf(exif: Bytes): number {
  const view = viewOf(exif)
  const isLittle = startsWith(exif, 'II')
  try {
    const list = view.getUint32(4, isLittle)
    for (let entry = 0; entry < view.getUint16(list, isLittle); entry++) {
      const at = list + 2 + entry * 12
      if (view.getUint16(at, isLittle) === ORIENTATION) return view.getUint16(at + 8, isLittle)
    }
  } catch {
    // it is cut off, and browsers don't turn the photo either
  }
  return 1
}

/** The only thing to keep of a photo's EXIF data: how it is turned. Undefined if it stands upright. */
export function onlyOrientation(exif: Bytes): Bytes | undefined {
  const orientation = orientationOf(exif)
  if (!(orientation >= 2 && orientation <= 8)) return
  // A list with one entry: its name, "one number of two bytes", the number. No further list follows.
  const list = [0, 1, ORIENTATION >> 8, ORIENTATION & 255, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0]
  return Uint8Array.from([0x4d, 0x4d, 0, 42, 0, 0, 0, 8, ...list])
}
