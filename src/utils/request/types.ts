/** The envelope of every answer: `code` 200 means success, `msg` is the message to show after a failure. */
export interface ApiResponse<T = unknown> {
  code: number
  msg: string
  /** Null if the server has nothing to answer, even with code 200. */
  data: T | null
}

/** The answer when nothing was sent. The user knows why, and the form stays open. */
export const notSent: ApiResponse<never> = { code: 0, msg: '', data: null }

export interface RequestOptions {
  /** A path of the merchant server, or a complete address. */
  url: string
  data?: object
  method?: 'POST' | 'GET'
  header?: Record<string, string>
  /** The code that counts as success, 200 by default. */
  successCode?: number
  /** False: doesn't wait for the token to be renewed. */
  interceptor?: boolean
  /** True: the user isn't told of failures. */
  ignoreError?: boolean
  /** True: the server works on many records, or draws a document. */
  takesLong?: boolean
}

/** The record that an operation reads or changes. */
export interface WithId {
  id: string
}

/** Which page of a list to load. */
export interface Paging {
  pageIndex: number
  pageSize: number
  /** The server's id for the results that the first page belongs to; later pages refer to it. */
  resultId?: string
  listTotal?: boolean
}

/** A page of a list, and the id of the results that later pages refer to. */
export interface PageData<T> {
  list: T[]
  total: number
  resultId?: string
}
