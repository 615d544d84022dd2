import { type Bytes, bytesOf, joined, textAt, viewOf } from './bytes'
import { onlyOrientation } from './exif'

/** The chunks that show the picture, beside those with a capital letter. The others are about it. */
const shown = 'tRNS gAMA cHRM sRGB iCCP cICP sBIT pHYs bKGD acTL fcTL fdAT'.split(' ')

function checksum(bytes: Bytes) {
  let sum = -1
  for (const byte of bytes) {
    sum ^= byte
    for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0)
  }
  return ~sum
}
const numeral = (value: number) => {
  const bytes = new Uint8Array(4)
  viewOf(bytes).setInt32(0, value)
  return bytes
}
function exifChunk(exif: Bytes) {
  const content = joined(bytesOf('eXIf'), exif)
  return joined(numeral(exif.length), content, numeral(checksum(content)))
}

/** The parts of a PNG that show the picture. */
export function cleanPng(bytes: Bytes): Bytes[] {
  const view = viewOf(bytes)
  const parts = [bytes.subarray(0, 8)]
  for (let at = 8; at + 12 <= bytes.length;) {
    const end = at + 12 + view.getUint32(at)
    const name = textAt(bytes, at + 4, 4)
    const kept = name === 'eXIf' && onlyOrientation(bytes.subarray(at + 8, end - 4))
    if (kept) parts.push(exifChunk(kept))
    else if (/^[A-Z]/.test(name) || shown.includes(name)) parts.push(bytes.subarray(at, end))
    if (name === 'IEND') break
    at = end
  }
  return parts
}
