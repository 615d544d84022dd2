import { cleanBoxes } from './boxes'
import { type Bytes, startsWith, textAt } from './bytes'
import { cleanJpeg } from './jpeg'
import { cleanPng } from './png'
import { cleanWebp } from './webp'

/** How the parts of a file are found that show something. The others say where, when and with what it was taken. */
function cleanerFor(head: Bytes): ((bytes: Bytes) => Bytes[]) | undefined {
  if (startsWith(head, '\xff\xd8\xff')) return cleanJpeg
  if (startsWith(head, '\x89PNG')) return cleanPng
  if (startsWith(head, 'RIFF') && textAt(head, 8, 4) === 'WEBP') return cleanWebp
  // Raw data of cameras is a TIFF, too, under many names, and speaks of itself in ways of its own. "8BPS" is Photoshop's.
  // A drawing (SVG) is a text that may hold whole photos.
  const isText = /^(\xef\xbb\xbf)?\s*</.test(textAt(head, 0, head.length))
  if (isText || ['II', 'MM', 'FUJIFILM', '8BPS', 'gimp xcf'].some((name) => startsWith(head, name)))
    throw new Error('this picture may tell its place')
}

/**
 * Removes what a photo or video says about itself, above all the place where it was taken. What it shows stays as it is,
 * also how it is turned. Rejects drawings, and files that pages can't show anyway: TIFF and those of photo editors.
 */
export async function withoutMetadata(file: Blob): Promise<Blob> {
  const read = async (part: Blob) => new Uint8Array(await part.arrayBuffer())
  const head = await read(file.slice(0, 12))
  const clean = cleanerFor(head)
  if (clean) return new Blob(clean(await read(file)), { type: file.type })
  const hasBoxes = ['ftyp', 'moov', 'wide', 'mdat', 'free', 'skip', 'JXL ', 'jP  '].includes(textAt(head, 4, 4))
  return hasBoxes ? new Blob(await cleanBoxes(file), { type: file.type }) : file
}
