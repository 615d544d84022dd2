import type { Allocation } from './allocations.ts'
import { Chat } from './chat.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'
import { noChecks } from './price-checks.ts'
import { Printer } from './printer.ts'

/**
 * The kinds of records, each with ids of its own, so that further records of one kind don't change the ids of others.
 * Add new kinds at the end.
 */
const kinds = [
  'good',
  'customer',
  'employee',
  'merchant',
  'shop',
  'department',
  'role',
  'warehouse',
  'entry',
  'cost',
  'event',
  'result',
  'sale',
  'template',
  'collection',
  'shipment',
  'gift',
  'channel',
  'level',
  'follow',
  'deposit',
  'parcel',
  'transfer',
  'allocation',
  'fetchCode',
  'after-sale',
  'settlement',
  'daily',
  'count',
  'purchase-return',
  'tag-group',
  'service',
  'brought',
  'quality',
  'linkman',
] as const

/** The kind of the record with this id; undefined for other texts, such as amounts. */
export const kindOf = (id: string) => (/^\d\d0\d{3}$/.test(id) ? kinds[Number(id.slice(0, 2)) - 10] : undefined)

/** All data of the servers. A new world is empty. */
export class World {
  merchants: Merchant[] = []
  /** The batches of goods that merchants lend to each other. */
  allocations: Allocation[] = []
  /** What users have looked up in the official prices and the market. */
  priceChecks = noChecks()
  chat = new Chat()
  /** Codes that were sent by SMS, by purpose and number. */
  smsCodes = new Map<string, string>()
  /** Uploaded files by their key. */
  objects = new Map<string, { type: string; bytes: Uint8Array }>()
  /** The results of searches by their `resultId`, and the user who may read them. */
  results = new Map<string, { userId: string; found: Good[] }>()
  /** The printers, and what they have printed. */
  printer = new Printer()
  /** How many seconds a session's token is valid. */
  tokenSeconds = 7200
  #lastIds: Partial<Record<(typeof kinds)[number], number>> = {}

  /** Stores the results of a user's search, and answers their id. */
  keep({ userId }: Employee, found: Good[], resultId = this.newId('result')) {
    this.results.set(resultId, { userId, found })
    if (this.results.size > 50) this.results.delete(this.results.keys().next().value!)
    return resultId
  }
  newId(kind: (typeof kinds)[number]) {
    const count = (this.#lastIds[kind] = (this.#lastIds[kind] ?? 0) + 1)
    return `${10 + kinds.indexOf(kind)}${String(count).padStart(4, '0')}`
  }
  findUser(test: (user: Employee) => boolean) {
    for (const merchant of this.merchants) {
      const user = merchant.employees.find(test)
      if (user) return { merchant, user }
    }
    return undefined
  }
}
