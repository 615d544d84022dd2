import { inContainer } from './container'
import { endingOf, isHarmless, toDataUrl } from './files'
import { readFile } from './read-file'
import { type TapOffer, withTap } from './fresh-tap'
import { SHARED_FILES } from './old-files'

/** What is asked once the pictures have loaded, if the browser shares only after another tap. */
export const PICTURES_READY: TapOffer = { content: '图片已准备好，是否分享？', confirmText: '分享' }

/** Gives a file a name with the right ending, by which other apps recognise its kind. */
async function toNamedFile(path: string, index: number) {
  const file = await readFile(path)
  if (file.type && !isHarmless(file.type)) throw new DOMException('该文件不是图片，无法分享', 'NotSupportedError')
  return new File([file], `${Date.now()}-${index + 1}.${endingOf(file.type, 'jpg')}`, { type: file.type })
}

/** Opens a browser's share sheet; `opens` is called when it opens. Rejects if the user closes it, or wants none. */
export async function shareInBrowser(content: ShareData, offer: TapOffer, opens = () => {}) {
  const share = async () => {
    const sheet = navigator.share(content)
    await Promise.race([sheet, new Promise((done) => setTimeout(done, 100))]) // a browser that refuses does so at once
    opens()
    await sheet
  }
  if (!(await withTap(share, offer))) throw new DOMException('not shared', 'AbortError')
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
 * with "NotSupportedError" if there is none or a file is no picture. That error's message is for the user.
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
  if (!navigator.canShare?.({ files }))
    throw new DOMException('此浏览器不能分享图片，请下载后分享', 'NotSupportedError')
  await shareInBrowser({ files, ...words }, PICTURES_READY, opens)
}
