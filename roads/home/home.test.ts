/*
 * Browser tests of the home tab: its stored content, figures, round button, tiles, scanner, photo
 * search and help entries. Many of them replace the server's answers through routes, hold them
 * back or change their order, to reach states that the seeded data alone doesn't give. Others take
 * an item from the seeded world and follow it to the page that opens. A new page's address often
 * doesn't show all it was opened with, so `openedWith` reads that from the history state. Checks
 * that don't wait by themselves come after a wait for something visible.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isInUse } from '@/models/in-use'
import { seededWorld } from '../../sandbox/seed/world'
import { isFree } from '../../sandbox/store/goods'
import { atTop, choosePictures, reads } from '../hands'
import { askAs, openPhone, openSignedIn, pageOnTop, pass } from '../phone'
import { photoOf, scanLabel } from '../pictures/codes'

const figure = (phone: Page, name: string) => phone.locator('.home dl > div', { hasText: name }).locator('b')
/**
 * Found by its place in the page, because its name depends on the user's rights and some users
 * don't have it.
 */
const sphere = (phone: Page) => phone.locator('.home .tab-page > button')
/** Replaces the answers of an operation. */
const answers = (phone: Page, path: string, answer: (body: unknown) => unknown) =>
  phone.route(`**${path}`, async (route) =>
    route.fulfill({ json: { code: 200, msg: '', ...((await answer(route.request().postDataJSON())) as object) } }),
  )

test('a start shows what the last one showed before any server has answered', async () => {
  const phone = await openSignedIn('chenhao')
  await phone.getByText('如何快速完成商品入库？').waitFor()
  await phone.locator('.home .view img').first().waitFor()
  await phone.waitForLoadState('networkidle') // all answers have arrived and are stored
  const features = await phone.locator('.home .grid').innerText()

  await phone.route('**/api/**', () => {}) // no server answers, as without a network
  await phone.reload()
  await phone.getByText('如何快速完成商品入库？').waitFor()
  expect(await phone.locator('.home .grid').innerText()).toBe(features)
  expect(await phone.locator('.home .view img').count()).toBeGreaterThan(1)
  expect(await phone.getByRole('button', { name: '账号与安全' }).innerText()).toContain('陈浩')
  expect(await sphere(phone).getAttribute('aria-label')).toBe('入库或开单')
  // Figures are not shown from the last start: until the server answers there is a dash.
  expect(await figure(phone, '销售金额').innerText()).toBe('-')

  await phone.setViewportSize({ width: 320, height: 568 })
  const { y, height } = (await phone.locator('.home .grid').getByText('全部功能').boundingBox())!
  // The lower edge of the last tile must lie above the upper edge of the round button.
  expect(y + height, 'on a short phone the round button covers no feature').toBeLessThan(
    (await sphere(phone).boundingBox())!.y,
  )
})

test('figures can be hidden, follow the latest question and stay when the next one fails', async () => {
  const phone = await openSignedIn('chenhao')
  // Waits for the figures of the start itself, so that their answer can't arrive among the staged
  // ones below.
  await figure(phone, '销售金额').filter({ hasNotText: /^-$/ }).waitFor()
  // Holds a function for each open question. The request waits until the test calls it, so the
  // answers can come in any order.
  const replies: ((reply: object) => void)[] = []
  await answers(phone, '/GetDailyData', () => new Promise((reply) => replies.push(reply)))
  // Switching tabs makes the app ask once more. The poll makes sure that the question is in
  // `replies` before the test goes on, so its index is known.
  const comeBack = async () => {
    const asked = replies.length
    await phone.getByRole('button', { name: '我的' }).tap()
    await phone.getByRole('button', { name: '首页' }).tap()
    await expect.poll(() => replies.length).toBe(asked + 1)
  }
  await comeBack()
  await comeBack()
  // The second question is answered before the first. The late "9/元" must not replace the newer
  // 1.2, and the third question fails and must leave the figures as they are.
  replies[1]!({ data: { sales: '1.2/万', yesterdaySales: '', salesUp: 1, cost: '***', stockInCount: 3, refund: 0 } })
  await figure(phone, '销售金额').getByText('1.2').waitFor()
  replies[0]!({ data: { sales: '9/元' } })
  await comeBack()
  // The code given here overrides the 200 that `answers` puts in.
  replies[2]!({ code: 100086, data: null })
  // Nothing visible tells that a late or failed answer was ignored, so the page gets some time to
  // show a wrong figure.
  await pass(phone, 200)

  const sales = phone.locator('.home dl > div', { hasText: '销售金额' })
  // The value and its unit come as one text with a slash: "1.2/万" is shown as "1.2万".
  expect((await sales.innerText()).split(/\s+/)).toEqual(['销售金额', '1.2万', '昨日', '-'])
  expect(await figure(phone, '入库金额').innerText()).toBe('***')
  await phone.getByRole('button', { name: '更多数据' }).tap()
  expect(await figure(phone, '入库数量').innerText()).toBe('3')
  expect(await figure(phone, '退货数量').innerText()).toBe('-')
  await phone.getByRole('button', { name: '隐藏数据' }).tap()
  expect(await phone.locator('.home dl b').allInnerTexts()).toEqual(Array(8).fill('-'))
  // Hiding replaces the numbers, but the unit stays.
  expect(await sales.innerText()).toContain('万')
})

test('banners, help entries and rights are asked for again after a minute', async () => {
  // Opens the sandbox's page first, so that the clock is replaced before the app starts and sets
  // its timers.
  const phone = await openPhone('sandbox', { user: 'chenhao' })
  await phone.clock.install()
  await Promise.all([phone.waitForResponse('**/GetCountDonwnInfo'), phone.goto('')]) // the last request of a start
  const asked: string[] = []
  phone.on('request', (request) => request.url().includes('/api/') && asked.push(request.url().split('/').at(-1)!))
  const look = async () => {
    // Empties the same array, because the listener above keeps writing to it.
    asked.length = 0
    await phone.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))) // the user comes back to the app
    await expect.poll(() => asked).toContain('GetDailyData')
    return asked.toSorted()
  }
  await phone.getByText('如何快速完成商品入库？').waitFor()
  await phone.clock.runFor(2000)
  // Two seconds after the start just the figures are asked for again; the other answers are still
  // fresh enough.
  expect(await look()).toEqual(['GetDailyData'])
  await phone.clock.runFor(61_000)
  await look()
  // `look` returns as soon as the figures are asked for. The other three requests may follow
  // later, so the list is polled.
  await expect
    .poll(() => asked.toSorted())
    .toEqual(['GetDailyData', 'GetHelpCenterList', 'GetHomeBannerList', 'GetPowerInfoByUser'])
})

// A row holds the user, the name of the round button and the choices that it opens. Without
// choices the button leads straight to the scanner, as for sales; without a name there must be no
// button, as for xukai.
test.each([
  ['chenhao', '入库或开单', ['到货入库', '在途入库', '扫码开单', '关闭']],
  ['qianlei', '入库', ['到货入库', '关闭']],
  ['sales', '开单', undefined],
  ['xukai', undefined, undefined],
])('the round button of %s: %s', async (user, name, choices) => {
  const phone = await openSignedIn(user)
  // Receiving goods in transit is offered only if this switch is 1, so it is set to suit the
  // expected choices.
  await answers(phone, '/GetProductFlowConfigInfo', () => ({
    data: { configSwitch: choices?.includes('在途入库') ? 1 : 0 },
  }))
  // Without this wait a button that has merely not come yet would count as missing.
  await phone.getByText('如何快速完成商品入库？').waitFor()
  if (!name) expect(await sphere(phone).count()).toBe(0)
  else await phone.locator('.home').getByRole('button', { name, exact: true }).tap()
  if (choices) {
    await atTop(phone, 'pages/tab-pages/home/components/secondary-jump')
    await expect
      .poll(() =>
        pageOnTop(phone)
          .getByRole('button')
          .evaluateAll((buttons) => buttons.map((button) => button.ariaLabel)),
      )
      .toEqual(choices)
    await phone.touchscreen.tap(180, 60) // a tap beside the buttons
    await atTop(phone, 'pages/tab-pages/home/index')
  } else if (name) await atTop(phone, 'pages/scan/scan')
})

test('tiles without their right say so, until it is granted', async () => {
  const phone = await openSignedIn('sales')
  await reads(phone, '暂无权限，请联系管理员', () => phone.getByRole('button', { name: '同行贸易' }).tap())
  await phone.getByRole('button', { name: '同行群聊' }).tap()
  await phone.getByRole('alertdialog', { name: '无群聊权限' }).getByRole('button', { name: '知道了' }).tap()
  await atTop(phone, 'pages/tab-pages/home/index')
  // Lets the real answer through and adds the missing right to it, so the user's other rights stay
  // as they are.
  await phone.route('**/GetPowerInfoByUser', async (route) => {
    const answer = await (await route.fetch()).json()
    answer.data.powerList.push('other_b2b')
    await route.fulfill({ json: answer })
  })
  const renewed = phone.waitForResponse('**/GetPowerInfoByUser')
  // This tap is still refused, but it makes the app ask for the rights again. The wait for the
  // answer is set up before the tap so as not to miss it; the next tap then opens the page.
  await phone.getByRole('button', { name: '同行贸易' }).tap()
  await renewed
  await phone.getByRole('button', { name: '同行贸易' }).tap()
  await atTop(phone, 'pages/B2B/index')
})

/** Taps a button on the home tab that opens the scanner, and scans a label. */
const scan = (phone: Page, name: string, code: string) =>
  scanLabel(phone, code, () => phone.locator('.home').getByRole('button', { name, exact: true }).tap())

/** The page on top with all that it was opened with. */
const openedWith = async (phone: Page) =>
  decodeURIComponent(await phone.evaluate(() => history.state.stack.at(-1) as string))

test('a scan finds a good, or starts its sale', async () => {
  const { goods } = seededWorld().merchants[0]!
  const sold = goods.find(({ status, deleteTime }) => status === 4 && !deleteTime)!
  const onShelf = goods.find(({ status, deleteTime }) => status === 3 && !deleteTime)!
  const phone = await openSignedIn('sales')

  // The scans go from a code without an item, over a sold item, to one on the shelf. The first two
  // leave the user on the home tab, where the next scan starts.
  await reads(phone, '请扫描正确的商品二维码', () => scan(phone, '开单', 'NO.000'))
  await reads(phone, '该商品未上架，请上架后再试', () => scan(phone, '开单', `NO.${sold.showCode}`))
  await scan(phone, '开单', `NO.${onShelf.showCode}`)
  await atTop(phone, 'pages/sell/edit/edit')
  expect(await openedWith(phone)).toContain(`"id":"${onShelf.id}"`)
  expect(phone.url()).not.toContain(onShelf.id) // the browser would remember the item's cost with it
  await pageOnTop(phone).getByRole('button', { name: '返回' }).tap()
  // Here the code comes without "NO.", which must be understood as well.
  await scan(phone, '扫码查商品', onShelf.showCode)
  await atTop(phone, 'pages/good/detail/detail')
  expect(phone.url()).toContain(`id=${onShelf.id}`)
})

test('a scanned item whose pieces lie in two shops is sold from the one that the user names', async () => {
  const { goods, warehouses } = seededWorld().merchants[0]!
  const { id, showCode, wareHouseId } = goods.find((good) => isFree(good) && good.productCount > 1)!
  const other = warehouses.find((one) => one.warehouseId !== wareHouseId && isInUse(one))!
  const phone = await openSignedIn('sales')
  const ask = await askAs(phone)
  const products = [{ id, count: '1' }]
  // Moves one piece to another shop. The server then lists it as an item of its own, with a new id
  // but the same code, so a scan finds two.
  await ask('StockTransfer/AddTransferInfo', { warehouseId: other.warehouseId, memo: '', products })

  // The other piece is on its way, or has just arrived and is the one that was scanned.
  await scan(phone, '开单', showCode)
  await reads(phone, '该商品未上架，请上架后再试', () => phone.getByRole('option', { name: /在途/ }).tap())

  const { list } = await ask('Product/GetProductDataList', { pageIndex: 1, pageSize: 20, keyWords: showCode })
  // Both items come up for the code; the one whose id isn't the original's is the moved piece.
  const moved = list.find((good: { id: string }) => good.id !== id)
  // Puts the moved piece on the shelf. Before that its sale was refused, as the scan above shows.
  await ask('Product/SaveStatusInfo', { status: 3, ids: [moved.id] })
  await scan(phone, '开单', showCode)
  await phone.getByRole('option', { name: other.name }).tap()
  await atTop(phone, 'pages/sell/edit/edit')
  // The sale must hold the id of the piece in the chosen shop, not that of the item first found in
  // the seed.
  expect(await openedWith(phone)).toContain(`"id":"${moved.id}"`)
})

test('a photo finds the goods that look like it', async () => {
  const phone = await openSignedIn('sales')
  const bag = { name: 'bag.jpg', mimeType: 'image/jpeg', buffer: await photoOf('QRCode', 'bag') }
  await phone.getByRole('button', { name: 'AI识图' }).tap()
  await choosePictures(phone, bag, () => phone.getByText('从手机相册选择').tap())
  await atTop(phone, 'pages/good/list/list')
  expect(await openedWith(phone)).toMatch(/imageUrl=http.*\/storage\//)
})

test('help entries open in the browser, also our own', async () => {
  const phone = await openSignedIn('chenhao')
  // An address on the app's own origin, the case where an app could be tempted to open the page in
  // its own window.
  const url = new URL('/embed/help', phone.url()).href
  await answers(phone, '/GetHelpCenterList', () => ({ data: [{ id: '1', name: '怎样入库', url }] }))
  // The start has already loaded the real entries, so the replaced ones show after a reload.
  await phone.reload()
  const [opened] = await Promise.all([phone.waitForEvent('popup'), phone.getByText('怎样入库').tap()])
  expect(opened.url()).toBe(url)
  // The entry came up in a new window, and the app itself has stayed on the home tab.
  await atTop(phone, 'pages/tab-pages/home/index')
})
