import { inContainer } from './container'
import { readFile, toDataUrl } from './files'
import { freshTap } from './fresh-tap'
import { SHARED_FILES } from './old-files'

/** Gives a file a name with the right ending, by which other apps recognise its kind. */
async function toNamedFile(path: string, index: number) {
  const file = await readFile(path)
  return new File([file], `${Date.now()}-${index + 1}.${/^\w+\/(\w+)/.exec(file.type)?.[1] ?? 'jpg'}`, {
    type: file.type,
  })
}

/** Writes a file to the phone's disk, from where the container can share it. The app's next start deletes it. */
async function writeToDisk(file: File) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const data = (await toDataUrl(file)).replace(/^[^,]*,/, '')
  return (
    await Filesystem.writeFile({
      path: `${SHARED_FILES}/${file.name}`,
      directory: Directory.Cache,
      recursive: true,
      data,
    })
  ).uri
}

/**
 * Hands local files to the phone's share sheet; `opens` is called when it opens. Rejects if the user closes it, and
 * with "NotSupportedError" if there is none.
 */
export async function shareFiles(paths: string[], text = '', opens = () => {}): Promise<void> {
  const files = await Promise.all(paths.map(toNamedFile))
  const words = text ? { text } : {} // with an empty text some apps drop the pictures
  if (inContainer()) {
    const { Share } = await import('@capacitor/share')
    const addresses = await Promise.all(files.map(writeToDisk))
    opens()
    await Share.share({ files: addresses, ...words })
    return
  }
  if (!navigator.canShare?.({ files })) throw new DOMException('this browser shares no files', 'NotSupportedError')
  if (!(await freshTap('图片已准备好，是否分享？'))) throw new DOMException('not shared', 'AbortError')
  opens()
  await navigator.share({ files, ...words })
}
