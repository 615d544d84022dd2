import { keepFile } from './files'

// Apple's browsers leave a larger canvas blank.
const MOST_PIXELS = 16_000_000

async function load(path: string) {
  const image = new Image()
  image.src = path
  await image.decode()
  return image
}

/** The size of a picture as it is seen: browsers turn photos upright by themselves. */
export async function getImageInfo(path: string) {
  const { naturalWidth: width, naturalHeight: height } = await load(path)
  return { width, height }
}

interface Compression {
  type?: 'image/jpeg' | 'image/png'
  /** In percent. */
  quality?: number
  /** One of the two is enough: the other follows from the proportions. */
  width?: number
  height?: number
  /** The most pixels that the shorter side may have: long screenshots, which have few there, stay readable. */
  shortSide?: number
  /** Keeps only this part, in the picture's own pixels. */
  clip?: { left: number; top: number; width: number; height: number }
}

/** Writes a picture as a new file, upright, and answers its path. */
export async function recompressImage(
  path: string,
  { type = 'image/jpeg', quality = 80, shortSide = Infinity, clip, ...size }: Compression = {},
): Promise<string> {
  const image = await load(path)
  const { left, top, width, height } = clip ?? {
    left: 0,
    top: 0,
    width: image.naturalWidth,
    height: image.naturalHeight,
  }
  const wanted = size.width ? size.width / width : size.height ? size.height / height : 1
  const scale = Math.min(wanted, shortSide / Math.min(width, height), Math.sqrt(MOST_PIXELS / (width * height)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width * scale))
  canvas.height = Math.max(1, Math.round(height * scale))
  const context = canvas.getContext('2d')!
  if (type === 'image/jpeg') {
    context.fillStyle = '#fff' // JPEG knows no transparency
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.drawImage(image, left, top, width, height, 0, 0, canvas.width, canvas.height)
  const file = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, quality / 100))
  if (!file) throw new Error('the picture could not be written')
  return keepFile(file, type === 'image/png' ? 'image.png' : 'image.jpg')
}
