import {
  FilesUrls,
  getChatEnv,
  getCheckMarketEnv,
  getCheckpriceEnv,
  getDomainEnv,
  getEmbedEnv,
  getVnxEnv,
  getXyEnv,
  secondStoreDomain,
} from '@/configs'

const settings = import.meta.env
/** Our other hosts; their subdomains are ours, too. One of these may have the uploads: without knowing it, none counts. */
const ownHosts: string[] = settings.VITE_FILES_URL
  ? (settings.VITE_OWN_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)
  : []
const servers = [getVnxEnv, getEmbedEnv, getCheckpriceEnv, getCheckMarketEnv, getChatEnv, getXyEnv, getDomainEnv]
const here = globalThis.location
const isServer = (origin: string) =>
  origin === here?.origin || servers.some((server) => new URL(server().url).origin === origin)
const isUnder = (hostname: string, domain: string) => hostname === domain || hostname.endsWith(`.${domain}`)

export const isWebAddress = (address: string) => URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)

/**
 * An address as its reader understands it: letters may be hidden behind their codes, even twice. "to%6Ben" is "token" to
 * a web page, and "/%66iles" is "/files" to a server.
 */
export const plainAddress = (address: string) =>
  address.replace(/%(?:25)*([2-7][\da-f])/gi, (_, code) => String.fromCharCode(parseInt(code, 16)))

/**
 * Whether uploaded files are served there, also those of other merchants. They have hosts of their own; where a server of
 * ours has them as well, as in development, they lie behind a path.
 */
export function servesUploads(address: string): boolean {
  if (!isWebAddress(address)) return false
  const { hostname, pathname } = new URL(address)
  const path = plainAddress(pathname)
  if (isUnder(hostname, secondStoreDomain)) return true
  return FilesUrls.map((url) => new URL(url)).some((files) =>
    isServer(files.origin) ? path.includes(files.pathname) : isUnder(hostname, files.hostname),
  )
}

/** Whether a web page is ours. Only our own pages get the user's token and may use functions of the app. */
export function isOwnAddress(address: string): boolean {
  if (!isWebAddress(address) || servesUploads(address)) return false
  const { origin, protocol, hostname } = new URL(address)
  if (isServer(origin)) return true
  // Without encryption, anybody in the network could answer in the host's name.
  if (protocol !== 'https:' && protocol !== here?.protocol) return false
  return ownHosts.some((host) => isUnder(hostname, host))
}

/**
 * Adds the user's token to the address of our own web pages. If the address contains a "#", the token stands behind it,
 * where the page reads it.
 */
export function withToken(address: string, token: string): string {
  if (!token || plainAddress(address).includes('token') || !isOwnAddress(address)) return address
  return `${address}${address.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}`
}

/**
 * A text without the user's token, which `withToken` has added to an address in it. That may stand inside another one, as
 * where a sign-in leads back to: there it is coded, once or twice.
 */
export function withoutToken(text: string, token: string): string {
  if (!token) return text
  const added = `token=${encodeURIComponent(token)}`
  const plain = [`${added}&`, `?${added}`, `&${added}`]
  const coded = plain.map(encodeURIComponent)
  return [...plain, ...coded, ...coded.map(encodeURIComponent)].reduce((rest, part) => rest.replaceAll(part, ''), text)
}
