import { inContainer } from './container'
import { endingOf, isHarmless, isLocalFile, toDataUrl } from './files'
import { patiently, readFile } from './read-file'
import { system } from './system'

export type MediaKind = 'image' | 'video'
const ALBUM = 'Vornex'

/** Android keeps what an app saves in an album of its own. */
async function findAlbum(): Promise<string | undefined> {
  if (system.platform !== 'android') return
  const { Media } = await import('@capacitor-community/media')
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === ALBUM)?.identifier
  const existing = await find()
  if (existing) return existing
  await Media.createAlbum({ name: ALBUM })
  return find()
}

function download(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** A web page in place of a picture or video counts as a failure. */
function check(type: string | null) {
  if (!isHarmless(type ?? '')) throw new Error(`no picture or video came, but "${type}"`)
}
async function load(address: string) {
  const file = await readFile(address)
  check(file.type)
  return file
}

/** Loads a video onto the phone's disk, where it needn't fit into the page's memory, and saves it from there. */
async function withVideo<T>(address: string, name: string, save: (path: string) => Promise<T>): Promise<T> {
  const { url, ok, headers } = await patiently((signal) => fetch(address, { method: 'HEAD', signal }))
  check(ok ? headers.get('content-type') : null)
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const ending = /\.(mp4|mov|m4v|webm|3gp)$/i.exec(new URL(url).pathname)?.[0] ?? '.mp4'
  const file = { path: `${name}${ending}`, directory: Directory.Cache }
  try {
    return await save((await Filesystem.downloadFile({ ...file, url })).path!)
  } finally {
    void Filesystem.deleteFile(file).catch(console.info)
  }
}

/** Saves a picture or video to the phone's album, in a browser to its downloads. Resolves with its place there. */
export async function saveToAlbum(address: string, kind: MediaKind): Promise<string> {
  const name = `${Date.now()}-${Math.random().toString(36).slice(2, 6)}`
  if (!inContainer()) {
    const file = await load(address)
    download(file, `${name}.${endingOf(file.type, kind === 'image' ? 'png' : 'mp4')}`)
    return name
  }
  const { Media } = await import('@capacitor-community/media')
  const albumIdentifier = await findAlbum()
  // The plug-in gets no web addresses: while it loads one, all other calls to the phone wait, also those to the server.
  const save = (path: string) =>
    Media[kind === 'image' ? 'savePhoto' : 'saveVideo']({ path, albumIdentifier, fileName: name })
  const saved = await (kind === 'video' && !isLocalFile(address)
    ? withVideo(address, name, save)
    : save(await toDataUrl(await load(address))))
  return saved.filePath ?? saved.identifier ?? name
}
