import { dice } from '../seed/random.ts'
import { Refusal } from '../store/context.ts'
import type { World } from '../store/world.ts'
import { openDocuments } from './endings.ts'
import { sentences } from './sentences.ts'
import { Desk, openWorld } from './shop.ts'
import { areas, steps } from './steps.ts'

/** A step of one of the two merchants with its choices. */
export interface Move {
  step: string
  who: number
  choices: number[]
}

/** A chain stays within a few areas, so that its documents meet. Most need sales. */
export function random(seed: number, length = 40): Move[] {
  const { pick, whole } = dice(`chain ${seed}`)
  const others = Array.from({ length: whole(1, 3) }, () => pick(Object.values(areas)))
  const own = [...new Set([areas.sales!, ...others])].flatMap(Object.keys)
  return Array.from({ length }, () => ({
    step: pick(own),
    who: Number(whole(0, 3) === 3),
    choices: Array.from({ length: 12 }, () => whole(0, 719)),
  }))
}

const kinds = [
  'goods',
  'orders',
  'deposits',
  'afterSales',
  'settlements',
  'dailyEntries',
  'transfers',
  'parcels',
  'countPlans',
  'purchaseReturns',
  'services',
  'wallet',
  'points',
] as const
const histories = ['log', 'events', 'operations']
/** Each document as text, without its history. A document within another one is its id. */
function picture({ merchants }: World) {
  const records = merchants.flatMap((merchant) => kinds.flatMap<object>((kind) => merchant[kind]))
  const known = new Set<unknown>(records)
  const plain = (key: string, value: unknown) => {
    if (histories.includes(key)) return undefined
    if (value instanceof Map) return [...value].map(String)
    return known.has(value) ? (value as { id: string }).id : value
  }
  return records.map((record) => JSON.stringify({ ...record }, plain))
}

/** A sentence that doesn't hold, after these steps with their requests. */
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

/** A shop day: steps that are done one after the other, and what must hold after each of them. */
function begin() {
  const { world, merchants } = openWorld()
  const done: Failure['done'] = []
  const pieces = merchants.map(() => new Map<string, number>())
  const fail = (sentence: string, found: string): never => {
    throw new Failure(sentence, found, done, world)
  }
  function check() {
    for (const [who, merchant] of merchants.entries()) {
      const known = pieces[who]!
      for (const { showCode, productCount } of merchant.goods)
        if (!known.has(showCode)) known.set(showCode, productCount)
      const { ask } = new Desk(world, who)
      for (const [sentence, complaint] of Object.entries(sentences)) {
        const found = complaint({ merchant, pieces: known, ask })
        if (found) fail(sentence, found)
      }
    }
    return picture(world)
  }
  let before = check()
  /** Does a step, and returns why it was refused. */
  function attempt(step: string, desk: Desk, act: () => unknown) {
    done.push({ step, sent: desk.sent })
    try {
      act()
    } catch (error) {
      if (!(error instanceof Refusal))
        return fail('The servers answer or refuse', `${(error as Error).stack?.split('\n').slice(0, 3).join('\n')}`)
      const now = desk.sent.length ? picture(world) : before
      const changed = now.findIndex((document, at) => document !== before[at])
      if (changed >= 0) fail('What is refused changes nothing', `${error.message}, but: ${now[changed]}`)
      done.pop()
      return error.message
    }
    before = check()
    return undefined
  }
  return { world, merchants, attempt, fail }
}

/** Plays a chain, then ends all that is open. Returns the first sentence that doesn't hold. */
export function play(chain: Move[]): Failure | undefined {
  try {
    const { world, merchants, attempt, fail } = begin()
    for (const { step, who, choices } of chain) {
      const desk = new Desk(world, who, choices)
      attempt(step, desk, () => steps[step]!(desk))
    }
    for (let left = ''; ;) {
      const refused: string[] = []
      for (const who of merchants.keys()) {
        for (const { name } of openDocuments(new Desk(world, who))) {
          const desk = new Desk(world, who)
          // Ending one document may have ended others.
          const { ways = [] } = openDocuments(desk).find((one) => one.name === name) ?? {}
          let reasons: string[] = []
          for (const end of ways) {
            const reason = attempt(name, desk, end)
            reasons = reason ? [...reasons, reason] : []
            if (!reason) break
          }
          if (reasons.length) refused.push(`${name}: ${reasons.join(', ')}`)
        }
      }
      if (!merchants.some((_, who) => openDocuments(new Desk(world, who)).length)) return undefined
      if (refused.length && refused.join('\n') === left) fail('What is open can be finished or cancelled', left)
      left = refused.join('\n')
    }
  } catch (error) {
    if (error instanceof Failure) return error
    throw error
  }
}

/** Leaves out steps and choices as long as the same sentence breaks. */
export function shortest(chain: Move[], failure: Failure): Failure {
  let [best, found] = [chain, failure]
  const attempt = (shorter: Move[]) => {
    const next = play(shorter)
    if (next?.sentence === failure.sentence) [best, found] = [shorter, next]
  }
  for (let before; before !== best;) {
    before = best
    for (let size = best.length; size > 0; size >>= 1)
      for (let at = best.length - size; at >= 0; at--) attempt(best.toSpliced(at, size))
    for (const at of best.keys())
      for (const choice of best[at]!.choices.keys())
        if (best[at]!.choices[choice])
          attempt(best.with(at, { ...best[at]!, choices: best[at]!.choices.with(choice, 0) }))
  }
  return found
}

/** The failure as steps that a person can repeat; ids are followed by names. */
export function story({ sentence, found, done, world }: Failure) {
  const names = new Map(
    world.merchants.flatMap(({ goods, customers, warehouses, accounts }) => [
      ...[...goods, ...accounts].map(({ id, name }) => [id, name] as const),
      ...customers.map(({ customerId, name }) => [customerId, name] as const),
      ...warehouses.map(({ warehouseId, name }) => [warehouseId, name] as const),
    ]),
  )
  const named = (text: string) =>
    text.replaceAll(/"(\d{6})"/g, (id, number: string) => (names.has(number) ? `"${number} ${names.get(number)}"` : id))
  const lines = done.map(({ step, sent }, at) => [`${at + 1}. ${step}`, ...sent.map((one) => `   ${named(one)}`)])
  return [`${sentence}. Not after these steps:`, ...lines.flat(), found].join('\n')
}
