// Drives WebKit, the engine of all iPhones, with the WebDriver that Debian has for it; Playwright's needs a system of its own.
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { test as anyTest, expect, inject, onTestFinished, vi } from 'vitest'
import { hasWebKit } from '../../tools/tests/browser.mjs'
import { prepare } from '../../tools/tests/sign-in'

if (!hasWebKit()) console.warn('Nothing is tested in WebKit, because this machine lacks webkit2gtk-driver or xvfb.')
/** A test that is skipped where WebKit is missing. */
export const test = anyTest.skipIf(!hasWebKit())

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as { port: number }
  server.close()
  return port
}

/** Starts the browser on a screen that nobody sees, and answers a function that sends it commands of WebDriver. */
async function startBrowser() {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '500x900x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  onTestFinished(() => void screen.kill()) // the browser ends with it
  const [display] = await once(screen.stdio[3]!, 'data')
  const port = await freePort()
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    stdio: 'ignore',
    env: {
      ...process.env,
      DISPLAY: `:${String(display).trim()}`,
      LANG: 'C.UTF-8',
      XDG_CONFIG_HOME: fileURLToPath(new URL('.', import.meta.url)), // its settings switch motions off
    },
  })
  onTestFinished(() => void driver.kill())

  async function ask<Answer>(method: string, path: string, body?: object): Promise<Answer> {
    const answer = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: body && JSON.stringify(body) })
    const { value } = await answer.json()
    if (!answer.ok) throw new Error(`${path}: ${value.message}`)
    return value
  }
  while (!(await ask('GET', '/status').catch(() => false))) await setTimeout(20)
  const { sessionId } = await ask<{ sessionId: string }>('POST', '/session', { capabilities: {} })
  return <Answer>(path: string, body: object = {}) => ask<Answer>('POST', `/session/${sessionId}/${path}`, body)
}

/** Opens the app in WebKit, with a user of the sandbox if one is named. It closes after the test. */
export async function openWebKit(path = '', user?: string) {
  const command = await startBrowser()
  await command('timeouts', { script: inject('patience') })
  await command('window/rect', { x: 0, y: 0, width: 375, height: 850 }) // it stays wider than most phones

  /** Runs a function in the page, which sees nothing but its arguments. */
  async function run<Args extends unknown[], Answer>(
    script: (...args: Args) => Answer | Promise<Answer>,
    ...args: Args
  ): Promise<Answer> {
    const { value, error } = await command<{ value: Answer; error?: string }>('execute/async', {
      script: `const args = [...arguments], done = args.pop()
        Promise.resolve().then(() => (${script})(...args)).then((value) => done({ value }), (error) => done({ error: String(error) }))`,
      args,
    })
    if (error) throw new Error(error)
    return value
  }

  const url = inject('url')
  const go = (path: string) => command('url', { url: url + path })
  await go('sandbox')
  const world = `world=${randomUUID()}`
  await run((world) => void (document.cookie = `${world}; path=/`), world)
  const post = (path: string, { data, headers }: { data: object; headers: object }) =>
    fetch(url + path, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Cookie: world, ...headers },
      body: JSON.stringify(data),
    })
  const context = { addInitScript: run, request: { post } }
  await prepare(context, { user })
  // The database opens again once it holds all that.
  await run(() => new Promise<void>((done) => (indexedDB.open('app').onsuccess = () => done())))
  await go(path)

  /** Checks what the page on top shows. Spaces are ignored. */
  const shows = (text: string | RegExp) => expect.poll(() => run(readTop)).toMatch(text)

  /** Taps what has this whole text, name or role; it may be a pattern. */
  async function tap(text: string) {
    await vi.waitFor(async () => {
      const place = await run(locate, text)
      if (!place) throw new Error(`Nobody can tap "${text}" on this page: ${await run(readTop)}`)
      const actions = [
        { type: 'pointerMove', ...place },
        { type: 'pointerDown', button: 0 },
        { type: 'pointerUp', button: 0 },
      ]
      await command('actions', { actions: [{ type: 'pointer', id: 'finger', actions }] })
      // A late answer or picture may have come in between. After a tap that starts the app anew there is nobody to ask.
      if (await run(() => 'missed' in document.body.dataset).catch(() => false)) {
        await setTimeout(600) // an app that was opened by an address waits for a pause
        throw new Error(`The tap on "${text}" hasn't arrived there`)
      }
    })
  }
  /** Replaces the content of the field with this name by what the keyboard types. */
  async function fill(name: string, value: string) {
    const select = (name: string) => {
      const field = document.activeElement as HTMLInputElement
      if (field.ariaLabel === name) field.select()
      return field.ariaLabel === name
    }
    // What loads meanwhile may push the field away from the finger.
    await vi.waitFor(async () => {
      await tap(name)
      if (!(await run(select, name))) throw new Error(`"${name}" can't be typed into`)
    })
    const actions = [...value].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })))
    await command('actions', { actions: [{ type: 'key', id: 'keyboard', actions }] })
  }
  return { command, run, shows, tap, fill }
}

const readTop = () =>
  document.querySelector<HTMLElement>('.shell:not(.busy) > .page.on-top')?.innerText.replace(/\s/g, '') ?? ''

/** The middle of something on the page on top or the tab bar, if it stands still and nothing covers it. */
async function locate(text: string) {
  const whole = RegExp(`^(${text})$`, 's')
  const found = [
    ...document.querySelectorAll('.shell:not(.busy) > :is(.page.on-top, .tab-bar:not([inert])) *'),
  ].findLast((one) => [one.textContent.trim(), one.ariaLabel, one.role].some((name) => name && whole.test(name)))
  if (!found) return null
  found.scrollIntoView({ block: 'center', behavior: 'instant' })
  const middle = () => {
    const { x, y, width, height } = found.getBoundingClientRect()
    return { x: Math.round(x + width / 2), y: Math.round(y + height / 2) }
  }
  const { x, y } = middle()
  await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
  if (x !== middle().x || y !== middle().y) return null
  const hit = document.elementFromPoint(x, y)
  if (!found.contains(hit) && !hit?.contains(found)) return null
  // While the app ignores taps, its root gets them.
  const note = ({ target }: Event) => {
    const hit = target as Element
    if (found.contains(hit) || (hit.contains(found) && !hit.matches('.shell'))) delete document.body.dataset.missed
  }
  document.body.dataset.missed = ''
  addEventListener('click', note, { capture: true, once: true })
  return { x, y }
}
