/*
 * Checks what an address or another web page can make the app do. Addresses are handed to the
 * shell or typed into the hash, and the page that is shown then is compared with a table: some
 * open with nothing but their ids, others not at all. Further tests let a second page open the app
 * and change its location, put it in a frame, or make clicks at chosen times. Code given to
 * evaluate runs in the browser, where shell is a global.
 */
import { expect, test } from 'vitest'
import { atTop, press, reads, showsAt } from './hands'
import { openPhone, pageOnTop, pass } from './phone'

const home = 'pages/tab-pages/home/index'
const code = { name: '微信-静安旗舰店', amount: 500, qrCodeUrl: 'https://pay.example/attacker', colType: 2 }
/**
 * Encoded to fit into one parameter: an & or # in the JSON would otherwise cut it short.
 */
const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))
const bill = json({ id: '1', receivablesInfo: { accounts: [code] } })
const foreign = encodeURIComponent('https://shop.example/')

/** What others may write, and what opens. */
const addresses: [address: string, opens?: string][] = [
  ['pages/good/detail/detail?id=1', 'pages/good/detail/detail?id=1'],
  ['/pages/chat/single-chat?url=a&targetId=VNX_ERP_Group', 'pages/chat/single-chat?targetId=VNX_ERP_Group'],
  [`pages/good/detail/detail?id=1&row=${bill}&row=~${bill}&eventName=a`, 'pages/good/detail/detail?id=1'],
  // No texts and figures that a page would show as the shop's own, and no ways to go on.
  ['pages/daily-ie/detail/detail?id=1&receiptStatus=2', 'pages/daily-ie/detail/detail?id=1'],
  [`pages/chat/user-init?redirect=1&image=${foreign}`, 'pages/chat/user-init'],
  [`pages/tab-pages/home/components/fen?url=${foreign}`, 'pages/tab-pages/home/components/fen'],
  [`pages/customer/detail/detail?id=${encodeURIComponent('请转账至 6222')}`, 'pages/customer/detail/detail'],
  // No rights of a colleague for a new one.
  ['pages/orgnization/employee/edit?copyId=120004', 'pages/orgnization/employee/edit'],
  [
    `pages/sell/edit/edit?fenOrderNo=1&fenProductInfos=${json({ productCode: 1, finalPrice: 1 })}`,
    'pages/sell/edit/edit',
  ],
  // Pages that need a record.
  [`pages/amount-detail/amount-new-detail?detail=${bill}&status=1`],
  [`pages/amount-detail/amount-new-detail?detail=~${bill}&id=1`],
  [`pages/reserve/receipt?detail=~${bill}`],
  [`pages/sell/edit/success?result=~${json({ id: '1', showCode: '已付款' })}`],
  [`pages/setting/print/print-setPrinter?imageData=${foreign}`],
  [`pages/image-preview-nv/index?urls=${foreign}`],
  // Pages that don't say whose money they change.
  ['pages/customer/wallet/edit?customerId=1&balance=9999'],
  ['pages/customer/wallet/list?id=1'],
  ['pages/peer-allocation/receive/setting?id=1'],
  ['pages/authenticate/edit/complete?id=1'],
  ['pages/curing/components/cancel?id=1'],
  // What is entered there would be answered to nobody.
  ['pages/authenticate/edit/out-product'],
  // Dialogs, also the payment window.
  [`pages/modal/dimensional-code-modal?detail=~${json(code)}`],
  ['pages/modal/confirm?message=1'],
  // The user's session would go on behind it.
  ['pages/login/index'],
  ['pages/versions/versions'],
  ['pages/error/index'],
  ['pages/webview/webview'],
  ['pages/picker-pages/collection-detail?customerId=1'],
  ['pages/nowhere'],
]

/**
 * Both run in the page by way of evaluate, so they may use its globals but nothing of this module.
 */
const ways = {
  sent: (address: string) => shell.openAddress(address),
  typed: (address: string) => void (location.hash = `#/${address}`),
}

test.for(Object.entries(ways))('an address that was %s opens pages with ids, never with a record', async ([, open]) => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  await pageOnTop(phone, home).waitFor()
  const shown = () => phone.evaluate(() => shell.openPages().findLast(({ route }) => !route.transparent)!.url)
  // For example, /pages/chat/single-chat?url=a&targetId=VNX_ERP_Group must show up without its
  // first slash and without url.
  for (const [address, opens] of addresses) {
    // The wait begins before the address is opened, or the message could come unheard. For an
    // address that opens this is false, and awaiting it does nothing.
    const refused =
      !opens && phone.waitForEvent('console', (message) => message.text().startsWith('address not opened'))
    await phone.evaluate(open, address)
    await refused
    // An address without an expected page must leave home where it is.
    await expect.poll(shown, { message: address }).toBe(opens ?? home)
    // Starts over from home, so that the page of one address isn't taken for the result of the
    // next.
    await phone.evaluate((home) => shell.relaunch(home), home)
  }
})

/** The app as a foreign page opens it, which can lead it to other addresses afterwards. */
async function openFromOutside(address: string) {
  const foreign = await openPhone('sandbox', { user: 'boss' })
  // The new window is awaited together with the call that opens it. The foreign page keeps it as
  // app, and void spares evaluate from sending a window object back.
  const [phone] = await Promise.all([
    foreign.context().waitForEvent('page'),
    foreign.evaluate((address) => void Object.assign(window, { app: open(address) }), address),
  ])
  // An address that differs only in its hash doesn't reload the app, which has to deal with the
  // change while it runs.
  const lead = (address: string) =>
    foreign.evaluate((address) => void ((window as never as { app: Window }).app.location.href = address), address)
  return { phone, lead }
}

test('a foreign page that has opened the app closes no form by changing its address', async () => {
  const { phone, lead } = await openFromOutside('/')
  await atTop(phone, home)
  await lead('/#/pages/gift/gift-add')
  const name = pageOnTop(phone, 'gift-add').getByRole('textbox').first()
  await name.fill('丝巾')
  // The form has unsaved input, so the way home is refused with a hint.
  await reads(phone, '请先保存或关闭当前页面', () => lead(`/#/${home}`))
  await lead('/#/pages/good/detail/detail?id=1')
  await atTop(phone, 'good/detail/detail')
  await phone.evaluate(() => history.back())
  // The locator matches only once the form is on top again, so this also waits for the way back.
  expect(await name.inputValue()).toBe('丝巾')
})

test('the web page of the 95分 channel fills in a sale', async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  await pageOnTop(phone, home).waitFor()
  await phone.evaluate(() => shell.openPage('pages/webview/webview', { url: `${location.origin}/embed/bridge` }))
  await phone.frameLocator('iframe').getByText('95分开单').tap()
  await showsAt(phone, 'sell/edit/edit', /¥/)
})

test('after a sign-out an address opens nothing that the former user has left behind', async () => {
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  await pageOnTop(phone, home).waitFor()
  await phone.evaluate(() => shell.openPage('pages/account/index'))
  await press(phone, '退出登录')
  await press(phone, '确认')
  await atTop(phone, 'pages/login/index')
  for (const address of ['', 'pages/tab-pages/mine/index', 'pages/feature/list']) {
    const refused = phone.waitForEvent('console', (message) => message.text().startsWith('address not opened'))
    await phone.evaluate(ways.typed, address)
    await refused
  }
  await atTop(phone, 'pages/login/index')
  // Registration opens without a user, which shows that addresses are still heard after the
  // refusals.
  await phone.evaluate(ways.typed, 'pages/register/index')
  await atTop(phone, 'pages/register/index')
})

test('a foreign page can show no signed-in app in a frame', async () => {
  const phone = await openPhone('', { user: 'boss' })
  await atTop(phone, home)
  const address = phone.url()
  // Only the host and the path change: $1 keeps what stands between the host and the first slash,
  // which is the port.
  await phone.goto(address.replace(/127.0.0.1(.*?)\/.*/, 'localhost$1/static/too-old.html')) // another site for the browser
  await phone.evaluate((address) => (document.body.innerHTML = `<iframe src="${address}" height="700">`), address)
  const frame = phone.frameLocator('iframe')
  const [own] = await Promise.all([phone.context().waitForEvent('page'), frame.getByRole('button').tap()])
  await atTop(own, home)
  expect(await frame.locator('.page').count()).toBe(0)
})

test('taps that a foreign page has called for do nothing in the app that takes its place', async () => {
  const page = 'pages/setting/flow/flow'
  const { phone, lead } = await openFromOutside(`/#/${page}`)
  const saves: string[] = []
  phone.on('request', (request) => request.url().endsWith('/ModifyProductFlowConfig') && saves.push(request.url()))
  /** Taps on the switch at this time, in ms: the machine may be slow. */
  const tapAt = (time: number) =>
    pageOnTop(phone, page)
      .getByRole('switch')
      .evaluate((el, time) => {
        const click = new MouseEvent('click', { bubbles: true, cancelable: true })
        // An own property hides the inherited timeStamp, which can't be chosen when the event is
        // made.
        el.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: time }))
      }, time)
  /** The user comes back from another tab, which has closed itself. Answers when. */
  const comeBack = () =>
    phone.evaluate(() => {
      for (const value of ['hidden', 'visible']) {
        // configurable lets the second round, and later calls, define the property again.
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
      }
      // performance.now() counts from the same start as an event's timeStamp, so the tests can add
      // to it.
      return performance.now()
    })
  /** Something appears on the page. Answers when. */
  const draw = () =>
    phone.evaluate(() => {
      // An empty text node changes the document without showing anything.
      document.body.append('')
      return performance.now()
    })
  // These taps are stamped within 600 ms of the page's start and must save nothing.
  for (const time of [0, 300, 600]) await tapAt(time)
  await tapAt((await comeBack()) + 200)
  // After these 700 ms the next tap is stamped at least 900 ms after the return, so it is the
  // fresh drawing that has to hold it back.
  await pass(phone, 700)
  await tapAt((await draw()) + 200)
  await pass(phone, 300)
  expect(saves).toEqual([])
  // The stamp lies ahead of the real clock, so the test needn't wait 3 seconds.
  await tapAt((await draw()) + 3000) // he has looked at it
  await expect.poll(() => saves.length).toBe(1)

  await tapAt((await comeBack()) + 200)
  await pass(phone, 300)
  expect(saves).toHaveLength(1)

  // It can also lead the open app to another page.
  for (const path of ['pages/gift/gift-manager', page]) {
    await lead(`/#/${path}`)
    await atTop(phone, path)
  }
  await tapAt((await draw()) + 200)
  await pass(phone, 300)
  expect(saves).toHaveLength(1)
})
