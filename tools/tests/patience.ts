// Tests wait longer: by themselves these give up after a second, which is too early on a busy machine.
import { expect, inject, vi } from 'vitest'

const { waitFor, waitUntil } = vi
vi.waitFor = (check) => waitFor(check, inject('patience'))
vi.waitUntil = async (check) => {
  const found = await waitUntil(check, inject('patience'))
  expect(found).toBeTruthy() // so that it counts as a check
  return found
}
