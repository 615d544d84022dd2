import { request } from './request'
import type { ApiResponse, RequestOptions } from './types'

type Fixed = Omit<RequestOptions, 'url' | 'data' | 'method'>

/** A payload with required fields cannot be left out. */
type Argument<Payload> = Partial<Payload> extends Payload ? [data?: Payload] : [data: Payload]

/** Makes one-line operations for a server that `send` reaches. */
export const operations = (send: (options: RequestOptions) => Promise<ApiResponse>) => {
  const make =
    (method: 'POST' | 'GET') =>
    <Answer = unknown, Payload extends object = object>(url: string, fixed?: Fixed) =>
    (...[data]: Argument<Payload>) =>
      send({ url, method, data, ...fixed }) as Promise<ApiResponse<Answer>>
  return { post: make('POST'), get: make('GET') }
}

/** Operations of the merchant server: `getShopList: post<PageData<Shop>>('/api/Shop/GetShopList')`. */
export const { post, get } = operations(request)
