import { ref } from 'vue'
import { VnxEnv, servers } from './server-names'

export { VnxEnv }
export const defaultEnv: VnxEnv = VnxEnv.production

/** A server without an address is the page's own, where the sandbox tells them apart by these beginnings. */
const beginnings: Record<string, string> = {
  web: '/embed',
  resale: '/embed',
  price: '/price',
  market: '/market',
  dictionary: '/dictionary',
}
const addresses: Record<string, string> = JSON.parse(import.meta.env.VITE_SERVERS || '{}')
const origin = globalThis.location?.origin ?? 'http://localhost'
const addressOf = (server: string) => addresses[server] ?? origin + (beginnings[server.split('/')[0]!] ?? '')

/** A ref, so that templates and computed values follow a change of the environment. */
export const currentEnv = ref<VnxEnv>(defaultEnv)

/** Also takes a value from the phone's storage: an unknown environment changes nothing. */
export function setCurrentEnv(env: unknown) {
  if (Object.values<unknown>(VnxEnv).includes(env)) currentEnv.value = env as VnxEnv
}

const reader = (server: keyof (typeof servers)[VnxEnv]) => () => ({
  env: currentEnv.value,
  url: addressOf(servers[currentEnv.value][server]),
})
export const getVnxEnv = reader('merchant')
export const getEmbedEnv = reader('webPages')
export const getCheckpriceEnv = reader('officialPrices')
export const getCheckMarketEnv = reader('marketData')
export const getChatEnv = reader('chat')
export const getXyEnv = reader('resalePages')
export const getDomainEnv = reader('dictionary')

const settings = import.meta.env
export const AgreementUrl = settings.VITE_AGREEMENT_URL ?? `${origin}/embed/agreement`
export const PrivacyUrl = settings.VITE_PRIVACY_URL ?? `${origin}/embed/privacy`
/** The web pages that explain the app. */
export const HelpUrl = settings.VITE_HELP_URL ?? `${origin}/embed/help`
export const ReleaseNotesUrl = settings.VITE_RELEASE_NOTES_URL ?? `${origin}/embed/release-notes`
/** Where the object store takes uploads. */
export const QiniuUploadUrl = settings.VITE_UPLOAD_URL ?? `${origin}/storage/upload`
/** Where the object stores serve what was uploaded: addresses, separated by commas. */
export const FilesUrls = (settings.VITE_FILES_URL ?? `${origin}/storage`).split(/[\s,]+/).filter(Boolean)
/** The domain of the second object store, whose pictures are asked for in another way. */
export const secondStoreDomain = settings.VITE_SECOND_STORE ?? 'aliyuncs.com'
