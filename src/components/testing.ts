import { type ComponentMountingOptions, enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach } from 'vitest'
import { cdp } from 'vitest/browser'
import { type Component, shallowReactive } from 'vue'
import '@/styles/base.css'
import ShellView from '@/shell/ShellView.vue'
import { setShell } from '@/shell/navigation'
import * as shell from '@/shell'
import { pageKey } from '@/shell/page'
import { type Page, type Route, createStack } from '@/shell/stack'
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
    hooks: { show: new Set(), hide: new Set(), unload: new Set(), back: new Set() },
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

const send = (type: string, points: { x: number; y: number }[]) =>
  (cdp() as unknown as { send(method: string, params: object): Promise<void> }).send('Input.dispatchTouchEvent', {
    type,
    touchPoints: points,
  })

/** A real finger that moves and lifts. */
export async function swipe([x, y]: [number, number], [toX, toY]: [number, number], lift = true) {
  await send('touchStart', [{ x, y }])
  for (let step = 1; step <= 10; step++)
    await send('touchMove', [{ x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }])
  if (lift) await send('touchEnd', [])
}
export const lift = () => send('touchEnd', [])
