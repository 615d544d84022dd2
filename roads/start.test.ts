import { expect, test } from 'vitest'
import { press, reads, row, showsAt, tap } from './hands'
import { kept, openPhone, openSignedIn, pageOnTop } from './phone'

test('the app starts without an error', async () => {
  const phone = await openPhone('sandbox')
  const errors: string[] = []
  phone.on('pageerror', ({ message }) => errors.push(message))
  phone.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  await phone.goto('')
  await pageOnTop(phone).locator('.page-scroll').waitFor()
  await phone.locator('#launch').waitFor({ state: 'detached' })
  expect(errors).toEqual([])
})

test.for(['script[type=module]:not([async])', 'link[rel=stylesheet]'])(
  'a start whose "%s" got lost says so, and can be tried again',
  async (file) => {
    const phone = await openPhone('sandbox')
    const html = await (await phone.request.get('/')).text()
    const lost = await phone.evaluate(
      ([html, file]) =>
        new DOMParser()
          .parseFromString(html!, 'text/html')
          .querySelector(file!)!
          .outerHTML.match(/"(\/[^"]+)"/)![1]!,
      [html, file],
    )
    await phone.route(`**${lost}`, (route) => route.abort())
    await phone.goto('')
    const again = phone.getByRole('button', { name: '重新加载', exact: true })
    await again.waitFor()
    await phone.unrouteAll()
    await again.tap()
    await phone.getByRole('button', { name: '登录', exact: true }).waitFor()
  },
)

test('a tap whose script got lost says so, and the next one works', async () => {
  const phone = await openSignedIn()
  const chat = phone.getByRole('button', { name: '同行群聊' })
  await chat.waitFor()
  await phone.waitForLoadState('networkidle') // the home tab loads pages ahead
  await phone.route('**/a/*.js', (route) => route.abort())
  await reads(phone, '加载失败，请检查网络后重试', () => chat.tap())
  await phone.unrouteAll()
  await chat.tap()
  await pageOnTop(phone, 'chat/notice-preview').waitFor()
})

test('a page that a foreign network keeps back says so, and opens after the sign-in there', async () => {
  const phone = await openSignedIn()
  await phone.getByText('养护管理', { exact: true }).waitFor()
  await phone.waitForLoadState('networkidle')
  const portal = '<!doctype html><div id="app"></div><script type="module" src="/portal.js"></script>'
  await phone.route('**', (route) => route.fulfill({ contentType: 'text/html', body: portal }))
  await tap(phone, '养护管理')
  await showsAt(phone, 'curing/list', '当前网络需要登录认证，完成后点击重试')
  await phone.unrouteAll()
  await press(phone, '重新加载', 'curing/list')
  await showsAt(phone, 'curing/list', '待养护')
})

test('a start that gets no option lists takes those of the last time', async () => {
  const phone = await openSignedIn()
  await expect.poll(() => kept(phone, 'VNX_DIC')).toContainEqual(expect.objectContaining({ value: 'ProductSource' }))
  await phone.route('**/GetSysConfigInfo', (route) => route.abort())
  await phone.reload()
  await tap(phone, '商品入库')
  await row(phone, '商品来源', 'good/edit/edit').getByText('客户回收').tap()
  await row(phone, '成色', 'good/edit/edit').locator('.picker-layout').tap()
  await pageOnTop(phone).getByRole('option').first().tap()
})

test('a start that has lost the script of the menu soon offers all functions', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  let lost = 0
  await phone.route('**/a/*.js', async (route) => {
    const answer = await route.fetch()
    if (!/^export\{.* as GoodMenus/.test(await answer.text())) return route.fulfill({ response: answer })
    lost++
    await route.abort()
  })
  await phone.goto('')
  await phone.getByText('商品入库', { exact: true }).waitFor()
  expect(lost).toBeGreaterThan(0)
})

test('a tab that is opened without a network has its picture', async () => {
  const phone = await openSignedIn()
  await phone.getByRole('button', { name: '同行群聊' }).waitFor()
  await phone.waitForLoadState('networkidle')
  await phone.context().setOffline(true)
  const tab = phone.locator('.tab-bar button', { hasText: '报表' })
  await tab.tap()
  await phone.locator('.tab-bar [aria-current]', { hasText: '报表' }).waitFor()
  const picture = tab.locator('img:visible')
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.complete)).toBe(true)
  expect(await picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})
