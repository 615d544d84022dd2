/**
 * Keeps a file in memory and answers its local path, which pictures and uploads can use until the app reloads. The path
 * ends with the file's name, because some callers need its ending.
 */
export const keepFile = (file: Blob, name = '') => `${URL.createObjectURL(file)}#${encodeURIComponent(name)}`

/** Whether an address needs no server: it is a local path or contains the picture itself. */
export const isLocalFile = (address: string) => /^(blob|data):/.test(address)

/** In ms. */
const PATIENCE = 30_000
/** Gives up a load if nothing arrives for half a minute. `load` calls `arrived` for each part that does. */
export async function patiently<Loaded>(load: (signal: AbortSignal, arrived: () => void) => Promise<Loaded>) {
  const stop = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const arrived = () => {
    clearTimeout(timer)
    timer = setTimeout(() => stop.abort(new DOMException('nothing arrives', 'TimeoutError')), PATIENCE)
  }
  arrived()
  return load(stop.signal, arrived).finally(() => clearTimeout(timer))
}
/** Whether a load was given up: on such a line the next one would take as long. */
export const isGivenUp = (error: unknown) => /^(Timeout|Abort)Error/.test(String(error))

/** Reads the file behind a local path or a web address, and reports the progress in percent. */
export const readFile = (address: string, progress?: (percent: number) => void): Promise<Blob> =>
  patiently(async (signal, arrived) => {
    const answer = await fetch(address, { signal })
    if (!answer.ok) throw new Error(`the download was answered with ${answer.status}`)
    const size = Number(answer.headers.get('content-length'))
    const parts: Uint8Array<ArrayBuffer>[] = []
    let come = 0
    for (const reader = answer.body!.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) return new Blob(parts, { type: answer.headers.get('content-type') ?? '' })
      arrived()
      parts.push(value)
      come += value.length
      if (size) progress?.(Math.min(100, Math.floor((come / size) * 100)))
    }
  })

/**
 * Whether a file of this type can't run scripts. Web views of other apps don't save a file but open it, where a drawing with
 * a script (SVG) would have the app's rights. And a peer's picture may be a web page at the same time: whom the shop sends it
 * to would open it as the shop's.
 */
export const isHarmless = (type: string) => /^(image\/(?!svg)|video\/|\w+\/octet-stream)/i.test(type)

/**
 * The ending by which other apps recognise a file's kind; `usual` if its type isn't one of the common ones: a peer may have
 * called his picture "image/apk".
 */
export const endingOf = (type: string, usual: string) =>
  /^\w+\/(jpeg|png|gif|webp|avif|heic|mp4|webm)\b/.exec(type)?.[1] ?? usual

/** Loads a file. An answer with an error is rejected, because its page isn't the file. */
export async function downloadFile(address: string) {
  const name = new URL(address, location.href).pathname.split('/').at(-1)
  return { statusCode: 200, tempFilePath: keepFile(await readFile(address), name) }
}

/** Frees the memory of a local path. */
export const removeLocalFile = (path: string) => URL.revokeObjectURL(path.split('#')[0]!)

export function toDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}
