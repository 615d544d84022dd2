/*
 * Plays a shop and its peer on the marketplace, each on a phone of its own, with one sharing the
 * other's session setup. The shop puts bags up, reprices and sells them, while the peer loads his
 * list again and must see the result. The other tests cover refusals: a batch with a sold bag, a
 * shop that has switched the marketplace off, and one contact too many. The bags are picked from
 * the seed once for the whole file, and the small helpers find them by name.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isOffShelf } from '@/models/good/states'
import { isFree, marketState } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { agree, back, chooseBuyer, chooseChannel, chooseShop, press, row, showsAt, tap, tapAt } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const MARKET = 'B2B/index'
const CONTACTS = 'detail/components/contact-modal'
const ITEM = 'good/detail/detail'
const PRICE = 'list/change-price'
const SHOP = 'shop/list'
const SETTINGS = 'B2B/options/options'
const EDITOR = 'options/edit'

const { merchants } = seededWorld()
const [merchant] = merchants
const phoneNumber = merchant!.b2b.linkmen[0]!.tel
const all = merchants.flatMap(({ goods }) => goods)
const BRAND = '香奈儿'
/** Bags that peers don't see yet. Nobody else offers one like the first. */
const bags = merchant!.goods.filter(
  (good) => good.name.startsWith(BRAND) && isFree(good) && Number(good.peerPrice) > 100 && marketState(good) === 1,
)
/**
 * Goods are found by name on the peer's page, so a second offer of the same name would blur the
 * result. Any other item with this name, at whatever merchant, therefore has to be off the shelf.
 */
const bag = bags.find((good) => all.every((one) => one === good || one.name !== good.name || isOffShelf(one)))!
const other = bags.find((good) => good !== bag)!

const market = (phone: Page) => pageOnTop(phone, MARKET)
/**
 * Looks among the goods on offer, as a peer sees them; own, below, looks among the shop's own
 * items. Both take the bag unless another name is given.
 */
const found = (phone: Page, name = bag.name) =>
  market(phone).locator('.market-goods [role=link]').filter({ hasText: name })
const own = (phone: Page, name = bag.name) => market(phone).locator('.own-item').filter({ hasText: name })
/** Loads the list of the open tab again. */
const lookAgain = (phone: Page) => market(phone).locator('.market-goods').getByRole('tab', { name: '箱包' }).tap()
/**
 * Expects a pattern, as the label carries a count that changes: /^已上传/ fits both '已上传(2)' and
 * '已上传(1)'.
 */
const state = (phone: Page, name: RegExp) =>
  market(phone).locator('.summary-list:not(.market-goods)').getByText(name).tap()

/** Taps a button and answers the reason why the server refuses, as the user reads it. */
async function refusal(phone: Page, button: string, path: string) {
  // Two requests are awaited by one pattern because the helper serves two buttons, the one that
  // puts goods up and the one that saves a contact. The wait starts before the press, so a quick
  // answer is not missed.
  const [answer] = await Promise.all([
    phone.waitForResponse(/\/(BatchUpload|AddLinkmanInfo)$/),
    press(phone, button, path),
  ])
  const { msg } = await answer.json()
  // The message has to be on the screen too, so a refusal that the user never gets to see fails
  // here.
  await phone.getByText(msg).first().waitFor()
  return msg
}

/**
 * Starts and ends on the item's page. The price is confirmed in its own page first and then saved
 * with the item. Waiting for the exact figure at the end keeps the peer from looking before the
 * change is through.
 */
async function reprice(phone: Page, price: string) {
  await press(phone, '快捷改价', ITEM)
  await press(phone, '修改同行价', ITEM)
  await pageOnTop(phone, 'change-price').getByPlaceholder('请输入').fill(price)
  await press(phone, '确认修改', 'change-price')
  await press(phone, '保存', ITEM)
  await pageOnTop(phone, ITEM).locator('.detail-price').getByText(price, { exact: true }).waitFor()
}

/** Sells the item from its own page. */
async function sell(phone: Page) {
  await tapAt(phone, ITEM, '去开单', '销售开单')
  await chooseBuyer(phone, merchant!.customers[3]!.name)
  await chooseChannel(phone)
  await chooseShop(phone, merchant!.shops[0]!.shopName)
  await pageOnTop(phone).getByPlaceholder('成交价').fill('5200')
  // Returns once the order is answered, so that the other phone can rely on the sale.
  await Promise.all([phone.waitForResponse('**/AddOrderInfoNew'), tap(phone, '确认开单')])
}
/** Filters the shop's own goods by the brand and chooses two bags for the marketplace. */
async function chooseBags(phone: Page) {
  await press(phone, '商品管理', MARKET)
  await market(phone).getByPlaceholder('商品编号').fill(BRAND)
  await market(phone).getByPlaceholder('商品编号').press('Enter')
  for (const { name } of [bag, other]) await own(phone, name).getByRole('checkbox').first().tap()
}

test('a peer finds what the shop offers, at the price of the moment, until it is sold', async () => {
  const boss = await openSignedIn('boss', `pages/${MARKET}`)
  await chooseBags(boss)
  await press(boss, '确认上架', MARKET)
  await showsAt(boss, MARKET, '已上传(2)')

  const peer = await openSignedIn('peer', `pages/${MARKET}`, { sharing: boss })
  // Without these rights the page could not read the clipboard, which is how the copied number is
  // checked below.
  await peer.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await press(peer, '搜索', MARKET)
  await pageOnTop(peer, 'home/search').getByRole('textbox').fill(bag.name)
  await press(peer, '搜索', 'home/search')
  await found(peer).getByText(`￥${bag.peerPrice}`).waitFor()
  await press(peer, '视图', MARKET)
  await found(peer).getByRole('button', { name: '联系同行' }).tap()
  await tapAt(peer, CONTACTS, phoneNumber)
  await expect.poll(() => peer.evaluate(() => navigator.clipboard.readText())).toBe(phoneNumber)
  await press(peer, '关闭', CONTACTS)

  await state(boss, /^已上传/)
  await own(boss).tap()
  await reprice(boss, '6000')
  await lookAgain(peer)
  await found(peer).getByText('￥6000').waitFor()
  // 80 is below the limit of 100, so the bag has to leave the peer's list and turn up among the
  // shop's failed uploads, counted as 1.
  await reprice(boss, '80')
  await lookAgain(peer)
  await found(peer).waitFor({ state: 'detached' })

  await back(boss, ITEM)
  await state(boss, /^上传失败\(1\)/)
  await own(boss).getByRole('button', { name: '改价', exact: true }).tap()
  const price = pageOnTop(boss, PRICE).getByRole('textbox')
  // As a number 100.004 is above 100, but at two decimals it is 100.00. It has to be refused like
  // 100 itself.
  await price.fill('100.004')
  await press(boss, '确认', PRICE)
  await showsAt(boss, PRICE, '价格需>100')
  await price.fill('5100')
  await press(boss, '确认', PRICE)
  await showsAt(boss, MARKET, '上传失败(0)')
  await lookAgain(peer)
  await found(peer).getByText('￥5100').waitFor()
  // The peer enters the shop before the sale and stays there, so that he can see what becomes of
  // the bag afterwards.
  await found(peer).getByText('进店逛逛').tap()

  await state(boss, /^已上传/)
  await own(boss).tap()
  await pageOnTop(boss, ITEM).locator('.detail-price').getByText('5100', { exact: true }).waitFor()
  await sell(boss)
  // The shop's own page goes on showing the bag, marked as sold out, while the marketplace list
  // drops it.
  await pageOnTop(peer, SHOP).getByRole('tab', { name: '全部' }).tap()
  await pageOnTop(peer, SHOP).locator('[role=link]').filter({ hasText: bag.name }).getByText('已售罄').waitFor()
  await back(peer, SHOP)
  await lookAgain(peer)
  await found(peer).waitFor({ state: 'detached' })
})

test('with a bag that somebody has just sold nothing goes out; without it the others do', async () => {
  const boss = await openSignedIn('boss', `pages/${MARKET}`)
  await chooseBags(boss)
  // The bag is sold on a second phone after it was chosen on the first, so the choice there is out
  // of date when it is sent.
  const seller = await openSignedIn('boss', `pages/${ITEM}?id=${bag.id}`, { sharing: boss })
  await sell(seller)
  expect(await refusal(boss, '确认上架', MARKET)).toContain(`「${bag.name}」已售出`)
  // The refusal holds for the whole batch: nothing is uploaded. The sold bag has left the choice
  // and the other one is still in it, so the same button now sends 1.
  await showsAt(boss, MARKET, /已上传\(0\).*已选商品\(1\)/)
  await press(boss, '确认上架', MARKET)
  await showsAt(boss, MARKET, '已上传(1)')
})

test('a shop that leaves the marketplace takes its goods along, and offers none until it is back', async () => {
  const boss = await openSignedIn('boss', `pages/${MARKET}`)
  await press(boss, '商品管理', MARKET)
  // Boxes that can't be ticked are passed over. The choice made here has to last until the end of
  // the test, where it still counts 1.
  await own(boss, '').getByRole('checkbox', { disabled: false }).first().tap()
  await press(boss, '我的', MARKET)
  await tapAt(boss, MARKET, '设置')
  await row(boss, '开启VornexB2B上传').getByRole('switch').tap()
  await agree(boss, '确认关闭')
  await pageOnTop(boss, SETTINGS).getByRole('switch', { checked: false }).waitFor()

  // Asks the server as the peer would, so the answer doesn't depend on what a page happens to
  // show.
  const ask = await askAs(boss, 'peer')
  const { list } = await ask('B2BProducts/SearchProductList', {
    page_index: 1,
    page_size: 100,
    listTotal: false,
    keyWords: '',
    category_id: [],
    priceSort: 0,
    brand_id: [],
    conditionType_id: [],
    suitableCrowd_id: [],
  })
  expect(
    list.filter(({ shopId }: { shopId: string }) => merchant!.shops.some((shop) => shop.shopId === shopId)),
  ).toEqual([])

  await back(boss, SETTINGS)
  await press(boss, '商品管理', MARKET)
  expect(await refusal(boss, '确认上架', MARKET)).toBe('请先在设置中开启VornexB2B上传')
  await showsAt(boss, MARKET, '已选商品(1)')
})

test('a sixth contact is refused, and nothing that was entered is lost', async () => {
  const boss = await openSignedIn('boss', `pages/${SETTINGS}`)
  await tapAt(boss, SETTINGS, '新增联系人')
  // as const keeps each entry a pair of label and text. The same list fills the form and checks it
  // after the refusal.
  const entries = [
    ['名称', '方晴'],
    ['电话', '13800000066'],
    ['职责', '负责腕表'],
  ] as const
  for (const [label, text] of entries) await row(boss, label, EDITOR).getByRole('textbox').fill(text)
  const ask = await askAs(boss)
  // These four fill the shop up to its five contacts while the form is already open. The form
  // can't know of them, so the refusal has to come from the server.
  for (const name of ['甲', '乙', '丙', '丁'])
    await ask('Linkman/AddLinkmanInfo', { name, tel: '13800000077', duty: '箱包', weChat: '', oRCode: '' })
  expect(await refusal(boss, '保存', EDITOR)).toBe('最多创建5个联系人')
  for (const [label, text] of entries)
    expect(await row(boss, label, EDITOR).getByRole('textbox').inputValue()).toBe(text)
})
