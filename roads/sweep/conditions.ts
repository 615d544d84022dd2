import type { Request } from 'playwright-core'
import { kindOf } from '../../sandbox/store/world'
import { day } from '../../sandbox/utils/time'
import { periods } from '../../src/layout-components/filtering/filter/ranges'

/** The name of a period, such as "month": its days differ each day. */
const periodOf = (from: string, to: string) =>
  Object.entries(periods(day())).find(([, days]) => days[0] === from && days[1] === to)?.[0] ?? 'days'
const dayIn = (text: string) => (text === day() ? 'today' : text.replace(/^\d{4}-\d\d-\d\d.*/, 'day'))
/** What a request asks by. The end of a period is left out. */
export const bodyOf = (request: Request) =>
  JSON.parse(
    (request.postData() ?? JSON.stringify(Object.fromEntries(new URL(request.url()).searchParams))).replace(
      /"(\w+)":"(\d{4}-\d\d-\d\d)[^"]*","\w+":"(\d{4}-\d\d-\d\d)[^"]*"/g,
      (_, key, from, to) => `"${key}":"${periodOf(from, to)}"`,
    ),
  )
/** The conditions in a query, such as "select.shopId=shop", by their names. Every list is asked for page by page. */
export function conditionsIn(value: unknown, name = ''): [string, string][] {
  if (value === '' || value === null || /^(page_?(index|size)|listTotal)$/i.test(name)) return []
  if (typeof value !== 'object') return [[name, kindOf(`${value}`) ?? dayIn(`${value}`)]]
  if (!Array.isArray(value))
    return Object.entries(value).flatMap(([key, part]) =>
      conditionsIn(part, name && key ? `${name}.${key}` : key || name),
    )
  const texts = value.map((part) => conditionsIn(part).map(([key, text]) => (key ? `${key}:${text}` : text)))
  return value.length ? [[name, texts.join()]] : []
}
