/**
 * A local path is the address of a file that the app holds in memory: pictures show it, uploads read it,
 * a reload ends it. The file's name stands at its end, since some callers ask for the kind of the file.
 */
export const keepFile = (file: Blob, name = '') => `${URL.createObjectURL(file)}#${encodeURIComponent(name)}`

/** Whether an address needs no server: a local path, or a picture in text form. */
export const isLocalFile = (address: string) => /^(blob|data):/.test(address)

/** The bytes behind a local path or a web address. */
export async function readFile(address: string): Promise<Blob> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`the download was answered with ${answer.status}`)
  return answer.blob()
}

/** Fails where the server answers with an error: its page is not the file. */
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
