import { rm } from 'node:fs/promises'
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { findBrowser } from '../tools/browser.mjs'
import { newKeys } from '../tools/package.mjs'
import { build, newFolder, root } from './build'

/** The built app on a free port, the roads' own pages beside it, and one browser for all; each phone is a context of its own. */
export default async function setup(project: TestProject) {
  if (project.getProvidedContext().url) return // the other project has done it
  const outDir = await newFolder()
  const keys = newKeys()
  await Promise.all([
    build(outDir, { NODE_ENV: 'production', VITE_UPDATE_KEY: keys.publicKey }),
    build(outDir, { NODE_ENV: 'development' }, '--config', 'roads/vite.config.ts'),
  ])
  const server = await preview({ root, build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
  const browser = await chromium.launchServer({ executablePath: findBrowser() })
  project.vitest.provide('url', server.resolvedUrls!.local[0]!)
  project.vitest.provide('browser', browser.wsEndpoint())
  project.vitest.provide('updateKey', keys.privateKey)
  return async () => {
    await browser.close()
    await server.close()
    await rm(outDir, { recursive: true })
  }
}
declare module 'vitest' {
  interface ProvidedContext {
    url: string
    browser: string
    updateKey: string
    patience: number
  }
}
