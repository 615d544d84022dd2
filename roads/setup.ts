import { rm } from 'node:fs/promises'
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { newKeys } from '../tools/package.mjs'
import { build, newFolder, root } from './build'

/** The built app on a free port, and the roads' own pages beside it. */
export default async function setup(project: TestProject) {
  const [outDir, leftovers] = [await newFolder(), await newFolder()]
  process.env.TMPDIR = leftovers // on a busy machine a browser is ended before it has tidied up
  const keys = newKeys()
  await Promise.all([
    // Roads save some hundred times, and few read that it worked.
    build(outDir, { NODE_ENV: 'production', VITE_UPDATE_KEY: keys.publicKey, VITE_LEAVE_AFTER: '50' }),
    build(outDir, { NODE_ENV: 'development' }, '--config', 'roads/vite.config.ts'),
  ])
  const server = await preview({ root, build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
  project.vitest.provide('url', server.resolvedUrls!.local[0]!)
  project.vitest.provide('updateKey', keys.privateKey)
  return async () => {
    await server.close()
    for (const folder of [outDir, leftovers]) await rm(folder, { recursive: true, maxRetries: 10 })
  }
}
declare module 'vitest' {
  interface ProvidedContext {
    url: string
    updateKey: string
    patience: number
  }
}
