// Writes src/components.d.ts, the types of the components that templates find by their tag.
import { rmSync } from 'node:fs'
import { resolveConfig } from 'vite'

rmSync('src/components.d.ts', { force: true })
await resolveConfig({ logLevel: 'error' }, 'build')
