/** What every server answers: `code` 200 means success, `msg` is the text to show on failure. */
export interface ApiResponse<T = unknown> {
  code: number
  msg: string
  /** Null if the server has nothing to answer, also with code 200. */
  data: T | null
}

/** Stands for an answer where nothing was sent: the user has been told why, and the form stays open. */
export const notSent: ApiResponse<never> = { code: 0, msg: '', data: null }

export interface RequestOptions {
  /** A path of the merchant server, or a complete address. */
  url: string
  data?: object
  method?: 'POST' | 'GET'
  header?: Record<string, string>
  /** The envelope's code that counts as success, 200 by default. */
  successCode?: number
  /** False: never waits for a token refresh. */
  interceptor?: boolean
  /** True: no toast, whatever goes wrong. */
  ignoreError?: boolean
}

/** The record that an operation reads or changes. */
export interface WithId {
  id: string
}

/** Which page of a list is wanted. */
export interface Paging {
  pageIndex: number
  pageSize: number
  /** The result set that the pages belong to, once there is one. */
  resultId?: string
  listTotal?: boolean
}

/** A list's answer, and the result set that its next pages belong to. */
export interface PageData<T> {
  list: T[]
  total: number
  resultId?: string
}
