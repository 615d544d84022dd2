import { createQueue } from '@/shell/queue'

export interface ReadRequest {
  image: ImageData
  formats: string[]
  /** A code may be on its way into the picture. */
  isFilmed?: boolean
}
export interface Code {
  /** Empty if the code has none. */
  text: string
  /** QR codes notice when they are misread. A blurred barcode may pass for another number. */
  isCertain: boolean
}
export interface ReadAnswer {
  code?: Code
  error?: string
}

// A larger picture takes longer and shows no further codes.
const LARGEST = 2560

let worker: Worker | undefined
let context: CanvasRenderingContext2D | undefined
const inTurn = createQueue()

/** Loads the reader, which works beside the page. It stays: the next scan starts at once. */
export function loadReader() {
  if (worker) return worker
  worker = new Worker(new URL('./code-reader.worker.ts', import.meta.url), { type: 'module' })
  worker.onerror = () => (worker = undefined) // The script couldn't be loaded: the next call tries again.
  return worker
}

function ask(request: ReadRequest) {
  const reader = loadReader()
  return new Promise<Code | undefined>((resolve, reject) => {
    const fail = (reason: string) => {
      reader.terminate()
      worker = undefined // the next try loads it anew
      reject(new Error(reason))
    }
    reader.onmessage = ({ data }: MessageEvent<ReadAnswer>) => (data.error ? fail(data.error) : resolve(data.code))
    reader.onerror = ({ message }) => fail(message || 'its script did not come')
    reader.postMessage(request, [request.image.data.buffer])
  })
}

type Area = readonly [x: number, y: number, width: number, height: number]

/** Reads a part of a picture, made smaller if a side is longer than `longest`. */
function read(
  picture: CanvasImageSource,
  [x, y, width, height]: Area,
  longest: number,
  how: Omit<ReadRequest, 'image'>,
) {
  context ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  const { canvas } = context
  const scale = Math.min(1, longest / Math.max(width, height))
  const size = [Math.round(width * scale), Math.round(height * scale)] as const
  // It only grows: to change its size for each look takes longer than to draw.
  if (canvas.width < size[0]) canvas.width = size[0]
  if (canvas.height < size[1]) canvas.height = size[1]
  // What was read before would show through a transparent picture.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, ...size)
  context.drawImage(picture, x, y, width, height, 0, 0, ...size)
  const image = context.getImageData(0, 0, ...size)
  return inTurn(() => ask({ image, ...how }))
}

/**
 * The code that the user sees in a video, first of all in its middle square. Without `formats` all kinds of codes are
 * read. Rejects if the reader fails.
 */
export async function readVideo(video: HTMLVideoElement, formats: string[]) {
  const { videoWidth, videoHeight, clientWidth, clientHeight } = video
  const scale = Math.min(videoWidth / clientWidth, videoHeight / clientHeight)
  const [seenWidth, seenHeight] = [clientWidth * scale, clientHeight * scale]
  const look = (width: number, height: number) => {
    const area: Area = [(videoWidth - width) / 2, (videoHeight - height) / 2, width, height]
    // Whatever its shape, it has as many pixels as the square: no look takes much longer than another.
    return read(video, area, Math.sqrt(width * height), { formats, isFilmed: true })
  }
  const size = Math.min(seenWidth, seenHeight)
  return (await look(size, size)) ?? look(seenWidth, seenHeight)
}

/** The same for a whole picture. Also rejects if the picture can't be shown. */
export async function readPicture(path: string, formats: string[]) {
  const picture = new Image()
  picture.src = path
  await picture.decode()
  return read(picture, [0, 0, picture.naturalWidth, picture.naturalHeight], LARGEST, { formats })
}
