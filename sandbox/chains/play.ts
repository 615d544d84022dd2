import { vi } from 'vitest'
import { dice } from '../seed/random.ts'
import { Failure, ShopDay } from './shop-day.ts'
import { areas, steps } from './steps.ts'

/** A step of one of the two merchants with its choices. */
export interface Move {
  step: string
  who: number
  choices: number[]
  /** How long after the last one. */
  hours: number
  /** Above 0 it is sent with a value that no form sends: see `Desk`. */
  forging: number
}

const plain = { choices: [], hours: 0, forging: 0 }
/** The second merchant takes in an item of the first one, who can sell it to peers only. */
const lending: Move[] = [
  { ...plain, step: 'lend goods to the other merchant', who: 0 },
  { ...plain, step: 'fetch lent goods', who: 1 },
  { ...plain, step: 'take lent goods in', who: 1 },
]
/** A chain stays within a few areas, so that its documents meet. Most need sales, and every other one begins with a loan. */
export function random(seed: number, length = 80): Move[] {
  const { pick, whole } = dice(`chain ${seed}`)
  const others = Array.from({ length: whole(1, 3) }, () => pick(Object.values(areas)))
  const own = [...new Set([areas.sales!, ...others])].flatMap(Object.keys)
  const moves = Array.from({ length }, () => ({
    step: pick(own),
    who: Number(whole(0, 3) === 3),
    choices: Array.from({ length: 12 }, () => whole(0, 719)),
    hours: whole(0, 9) ? 0 : pick([2, 25]),
    forging: whole(0, 9) ? 0 : whole(1, 719),
  }))
  return [...(seed % 2 ? lending : []), ...moves]
}

const opening = Date.now()

/** Plays a chain, then ends all that is open. Returns the first sentence that doesn't hold. */
export function play(chain: Move[]): Failure | undefined {
  vi.useFakeTimers({ toFake: ['Date'], now: opening })
  try {
    const day = new ShopDay()
    for (const { step, who, choices, hours, forging } of chain) {
      vi.setSystemTime(Date.now() + hours * 3_600_000)
      const desk = Object.assign(day.desk(who, choices), { forging })
      day.attempt(hours ? `${step}, ${hours} hours later` : step, desk, () => steps[step]!(desk))
    }
    day.compare()
    day.end()
    day.compare()
    day.sellOut()
    return undefined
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
    for (const at of best.keys()) {
      if (best[at]!.hours) attempt(best.with(at, { ...best[at]!, hours: 0 }))
      for (const choice of best[at]!.choices.keys())
        if (best[at]!.choices[choice])
          attempt(best.with(at, { ...best[at]!, choices: best[at]!.choices.with(choice, 0) }))
    }
  }
  return found
}

/** The failure as steps that a person can repeat. Ids are followed by names. */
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
