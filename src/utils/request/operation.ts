import { request } from './request'
import type { ApiResponse, RequestOptions } from './types'

type Fixed = Omit<RequestOptions, 'url' | 'data' | 'method'>

/** The data may be left out only if none of its fields is required. */
type Argument<Payload> = Partial<Payload> extends Payload ? [data?: Payload] : [data: Payload]

/** Creates the functions that declare a server's operations in one line each; `send` sends their requests. */
export const operations = (send: (options: RequestOptions) => Promise<ApiResponse>) => {
  const make =
    (method: 'POST' | 'GET') =>
    <Answer = unknown, Payload extends object = object>(url: string, fixed?: Fixed) =>
    (...[data]: Argument<Payload>) =>
      send({ url, method, data, ...fixed }) as Promise<ApiResponse<Answer>>

  /**
   * For lists, whose search, filter and page are put together while the app runs. So the sandbox checks them against
   * `Question`, not the compiler.
   */
  const query =
    <Answer, Question extends object>(url: string) =>
    (question: object = {}) =>
      send({ url, method: 'POST', data: question as Question }) as Promise<ApiResponse<Answer>>

  /** For operations that answer nothing but rows. An empty answer becomes an empty list. */
  const listBy =
    (method: 'POST' | 'GET') =>
    <Row, Payload extends object = object>(url: string, fixed?: Fixed) =>
    async (...data: Argument<Payload>): Promise<ApiResponse<Row[]>> => {
      const answer = await make(method)<Row[], Payload>(url, fixed)(...data)
      return answer.code === 200 ? { ...answer, data: answer.data ?? [] } : answer
    }
  return { post: make('POST'), get: make('GET'), query, list: listBy('POST'), getList: listBy('GET') }
}

/** An answer with settings. The server may have none before they are first saved: then they are empty, not missing. */
export async function orUnset<Settings>(
  answering: Promise<ApiResponse<Settings>>,
): Promise<ApiResponse<Partial<Settings>>> {
  const answer = await answering
  return answer.code === 200 ? { ...answer, data: answer.data ?? {} } : answer
}

/** Operations of the merchant server: `getShopList: post<PageData<Shop>>('/api/Shop/GetShopList')`. */
export const { post, get, query, list } = operations(request)
