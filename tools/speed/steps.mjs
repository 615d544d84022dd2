import { setTimeout as sleep } from 'node:timers/promises'
import { clockScript } from '../tests/own-day.mjs'
import { probe } from './probe.mjs'

const phone = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, isMobile: true, hasTouch: true }
const network = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 }
const TYPED = 'abcdefghij0123456789'
const median = (values) => values.toSorted((one, other) => one - other)[values.length >> 1]

/**
 * Goes through an app like a user: its home, the form, the list, a record, and the list down to its end. A target tells
 * where it is (`base`, and in `state` what the browser has stored) and by which selectors its parts are found; `counts`
 * says how many of them make a page complete.
 */
export async function measure(browser, target) {
  const { counts } = target
  const page = await (await browser.newContext({ ...phone, storageState: target.state })).newPage()
  const cdp = await page.context().newCDPSession(page)
  await cdp.send('Network.enable')
  await cdp.send('Network.emulateNetworkConditions', network)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(clockScript)
  await page.addInitScript(probe, target)

  const inPage = (name, ...values) => page.evaluate(([name, values]) => window.speed[name](...values), [name, values])
  /** Taps an element (without one: the browser's back) and tells when the expected ones stood. */
  async function go(selector, ...expected) {
    const point = selector && (await inPage('point', selector))
    await inPage('expect', ...expected)
    await (point ? page.touchscreen.tap(point.x, point.y) : inPage('goBack'))
    const times = await inPage('outcome')
    await sleep(400)
    return times
  }
  const goHome = () => go(target.back, target.tile, counts.tile)
  const openForm = () => go(target.openForm, target.field, counts.field)
  const visit = async () => ({
    detail: await go(target.row, target.detail, counts.detail),
    back: await go(target.back, target.row),
  })
  /** A finger's flick up the screen, 600 px in `time` ms; the page glides on by itself. */
  async function flick(time) {
    const send = (type, y) => cdp.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 195, y }] : [] })
    const sent = [send('touchStart', 700)]
    for (let passed = 0, start = performance.now(); passed < time; passed = performance.now() - start) {
      await sleep(12)
      sent.push(send('touchMove', 700 - 600 * Math.min(1, passed / time)))
    }
    await Promise.all([...sent, send('touchEnd')])
  }
  async function heap() {
    for (let time = 0; time < 3; time++) await cdp.send('HeapProfiler.collectGarbage')
    return (await cdp.send('Runtime.getHeapUsage')).usedSize
  }

  await sleep(500) // the browser itself has just started
  await page.goto(target.base)
  const home = await page.evaluate(() => window.speed.home)
  await sleep(1500)
  const result = { wire: await inPage('wire', home.painted + 200), home, homeHeap: await heap() }

  result.formFirst = await openForm()
  await goHome()
  result.form = await openForm()
  const field = await inPage('point', target.field)
  await page.touchscreen.tap(field.x, field.y)
  result.typing = await typing(browser, page)
  for (const _ of TYPED) await page.keyboard.press('Backspace') // else leaving the form opens a question
  await goHome()

  result.list = await go(target.openList, target.row, counts.row)
  for (let time = 0; time < 3; time++) await flick(300).then(() => sleep(1000))
  await visit()
  const visits = [await visit(), await visit(), await visit()]
  for (const name of ['detail', 'back']) {
    const middle = (time) => median(visits.map((one) => one[name][time]))
    result[name] = { painted: middle('painted'), rested: middle('rested') }
  }

  await inPage('record')
  const start = Date.now()
  while (!(await inPage('inView', target.end))) {
    if (Date.now() - start > 120_000) throw new Error(`${target.name}: the end of the list was not reached`)
    await flick(100)
    await sleep(250)
  }
  result.scroll = { ...(await inPage('stop')), seconds: (Date.now() - start) / 1000 }
  result.fullHeap = await heap()
  result.far = await visit()
  await goHome()
  await sleep(600)
  result.leftHeap = await heap()
  return result
}

/** The longest task of the page's main thread while something is typed. */
async function typing(browser, page) {
  await sleep(300)
  await browser.startTracing(page, { categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'] })
  await page.keyboard.type(TYPED, { delay: 60 })
  await sleep(200)
  const { traceEvents } = JSON.parse(await browser.stopTracing())
  const typed = await page.evaluate(() => document.activeElement.value)
  if (typed !== TYPED) throw new Error(`the field holds "${typed}"`)
  const { pid, tid } = traceEvents.find(({ name, args }) => name === 'EventDispatch' && args.data.type === 'keydown')
  const tasks = traceEvents.filter((event) => event.name === 'RunTask' && event.pid === pid && event.tid === tid)
  return Math.max(...tasks.map(({ dur }) => dur)) / 1000
}
