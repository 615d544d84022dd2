import { Refusal } from '../store/context.ts'
import type { World } from '../store/world.ts'
import { lastSale, openDocuments } from './endings.ts'
import { disagreement } from './figures.ts'
import { newMemory, remember, sentences } from './sentences.ts'
import { Desk, openWorld } from './shop.ts'

/** A sentence that doesn't hold after these steps, which are told with their requests. */
export class Failure extends Error {
  constructor(
    readonly sentence: string,
    readonly found: string,
    readonly done: { step: string; sent: string[] }[],
    readonly world: World,
  ) {
    super(sentence)
  }
}

/** A value as text, with all that it contains. Other documents in it are only named, and histories counted. */
function textOf(value: unknown): unknown {
  if (typeof value !== 'object' || !value) return value
  if (value instanceof Map) return textOf([...value])
  if (Array.isArray(value)) return value[0]?.operateTime ? value.length : value.map(textOf).join()
  return 'showCode' in value ? value.showCode : 'merchantId' in value ? value.merchantId : contentOf(value)
}
const contentOf = (record: object) => Object.values(record).map(textOf).join()
/** Each document of the merchants as text. */
const picture = ({ merchants }: World) =>
  merchants.flatMap((merchant) =>
    [
      ...[merchant.goods, merchant.orders, merchant.deposits, merchant.afterSales, merchant.settlements],
      ...[merchant.dailyEntries, merchant.transfers, merchant.parcels, merchant.countPlans, merchant.services],
      ...[merchant.purchaseReturns, merchant.wallet, merchant.points],
    ].flatMap((documents) => documents.map(contentOf)),
  )

/** Two merchants and what they do on a day. After each step all sentences must hold. */
export class ShopDay {
  readonly #world = openWorld()
  readonly #done: Failure['done'] = []
  readonly #known = this.#world.merchants.map(newMemory)
  #before: string[] = []

  constructor() {
    for (const who of this.#known.keys()) this.#check(who)
  }
  desk = (who: number, choices?: number[]) => new Desk(this.#world, who, choices)

  #fail(sentence: string, found: string): never {
    throw new Failure(sentence, found, this.#done, this.#world)
  }
  #check(who: number) {
    const { merchant, ask } = this.desk(who)
    const books = { merchant, ask, known: this.#known[who]! }
    remember(books)
    for (const [sentence, complaint] of Object.entries(sentences)) {
      const found = complaint(books)
      if (found) this.#fail(sentence, found)
    }
    this.#before = picture(this.#world)
  }

  /** Does a step, and answers why it was refused. */
  attempt(step: string, desk: Desk, act: () => unknown): string | undefined {
    this.#done.push({ step, sent: (desk.sent = []) })
    try {
      act()
    } catch (error) {
      if (!(error instanceof Refusal)) this.#fail('The servers answer or refuse', (error as Error).stack!)
      const now = desk.sent.length ? picture(this.#world) : this.#before
      const changed = now.find((document, at) => document !== this.#before[at])
      if (changed) this.#fail('What is refused changes nothing', `${error.message}, but now there is ${changed}`)
      this.#done.pop()
      return error.message
    }
    if (desk.forged) this.#fail('What no form sends is refused', desk.forged)
    this.#check(desk.who)
    return undefined
  }

  /** Compares what pages show, to everybody. That takes too long for each step. */
  compare() {
    for (const [who, { employees }] of this.#world.merchants.entries())
      for (const user of employees) {
        const found = disagreement(new Desk(this.#world, who, [], user))
        if (found) this.#fail(found.sentence, `${user.userName}: ${found.places}`)
      }
  }

  /** Nothing is open any more, so nothing may be in the way of what is in stock. */
  sellOut() {
    for (const who of this.#known.keys()) {
      const desk = this.desk(who)
      for (const { name, ways } of lastSale(desk)) {
        const reason = this.attempt(name, desk, ways[0]!)
        if (reason) this.#fail('What is in stock can be moved and sold, or an open document says why not', reason)
      }
    }
  }

  /** Ends all that is open, in several rounds, because one document may stand in another's way. */
  end() {
    const desks = this.#world.merchants.map((_, who) => this.desk(who))
    for (;;) {
      const open = desks.flatMap((desk) => openDocuments(desk).map((one) => ({ ...one, desk })))
      const refused = open.flatMap(({ name, ways, desk }) => {
        const reasons: string[] = []
        for (const way of ways) {
          const reason = this.attempt(name, desk, way)
          if (!reason) return []
          reasons.push(reason)
        }
        return `${name}: ${reasons.join(', ')}`
      })
      if (!open.length) return this.#known.forEach((_, who) => this.#check(who))
      if (refused.length === open.length) this.#fail('What is open can be finished or cancelled', refused.join('\n'))
    }
  }
}
