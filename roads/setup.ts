import { rm } from 'node:fs/promises'
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { newKeys } from '../tools/package.mjs'
import { build, newFolder, root } from './build'

/** Serves the built app and the roads' own pages on a free port. */
export default async function setup(project: TestProject) {
  const [outDir, leftovers] = [await newFolder(), await newFolder()]
  process.env.TMPDIR = leftovers // browsers that are ended on a busy machine leave files behind
  const keys = newKeys()
  await Promise.all([
    // Roads save hundreds of times, and hardly any reads the success message.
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
