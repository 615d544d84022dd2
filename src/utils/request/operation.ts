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

  /**
   * A question whose parts come together while the app runs: what a list is searched and filtered by, and its page.
   * The sandbox, not the compiler, tells when it isn't as `Question` says.
   */
  const query =
    <Answer, Question extends object>(url: string) =>
    (question: object = {}) =>
      send({ url, method: 'POST', data: question as Question }) as Promise<ApiResponse<Answer>>

  /** Answers a bare list. A server that has nothing to list may answer nothing: that is an empty list, too. */
  const listBy =
    (method: 'POST' | 'GET') =>
    <Row, Payload extends object = object>(url: string, fixed?: Fixed) =>
    async (...data: Argument<Payload>): Promise<ApiResponse<Row[]>> => {
      const answer = await make(method)<Row[], Payload>(url, fixed)(...data)
      return answer.code === 200 ? { ...answer, data: answer.data ?? [] } : answer
    }
  return { post: make('POST'), get: make('GET'), query, list: listBy('POST'), getList: listBy('GET') }
}

/** Operations of the merchant server: `getShopList: post<PageData<Shop>>('/api/Shop/GetShopList')`. */
export const { post, get, query, list } = operations(request)
