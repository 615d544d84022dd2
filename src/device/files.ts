import { readFile } from './read-file'

/**
 * Keeps a file in memory and answers its local path, which pictures and uploads can use until the app reloads. The path
 * ends with the file's name, because some callers need its ending.
 */
export const keepFile = (file: Blob, name = '') => `${URL.createObjectURL(file)}#${encodeURIComponent(name)}`

/** Whether an address needs no server: it is a local path or contains the picture itself. */
export const isLocalFile = (address: string) => /^(blob|data):/.test(address)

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
