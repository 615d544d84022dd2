/*
 * Rebuilds a WebP from its RIFF chunks. One pass over the source gathers the chunks that show the
 * picture and reads the orientation from any EXIF chunk; a new RIFF chunk then encloses them, with
 * the orientation last.
 */
import { type Bytes, bytesOf, joined, startsWith, textAt, viewOf } from './bytes'
import { onlyOrientation } from './exif'

const shown = ['VP8X', 'VP8 ', 'VP8L', 'ALPH', 'ANIM', 'ANMF', 'ICCP']
/** The marks in the first chunk for those that are left out. */
const [XMP, EXIF] = [0x04, 0x08]

function chunk(name: string, content: Bytes) {
  const head = new Uint8Array(8)
  head.set(bytesOf(name))
  viewOf(head).setUint32(4, content.length, true)
  // Content of odd length gets a zero byte behind it that the stored length leaves out: 5 bytes
  // make 8 + 5 + 1 = 14.
  return joined(head, content, new Uint8Array(content.length % 2))
}

/** The parts of a WebP that show the picture. */
export function cleanWebp(bytes: Bytes): Bytes[] {
  const view = viewOf(bytes)
  const parts: Bytes[] = []
  let turned: Bytes | undefined
  for (let at = 12; at + 8 <= bytes.length;) {
    const name = textAt(bytes, at, 4)
    const length = view.getUint32(at + 4, true)
    const content = bytes.subarray(at + 8, at + 8 + length)
    if (name === 'EXIF') turned = onlyOrientation(startsWith(content, 'Exif\0\0') ? content.subarray(6) : content)
    if (shown.includes(name)) parts.push(chunk(name, content))
    at += 8 + length + (length % 2)
  }
  const [first] = parts
  // Byte 8 is the first behind name and length: 0x1C becomes 0x10, or 0x18 with an orientation.
  if (first && startsWith(first, 'VP8X')) first[8] = (first[8]! & ~(XMP | EXIF)) | (turned ? EXIF : 0)
  return [chunk('RIFF', joined(bytesOf('WEBP'), ...parts, ...(turned ? [chunk('EXIF', turned)] : [])))]
}
