import { gunzipSync } from 'fflate'
import { isSameVersion, splitVersion } from './version'

/**
 * The content of an update package. `npm run package` writes a signature, followed by the compressed header and files.
 */
interface UpdatePackage {
  version: string
  files: { path: string; data: Uint8Array<ArrayBuffer> }[]
}

const SIGNATURE = 64
const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

/** Reads a package and refuses it unless it is signed by us. */
export async function openPackage(bytes: ArrayBuffer, publicKey: string): Promise<UpdatePackage> {
  if (!publicKey) throw new Error('no key for update packages is set')
  const key = await crypto.subtle.importKey(
    'spki',
    Uint8Array.from(atob(publicKey), (char) => char.charCodeAt(0)),
    algorithm,
    false,
    ['verify'],
  )
  const packed = new Uint8Array(bytes, SIGNATURE)
  if (!(await crypto.subtle.verify(algorithm, key, new Uint8Array(bytes, 0, SIGNATURE), packed)))
    throw new Error('the update package is not signed by us')

  const content = gunzipSync(packed).buffer as ArrayBuffer
  const headerEnd = 4 + new DataView(content).getUint32(0)
  const header = JSON.parse(new TextDecoder().decode(new Uint8Array(content, 4, headerEnd - 4))) as {
    version: string
    files: { path: string; size: number }[]
  }
  let at = headerEnd
  const files = header.files.map(({ path, size }) => ({
    path,
    data: new Uint8Array(content, (at += size) - size, size),
  }))
  return { version: header.version, files }
}

/** Whether a package has a higher build of the installed version. */
export function fitsInstalled(version: string, installed: { name: string; code: number }) {
  const { triple, build } = splitVersion(version)
  return isSameVersion(triple, installed.name) && build > installed.code
}
