import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'
import { useAppStore } from './app'
import { useUserStore } from './user'

/** In ms. */
const LONG = 15_000

type Load = () => Promise<ApiResponse | undefined | void>

/** The functions that load what the pages share. Without the data of `needed` the home page would be empty. */
export function sharedData(): { rights: Load; needed: Load[]; others: Load[] } {
  const [app, user] = [useAppStore(), useUserStore()]
  return {
    rights: user.getUserPermission,
    needed: [
      () => user.getUserInfo(),
      user.getUserShops,
      user.getUserFeatures,
      user.getUserAllFeatures,
      user.getUserDistribution,
      user.getProductFlowConfigInfo,
      app.initialDictionary,
      app.initialCategory,
    ],
    others: [user.initialB2bState],
  }
}

/**
 * Tries again if there is no answer: with nine requests a poor connection would otherwise keep nearly everybody out. On a line
 * that swallows requests the user has waited long enough by then.
 */
async function withRetries(load: Load) {
  const number = session.number()
  const begun = performance.now()
  const mayRetry = () => performance.now() - begun < LONG && number === session.number()
  let answer = await load()
  for (let left = 2; !answer && left && mayRetry(); left--) answer = await load()
  return answer
}

/** Loads what all pages share, for a user of whom the phone remembers nothing. */
export function loadSharedData() {
  const { rights, needed, others } = sharedData()
  for (const load of others) void load()
  return Promise.all([rights, ...needed].map(withRetries))
}
