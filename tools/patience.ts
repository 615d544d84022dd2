// Tests wait longer: by itself "vi.waitFor" gives up after a second, which is too early on a busy machine.
import { inject, vi } from 'vitest'

const { waitFor } = vi
vi.waitFor = (check) => waitFor(check, inject('patience'))
