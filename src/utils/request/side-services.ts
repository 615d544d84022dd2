import { DictionaryToken, getChatEnv, getCheckMarketEnv, getCheckpriceEnv, getDomainEnv } from '@/configs'
import { operations } from './operation'
import { request } from './request'
import { session } from './session'
import type { RequestOptions } from './types'

/**
 * Declares the operations of another server. Its address and headers are read at each request, because they may change.
 */
const at = (server: () => { url: string }, fixed?: () => Partial<RequestOptions>) =>
  operations((options) => request({ ...options, ...fixed?.(), url: server().url + options.url }))

/**
 * The official-price service, whose code for success is 0. Callers get 200 instead, as from all other servers; its own
 * 200, a failure, becomes 0.
 */
export const officialPrice = operations(async ({ url, ...options }) => {
  const { userId, merchantId } = session.ids()
  const header = { new_product_user: userId, new_product_merchant: merchantId }
  const answer = await request({ ...options, url: getCheckpriceEnv().url + url, successCode: 0, header })
  return { ...answer, code: answer.code === 0 ? 200 : answer.code === 200 ? 0 : answer.code }
})
export const marketData = at(getCheckMarketEnv)
export const chat = at(getChatEnv)
export const b2bDictionary = at(getDomainEnv, () => ({ header: { Authorization: `Bearer ${DictionaryToken}` } }))
