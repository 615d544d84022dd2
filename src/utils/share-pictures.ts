import { downloadFile, removeLocalFile } from '@/device/files'
import { isGivenUp } from '@/device/read-file'
import { shareFiles } from '@/device/share'
import { compressShareImg } from './compress-image'
import { hideToast, showToast } from './toast'

async function fetchPicture(address: string, compress: boolean) {
  const { tempFilePath } = await downloadFile(address)
  if (!compress) return tempFilePath
  try {
    return await compressShareImg(tempFilePath)
  } finally {
    removeLocalFile(tempFilePath)
  }
}

/**
 * Downloads pictures and answers their local paths. Failed ones are left out; if `all` are needed, one failure leaves
 * none.
 */
export async function fetchPictures(
  addresses: string[],
  { message, compress = false, all = false }: { message: string; compress?: boolean; all?: boolean },
) {
  const files: string[] = []
  showToast({ type: 'loading', message })
  for (const address of addresses) {
    try {
      files.push(await fetchPicture(address, compress))
    } catch (error) {
      console.error('not downloaded:', address, error)
      if (all) files.splice(0).forEach(removeLocalFile)
      if (all || isGivenUp(error)) break
    }
  }
  hideToast()
  return files
}

/** Shares local files with the phone's share sheet, then deletes them. False if the user closed it or there is none. */
export async function shareAndDrop(files: string[], opens?: () => void, text?: string): Promise<boolean> {
  try {
    await shareFiles(files, text, opens)
    return true
  } catch (error) {
    console.info('not shared:', error)
    const { name, message } = error as Error
    if (name === 'NotSupportedError') showToast({ message })
    return false
  } finally {
    files.forEach(removeLocalFile)
  }
}
