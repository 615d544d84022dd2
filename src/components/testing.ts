import { type ComponentMountingOptions, enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import { type Component, shallowReactive } from 'vue'
import '@/styles/base.css'
import ShellView from '@/shell/ShellView.vue'
import { ignoresTaps } from '@/shell/double-tap'
import { setShell } from '@/shell/navigation'
import * as shell from '@/shell'
import { type Page, type Route, noHooks, pageKey } from '@/shell/page'
import { createStack } from '@/shell/stack'
import type { OwnPages } from '@/shell/testing'
import { forgetStores } from '@/store/define'

beforeEach(forgetStores)
enableAutoUnmount(afterEach)

export const { openPage, openForAnswer } = shell as unknown as OwnPages

/** The page around the newest `mountInPage`: its route, query and hooks. */
export let page: Page

/** Like `mount`, in the document and inside a page, with stores as they are at the app's start unless the test has filled them. */
export const mountInPage = ((view: Component, options: ComponentMountingOptions<Component> = {}) => {
  page = shallowReactive<Page>({
    id: 1,
    route: { path: 'pages/test' },
    query: {},
    url: 'pages/test',
    shown: true,
    settled: true,
    answers: false,
    hooks: noHooks(),
  })
  return mount(view, {
    attachTo: document.body,
    ...options,
    global: { ...options.global, provide: { [pageKey as symbol]: page, ...options.global?.provide } },
  })
}) as typeof mount

/** The real shell with pages of the test's own: what depends on several pages, on going back or on the back key. */
export async function startPages(views: Record<string, Component>, routes: Record<string, Partial<Route>> = {}) {
  const paths = Object.keys(views)
  const shell = setShell(
    createStack({
      routes: paths.map((path) => ({ path, motion: 'none', ...routes[path] })),
      load: async (path) => views[path]!,
      home: paths[0]!,
    }),
  )
  mount(ShellView, { attachTo: document.body })
  await shell.open(paths[0]!)
  return shell
}

/** Sets the text size, as the phone's settings do, until the test ends. */
export function setTextSize(scale = 1.4) {
  const { style } = document.documentElement
  style.setProperty('--text-scale', String(scale))
  onTestFinished(() => void style.removeProperty('--text-scale'))
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]

/** The texts of all elements of a selector, without blanks. */
export const textsOf = (selector: string) => all(selector).map(({ textContent }) => textContent.replace(/\s/g, ''))

const nameOf = (control: HTMLElement) => {
  const label = document.getElementById(control.getAttribute('aria-labelledby') ?? '')
  return (control.ariaLabel ?? (label ?? control).textContent).trim()
}
/** The button or option with that name, unless it is disabled. Of several it is the last: pages on top come later. */
export const button = (name: string) =>
  all(':is(button, [role=button], [role=option], [role=checkbox]):not(:disabled)').findLast(
    (control) => nameOf(control) === name,
  )
/** Taps buttons one after the other, each as soon as it is there and takes taps. */
export async function tap(...names: string[]) {
  for (const name of names) {
    ;(await vi.waitUntil(() => button(name))).click()
    await flushPromises()
  }
}
/** Taps the first element of a selector that holds the text, as soon as it is there. */
export async function tapIn(selector: string, text: string) {
  const found = await vi.waitUntil(() => all(selector).find(({ textContent }) => textContent.includes(text)))
  found.click()
  await flushPromises()
}
/** Taps texts with a real finger, which reaches only what nothing covers. */
export async function tapText(...texts: string[]) {
  for (const text of texts) await screen.getByText(text, { exact: true }).last().click()
}

const command = (method: string, params: object) =>
  (cdp() as unknown as { send(method: string, params: object): Promise<void> }).send(method, params)
const send = (type: string, touchPoints: { x: number; y: number }[]) =>
  command('Input.dispatchTouchEvent', { type, touchPoints })

/** Puts a copied text into a field, as the phone's keyboard does. */
export async function paste(field: HTMLElement, copied: string) {
  field.focus()
  await command('Input.insertText', { text: copied })
}

/** Writes a text as Chinese keyboards do: letters that become words at the end. */
export async function compose(field: HTMLElement, letters: string[], words: string) {
  field.focus()
  for (const text of letters)
    await command('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await paste(field, words)
}

/** A real finger that moves and lifts. */
export async function swipe([x, y]: [number, number], [toX, toY]: [number, number], lift = true) {
  await send('touchStart', [{ x, y }])
  for (let step = 1; step <= 10; step++)
    await send('touchMove', [{ x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }])
  if (lift) await send('touchEnd', [])
}
export const lift = () => send('touchEnd', [])
/** A real finger that taps whatever is there. */
export async function tapAt([x, y]: [number, number]) {
  // The browser takes places in its window, in which the test's own frame may be drawn smaller.
  const { left, top, width } = frameElement!.getBoundingClientRect()
  const scale = width / innerWidth
  const arrived = new Promise((done) => addEventListener('click', done, { capture: true, once: true }))
  await send('touchStart', [{ x: left + x * scale, y: top + y * scale }])
  await lift()
  await arrived
  await flushPromises()
}
/** Lets no time pass for the page during `act`, however busy the machine is. Afterwards nothing moves, and taps count again. */
export async function inNoTime(act: () => Promise<unknown>) {
  await vi.waitUntil(() => !ignoresTaps.value)
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldClearNativeTimers: true })
  try {
    await act()
    vi.runOnlyPendingTimers()
  } finally {
    vi.useRealTimers()
    clock.mockRestore()
  }
  await flushPromises()
  for (const motion of document.getAnimations())
    if (Number(motion.effect!.getComputedTiming().endTime) < Infinity) motion.finish()
}
/** Two taps at one place, as quick as some users always tap. */
export const doubleTap = (place: [number, number]) =>
  inNoTime(async () => {
    await tapAt(place)
    await tapAt(place)
  })
