// What pages are opened with and ask the servers by, in the words of the files in `effects/`: "id=sale" is the id of a sale.
import { kindOf } from '../../sandbox/store/world'
import { day } from '../../sandbox/utils/time'
import { periods } from '../../src/layout-components/filtering/filter/ranges'
import type { Question } from './driver'

/** Every list is asked for page by page. */
const paging = /^(page_?(index|size)|listTotal)$/i
const isObject = (value: unknown): value is object => typeof value === 'object' && !!value
const firstOf = (value: unknown): unknown => (Array.isArray(value) ? value[0] : value)
const textOf = (value: unknown) => (typeof value === 'string' && kindOf(value)) || `${value}`
const inAddress = (url: string) => Object.fromEntries(new URL(url).searchParams)
/** The name of an operation, such as "GetGiftInfo". */
export const nameOf = ({ operation }: Question) => operation.split('/').at(-1)!

/** What a page is opened with. Of whole records the names of their fields and their ids are enough. Times and addresses differ. */
export const said = (query: object) =>
  Object.entries(query)
    .filter(([key]) => key !== 'eventName')
    .map(([key, value]) => {
      const first = firstOf(value)
      if (!isObject(first)) return /\d{4}-\d\d|:\/\//.test(`${first}`) ? key : `${key}=${textOf(first)}`
      const fields = Object.entries(first).map(([name, field]) =>
        /id$/i.test(name) && !isObject(firstOf(field)) ? `${name}=${textOf(firstOf(field))}` : name,
      )
      return `${key}(${fields.join(' ')})`
    })
    .join(' ')

const isLeftOut = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)
const given = (query: object) =>
  Object.fromEntries(Object.entries(query).filter(([key, value]) => !paging.test(key) && !isLeftOut(value)))
/** What the servers are asked by, such as "GetGiftInfo id=gift", without those that ask for all. The chat asks when it likes. */
export function wordsOf(questions: Question[]) {
  const words = questions.map((question) => {
    const { url, body } = question
    const sent = given({ ...inAddress(url), ...(body && JSON.parse(body)) })
    for (const [key, value] of Object.entries(sent))
      if (isObject(value) && !Array.isArray(value)) sent[key] = given(value)
    const text = said(sent).replaceAll(/ ?\w+\(\)/g, '')
    return url.includes('/IM/') || !text.trim() ? '' : `${nameOf(question)} ${text.trim()}`
  })
  return [...new Set(words)].filter(Boolean).toSorted()
}

/** The name of a period, such as "month": its days differ each day. */
const periodOf = (from: string, to: string) =>
  Object.entries(periods(day())).find(([, days]) => days[0] === from && days[1] === to)?.[0] ?? 'days'
const dayIn = (text: string) => (text === day() ? 'today' : text.replace(/^\d{4}-\d\d-\d\d.*/, 'day'))
function conditionsIn(value: unknown, name = ''): [string, string][] {
  if (value === '' || value === null || paging.test(name)) return []
  if (!isObject(value)) return [[name, kindOf(`${value}`) ?? dayIn(`${value}`)]]
  if (!Array.isArray(value))
    return Object.entries(value).flatMap(([key, part]) =>
      conditionsIn(part, name && key ? `${name}.${key}` : key || name),
    )
  const texts = value.map((part) => conditionsIn(part).map(([key, text]) => (key ? `${key}:${text}` : text)))
  return value.length ? [[name, texts.join()]] : []
}
/** Each condition of a question, such as "select.shopId" with "shop", by its name. The end of a period is left out. */
export const conditionsOf = ({ url, body }: Question) =>
  new Map(
    conditionsIn(
      JSON.parse(
        (body ?? JSON.stringify(inAddress(url))).replace(
          /"(\w+)":"(\d{4}-\d\d-\d\d)[^"]*","\w+":"(\d{4}-\d\d-\d\d)[^"]*"/g,
          (_, key, from, to) => `"${key}":"${periodOf(from, to)}"`,
        ),
      ),
    ),
  )
