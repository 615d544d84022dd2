/** The values that a page is opened with. They keep their types; only links from outside have nothing but texts. */
export type Query = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any -- each page knows its own keys

export interface Address {
  path: string
  query: Query
  /** The address as text, without a leading slash. */
  url: string
}

// Marks a value that is JSON, so that a text such as "[1]" stays a text.
const JSON_MARK = '~'

function write(value: unknown): string {
  if (typeof value === 'string' && !value.startsWith(JSON_MARK)) return encodeURIComponent(value)
  return encodeURIComponent(JSON_MARK + (typeof value === 'string' ? value : JSON.stringify(value)))
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // a lone "%" stands for itself
  }
}

function read(text: string): unknown {
  const value = decode(text)
  if (!value.startsWith(JSON_MARK)) return value
  const marked = value.slice(JSON_MARK.length)
  if (marked.startsWith(JSON_MARK)) return marked
  try {
    return JSON.parse(marked)
  } catch {
    return value
  }
}

/** The address of a page with its values. Undefined and null are left out. */
export function toUrl(path: string, query: Query = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value != null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${write(value)}`)
  if (!pairs.length) return path
  return path + (path.includes('?') ? '&' : '?') + pairs.join('&')
}

export function parseUrl(text: string): Address {
  const url = text.replace(/^\/+/, '')
  const mark = url.indexOf('?')
  const path = mark < 0 ? url : url.slice(0, mark)
  const query: Query = {}
  for (const pair of mark < 0 ? [] : url.slice(mark + 1).split('&')) {
    if (!pair) continue
    const equals = pair.indexOf('=')
    query[decode(equals < 0 ? pair : pair.slice(0, equals))] = equals < 0 ? '' : read(pair.slice(equals + 1))
  }
  return { path, query, url }
}

/**
 * What others may say of a page: which record it shows, of which kind, and where the user comes from. Not which record a
 * new one copies: a new employee would get another's rights.
 */
export const isOutsideField = (name: string) => /^(id|(?!copy)[a-z]+Id|skuNo|type|from)$/.test(name)

/**
 * What counts of an address that others have written: ids and numbers. No text that a page would show as ours, no other
 * address and no record is written like these. `texts` names fields of this sender that may hold any text, which the
 * page has to check.
 */
export const idsOf = (query: Query, texts: string[] = []): Query =>
  Object.fromEntries(
    Object.entries(query).filter(
      ([name, value]) =>
        typeof value === 'string' && (texts.includes(name) || (isOutsideField(name) && /^[\w.-]{1,64}$/.test(value))),
    ),
  )
