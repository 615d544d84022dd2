import { expect, inject, test } from 'vitest'
import { version as installed } from '../src/configs/version'
import { pack } from '../tools/package.mjs'
import { install } from './container'
import { atTop } from './hands'
import { openSignedIn, pass } from './phone'

const HOME = 'pages/tab-pages/home/index'

test('a tapped push message opens its page, also when it starts the app', async () => {
  const phone = await openSignedIn()
  await install(phone)
  await phone.reload()
  await atTop(phone, HOME)
  await phone.getByRole('button', { name: '报表' }).waitFor()
  const tell = (event: string, content: object) =>
    phone.evaluate(
      ([event, content]) =>
        (window as never as { tellApp: (event: string, content: object) => void }).tellApp(event, content),
      [event, content] as const,
    )

  await tell('pushNotificationReceived', { data: { path: '/pages/record/list/list' } }) // nobody has tapped it
  // Where the page is open already, the app goes back to it.
  const [list, other] = ['pages/warehouse/list/list', 'pages/record/list/list']
  for (const path of [list, list, other, list]) {
    await tell('pushNotificationActionPerformed', { notification: { data: { path: `/${path}?from=push` } } })
    await atTop(phone, path)
    await pass(phone, 400)
    expect(await phone.locator(`[data-path="${path}"]`).count()).toBe(1)
  }
  expect(phone.url()).toContain('from=push')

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

test('an update that came in silence runs from the next start on, in place of older ones; a damaged one is thrown away', async () => {
  const phone = await openSignedIn()
  const { files, runs } = await install(phone)
  const waiting = () => [...files.keys()].filter((path) => path.startsWith('updates/'))
  /** Starts the app while the server offers an update with this build number. */
  async function start(build: number, damaged = false) {
    const version = `${installed.name}-${build}`
    const update = pack(version, [{ path: 'index.html', data: Buffer.from(`build ${build}`) }], inject('updateKey'))
    if (damaged) update[update.length - 1]! ^= 1
    await phone.unrouteAll()
    await phone.route('**/GetAppVersion', (route) =>
      route.fulfill({ json: { code: 200, msg: '', data: { version, updateWay: 3, url: 'http://updates/next' } } }),
    )
    await phone.route('http://updates/next', (route) =>
      route.fulfill({ body: update, headers: { 'Access-Control-Allow-Origin': '*' } }),
    )
    await phone.reload()
    await atTop(phone, HOME)
  }
  const [good, bad] = [installed.code + 1, installed.code + 2]

  const builds = () =>
    [...files.keys()].flatMap((path) => /^NoCloud.*-(\d+)\/index\.html$/.exec(path)?.[1] ?? []).map(Number)
  for (const build of [installed.code - 1, installed.code])
    files.set(`NoCloud/ionic_built_snapshots/${installed.name}-${build}/index.html`, '')
  runs.from = `/data/NoCloud/ionic_built_snapshots/${installed.name}-${installed.code}`

  await start(good)
  await expect.poll(waiting).toHaveLength(1)
  expect(runs.always).toBe('')
  await start(bad, true)
  expect(atob(files.get(`${runs.always}/index.html`)!)).toBe(`build ${good}`)
  expect(builds()).toEqual([installed.code, good])

  await expect.poll(waiting).toEqual([`updates/${installed.name}-${bad}.update`])
  await start(installed.code)
  await expect.poll(waiting).toEqual([])
  expect(runs.always).toContain(`${good}`)
})
