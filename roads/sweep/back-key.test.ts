/*
 * Opens each route that switches the swipe off, goes back once and notes the path if its page is
 * gone. The pages take turns on one phone, and each turn ends with a relaunch at the error page.
 * The paths are compared only after the loop, so one run names them all.
 */
import { expect, test } from 'vitest'
import { routes } from '../../src/pages'
import { openPhone } from '../phone'
import { queries } from './queries'
import { watch } from './watch'

/** Here the swipe would be a gesture of the page, or nothing has been entered yet. */
const closing = [
  'pages/scan/scan',
  'pages/orgnization/n-role/edit/edit',
  'pages/good/edit/edit',
  'pages/good/edit/out-picture',
  'pages/sell/edit/success-gathering',
  'pages/reserve/edit/success-gathering',
  'pages/find-goods/edit/success-gathering',
  'pages/cropper/cropper',
  'pages/chat/preview',
  'pages/chat/notice-preview',
]
/**
 * Only an explicit false counts: a route that leaves swipeBack undefined isn't tried.
 */
const kept = routes.filter(
  ({ path, swipeBack, transparent, root }) => swipeBack === false && !transparent && !root && !closing.includes(path),
)

test('a page that no swipe closes keeps what was entered from the back key, too', async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const { rest } = watch(phone)
  await phone.locator('.page.on-top').waitFor()
  await rest()
  const closed: string[] = []
  for (const { path } of kept) {
    await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
      path,
      query: queries[path] ?? {},
    })
    await rest()
    await phone.goBack()
    await rest()
    if (!(await phone.locator(`[data-path="${path}"]`).count())) closed.push(path)
    await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
  }
  // With an empty list the loop would try nothing and the next check would still pass.
  expect(kept.length).toBeGreaterThan(5)
  expect(closed).toEqual([])
})
