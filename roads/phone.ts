import { type Page, chromium } from 'playwright-core'
import { afterAll, inject } from 'vitest'
import { signIn } from '../tools/sign-in.mjs'

const browser = await chromium.connect(inject('browser'))
afterAll(() => browser.close())

/** A phone-sized browser window of its own. */
export async function openPhone(path = '') {
  const context = await browser.newContext({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true, baseURL: inject('url') })
  context.setDefaultTimeout(12_000) // a step that fails says so before the whole test has run out of time
  const page = await context.newPage()
  await page.goto(path)
  return page
}

/** One finger that rests as long as it is told, moves and lifts. */
export async function swipe(page: Page, [x, y]: [number, number], [toX, toY]: [number, number], ms = 300, rest = 0) {
  const cdp = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: { x: number; y: number }[]) => cdp.send('Input.dispatchTouchEvent', { type, touchPoints: points })
  await send('touchStart', [{ x, y }])
  await page.waitForTimeout(rest)
  for (let step = 1; step <= 10; step++) {
    await page.waitForTimeout(ms / 10)
    await send('touchMove', [{ x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }])
  }
  await send('touchEnd', [])
}

/** The app with a user of the sandbox signed in, at one of its pages. */
export async function openSignedIn(name = 'boss', path = '') {
  const page = await openPhone('sandbox')
  await signIn(page, name)
  await page.goto(path && `#/${path}`)
  return page
}
