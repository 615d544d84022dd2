import { cleanBoxes } from './boxes'
import { type Bytes, startsWith, textAt } from './bytes'
import { cleanJpeg } from './jpeg'
import { cleanPng } from './png'
import { cleanWebm } from './webm'
import { cleanWebp } from './webp'

/** Rejects a file of a kind that isn't known here: it may tell where it was taken. */
export const unknownFormat = new Error('files of this kind may tell their place')

/** How the parts of a picture or a film are found that show something. The others say where, when and with what it was taken. */
function cleanerFor(head: Bytes): ((bytes: Bytes) => Bytes[]) | undefined {
  if (startsWith(head, '\xff\xd8\xff')) return cleanJpeg
  if (startsWith(head, '\x89PNG')) return cleanPng
  if (startsWith(head, 'RIFF') && textAt(head, 8, 4) === 'WEBP') return cleanWebp
  if (startsWith(head, '\x1a\x45\xdf\xa3')) return cleanWebm
}
/** How the files begin in which no phone writes a place: GIF and BMP. */
const placeless = ['GIF8', 'BM']
/** The name of the first box in a film (MP4, MOV), or in a picture such as HEIC, AVIF, JPEG XL or JPEG 2000. */
const firstBoxes = ['ftyp', 'moov', 'wide', 'mdat', 'free', 'skip', 'JXL ', 'jP  ']

/**
 * Removes what a photo or video says about itself, above all the place where it was taken. What it shows stays as it is,
 * also how it is turned. Rejects what pages can't show anyway, such as raw data of cameras and files of photo editors, and
 * drawings, which may hold whole photos.
 */
export async function withoutMetadata(file: Blob): Promise<Blob> {
  const read = async (part: Blob) => new Uint8Array(await part.arrayBuffer())
  const head = await read(file.slice(0, 12))
  const clean = cleanerFor(head)
  if (clean) return new Blob(clean(await read(file)), { type: file.type })
  if (firstBoxes.includes(textAt(head, 4, 4))) return new Blob(await cleanBoxes(file), { type: file.type })
  if (placeless.some((name) => startsWith(head, name))) return file
  throw unknownFormat
}
