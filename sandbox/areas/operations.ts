import type { Declared, Sent } from 'operations'
import type { Context } from '../store/context.ts'

/**
 * The operations of an area by their paths, with the requests and answers that `src/services` declares. What they return
 * becomes the `data` of the answer.
 */
export type Operations<Knows = Context> = {
  [Path in keyof Declared]?: (
    body: Sent<Path>,
    context: Knows,
  ) => Declared[Path]['answered'] | Promise<Declared[Path]['answered']>
}
/** What operations that need no sign-in know. */
export type Anybody = Pick<Context, 'world'>
/** Operations that need no sign-in. */
export type OpenOperations = Operations<Anybody>
/** Operations that no line in `src/services` declares, or whose path isn't known before the sandbox runs. */
export type OtherOperations<Knows = Context> = Record<string, (body: never, context: Knows) => unknown>

/** A query whose conditions may all be missing; those don't limit the list. Tests send such queries. */
export type Loose<Query> = {
  [Key in keyof Query]?: Key extends 'select' | 'shortcut' ? Partial<Query[Key]> : Query[Key]
}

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
export function joined<Knows>(...areas: (Operations<Knows> | OtherOperations<Knows>)[]) {
  const all: OtherOperations<Knows> = {}
  for (const [path, operation] of areas.flatMap(Object.entries)) {
    if (path in all) throw new Error(`Two operations answer ${path}`)
    all[path] = operation
  }
  return all
}
