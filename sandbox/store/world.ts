import type { Allocation } from './allocations.ts'
import { Chat } from './chat.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'
import { noChecks } from './price-checks.ts'
import { Printer } from './printer.ts'

/** Each kind of record counts its own ids, so that more of one kind moves no other. A new kind comes last. */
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

/** Everything that the servers remember. A new one is empty. */
export class World {
  merchants: Merchant[] = []
  /** Goods that merchants give to each other. */
  allocations: Allocation[] = []
  /** What people look up with the official-price and the market service. */
  priceChecks = noChecks()
  chat = new Chat()
  /** Codes sent by SMS, by purpose and number. */
  smsCodes = new Map<string, string>()
  /** Uploaded files by their key. */
  objects = new Map<string, { type: string; bytes: Uint8Array }>()
  /** What lists have found, by their `resultId`, and for whom. */
  results = new Map<string, { userId: string; found: Good[] }>()
  /** The printers around, and what came out of them. */
  printer = new Printer()
  /** How long a session's token lives. */
  tokenSeconds = 7200
  #lastIds: Partial<Record<(typeof kinds)[number], number>> = {}

  /** Keeps what a list has found for somebody, and names it. */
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
