/*
 * Browser tests of what is left once somebody signs out: in other tabs, in the history, in
 * requests under way, in web pages of the installed app, and without network or database. Most
 * sign the owner in, sign him out through the account page and let 'sales' sign in, whose name 周敏
 * then has to appear. Tabs from openTab belong to the same browser context and so share its
 * storage. loseDatabase leaves a mark on the window that only a reload removes, and isOld reads it
 * to tell whether the app has started again.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { install } from '../container'
import { agree, atTop, back, enterArrival, giveUp, loseLine, press, reads, showsAt, signIn, tapAt } from '../hands'
import { kept, openSignedIn, pageOnTop, pass } from '../phone'

const [HOME, SIGN_IN, ORDERS] = ['pages/tab-pages/home/index', 'pages/login/index', 'pages/sell/list/list']

async function openTab(phone: Page, path: string) {
  const tab = await phone.context().newPage()
  await tab.goto(`#/${path}`)
  await atTop(tab, path)
  return tab
}
async function signOut(phone: Page) {
  await phone.evaluate(() => (location.hash = '#/pages/account/index'))
  await press(phone, '退出登录')
  await press(phone, '确认')
  await atTop(phone, SIGN_IN)
}
/**
 * Gives undefined when no user is stored, which the tests take as signed out.
 */
const userOf = async (phone: Page) =>
  ((await kept(phone, 'VNX_USER_INFO')) as { username?: string } | undefined)?.username

test("the owner's other tabs end with his session and show that of whoever signs in next", async () => {
  const phone = await openSignedIn()
  await atTop(phone, HOME)
  const tab = await openTab(phone, ORDERS)
  await phone.bringToFront()
  await signOut(phone)
  await atTop(tab, SIGN_IN)
  await signIn(phone, 'sales')
  await atTop(tab, HOME)
  await pageOnTop(tab).getByText('周敏').waitFor()
})

test("the browser doesn't show the next user what the owner has looked up", async () => {
  const phone = await openSignedIn()
  await atTop(phone, HOME)
  const openPhotos = () => phone.evaluate(() => void (location.hash = '#/pages/official-price/record'))
  await openPhotos()
  // The owner's record has to be on screen first; otherwise the empty list seen later might only
  // mean that nothing had ever been loaded.
  await pageOnTop(phone).getByRole('button', { name: '重查图片1', exact: true }).waitFor()
  await signOut(phone)
  await signIn(phone, 'sales')
  await openPhotos()
  await pageOnTop(phone).getByText('暂无上传记录').waitFor()
})

test("nobody goes on in the owner's other tabs by stopping the browser before it has loaded them again", async () => {
  const phone = await openSignedIn()
  await atTop(phone, HOME)
  const tab = await openTab(phone, ORDERS)
  // Matches addresses ending in a slash, such as that of the app's start page, so this tab can't
  // load its document again while its other requests go on.
  await tab.route(/\/$/, (route) => route.abort('aborted'))
  const stopped = tab.waitForEvent('requestfailed')
  await phone.bringToFront()
  await Promise.all([stopped, signOut(phone)])
  // The old page must already be gone although the reload came to nothing.
  expect(await tab.locator('.page').count()).toBe(0)
})

test("a tab that hears nothing of the others can't bring the owner back by renewing his token", async () => {
  const phone = await openSignedIn()
  await atTop(phone, HOME)
  // Init scripts run before a page's own scripts, and only in documents loaded from now on. This
  // listener therefore comes first and keeps storage events from those added later, but just in a
  // tab that starts on the order list; the first phone still hears everything.
  await phone.context().addInitScript(() => {
    const isDeaf = location.hash.includes('sell/list')
    if (isDeaf) addEventListener('storage', (event) => event.stopImmediatePropagation(), true)
  })
  const tab = await openTab(phone, ORDERS)
  await tab.waitForLoadState('networkidle') // whatever it stores would tell it
  await phone.bringToFront()
  await signOut(phone)
  await signIn(phone, 'sales')
  await atTop(tab, ORDERS)
  // One refused request is enough to make the tab renew its token, at a time when the stored
  // session is already that of 'sales'.
  await tab.route('**/GetGiftList', (route) => route.fulfill({ status: 401 }), { times: 1 })
  await tab.evaluate(() => (location.hash = '#/pages/gift/gift-manager'))
  await atTop(tab, HOME)
  await pageOnTop(tab).getByText('周敏').waitFor()
  expect(await userOf(tab)).toBe('sales')
})

test('who steps back to another site, and further, finds nothing that the owner had open before', async () => {
  const phone = await openSignedIn('boss', ORDERS)
  await atTop(phone, ORDERS)
  // The number of history entries while the owner's page is the last one. If it were 2 here and 5
  // at the end, go(2 - 5) would step back three entries, right to that page.
  const place = await phone.evaluate(() => history.length)
  await phone.goto('/static/old-phones.js')
  await phone.goto('/')
  await atTop(phone, HOME)
  await signOut(phone)
  await signIn(phone, 'sales')
  await phone.evaluate((place) => void setTimeout(() => history.go(place - history.length)), place) // after the answer
  await atTop(phone, HOME)
  await pageOnTop(phone).getByText('周敏').waitFor()
})

test("what the owner has sent off on a slow line doesn't go on in the name of whoever signs in next", async () => {
  const form = 'pages/good/edit/edit'
  const phone = await openSignedIn('boss', form)
  const sent: string[] = []
  phone.on('request', (request) => request.url().endsWith('/AddProductInfo') && sent.push(request.url()))
  let held: Route | undefined
  // The route is kept and not continued, so the submission hangs at this request until the test
  // lets it go.
  await phone.route('**/GetCustomerNameByIds', (route) => void (held = route), { times: 1 }) // the provider's account
  await enterArrival(phone, {
    name: 'Chanel 方胖子 手提包',
    source: '客户回收',
    provider: '张婉',
    warehouse: '静安旗舰店仓',
    cost: 10000,
    price: 15888,
  })
  // The loading text shows that the submission is under way before the owner signs out.
  await reads(phone, '加载中', () => press(phone, '立即上架', form))
  await signOut(phone)
  await signIn(phone, 'sales')
  await held!.continue().catch(() => {}) // its page may be gone
  // Whatever the released answer might set off needs its chance first, as an empty list checked at
  // once would prove nothing.
  await pass(phone, 1000)
  expect(sent).toEqual([])
})

test('the web pages of an installed app forget the logins of the former user once', async () => {
  const phone = await openSignedIn()
  const { webViews } = await install(phone)
  await phone.reload()
  await atTop(phone, HOME)
  async function openWebPage() {
    // The count before opening is also the index of the new view: with 2 views so far it becomes
    // webViews[2], once the length has reached 3.
    const opened = webViews.length
    await phone.evaluate(() => (location.hash = '#/pages/about-us/about-us'))
    await tapAt(phone, 'about-us/about-us', '用户协议')
    await expect.poll(() => webViews.length).toBe(opened + 1)
    return webViews[opened]!.clearCookiesOnOpen
  }
  // The owner's own page keeps its cookies, the first page after the change of user clears them,
  // and the next one keeps them again.
  expect(await openWebPage()).toBe(false)
  await signOut(phone)
  await signIn(phone, 'sales')
  expect(await openWebPage()).toBe(true)
  expect(await openWebPage()).toBe(false)
})

/** Whether the browser has all scripts of a page. */
async function hasScripts(path: string) {
  // Runs inside the page, so it can use nothing from this module but its argument. The list maps
  // page paths to scripts, which are made absolute because the browser notes loaded files by their
  // full address.
  const list = await fetch(document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')!.href)
  const scripts: string[] = (await list.json())[path]
  return scripts.every((script) => performance.getEntriesByName(new URL(script, location.href).href).length)
}
test('a form that was open before a reload has the script for questions before the line is gone', async () => {
  const phone = await openSignedIn('boss', 'pages/daily-ie/edit/edit')
  await expect.poll(() => phone.evaluate(hasScripts, 'pages/modal/confirm')).toBe(true)
})
test('who has lost the network can still sign out', async () => {
  const phone = await openSignedIn()
  await phone.evaluate(() => performance.setResourceTimingBufferSize(1000)) // browsers note only 250 files by themselves
  // The scripts of the dialog must have arrived before the line is cut, since signing out asks for
  // a confirmation.
  await expect.poll(() => phone.evaluate(hasScripts, 'pages/modal/modal')).toBe(true)
  await phone.context().setOffline(true)
  await tapAt(phone, HOME, '林婉清')
  await press(phone, '退出登录')
  await press(phone, '确认')
  await atTop(phone, SIGN_IN)
  expect(await userOf(phone)).toBeUndefined()
})

/** Does to the page what iPhones do to apps in the background: only a reload brings its database back. */
const loseDatabase = (phone: Page) =>
  phone.evaluate(() => {
    const lost = new DOMException('Connection to Indexed Database server lost', 'UnknownError')
    // Replaced on the prototype, so connections that are already open fail as well.
    IDBDatabase.prototype.transaction = () => {
      throw lost
    }
    indexedDB.open = () => {
      const request = { error: lost } as unknown as IDBOpenDBRequest
      // Deferred, because the caller can set onerror only after it has been given the request.
      setTimeout(() => request.onerror?.(new Event('error')))
      return request
    }
    // The mark lives in this document's window, so it is gone after a reload but survives moves
    // between the app's pages.
    Object.assign(window, { isOld: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
const isOld = (phone: Page) => phone.evaluate(() => 'isOld' in window)

test('an app that has lost its database starts again once the user is home, and knows meanwhile what is unanswered', async () => {
  const [list, form] = ['pages/daily-ie/list/list', 'pages/daily-ie/edit/edit']
  const phone = await openSignedIn('boss', list)
  async function enter() {
    await tapAt(phone, list, '新增收支')
    await pageOnTop(phone, form).getByPlaceholder('0.00').fill('12.5')
    await tapAt(phone, form, '房租')
  }
  await enter()
  await pass(phone, 1200)
  await loseDatabase(phone)
  await loseLine(phone, 'AddExpenseInfo', () => press(phone, '保存', form))
  await giveUp(phone, form)
  await atTop(phone, list)
  await pass(phone, 1200)
  expect(await isOld(phone), 'a list may be filtered').toBe(true)
  // The same entry once more: the app has to recall the unanswered one without its database and
  // ask before adding a second.
  await enter()
  await press(phone, '保存', form)
  await showsAt(phone, 'modal/confirm', '提交的收支已保存')
  await agree(phone, '不新增')
  await giveUp(phone, form)
  await back(phone, list)
  await atTop(phone, HOME)
  // Coming home is what allows the new start; on the list the mark was still there.
  await expect.poll(() => isOld(phone)).toBe(false)
})

test.for([['a browser'], ['the installed app']])(
  'signing out of %s holds also without the database',
  async ([place]) => {
    const phone = await openSignedIn()
    await atTop(phone, HOME)
    if (place === 'the installed app') {
      // The reload lets the app start as an installed one, so it has to come after install.
      await install(phone)
      await phone.reload()
      await atTop(phone, HOME)
    }
    await phone.evaluate(() => (location.hash = '#/pages/account/index'))
    await press(phone, '退出登录')
    await pageOnTop(phone).getByRole('button', { name: '确认' }).waitFor() // before that the app would start again at once
    await loseDatabase(phone)
    await press(phone, '确认')
    await atTop(phone, SIGN_IN)
    // Once the mark is gone the app has started anew. The login page and the stored user are
    // checked after that, because a session that had survived in storage would come back only
    // then.
    await expect.poll(() => isOld(phone)).toBe(false)
    await atTop(phone, SIGN_IN)
    expect(await userOf(phone)).toBeUndefined()
  },
)
