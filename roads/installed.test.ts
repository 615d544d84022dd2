import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { StorageTypes } from '../src/configs/storage-keys'
import { version as installed } from '../src/configs/version'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { pack } from '../tools/package.mjs'
import { install } from './container'
import { atTop, showsAt, tapAt } from './hands'
import { askAs, kept, openSignedIn, pageOnTop, pass } from './phone'

const HOME = 'pages/tab-pages/home/index'

/** Lets the container tell the app of an event. */
const tellTo = (phone: Page) => (event: string, content: object) =>
  phone.evaluate(
    ([event, content]) =>
      (window as never as { tellApp: (event: string, content: object) => void }).tellApp(event, content),
    [event, content] as const,
  )

test('a tapped push message opens its page, also when it starts the app', async () => {
  const phone = await openSignedIn()
  await install(phone)
  await phone.reload()
  await atTop(phone, HOME)
  await phone.getByRole('button', { name: '报表' }).waitFor()
  const tell = tellTo(phone)
  const tapMessage = (path: string) =>
    tell('pushNotificationActionPerformed', { notification: { data: { path: `/${path}` } } })

  await tell('pushNotificationReceived', { data: { path: '/pages/record/list/list' } }) // nobody has tapped it
  // Where the page is open already, the app goes back to it.
  const [list, other] = ['pages/warehouse/list/list', 'pages/record/list/list']
  // The second message finds the list on top, and the fourth finds it beneath `other`. In both
  // cases the count below must stay at one.
  for (const path of [list, list, other, list]) {
    await tapMessage(`${path}?from=push`)
    await atTop(phone, path)
    // A second copy of the page would need a moment to turn up, so counting at once could miss it.
    await pass(phone, 400)
    expect(await phone.locator(`[data-path="${path}"]`).count()).toBe(1)
  }
  expect(phone.url()).toContain('from=push')

  // A tab would close a form, and what a reader has counted.
  for (const path of ['pages/gift/gift-add', 'pages/stock-counting/rfid-list']) {
    await tapMessage(`${path}?id=1`)
    await pageOnTop(phone, path).locator('[role=form], .guarded').first().waitFor()
    // The message and the answer run together, because `evaluate` waits for a promise that the
    // app's handler may return, and that could stay open until the question is answered.
    await Promise.all([tapMessage(HOME), tapAt(phone, 'pages/modal/confirm', '取消')])
    await atTop(phone, path)
  }

  // The message waits in the session storage under the name of its event, as for an app that it
  // starts. The hash is emptied so that the address itself does not lead to the page.
  await phone.evaluate(() => {
    sessionStorage.setItem(
      'pushNotificationActionPerformed',
      JSON.stringify({ notification: { data: { path: '/pages/record/list/list' } } }),
    )
    location.hash = ''
  })
  await phone.reload()
  await atTop(phone, 'pages/record/list/list')
})

test('a message about what is open already, or a link to it, shows its present state', async () => {
  const phone = await openSignedIn()
  await install(phone)
  await phone.reload()
  await atTop(phone, HOME)
  await phone.getByRole('button', { name: '报表' }).waitFor()
  const colleague = await askAs(phone)
  const { id } = seededWorld().merchants[0]!.goods.find(isFree)!
  const tapMessage = (page: string) =>
    tellTo(phone)('pushNotificationActionPerformed', { notification: { data: { path: `/${page}?id=${id}` } } })
  // The link has the address that is open already, so the hash stays the same and no hashchange
  // event tells the app to load again.
  const followLink = () =>
    phone.evaluate(() => Object.assign(document.createElement('a'), { href: location.hash }).click())
  // Raised before each save, so the four rounds use 54322 to 54325, and a price left on the screen
  // from an earlier round cannot pass for the new one.
  let price = 54_321
  for (const page of ['pages/good/detail/detail', 'pages/record/list/list']) {
    await tapMessage(page)
    await atTop(phone, page)
    // A request still running from the opening of the page could bring the new price by itself,
    // and the lead would get the credit.
    await phone.waitForLoadState('networkidle')
    for (const lead of [tapMessage, followLink]) {
      await colleague('Product/SavePriceInfo', [{ id, priceType: 2, price: String(++price), remark: '' }])
      await lead(page)
      await showsAt(phone, page, String(price))
    }
  }
})

test('a web page gets the room below the status bar, although its page is still on its way in, and ends with the app', async () => {
  const phone = await openSignedIn('boss', '', { motion: true })
  const { webViews } = await install(phone)
  await phone.reload()
  await atTop(phone, HOME)
  const url = new URL('embed/help', phone.url()).href
  await tellTo(phone)('pushNotificationActionPerformed', { notification: { data: { path: url } } })
  // With motion on, the page may still be moving when it is measured. The numbers expected here
  // are those of a page at rest.
  await expect.poll(() => webViews).toMatchObject([{ x: 0, y: 0, width: 375, height: 812 }])
  await tellTo(phone)('browserPageLoaded', { id: '0' })
  // Scripts may run at other moments, so they are left out. What counts is that the view is shown
  // once and then brought to the front once.
  await expect.poll(() => webViews[0]!.steps.filter((step) => step !== 'script')).toEqual(['show', 'bringToFront'])

  // What the container itself serves, such as a file of another app, would have the app's rights in its place.
  const other = new URL('_capacitor_content_/other.app/page?token', phone.url()).href
  await tellTo(phone)('pushNotificationActionPerformed', { notification: { data: { path: other } } })
  // An address that is turned down gives no event to wait for, so some time has to pass before the
  // check means something.
  await pass(phone, 400)
  await atTop(phone, 'pages/webview/webview')

  await phone.reload() // It would stay, and cover the app.
  await expect.poll(() => webViews[0]!.steps.at(-1)).toBe('close')
})

/** Lets the server offer a build of the app, which comes in silence. */
async function offer(phone: Page, build: number, damaged = false) {
  const version = `${installed.name}-${build}`
  const update = pack(version, [{ path: 'index.html', data: Buffer.from(`build ${build}`) }], inject('updateKey'))
  // Flips the lowest bit of the last byte, so that 7 would become 6. The length stays the same,
  // and only a check of the content can tell.
  if (damaged) update[update.length - 1]! ^= 1
  // This drops every route set on the page, not just those of an earlier offer. A test that needs
  // a route of its own has to set it after calling `offer`.
  await phone.unrouteAll()
  await phone.route('**/GetAppVersion', (route) =>
    route.fulfill({ json: { code: 200, msg: '', data: { version, updateWay: 3, url: 'http://updates/next' } } }),
  )
  // The package comes from another origin than the app, so the browser hands it over only with
  // this header.
  await phone.route('http://updates/next', (route) =>
    route.fulfill({ body: update, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
}

/** The package is there a moment before the app has written down that the next start installs it. */
const waits = (phone: Page, build: number) =>
  expect
    .poll(() => kept(phone, StorageTypes.VNX_DYNAMIC_WIDGET))
    .toMatchObject({ version: `${installed.name}-${build}` })

test('an update that came in silence runs from the next start on, in place of older ones; a damaged one is thrown away', async () => {
  const phone = await openSignedIn()
  const { files, runs } = await install(phone)
  const waiting = () => [...files.keys()].filter((path) => path.startsWith('updates/'))
  async function start(build: number, damaged = false) {
    await offer(phone, build, damaged)
    await phone.reload()
    await atTop(phone, HOME)
  }
  const [good, bad] = [installed.code + 1, installed.code + 2]

  // Takes the build number out of the path of each start page, so that a folder ending in `-12`
  // gives 12. Other paths give an empty list, which `flatMap` drops.
  const builds = () =>
    [...files.keys()].flatMap((path) => /^NoCloud.*-(\d+)\/index\.html$/.exec(path)?.[1] ?? []).map(Number)
  // Two builds lie on the phone before the first start: the one that runs, and its predecessor,
  // which the update has to clear away.
  for (const build of [installed.code - 1, installed.code])
    files.set(`NoCloud/ionic_built_snapshots/${installed.name}-${build}/index.html`, '')
  runs.from = `/data/NoCloud/ionic_built_snapshots/${installed.name}-${installed.code}`

  await start(good)
  await waits(phone, good)
  expect(waiting()).toHaveLength(1)
  expect(runs.always).toContain(`${installed.code}`)
  // This start installs `good`, which the one before had fetched, and meanwhile fetches the
  // damaged package for the start after it.
  await start(bad, true)
  await expect.poll(() => atob(files.get(`${runs.always}/index.html`)!)).toBe(`build ${good}`)
  // The predecessor is gone, while the build that ran before `good` is kept.
  expect(builds()).toEqual([installed.code, good])

  await waits(phone, bad)
  expect(waiting()).toEqual([`updates/${installed.name}-${bad}.update`])
  // The offer is now older than the running `good`, so no new package should take the place of the
  // damaged one that this start throws away.
  await start(installed.code)
  await expect.poll(waiting).toEqual([])
  expect(runs.always).toContain(`${good}`)
})

test('a restart leaves an update behind that never came to its first page', async () => {
  const phone = await openSignedIn()
  const { files, runs, restart } = await install(phone)
  const build = installed.code + 1
  await offer(phone, build)
  await phone.reload()
  await waits(phone, build)
  expect([...files.keys()]).toHaveLength(1)

  // Scripts load only while the app runs from `public`, so the update starts but cannot get as far
  // as a page.
  await phone.route('**/*.js', (route) => (runs.from === 'public' ? route.continue() : route.abort()))
  await phone.reload()
  await expect.poll(() => runs.from).toContain(`${build}`)
  await phone.waitForRequest('**/*.js')
  // The update runs now, but has not become the build for later starts. That is why the restart
  // can leave it behind.
  expect(runs.always).toBe('')
  // Listening begins before the restart, since the answer may arrive before the first page is on
  // top.
  const asked = phone.waitForResponse('**/GetAppVersion')
  await restart()
  await atTop(phone, HOME)
  await asked
  await pass(phone, 400)
  expect([...files.keys()].filter((path) => path.startsWith('updates/'))).toEqual([]) // not tried again
})
