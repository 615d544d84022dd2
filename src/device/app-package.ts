import { inContainer } from './container'
import { toDataUrl } from './files'

/**
 * The folder with one folder for each version of the app. At the start an iPhone looks for them here, and uses only the
 * last folder's name of the path that it was given.
 */
const VERSIONS = 'NoCloud/ionic_built_snapshots'

/** Update packages wait on the phone as files; a browser gets its updates from the server. */
async function files() {
  if (!inContainer()) throw new Error('a browser page takes no update packages')
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Library
  return {
    write: async (path: string, data: BlobPart) =>
      (
        await Filesystem.writeFile({
          path,
          directory,
          recursive: true,
          data: (await toDataUrl(new Blob([data]))).replace(/^[^,]*,?/, ''), // an empty file has no comma
        })
      ).uri,
    read: async (path: string) => (await Filesystem.readFile({ path, directory })).data as string,
    remove: (path: string) => Filesystem.deleteFile({ path, directory }),
    /** The names in a folder, which may be missing. */
    list: (path: string) =>
      Filesystem.readdir({ path, directory }).then(
        ({ files }) => files.map(({ name }) => name),
        (): string[] => [],
      ),
    removeFolder: (path: string) => Filesystem.rmdir({ path, directory, recursive: true }),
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

/** Whether a version was installed before. If it doesn't run by now, it never came to its first page. */
export const wasInstalled = async (version: string) => (await (await files()).list(VERSIONS)).includes(version)

/**
 * Lets the next starts, too, begin with the version that runs: to be called once its first page stands, so that a
 * restart leaves a broken one behind. Answers its name.
 */
export async function keepVersion() {
  const { WebView } = await import('@capacitor/core')
  const { path } = await WebView.getServerBasePath()
  // The app's first version is found without that. An iPhone would look for it among the updates, and end.
  if (path.includes(`/${VERSIONS}/`)) await WebView.persistServerBasePath()
  return path.split('/').at(-1)
}

/** Starts the app anew from these files. Of the former versions only the running one is kept. */
export async function runFrom(content: { path: string; data: Uint8Array<ArrayBuffer> }[], version: string) {
  const disk = await files()
  const running = await keepVersion() // what the next start looks for must not be deleted
  for (const name of await disk.list(VERSIONS))
    if (name !== running) await disk.removeFolder(`${VERSIONS}/${name}`).catch(console.error)

  const folder = `${VERSIONS}/${version}`
  for (const { path, data } of content) await disk.write(`${folder}/${path}`, data)
  const { WebView } = await import('@capacitor/core')
  await WebView.setServerBasePath({ path: await disk.address(folder) })
}
