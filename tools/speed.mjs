// Measures the built client beside others: `node tools/speed.mjs BENCH [--runs=3] [name ...]`, where BENCH is
// the folder of the comparison, set up as its README says. Let nothing else run meanwhile.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, existsSync, mkdtempSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { needBrowser } from './tests/browser.mjs'
import { signIn } from './tests/sign-in.mjs'

const [given, ...args] = process.argv.slice(2)
if (!given || !existsSync(join(given, 'bench.js'))) throw new Error('Name the folder of the comparison.')

/** Scripts and styles are sent compressed, as by a real server. */
const compressed = new Map()
const compress = {
  name: 'compress',
  configurePreviewServer: ({ middlewares }) =>
    void middlewares.use((request, response, next) => {
      const [path] = request.url.split('?')
      const type = { js: 'text/javascript', css: 'text/css' }[path.split('.').at(-1)]
      const file = join('dist', path)
      if (!type || !existsSync(file)) return next()
      if (!compressed.has(file)) compressed.set(file, gzipSync(readFileSync(file)))
      response
        .writeHead(200, { 'Content-Type': type, 'Content-Encoding': 'gzip', 'Cache-Control': 'max-age=3600' })
        .end(compressed.get(file))
    }),
}
const server = await preview({ preview: { port: 0 }, logLevel: 'error', plugins: [compress] })
const [base] = server.resolvedUrls.local

/**
 * The data that the app has stored for a user who has worked with it: the session, and the last content of the home
 * tab. Each app that is measured has its own sandbox data.
 */
async function signedIn(world, data) {
  const browser = await chromium.launch({ executablePath: needBrowser() })
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, baseURL: base })
  await context.addCookies([{ name: 'world', value: world, url: base }])
  await context.request.post('sandbox/settings', { data })
  await signIn(context, 'boss', [
    'GUIDANCE_PRODUCT_LIST',
    'GUIDANCE_PRODUCT_DETAIL_CHANGE_NEW',
    'GUIDANCE_SALE_ADD',
    'GUIDANCE_SALE_DETAIL',
  ])
  const page = await context.newPage()
  await page.goto('')
  await page.waitForSelector('.home .grid button:nth-child(12)')
  await page.waitForLoadState('networkidle')
  const state = await context.storageState({ indexedDB: true })
  await browser.close()
  return state
}

const home = { base, tile: '.home .grid button' }
/**
 * The two measurements: goods with the stock-in form, and sales with the order form. That ignores the back key, so its
 * arrow is named.
 */
const targets = [
  {
    ...home,
    name: 'app',
    state: await signedIn('goods', { goods: 1000 }),
    openGoods: '.home .grid button:nth-child(1)',
    openForm: '.home .grid button:nth-child(2)',
    row: '.good-row',
    end: '.data-list p.footer:not(:has(*))',
    detail: '.label',
    field: '.rows :is(input, textarea)',
    counts: { tile: 12, row: 2, detail: 10, field: 1 }, // the only one in the window; the rows below are drawn later
  },
  {
    ...home,
    name: 'sales',
    state: await signedIn('sales', { orders: 2000 }),
    openGoods: '.home .grid button:nth-child(4)',
    openForm: '.home .grid button:nth-child(3)',
    back: '.back',
    row: '.dated-card',
    end: '.data-list p.footer:not(:has(*))',
    detail: '.label',
    field: 'textarea',
    counts: { tile: 12, row: 3, detail: 6, field: 1 },
  },
]

// The comparison runs in a copy, to which this client is added.
const copy = mkdtempSync(join(tmpdir(), 'speed-'))
for (const name of ['bench.js', 'probe.js', 'report.js', 'server.js', 'targets.js', 'package.json'])
  cpSync(join(given, name), join(copy, name))
for (const name of ['apps', 'node_modules']) symlinkSync(resolve(given, name), join(copy, name))
const change = (name, edit) => writeFileSync(join(copy, name), edit(readFileSync(join(copy, name), 'utf8')))
change('targets.js', (text) => `${text}\ntargets.push(...${JSON.stringify(targets)})\n`)
// After an entry in the form, leaving it opens a question about a draft.
const clear = "for (let typed = 20; target.state && typed; typed--) await page.keyboard.press('Backspace')"
change('bench.js', (text) =>
  text
    .replace('newContext(phone)', 'newContext({ ...phone, storageState: target.state })')
    .replace('target.row, 5', 'target.row, counts.row ?? 5')
    .replace('result.typing = await typing(browser, page)', `$&\n  ${clear}`),
)
const [status] = await once(
  spawn(process.execPath, ['bench.js', ...args], {
    cwd: copy,
    stdio: 'inherit',
    env: { CHROMIUM: needBrowser(), ...process.env },
  }),
  'exit',
)
await server.close()
process.exit(status)
