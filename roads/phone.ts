import { randomUUID } from 'node:crypto'
import { type Page, type Route, chromium } from 'playwright-core'
import { inject, onTestFinished } from 'vitest'
import { password } from '../sandbox/constants/sign-in'
import { launchOptions } from '../tools/tests/browser.mjs'
import { clockScript } from '../tools/tests/own-day.mjs'
import { prepare } from '../tools/tests/sign-in'

/** Each worker has a browser of its own: a single one would be too busy. */
const browser = await chromium.launch(launchOptions())

interface Options {
  /** The phone whose sandbox data this one uses, too. Without it the phone has data of its own. */
  sharing?: Page
  /** Pages are animated, as on a real phone. Most roads would only lose time with that. */
  motion?: boolean
  /** The user who is signed in. */
  user?: string
  /** The phone hasn't seen yet what the app explains once. */
  isNew?: boolean
}

/** A phone-sized browser window of its own, closed after the test. */
export async function openPhone(path = '', { sharing, motion, user, isNew }: Options = {}) {
  const baseURL = inject('url')
  const [world = { name: 'world', value: randomUUID(), url: baseURL }] =
    (await sharing?.context().cookies(baseURL)) ?? []
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    baseURL,
    reducedMotion: motion ? 'no-preference' : 'reduce',
  })
  await context.addCookies([world])
  await context.addInitScript(clockScript) // a clock that a road sets comes on top of it
  await context.addInitScript(openWindows)
  context.setDefaultTimeout(inject('patience'))
  await prepare(context, { user, isNew })
  const page = await context.newPage()
  onTestFinished(async () => {
    await page.unrouteAll({ behavior: 'ignoreErrors' }) // a request may be on its way
    await context.close()
  })
  await page.addInitScript(openAsBefore)
  await page.goto(path)
  return page
}

/**
 * What the app opens outside gets a window of its own. In a tab it would cover the app, which a whole Chromium then draws
 * once a second only.
 */
function openWindows() {
  const { open } = window
  window.open = (address, target) => open(address, target, 'popup')
}

/**
 * Lets the app start like after a reload, with the page that the address names: a typed address opens no dialogs and
 * carries only ids, but roads begin at any page.
 */
function openAsBefore() {
  if (self !== top || history.state || location.hash.length < 3) return
  history.replaceState({ shell: 'guard' }, '')
  history.pushState({ shell: 'app', stack: [location.hash.replace(/^#\/*/, '')] }, '')
}

/** The app with a user of the sandbox signed in, at one of its pages. */
export const openSignedIn = (user = 'boss', path = '', options: Options = {}) =>
  openPhone(path && `#/${path}`, { ...options, user })

/**
 * The page on top, once nothing moves. With a path, or the end of one, it can't be the page before or after it, which
 * may show the same words.
 */
export const pageOnTop = (phone: Page, path = '') =>
  phone.locator(`.shell:not(.busy) > .page.on-top${path && `[data-path$="${path}"]`}`)

/** Returns a function that asks the phone's sandbox without the app, as another device would. Its answers are short. */
export async function askAs(page: Page, userName = 'boss') {
  let token = ''
  const ask = async (path: string, data: object = {}) => {
    const headers = { Authorization: `Bearer ${token}`, 'In-Short': 'yes' }
    return (await (await page.request.post(`/api/${path}`, { data, headers })).json()).data
  }
  token = (await ask('Login/GetToken', await ask('Login/Login', { userName, password }))).token
  return ask
}

/**
 * Answers what the server says to a request that `act` causes, once the app has handled it. If the app closed earlier,
 * it would ask about the lost answer at its next start.
 */
export async function answerTo<Data>(
  page: Page,
  operation: string,
  act: () => Promise<unknown>,
): Promise<{ code: number; msg: string; data: Data }> {
  const [answer] = await Promise.all([page.waitForResponse(`**/${operation}`), act()])
  const said = await answer.json()
  await page.locator('.toast-mask, .system-mask.clear:not(.through)').first().waitFor({ state: 'detached' })
  return said
}
/** Lets the server execute the request that `act` causes, but loses its answer, and all further requests if it `staysDown`. */
export async function loseAnswer(page: Page, operation: string, act: () => Promise<unknown>, staysDown = false) {
  let isLost = false
  async function lose(route: Route) {
    if (isLost) return route.continue() // if the route ended here, the script of the next page might never come
    isLost = true
    await route.fetch()
    if (staysDown) await page.route('**/api/**', (other) => other.abort())
    await route.abort()
  }
  await page.route(`**/${operation}`, lose)
  const lost = page.waitForEvent('requestfailed', (request) => request.url().endsWith(`/${operation}`))
  await Promise.all([lost, act()])
}

/**
 * Lets time pass in the page, to check that nothing happens: whatever the app had planned for that time has happened
 * then, also on a slow machine.
 */
export const pass = (page: Page, ms: number) =>
  page.evaluate((ms) => new Promise<void>((done) => setTimeout(done, ms)), ms)

/** The value that the app has stored on the phone under a key. */
export const kept = (page: Page, key: string) =>
  page.evaluate(
    (key) =>
      new Promise<unknown>((done) => {
        const opening = indexedDB.open('app')
        opening.onsuccess = () => {
          const asked = opening.result.transaction('values').objectStore('values').get(key)
          asked.onsuccess = () => done(asked.result && JSON.parse(asked.result))
        }
      }),
    key,
  )

/** Touches the screen, waits for `rest` ms, moves the finger and lifts it. */
export async function swipe(page: Page, [x, y]: [number, number], [toX, toY]: [number, number], ms = 300, rest = 0) {
  const cdp = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: { x: number; y: number }[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: points })
  await send('touchStart', [{ x, y }])
  await page.waitForTimeout(rest)
  for (let step = 1; step <= 10; step++) {
    await page.waitForTimeout(ms / 10)
    await send('touchMove', [{ x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }])
  }
  await send('touchEnd', [])
}
