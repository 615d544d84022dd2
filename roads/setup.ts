import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import type { TestProject } from 'vitest/node'
import { findBrowser } from '../tools/browser.mjs'

/** One server on a free port, with prepared libraries of its own beside a running "npm start", and one browser for all roads; each test opens a context of its own. */
export default async function setup(project: TestProject) {
  const server = await createServer({ root: new URL('..', import.meta.url).pathname, configFile: 'vite.config.ts', cacheDir: 'node_modules/.vite/roads', server: { port: 0, hmr: false, watch: null }, logLevel: 'error' })
  await server.listen()
  const browser = await chromium.launchServer({ executablePath: findBrowser() })
  project.provide('url', server.resolvedUrls!.local[0]!)
  project.provide('browser', browser.wsEndpoint())
  return async () => {
    await browser.close()
    await server.close()
  }
}
declare module 'vitest' {
  interface ProvidedContext { url: string; browser: string }
}
