function toDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

async function read(address: string): Promise<Blob> {
  const answer = await fetch(address)
  // An error page is no picture.
  if (!answer.ok) throw new Error(`${address} answered ${answer.status}`)
  return answer.blob()
}

/** The bytes behind an address as Base64 text. */
export const getUrlBase64 = async (address: string) => (await toDataUrl(await read(address))).replace(/^[^,]*,/, '')
/** A local file as a data address. */
export const pathToBase64 = async (path: string) => toDataUrl(await read(path))
