/*
 * Checks over many random passwords that the classes are balanced and their places vary.
 */
import { expect, test } from 'vitest'
import { randPassword } from './password'

test('the classes share a password evenly', () => {
  for (let run = 0; run < 200; run++) {
    const password = randPassword(10)
    const counts = [/[A-Z]/g, /[a-z]/g, /\d/g].map((kind) => password.match(kind)?.length)
    // Ten places among three classes leave one over, and chance decides which class gets it.
    expect(counts.toSorted()).toEqual([3, 3, 4])
  }
})

test('no place belongs to one class, and every character comes up', () => {
  const passwords = Array.from({ length: 500 }, () => randPassword(3, ['ab', '12', 'XY']))
  for (const place of [0, 1, 2]) expect(new Set(passwords.map((password) => password[place])).size).toBe(6)
})
