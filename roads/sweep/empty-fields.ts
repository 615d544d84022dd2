import type { Page } from 'playwright-core'

/** What records are found, joined and judged by, and what they are called: no server leaves that out. */
const given = /^(list|children|total|powerList|.*(id|ids|status|state|type|attribute|key)|.*(?<!code)name)$/i
const isValue = (field: unknown) => typeof field !== 'object'
/** Pictures, options and the like, or none. */
const isPlain = (list: object[]) =>
  list.every((entry) => isValue(entry) || (Object.keys(entry).length < 4 && Object.values(entry).every(isValue)))

/** What a record can't be made without. */
const required = /^(customer|type|seller|initiator|shopId|brand|category|newOrold|shop)$/
/** What a record names beside itself, such as a warehouse or who has changed it. */
const isNamed = (key: string, field: unknown) =>
  !required.test(key) &&
  !Array.isArray(field) &&
  Object.keys(Object(field)).every((part) => part === 'id' || part === 'name')

/** Records in which nobody has filled in more than has to be: texts, numbers, plain lists and names of others are null. */
export function emptyFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(emptyFields)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => {
      const isEmpty =
        !given.test(key) &&
        (Array.isArray(field) ? isPlain(field) : isValue(field) ? typeof field !== 'boolean' : isNamed(key, field))
      return [key, isEmpty ? null : emptyFields(field)]
    }),
  )
}

/** Where texts, names of controls or fields show that a value is missing. */
export const findGaps = (phone: Page) =>
  phone.evaluate(() => {
    const app = document.querySelector('#app')!
    const typed = [...app.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value)
    return [app.outerHTML, ...typed].flatMap(
      (text) => text.match(/.{0,60}(\bnull|\bundefined|\bNaN|\[object ).{0,30}/g) ?? [],
    )
  })
