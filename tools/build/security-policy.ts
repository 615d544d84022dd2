import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { Plugin } from 'vite'

/**
 * The Content-Security-Policy under which the whole app works: only its own scripts run, whatever a message or a foreign
 * server smuggles in. Those within the page itself are known by their hashes.
 */
export function policyFor(html: string) {
  const own = [...html.matchAll(/<script>([^]*?)<\/script>/g)].map(([, text]) => {
    const hash = createHash('sha256').update(text!.replaceAll('\r\n', '\n'))
    return `'sha256-${hash.digest('base64')}'`
  })
  const anywhere = '* data: blob:' // the settings name servers, stores and web pages on any host
  return Object.entries({
    'default-src': "'self'",
    'script-src': ["'self'", "'wasm-unsafe-eval'", ...own].join(' '), // the reader of codes is WebAssembly
    'style-src': "'self' 'unsafe-inline'",
    'font-src': "'self' data:",
    'img-src': anywhere,
    'media-src': anywhere,
    'connect-src': anywhere,
    'frame-src': anywhere,
    'worker-src': "'self' blob:",
    'object-src': "'none'",
    'base-uri': "'none'",
    'form-action': "'none'",
  })
    .map((rule) => rule.join(' '))
    .join('; ')
}

/** Prints the policy after a build for browsers; the preview, and so each test, runs under it. */
export const securityPolicy = (): Plugin => {
  let page = ''
  return {
    name: 'security-policy',
    apply: (_, { mode }) => mode !== 'phone',
    writeBundle({ dir = '' }) {
      page = join(dir, 'index.html')
    },
    // Below the long list of files, where it is looked for.
    closeBundle() {
      if (existsSync(page))
        this.environment.logger.info(`\nContent-Security-Policy: ${policyFor(readFileSync(page, 'utf8'))}`)
    },
    configurePreviewServer({ config: { root, build }, middlewares }) {
      const built = resolve(root, build.outDir, 'index.html')
      if (!existsSync(built)) {
        console.error(`There is nothing to show in ${build.outDir} yet: build the app with "npm run build".`)
        process.exit(1)
      }
      middlewares.use(({ url = '' }, answer, next) => {
        if (/^\/(index\.html)?(\?|$)/.test(url))
          answer.setHeader('Content-Security-Policy', policyFor(readFileSync(built, 'utf8')))
        next()
      })
    },
  }
}
