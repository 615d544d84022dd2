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

/** The texts before and behind the first `mark`. */
function cut(text: string, mark: string): [string, string] {
  const at = text.indexOf(mark)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + 1)]
}

/** The parts of an address, with values as they are written. */
function split(text: string) {
  const url = text.replace(/^\/+/, '')
  const [path, query] = cut(url, '?')
  const written = query.split('&').filter(Boolean)
  const pairs = written.map((pair) => cut(pair, '=')).map(([name, value]) => [decode(name), value] as const)
  return { url, path, pairs }
}

export function parseUrl(text: string): Address {
  const { url, path, pairs } = split(text)
  return { path, query: Object.fromEntries(pairs.map(([name, value]) => [name, read(value)])), url }
}

/** What others may say of a page: which record it shows, of which kind, and where the user comes from. */
export const isOutsideField = (name: string) => /^(id|[a-z]+Id|skuNo|type|from)$/.test(name)
/** An id or a number. No text that a page would show as ours, no address and no record is written like that. */
const isId = (value: string) => /^[\w.-]{1,64}$/.test(value)

/**
 * Reads an address that others have written: only ids pass. `texts` names fields of this sender that may hold any text,
 * which the page has to check.
 */
export function parseOutside(address: string, texts: string[] = []): Address {
  const { path, pairs } = split(address)
  const values = pairs.map(([name, value]) => [name, decode(value)] as const)
  const query = Object.fromEntries(
    values.filter(([name, value]) => texts.includes(name) || (isOutsideField(name) && isId(value))),
  )
  return { path, query, url: toUrl(path, query) }
}
