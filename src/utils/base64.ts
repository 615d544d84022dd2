import { readFile, toDataUrl } from '@/device/files'

/** A local file as a data address. */
export const pathToBase64 = async (path: string) => toDataUrl(await readFile(path))
/** The bytes behind an address as Base64 text. An error page is no picture: it rejects. */
export const getUrlBase64 = async (address: string) => (await pathToBase64(address)).replace(/^[^,]*,/, '')
