import { vi } from 'vitest'
import type { Desk } from '../chains/shop.ts'
import { dice } from '../seed/random.ts'
import { type Content, Day, type Kind, type Luck } from './day.ts'
import { phone } from './phone.ts'

const usual: Content = { name: '方巾', amount: '1000', date: '2027-03-01' }
const contents = [
  usual,
  usual,
  usual,
  { ...usual, name: '丝带' },
  { ...usual, amount: '900' },
  { ...usual, date: '2027-02-28' },
]
const isSeldom = ({ number }: Desk) => number(9) === 9
const fates = ['arrives', 'loses its answer', 'loses its answer', 'gets lost', 'arrives late'] as const
/** Who wants to leave while something is saved is asked whether he means it. */
const luckOf = (chance: Desk): Luck =>
  isSeldom(chance)
    ? {
        fate: chance.one(['is answered after he has left', 'is answered after a minute']),
        staysDown: chance.one([false, true]),
      }
    : { fate: chance.one(fates), staysDown: chance.one([false, true]) }

/** Nobody can tell which of two equal records from phones of the same user was lost. */
export const elsewhere = 'The user enters something on another phone'
/** What can happen, with choices by chance, of which 0 is the plainest. */
const often: Record<string, (day: Day, chance: Desk) => unknown> = {
  async 'The user enters something'(day, chance) {
    await day.fillIn(chance.one(contents))
    await day.save(luckOf(chance))
  },
  'He saves': (day, chance) => day.save({ ...luckOf(chance), searchFails: isSeldom(chance) }),
}
const seldom: typeof often = {
  'The user fills in a form': (day, chance) => day.fillIn(chance.one(contents)),
  'He leaves the form': (day) => day.leave(),
  'He starts the app anew': (day) => day.start(),
  'He looks up what is saved': (day) => day.lookUp(),
  'Time passes': (day, { one }) => day.pass(one([1, 3, 10, 60])),
  "The phone's clock is put forward": (day, { one }) => day.putClock(one([3, 10, 60, -3, -10, -60])),
  'A colleague enters something': (day, { one }) => day.enterElsewhere(one(contents)),
  [elsewhere]: (day, { one }) => day.enterElsewhere(one(contents), true),
  'Something is corrected': (day, chance) => day.change('correct', chance),
  'Something is deleted': (day, chance) => day.change('remove', chance),
}
const steps = { ...often, ...seldom }

export interface Move {
  step: string
  choices: number[]
}
export function random(seed: number): Move[] {
  const { pick, whole } = dice(`lost answers ${seed}`)
  return Array.from({ length: whole(3, 16) }, () => ({
    step: pick(Object.keys(whole(0, 1) ? often : seldom)),
    choices: Array.from({ length: 5 }, () => whole(0, 719)),
  }))
}

/** Plays a day, at whose end the user saves what is missing. Answers what is wrong then, if anything is. */
export async function play(kind: Kind, moves: Move[]) {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  vi.setTimerTickMode('nextTimerAsync') // whatever the app waits for comes at once
  const day = new Day(kind)
  await day.start()
  for (const { step, choices } of moves) {
    await day.pass(1 / 3)
    day.story.push(step)
    await steps[step]!(day, day.chance(choices))
  }
  day.story.push('In the end he saves what is missing')
  for (let round = 0; round < 4; round++)
    for (const wish of day.user.wishes) {
      await day.pass(1 / 3)
      if (!wish.isDone) await day.save({}, wish)
    }
  vi.useRealTimers()
  phone.request = () => new Promise(() => {}) // whatever the app still does is no part of the next day
  await new Promise((done) => setTimeout(done))
  return { complaint: day.user.complaint, story: day.story.join('\n') }
}

/** Leaves out steps and choices as long as the same goes wrong. */
export async function shortest(kind: Kind, moves: Move[], complaint: string): Promise<Move[]> {
  const without = moves.map((_, at) => moves.toSpliced(at, 1))
  const plainer = moves.flatMap(({ step, choices }, at) =>
    choices.flatMap((choice, which) => (choice ? [moves.with(at, { step, choices: choices.with(which, 0) })] : [])),
  )
  for (const shorter of [...without, ...plainer])
    if ((await play(kind, shorter)).complaint === complaint) return shortest(kind, shorter, complaint)
  return moves
}
