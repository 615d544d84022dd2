export const VnxEnv = { mock: 0, test: 1, ntest: 2, production: 3, lumeaWeb: 4, ue: 5, stressTest: 6 } as const
export type VnxEnv = (typeof VnxEnv)[keyof typeof VnxEnv]

/** The servers of an environment, by what the app asks them for. */
const production = {
  merchant: 'api/production',
  /** Of distribution channels and of the trade between peers. */
  webPages: 'web/production',
  officialPrices: 'price/production',
  marketData: 'market/production',
  chat: 'api/production',
  /** Of the resale platform's distribution. */
  resalePages: 'resale/production',
  /** The marketplace's. */
  dictionary: 'dictionary/production',
}
const testServers = { webPages: 'web/test', officialPrices: 'price/test', marketData: 'market/test' }

/** The servers that each environment uses. `VITE_SERVERS` gives their addresses by these names. */
export const servers: Record<VnxEnv, typeof production> = {
  [VnxEnv.mock]: { ...production, merchant: 'api/pre', officialPrices: 'price/test', marketData: 'market/pre' },
  [VnxEnv.test]: {
    merchant: 'api/test',
    ...testServers,
    chat: 'api/test',
    resalePages: 'resale/test',
    dictionary: 'dictionary/test',
  },
  [VnxEnv.ntest]: {
    ...production,
    ...testServers,
    merchant: 'api/dev',
    chat: 'chat/test',
    dictionary: 'dictionary/test',
  },
  [VnxEnv.production]: production,
  [VnxEnv.lumeaWeb]: { ...production, merchant: 'api/lumea', officialPrices: 'price/pre', marketData: 'market/pre' },
  [VnxEnv.ue]: { ...production, merchant: 'api/ue', marketData: 'price/production', chat: 'chat/test' },
  [VnxEnv.stressTest]: { ...production, ...testServers, merchant: 'api/stress', chat: 'chat/test' },
}
