import type { Context } from '../store/context.ts'

/** The operations of an area by their paths. What they return becomes the `data` of the answer. */
export type Operations<Knows = Context> = Record<string, (body: never, context: Knows) => unknown>
/** Operations that need no sign-in. */
export type OpenOperations = Operations<Pick<Context, 'world'>>

export interface Paging {
  pageIndex?: number
  pageSize?: number
}

/** A page of a list; the page -1 has all rows. */
export function paged<T>(rows: T[], { pageIndex = 1, pageSize = 20 }: Paging) {
  const list = pageIndex === -1 ? rows : rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
  return { list, total: rows.length }
}

/** Joins the operations of several areas. No path may occur twice. */
export function joined<T extends Operations<never>>(...areas: T[]): T {
  const all = {} as T
  for (const [path, operation] of areas.flatMap(Object.entries)) {
    if (path in all) throw new Error(`Two operations answer ${path}`)
    Object.assign(all, { [path]: operation })
  }
  return all
}
