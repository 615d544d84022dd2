/*
 * Plays one chain of steps for each seed, 1 to 300 by default, and fails with the story of a
 * shortened chain and the settings that repeat it.
 */
import { expect, it } from 'vitest'
import { play, random, shortest, story } from './chains/play'

const chains = Number(process.env.CHAINS ?? 300)
const first = Number(process.env.SEED ?? 1)

it('keeps the books right, whatever happens in between', { timeout: 60_000 + chains * 500 }, () => {
  for (let seed = first; seed < first + chains; seed++) {
    const chain = random(seed)
    const failure = play(chain)
    expect(failure && `SEED=${seed} CHAINS=1\n${story(shortest(chain, failure))}`).toBeUndefined()
  }
})
