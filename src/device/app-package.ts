import { inContainer } from './container'
import { toDataUrl } from './files'

/** Update packages wait on the phone as files; a browser gets its updates from the server. */
async function files() {
  if (!inContainer()) throw new Error('a browser page takes no update packages')
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Data
  return {
    write: async (path: string, data: BlobPart) =>
      (await Filesystem.writeFile({ path, directory, recursive: true, data: (await toDataUrl(new Blob([data]))).replace(/^[^,]*,/, '') })).uri,
    read: async (path: string) => (await Filesystem.readFile({ path, directory })).data as string,
    remove: (path: string) => Filesystem.deleteFile({ path, directory }),
    address: async (path: string) => (await Filesystem.getUri({ path, directory })).uri.replace('file://', ''),
  }
}

/** Keeps a package and gives the path under which it waits. */
export async function keepPackage(bytes: ArrayBuffer, version: string) {
  const path = `updates/${version}.update`
  await (await files()).write(path, bytes)
  return path
}

export async function readPackage(path: string): Promise<ArrayBuffer> {
  const text = await (await files()).read(path)
  return Uint8Array.from(atob(text), (char) => char.charCodeAt(0)).buffer
}

export const removePackage = async (path: string) => (await files()).remove(path)

/** From the next start on the app runs from these files. */
export async function runFrom(content: { path: string; data: Uint8Array<ArrayBuffer> }[], version: string) {
  const disk = await files()
  const folder = `app/${version}`
  for (const { path, data } of content) await disk.write(`${folder}/${path}`, data)
  const { WebView } = await import('@capacitor/core')
  await WebView.setServerBasePath({ path: await disk.address(folder) })
  await WebView.persistServerBasePath()
}
