// Measures the built client as the user of a cheap phone meets it: `npm run speed -- [--runs=3] [name ...]`. Let nothing else
// run meanwhile. `--beside=FOLDER` measures other apps in turn with it: `targets.js` in that folder says where they
// are and how their parts are found, as the targets below, and `server.js` serves them.
import { existsSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { preview, runnerImport } from 'vite'
import { report } from './speed/report.mjs'
import { measure } from './speed/steps.mjs'
import { needBrowser } from './tests/browser.mjs'
import { clockScript } from './tests/own-day.mjs'

const { prepare } = (await runnerImport('/tools/tests/sign-in.ts')).module

const args = process.argv.slice(2)
const names = args.filter((arg) => !arg.startsWith('--'))
const valueOf = (name) => args.find((arg) => arg.startsWith(`--${name}=`))?.slice(name.length + 3)
/** No app may reach out of this machine. */
const launch = () =>
  chromium.launch({
    executablePath: needBrowser(),
    args: ['--no-sandbox', '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1'],
  })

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
 * tab. Each target has its own sandbox data.
 */
async function signedIn(world, data) {
  const browser = await launch()
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, baseURL: base })
  await context.addCookies([{ name: 'world', value: world, url: base }])
  await context.request.post('sandbox/settings', { data })
  await context.addInitScript(clockScript)
  await prepare(context, { user: 'boss' })
  const page = await context.newPage()
  await page.goto('')
  await page.waitForSelector('.home .grid button:nth-child(12)')
  await page.waitForLoadState('networkidle')
  const state = await context.storageState({ indexedDB: true })
  await browser.close()
  return state
}

const own = { base, tile: '.home .grid button', end: '.data-list p.footer:not(:has(*))', detail: '.label' }
/** Goods with the stock-in form, and sales with the order form. That ignores the back key, so its arrow is named. */
const targets = [
  {
    ...own,
    name: 'goods',
    state: await signedIn('goods', { goods: 1000 }),
    openList: '.home .grid button:nth-child(1)',
    openForm: '.home .grid button:nth-child(2)',
    row: '.good-row',
    field: '.rows :is(input, textarea)',
    counts: { tile: 12, row: 2, detail: 10, field: 1 }, // the only one in the window; the rows below are drawn later
  },
  {
    ...own,
    name: 'sales',
    state: await signedIn('sales', { orders: 2000 }),
    openList: '.home .grid button:nth-child(4)',
    openForm: '.home .grid button:nth-child(3)',
    back: '.back',
    row: '.dated-card',
    field: 'textarea',
    counts: { tile: 12, row: 3, detail: 6, field: 1 },
  },
]
let stopOthers = () => {}
const folder = valueOf('beside')
if (folder) {
  const load = (file) => import(pathToFileURL(resolve(folder, file)))
  const [{ targets: others }, { serve }] = await Promise.all([load('targets.js'), load('server.js')])
  const servers = serve()
  stopOthers = () => servers.forEach((server) => server.close().closeAllConnections())
  for (const { openGoods, counts, ...other } of others)
    targets.push({ ...other, openList: openGoods, counts: { row: 5, ...counts } })
}

const chosen = targets.filter(({ name }) => !names.length || names.includes(name))
const results = Object.fromEntries(chosen.map(({ name }) => [name, []]))
for (let run = 1; run <= Number(valueOf('runs') ?? 3); run++) {
  for (const target of chosen) {
    const browser = await launch()
    results[target.name].push(await measure(browser, target))
    await browser.close()
    console.error(`run ${run} ${target.name}`)
  }
}
console.log(report(results))
stopOthers()
await server.close()
