// Opens the built app once and fails unless its first page stands without an error.
import { chromium } from 'playwright-core'
import { preview } from 'vite'
import { needBrowser } from './browser.mjs'

const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
const browser = await chromium.launch({ executablePath: needBrowser() })
const page = await browser.newPage({ viewport: { width: 375, height: 812 } })
const errors = []
page.on('pageerror', (error) => errors.push(error.message))
page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
await page.goto(server.resolvedUrls.local[0])
await page.waitForSelector('.page.on-top .page-scroll', { timeout: 10_000 }).catch(() => errors.push('no page appeared'))
await page.waitForSelector('#launch', { state: 'detached', timeout: 10_000 }).catch(() => errors.push('the launch screen stays'))
await browser.close()
await server.close()
for (const error of errors) console.error(error)
if (!errors.length) console.log('The built app opens.')
process.exit(errors.length ? 1 : 0)
