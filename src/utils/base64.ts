import { toDataUrl } from '@/device/files'
import { readFile } from '@/device/read-file'

/** The content of a local path or a web address as a data URL. */
export const pathToBase64 = async (path: string) => toDataUrl(await readFile(path))
/** The same as Base64 text without the prefix of a data URL. Rejects if the server answers with an error. */
export const getUrlBase64 = async (address: string) => (await pathToBase64(address)).replace(/^[^,]*,/, '')
