/*
 * Browser tests of an item's detail page: changing it, printing a label, and what the page holds
 * back without rights or reception. Expected ids and prices come from the seeded world, which must
 * match the data that the app is served. The tests watch, abort or answer requests in the browser,
 * and so compare what the user sees with what was sent. A route or a wait for a request has to be
 * set up before the tap or reload that causes the request.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { isHeld } from '../sandbox/store/goods'
import { atTop, back, reads } from './hands'
import { askAs, openSignedIn, pageOnTop, swipe } from './phone'

/**
 * Built once when the module is loaded. Prices read from here are those before a test changes
 * them, which the text in the item's history relies on.
 */
const { goods } = seededWorld().merchants[0]!
/** The first item with this status that nothing keeps from being sold. */
const free = (status: number) =>
  goods.find((good) => good.status === status && !good.deleteTime && !good.locked && !good.payment && !isHeld(good))!

/**
 * Without `exact` a name matches as a part: "确认" would also find "确认修改" and "确认选择".
 */
const button = (phone: Page, name: string) => pageOnTop(phone).getByRole('button', { name, exact: true })
async function choose(phone: Page, name: string) {
  await button(phone, '更多操作').tap()
  await pageOnTop(phone).getByRole('option', { name }).tap()
}

/**
 * The id goes into the address as it is, so a caller can append more parameters to it, as the last
 * test does with `&row=`. The heading doesn't prove that the item's data has come; callers wait
 * for a price or a button themselves.
 */
async function openDetail(user: string, id: string) {
  const phone = await openSignedIn(user, `pages/good/detail/detail?id=${id}`)
  await pageOnTop(phone).getByRole('heading', { name: '商品详情' }).waitFor()
  return phone
}
/** Records the requests that change something. */
function watchChanges(phone: Page) {
  // The array is returned at once and grows with later requests. A request counts when it is sent,
  // even if it is aborted afterwards. Of its address just the last part is kept, such as
  // "SavePriceInfo"; names that begin with Get don't match.
  const sent: string[] = []
  phone.on(
    'request',
    (request) => /\/(Save|Add|Delete)\w+$/.test(request.url()) && sent.push(request.url().split('/').at(-1)!),
  )
  return sent
}

test('an item gets a new price, is locked and goes on the shelf', async () => {
  const good = free(1)
  const phone = await openDetail('boss', good.id)
  const sent = watchChanges(phone)
  await pageOnTop(phone).getByText(good.sellPrice, { exact: true }).waitFor()

  await button(phone, '快捷改价').tap()
  await button(phone, '修改销售价').tap()
  await phone.getByPlaceholder('请输入').fill('45678.5')
  await button(phone, '确认修改').tap()
  // Without a network the entered price stays in the drawer.
  await phone.route('**/SavePriceInfo', (route) => route.abort(), { times: 1 })
  // The route above serves one request, so this tap fails and the next tap on the same button gets
  // through.
  await button(phone, '保存').tap()
  await expect.poll(() => sent).toEqual(['SavePriceInfo'])
  await button(phone, '修改销售价').filter({ hasText: '45678.5' }).waitFor()
  await reads(phone, '保存成功', () => button(phone, '保存').tap())
  await pageOnTop(phone).locator('.detail-price').getByText('45678.5', { exact: true }).waitFor()

  await choose(phone, '信息锁定')
  // Two quick clicks on the confirmation must lead to a single request; the list of sent requests
  // below would show a second one.
  await reads(phone, '操作成功', () => button(phone, '确认').dblclick())
  await pageOnTop(phone).locator('h2 .base-icon').waitFor()
  await button(phone, '快捷改价').tap()
  await reads(phone, '商品已锁定，成本价不可修改！', () => button(phone, '修改成本价').tap())
  await pageOnTop(phone).getByRole('dialog', { name: '快捷改价' }).getByRole('button', { name: '关闭' }).tap()

  await button(phone, '上架').tap()
  await button(phone, '确认').tap()
  await pageOnTop(phone).getByText('已上架').waitFor()
  await button(phone, '去开单').waitFor()
  // The price stands here twice because the aborted attempt was recorded too. The lock stands here
  // once in spite of the double click.
  expect(sent).toEqual(['SavePriceInfo', 'SavePriceInfo', 'SaveLockStatusInfo', 'SaveStatusInfo'])

  await pageOnTop(phone).getByRole('tab', { name: '操作记录' }).tap()
  await pageOnTop(phone).getByText(`销售价由${good.sellPrice}改为45678.5`).waitFor()
  await button(phone, '信息类型').tap()
  await pageOnTop(phone).getByRole('option', { name: '信息锁定' }).tap()
  await button(phone, '确认选择').tap()
  await pageOnTop(phone).getByText('信息锁定（1）').waitFor()
  // `count` answers at once. Zero means something because the filtered heading with its count has
  // been awaited before.
  expect(
    await pageOnTop(phone)
      .getByText(/^销售价由/)
      .count(),
  ).toBe(0)
})

test('in each layout of the list a photo opens its item, and finds similar ones if it is held', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/list')
  const ask = await askAs(phone)
  // Asks the server directly for the first item, in the order that the list page shows, to know
  // which id and picture the first photo must have.
  const { list } = await ask('Product/GetProductDataList', { pageIndex: 1, pageSize: 1, shortcut: { timeSort: 1 } })
  const photo = pageOnTop(phone).locator('.good-photo').first()
  // The layout is switched at the end of a round: the first round checks the layout that the page
  // opens with, and nothing is checked after the third switch.
  for (let layout = 1; layout <= 3; layout++) {
    await photo.tap()
    await atTop(phone, 'pages/good/detail/detail')
    expect(phone.url()).toContain(`id=${list[0].id}`)
    await back(phone)
    await atTop(phone, 'pages/good/list/list')
    const { x, y, height } = (await photo.boundingBox())! // its upper part may lie under the filter
    // A point 20 pixels from the left and the lower edge: a photo at x 10, y 200 with a height of
    // 100 gives [30, 280]. Start and end of the swipe are the same, so the finger stays in place.
    const finger: [number, number] = [x + 20, y + height - 20]
    const [search] = await Promise.all([
      phone.waitForRequest('**/SearchVNXV2ProductList'),
      swipe(phone, finger, finger, 0, 1100),
    ])
    expect(search.postDataJSON()).toEqual({ imgUrl: list[0].imgUrl })
    await button(phone, '结束识图').tap()
    await button(phone, '切换布局').tap()
  }
})

test('a salesperson without price rights sees and destroys nothing', async () => {
  const good = free(3)
  const phone = await openDetail('sales', good.id)
  const sent = watchChanges(phone)
  const prices = pageOnTop(phone).locator('.detail-price')
  // The page's text is read after this wait. On a page that is still empty the checks for hidden
  // prices would pass without proving anything.
  await prices.getByText(good.sellPrice, { exact: true }).waitFor()
  const shown = await pageOnTop(phone).innerText()
  // `toContain` looks for a part of the text, so a hidden "100" would also be found in a shown
  // "1000". The seeded item needs prices that can be told apart.
  for (const hidden of [good.costPrice, good.peerPrice, good.livePrice]) expect(shown).not.toContain(hidden)
  expect(await pageOnTop(phone).getByRole('tab').allInnerTexts()).toEqual(['商品信息'])

  const refused = phone.getByText('暂无权限，请联系管理员')
  for (const act of [
    () => button(phone, '快捷改价').tap(),
    () => button(phone, '编辑').tap(),
    () => prices.getByText('综合成本').tap(),
    () => choose(phone, '删除'),
  ]) {
    // The wait starts together with the tap, and the message must be gone before the next round.
    // Otherwise the message of one action would count for the following one.
    await Promise.all([refused.waitFor(), act()])
    await refused.waitFor({ state: 'hidden' })
  }
  expect(sent).toEqual([])
})

test('a label is printed with a template for the category of the item', async () => {
  const good = free(3)
  const phone = await openDetail('boss', good.id)
  // Answers one request with the given data. Printing is tried twice, so the list of templates
  // needs an answer for both attempts.
  const answer = (path: string, data: object) =>
    phone.route(`**/${path}`, (route) => route.fulfill({ json: { code: 200, msg: '', data } }), { times: 1 })
  const template = (id: string, category: string) => ({
    id,
    templateName: `标签${id}`,
    printerType: '1',
    fitType: [{ id: category, name: '' }],
    sizeChartName: '40x60',
  })

  await answer('GetTemplatePrintList', { list: [template('1', 'other')], total: 1 })
  await reads(phone, '当前暂无匹配模版，请创建相应模版后打印', () => button(phone, '打印').tap())

  // Both templates are sent, but one of them fits the item's category. That the other is missing
  // from the options shows that the app itself sorts them out.
  await answer('GetTemplatePrintList', {
    list: [template('1', 'other'), template('2', String(good.parentCategoryId))],
    total: 2,
  })
  await answer('GetPrintProductImage', { imageUrl: 'http://label/2.png' })
  await button(phone, '打印').tap()
  await expect.poll(() => pageOnTop(phone).getByRole('option').allInnerTexts()).toEqual(['标签2'])
  const [asked] = await Promise.all([
    phone.waitForRequest('**/GetPrintProductImage'),
    pageOnTop(phone).getByRole('option').tap(),
  ])
  expect(asked.postDataJSON()).toEqual({ printId: '2', productId: good.id })
  // The last entry of the stack is the address of the page on top. Without a stack the text is
  // "undefined", which doesn't match, so the wait goes on.
  await phone.waitForFunction(() =>
    decodeURIComponent(history.state.stack?.at(-1)).includes(
      'print-setPrinter?imageData=http://label/2.png&type=~2&sizeChartName=40x60',
    ),
  )
})

test('until the item has come there is nothing to see, to pay or to do', async () => {
  const phone = await openDetail('boss', free(3).id)
  // Set after the page has opened once, so it is the reload that fails.
  await phone.route('**/GetProductDetails', (route) => route.abort())
  await phone.reload()
  await button(phone, '重新加载').waitFor()
  expect(
    await pageOnTop(phone)
      .getByRole('button')
      .evaluateAll((buttons) => buttons.map((one) => one.ariaLabel ?? one.textContent)),
  ).toEqual(['返回', '重新加载'])
  await phone.unroute('**/GetProductDetails')
  await button(phone, '重新加载').tap()
  await button(phone, '去开单').waitFor()
})

test('without reception the page shows what it knows of the item, but nothing can be done with that', async () => {
  const good = free(3)
  // The price "1" differs from the seeded one, so the screen tells whether it shows this row or
  // the server's answer.
  const row = { id: good.id, name: good.name, status: 3, lockStatus: 2, productCount: 1, sellPrice: '1', priceList: [] }
  const phone = await openDetail('boss', `${good.id}&row=${encodeURIComponent(`~${JSON.stringify(row)}`)}`)
  const price = (text: string) => pageOnTop(phone).locator('.detail-price').getByText(text, { exact: true })
  // Has no limit of times: reception stays lost until `regain` removes the route.
  const loseReception = () => phone.route('**/GetProductBase', (route) => route.abort())
  // Expects the page to be without reception. Action buttons may be there, but must lie in an
  // inert part; then the route is removed and the page loads again.
  async function regain() {
    await button(phone, '重新加载').waitFor()
    const actions = pageOnTop(phone).getByRole('button', { name: /^(更多操作|打印|编辑|去开单|快捷改价|采购退货)$/ })
    expect(
      await actions.evaluateAll((buttons) =>
        buttons.filter((one) => !one.closest('[inert]')).map((one) => one.ariaLabel ?? one.textContent),
      ),
    ).toEqual([])
    await phone.unroute('**/GetProductBase')
    await button(phone, '重新加载').tap()
    await button(phone, '去开单').waitFor()
  }

  await loseReception()
  await phone.reload()
  await price('1').waitFor() // the price that the list showed
  await regain()
  await price(good.sellPrice).waitFor()

  await button(phone, '快捷改价').tap()
  await button(phone, '修改销售价').tap()
  await phone.getByPlaceholder('请输入').fill('45678.5')
  await button(phone, '确认修改').tap()
  // Reception is lost after the price is entered but before it is saved. Saving itself goes
  // through, and reading the item again fails; the new price must show all the same.
  await loseReception()
  await button(phone, '保存').tap()
  await price('45678.5').waitFor()
  await regain()
})
