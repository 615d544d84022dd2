import { type Bytes, bytesOf, joined, startsWith, viewOf } from './bytes'
import { onlyOrientation } from './exif'

const EXIF = 'Exif\0\0'
const SCAN = 0xda
const END = 0xd9
/** What else cameras write is about the photo, not needed to show it: APP0 to APP15, and comments. */
const isAbout = (marker: number) => (marker >= 0xe0 && marker <= 0xef) || marker === 0xfe
const shown: Record<number, string> = { 0xe0: 'JFIF\0', 0xe2: 'ICC_PROFILE\0', 0xee: 'Adobe' }

function cleanSegment(segment: Bytes): Bytes[] {
  const marker = segment[1]!
  const content = segment.subarray(4)
  if (!isAbout(marker) || (shown[marker] && startsWith(content, shown[marker]))) return [segment]
  const kept = marker === 0xe1 && startsWith(content, EXIF) && onlyOrientation(content.subarray(EXIF.length))
  return kept ? [joined(Uint8Array.from([0xff, 0xe1, 0, 2 + EXIF.length + kept.length]), bytesOf(EXIF), kept)] : []
}

/** Where the next segment begins. In a picture's data a zero or a restart follows each byte that looks like one. */
function nextSegment(bytes: Bytes, from: number) {
  for (let at = bytes.indexOf(0xff, from); at >= 0; at = bytes.indexOf(0xff, at + 1)) {
    const marker = bytes[at + 1]!
    if (marker && marker !== 0xff && !(marker >= 0xd0 && marker <= 0xd7)) return at
  }
  return bytes.length
}

/**
 * The parts of a JPEG that show the photo. They end with its first picture: a second one, or a short film, tells the place
 * again.
 */
export function cleanJpeg(bytes: Bytes): Bytes[] {
  const view = viewOf(bytes)
  const parts = [bytes.subarray(0, 2)]
  for (let at = nextSegment(bytes, 2); at + 4 <= bytes.length && bytes[at + 1] !== END;) {
    const end = at + 2 + view.getUint16(at + 2)
    const next = nextSegment(bytes, end)
    parts.push(...(bytes[at + 1] === SCAN ? [bytes.subarray(at, next)] : cleanSegment(bytes.subarray(at, end))))
    at = next
  }
  return [...parts, Uint8Array.from([0xff, END])]
}
