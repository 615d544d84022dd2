import { basename } from 'node:path'
import { expect } from 'vitest'

/** Compares what was found with what `effects/` has of it. The file's first line says how it is renewed. */
export function matchesFile(name: string, found: readonly unknown[]) {
  const test = basename(expect.getState().testPath!, '.test.ts')
  const head = `Renewed by "npm test -- roads/sweep/${test}.test -u". Read what has changed then: each line should be on purpose.`
  return expect([head, ...found, ''].join('\n')).toMatchFileSnapshot(`effects/${name}.txt`)
}

/** What a change would store. */
export interface Effect {
  operation: string
  changed: string[]
}

/** What is noted at each save: who has changed what, and when. */
const notes = /^(\w*log|records|events|operations|tagChanges|tagged|changed|operator\w*|time|updateTime)$/i
const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && !!value
const isEmpty = (value: unknown) => !value || value === '0' || (isObject(value) && !Object.keys(value).length)

const ids = ['id', 'key', 'customerId', 'userId', 'warehouseId', 'deptId', 'shopId']
/** The fields of a record by name, or the entries of a list by their ids: others may have come or gone. */
function partsOf(value: unknown): Record<string, unknown> {
  if (!Array.isArray(value)) return isObject(value) ? value : {}
  const idOf = (entry: unknown) => (isObject(entry) ? entry[ids.find((key) => key in entry)!] : entry)
  return Object.fromEntries(value.map((entry, at) => [`#${idOf(entry) ?? at}`, entry]))
}

/**
 * The names of the fields that differ between two states of the stored records, such as "orders.memo", and "-orders.memo" if
 * it is empty now. New records name all that they have.
 */
export function changedFields(before: unknown, after: unknown, name = ''): string[] {
  if (before === after || (isEmpty(before) && isEmpty(after))) return []
  if (isEmpty(after)) return [`-${name}`]
  if (!isObject(after)) return [name]
  const [old, now] = [partsOf(before), partsOf(after)]
  const keys = Object.keys({ ...old, ...now }).filter((key) => !notes.test(key))
  return keys.flatMap((key) =>
    changedFields(old[key], now[key], key.startsWith('#') ? name : name ? `${name}.${key}` : key),
  )
}

/** Collects what actions change in the stored records. */
export class Effects {
  readonly #changed = new Map<string, Set<string>>()

  add(action: string, changed: string[] = []) {
    this.#changed.set(action, new Set([...(this.#changed.get(action) ?? []), ...changed]))
  }
  /** What the user was asked before. */
  ask(action: string, questions: string[]) {
    const asked = questions.map((question) => `asks.${question}`)
    if (asked.length) this.add(action, asked)
  }
  /** A line for each action, and below it one for each kind of record. */
  toString() {
    const lines: string[] = []
    for (const [action, changed] of [...this.#changed].toSorted(([one], [other]) => (one < other ? -1 : 1))) {
      lines.push(action)
      let last = ''
      for (const field of [...changed].toSorted((one, other) =>
        one.replace('-', '') < other.replace('-', '') ? -1 : 1,
      )) {
        const [, mark, kind, rest] = /^(-?)(\w+)\.?(.*)$/.exec(field)!
        if (kind !== last) lines.push(`  ${kind}:`)
        lines[lines.length - 1] += ` ${mark}${rest}`
        last = kind!
      }
    }
    return lines.join('\n')
  }
}
