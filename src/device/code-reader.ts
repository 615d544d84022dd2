import { createQueue } from '@/shell/queue'

export interface ReadRequest {
  image: ImageData
  formats: string[]
  /** A code may be on its way into the picture. */
  isFilmed?: boolean
}
export interface ReadAnswer {
  text?: string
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
  return new Promise<string | undefined>((resolve, reject) => {
    const fail = (reason: string) => {
      reader.terminate()
      worker = undefined // the next try loads it anew
      reject(new Error(reason))
    }
    reader.onmessage = ({ data }: MessageEvent<ReadAnswer>) => (data.error ? fail(data.error) : resolve(data.text))
    reader.onerror = ({ message }) => fail(message || 'its script did not come')
    reader.postMessage(request, [request.image.data.buffer])
  })
}

function read(
  picture: CanvasImageSource,
  [x, y, width, height]: [number, number, number, number],
  how: Omit<ReadRequest, 'image'>,
) {
  context ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  const scale = Math.min(1, LARGEST / Math.max(width, height))
  const canvas = Object.assign(context.canvas, { width: Math.round(width * scale), height: Math.round(height * scale) })
  context.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height)
  const image = context.getImageData(0, 0, canvas.width, canvas.height)
  return inTurn(() => ask({ image, ...how }))
}

/**
 * The text of a code in the middle square of a video. Undefined without a code, empty if the code has no text. Without
 * `formats` all kinds of codes are read. Rejects if the reader fails.
 */
export function readVideo(video: HTMLVideoElement, formats: string[]) {
  const { videoWidth, videoHeight, clientWidth, clientHeight } = video
  const size = Math.min(clientWidth, clientHeight) * Math.min(videoWidth / clientWidth, videoHeight / clientHeight)
  return read(video, [(videoWidth - size) / 2, (videoHeight - size) / 2, size, size], { formats, isFilmed: true })
}

/** The same for a whole picture. Also rejects if the picture can't be shown. */
export async function readPicture(path: string, formats: string[]) {
  const picture = new Image()
  picture.src = path
  await picture.decode()
  return read(picture, [0, 0, picture.naturalWidth, picture.naturalHeight], { formats })
}
