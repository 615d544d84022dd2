import { DictionaryToken, getChatEnv, getCheckMarketEnv, getCheckpriceEnv, getDomainEnv } from '@/configs'
import { operations } from './operation'
import { request } from './request'
import { session } from './session'
import type { RequestOptions } from './types'

/** Operations of a server of its own. What it asks of each call is read when the call is made. */
const at = (server: () => { url: string }, fixed?: () => Partial<RequestOptions>) =>
  operations((options) => request({ ...options, ...fixed?.(), url: server().url + options.url }))

/** This server counts from 0, that is its success. Callers get 200 as from every other, and a 200 of its own, which is a failure, as 0. */
export const officialPrice = operations(async ({ url, ...options }) => {
  const { userId, merchantId } = session.ids()
  const header = { new_product_user: userId, new_product_merchant: merchantId }
  const answer = await request({ ...options, url: getCheckpriceEnv().url + url, successCode: 0, header })
  return { ...answer, code: answer.code === 0 ? 200 : answer.code === 200 ? 0 : answer.code }
})
export const marketData = at(getCheckMarketEnv)
export const chat = at(getChatEnv)
export const b2bDictionary = at(getDomainEnv, () => ({ header: { Authorization: `Bearer ${DictionaryToken}` } }))
