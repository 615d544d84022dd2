import type { Context } from '../store/context.ts'

/** One server area: each path with what answers it. The returned value becomes the envelope's `data`. */
export type Operations<Knows = Context> = Record<string, (body: never, context: Knows) => unknown>
/** Operations that need no sign-in. */
export type OpenOperations = Operations<Pick<Context, 'world'>>

export interface Paging {
  pageIndex?: number
  pageSize?: number
}

/** One page of a list; page -1 is everything. */
export function paged<T>(rows: T[], { pageIndex = 1, pageSize = 20 }: Paging) {
  const list = pageIndex === -1 ? rows : rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
  return { list, total: rows.length }
}

/** All areas in one table. Two areas that answer the same path are a mistake. */
export function joined<T extends Operations<never>>(...areas: T[]): T {
  const all = {} as T
  for (const [path, operation] of areas.flatMap(Object.entries)) {
    if (path in all) throw new Error(`Two operations answer ${path}`)
    Object.assign(all, { [path]: operation })
  }
  return all
}
