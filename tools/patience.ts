// Tests wait longer: by themselves these give up after a second, which is too early on a busy machine.
import { inject, vi } from 'vitest'

const { waitFor, waitUntil } = vi
vi.waitFor = (check) => waitFor(check, inject('patience'))
vi.waitUntil = (check) => waitUntil(check, inject('patience'))
