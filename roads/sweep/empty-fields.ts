import type { Page } from 'playwright-core'

/** Fields that no server leaves out: ids, states, the time of a message, the token of the chat. */
const given = /^(list|children|total|powerList|(message|sent)Time|.*(id|ids|status|state|type|attribute|key|token))$/i
const isValue = (field: unknown) => typeof field !== 'object'
/** Whether a list has nothing but pictures, options and the like, or is empty. */
const isPlain = (list: object[]) =>
  list.every((entry) => isValue(entry) || (Object.keys(entry).length < 4 && Object.values(entry).every(isValue)))

/** Fields that are required in the forms. */
const required = /^(customer|shopId|brand|category|newOrold)$/
/** Whether a field names another record, such as a warehouse or a person, which may have been deleted. */
const isNamed = (key: string, field: unknown) =>
  !required.test(key) &&
  !isValue(field) &&
  !Array.isArray(field) &&
  Object.keys(Object(field)).every((part) => part === 'id' || part === 'name')

/**
 * Empties all fields of an answer that users needn't fill in: texts, numbers, simple lists and names of other records
 * become null.
 */
export function emptyFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(emptyFields)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => {
      const isEmpty =
        isNamed(key, field) ||
        (!given.test(key) && (Array.isArray(field) ? isPlain(field) : isValue(field) && typeof field !== 'boolean'))
      return [key, isEmpty ? null : emptyFields(field)]
    }),
  )
}

/** Finds texts, names of controls and fields that show a missing value, such as "undefined" or empty brackets. */
export const findGaps = (phone: Page) =>
  phone.evaluate(() => {
    const app = document.querySelector('#app')!
    const typed = [...app.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value)
    return [app.outerHTML, ...typed].flatMap(
      (text) => text.match(/.{0,60}(\bnull|\bundefined|\bNaN|\[object |>[^<]*(\(\)|（）)).{0,30}/g) ?? [],
    )
  })
