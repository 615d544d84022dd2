import { ref } from 'vue'

export const VnxEnv = { mock: 0, test: 1, ntest: 2, production: 3, lumeaWeb: 4, ue: 5, stressTest: 6 } as const
export type VnxEnv = (typeof VnxEnv)[keyof typeof VnxEnv]
export const defaultEnv: VnxEnv = VnxEnv.production

/** The servers that each environment uses. `VITE_SERVERS` gives their addresses by these names. */
const servers = {
  //                       merchant          web pages         official prices     market data          chat              resale pages
  [VnxEnv.mock]: ['api/pre', 'web/production', 'price/test', 'market/pre', 'api/production', 'resale/production'],
  [VnxEnv.test]: ['api/test', 'web/test', 'price/test', 'market/test', 'api/test', 'resale/test'],
  [VnxEnv.ntest]: ['api/dev', 'web/test', 'price/test', 'market/test', 'chat/test', 'resale/production'],
  [VnxEnv.production]: [
    'api/production',
    'web/production',
    'price/production',
    'market/production',
    'api/production',
    'resale/production',
  ],
  [VnxEnv.lumeaWeb]: ['api/lumea', 'web/production', 'price/pre', 'market/pre', 'api/production', 'resale/production'],
  [VnxEnv.ue]: ['api/ue', 'web/production', 'price/production', 'price/production', 'chat/test', 'resale/production'],
  [VnxEnv.stressTest]: ['api/stress', 'web/test', 'price/test', 'market/test', 'chat/test', 'resale/production'],
}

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

const reader = (column: number) => () => ({ env: currentEnv.value, url: addressOf(servers[currentEnv.value][column]!) })

/** The merchant server. */
export const getVnxEnv = reader(0)
/** Web pages of distribution channels and of the trade between peers. */
export const getEmbedEnv = reader(1)
export const getCheckpriceEnv = reader(2)
export const getCheckMarketEnv = reader(3)
export const getChatEnv = reader(4)
/** Web pages of the resale platform's distribution. */
export const getXyEnv = reader(5)
/** The dictionary service of the marketplace; only two environments have a test server for it. */
export const getDomainEnv = () => {
  const env = currentEnv.value
  return {
    env,
    url: addressOf(env === VnxEnv.test || env === VnxEnv.ntest ? 'dictionary/test' : 'dictionary/production'),
  }
}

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
