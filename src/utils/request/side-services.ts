import { DictionaryToken, getChatEnv, getCheckMarketEnv, getCheckpriceEnv, getDomainEnv } from '@/configs'
import { operations } from './operation'
import { request } from './request'
import { session } from './session'
import type { RequestOptions } from './types'

/** Operations of a server of its own. What it asks of each call is read when the call is made. */
const at = (server: () => { url: string }, fixed?: () => Partial<RequestOptions>) =>
  operations((options) => request({ ...options, ...fixed?.(), url: server().url + options.url }))

/** Its envelopes count from 0: that is its success. */
export const officialPrice = at(getCheckpriceEnv, () => {
  const { userId, merchantId } = session.ids()
  return { successCode: 0, header: { new_product_user: userId, new_product_merchant: merchantId } }
})
export const marketData = at(getCheckMarketEnv)
export const chat = at(getChatEnv)
export const b2bDictionary = at(getDomainEnv, () => ({ header: { Authorization: `Bearer ${DictionaryToken}` } }))
