// For tests in Node and in the browser: by itself "vi.waitFor" gives up after a second, which a busy machine may need.
import { inject, vi } from 'vitest'

const { waitFor } = vi
vi.waitFor = (check) => waitFor(check, inject('patience'))
