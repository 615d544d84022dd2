import {
  getChatEnv,
  getCheckMarketEnv,
  getCheckpriceEnv,
  getDomainEnv,
  getEmbedEnv,
  getVnxEnv,
  getXyEnv,
} from '@/configs'

/** Further hosts of ours, each with its sub-domains. */
const ownHosts: string[] = (import.meta.env.VITE_OWN_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)
const servers = [getVnxEnv, getEmbedEnv, getCheckpriceEnv, getCheckMarketEnv, getChatEnv, getXyEnv, getDomainEnv]
const here = globalThis.location

export const isWebAddress = (address: string) => URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)

/** Whether a page is ours: only such pages get the user's token and may use the app. */
export function isOwnAddress(address: string): boolean {
  if (!isWebAddress(address)) return false
  const { origin, protocol, hostname } = new URL(address)
  if (origin === here?.origin || servers.some((server) => new URL(server().url).origin === origin)) return true
  // Without encryption anybody on the way could speak in the host's name.
  if (protocol !== 'https:' && protocol !== here?.protocol) return false
  return ownHosts.some((host) => hostname === host || hostname.endsWith(`.${host}`))
}

/** Signs the user in on our own web pages. Those with a "#" in their address read what stands behind it. */
export function withToken(address: string, token: string): string {
  if (!token || address.includes('token') || !isOwnAddress(address)) return address
  return `${address}${address.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}`
}
