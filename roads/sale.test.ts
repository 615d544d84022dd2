import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import type { Deposit, DepositLine } from '../sandbox/store/deposits'
import { seededWorld } from '../sandbox/seed/world'
import { day } from '../sandbox/utils/time'
import {
  agree,
  back,
  chooseBuyer,
  chooseChannel,
  chooseShop,
  enterReceipt,
  giveUp,
  loseLine,
  outside,
  press,
  reads,
  shows,
  showsAt,
  tap,
  tapAt,
} from './hands'
import { answerTo, askAs, openPhone, openSignedIn, pageOnTop } from './phone'

const [merchant] = seededWorld().merchants
const free = merchant!.goods.filter(isFree)
const [bag] = free
const [
  {
    id: bookId,
    lines: [reserved],
  },
] = merchant!.deposits as [Deposit & { lines: [DepositLine] }]
const buyer = merchant!.customers[3]!.name
const price = (phone: Page) => pageOnTop(phone).getByPlaceholder('成交价')

/** Opens the form from an item's own page and fills it in, so that it only has to be confirmed. */
async function begin(phone: Page) {
  await tap(phone, '去开单')
  await tap(phone, '销售开单')
  await chooseBuyer(phone, buyer)
  await chooseChannel(phone)
  await chooseShop(phone, merchant!.shops[0]!.shopName)
}
const confirm = (phone: Page) => answerTo(phone, 'AddOrderInfoNew', () => tap(phone, '确认开单'))

test('a new sale names its seller also right after a start of the app', async () => {
  const phone = await openSignedIn('boss', 'pages/sell/edit/edit')
  const form = pageOnTop(phone, 'sell/edit/edit')
  await form.getByText(merchant!.employees[0]!.userName).waitFor()
})

test.each<[string, (phone: Page) => Promise<unknown>]>([
  ['comes back to the app', (phone) => phone.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))],
  ['never left it', (phone) => phone.clock.runFor(60_000)],
])('a sale that is finished the day after it was begun counts for that day: the user %s', async (_, goOn) => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  await phone.clock.install()
  await phone.goto('#/pages/sell/edit/edit')
  const form = pageOnTop(phone, 'sell/edit/edit')
  await form.getByText(day()).waitFor()
  const tomorrow = Date.now() + 86_400_000
  await phone.context().setOffline(true) // the server, whose answers set the time, is still at today
  await phone.clock.setSystemTime(tomorrow)
  await goOn(phone)
  await form.getByRole('button').getByText(day(tomorrow), { exact: true }).waitFor()
})

test('a sale paid by points, in cash and by code is the same on every page, to the cent', async () => {
  const gift = merchant!.gifts[0]!
  const cheap = free.findLast(({ sellPrice }) => Number(sellPrice) > 0 && Number(sellPrice) < 9000)!
  const phone = await openSignedIn('boss')
  // Figures from 10,000 on are rounded, so all other sales of today are cancelled.
  const ask = await askAs(phone)
  for (const { id } of merchant!.orders.filter(({ time }) => time.startsWith(day())))
    await ask('Order/CancelOrder', { id, isDeposit: 2, cancelMemo: '' })
  const points = async () => Number(/(\d+)\s*积分余额/.exec(await pageOnTop(phone).innerText())![1])

  await pageOnTop(phone).getByRole('button', { name: '搜索商品' }).tap()
  await pageOnTop(phone).getByPlaceholder('搜索').fill(cheap.showCode)
  await tap(phone, '搜索')
  await tap(phone, cheap.name)
  await begin(phone)
  const pointsBefore = await points()
  await price(phone).fill('5555.45')
  await pageOnTop(phone).getByText('输入抵现金额').tap()
  await pageOnTop(phone).getByPlaceholder('请输入整数抵现金额').fill('100')
  await tap(phone, '确认')
  await tap(phone, '赠送给客户的礼品')
  await tap(phone, gift.name)
  await tap(phone, '完成')
  await tap(phone, '我方收取款项的账户明细')
  await enterReceipt(phone, '现金-收银台', '4555.1')
  await tap(phone, '添加收款', '二维码收款')
  await enterReceipt(phone, '微信-静安旗舰店', '900.35')
  await tap(phone, '保存')
  await tap(phone, '查看金额明细')
  await shows(phone, /成交价合计¥5555.45.*积分抵扣-¥100.*获得积分\+54积分/)
  await press(phone, '关闭')
  expect((await confirm(phone)).code).toBe(200)

  await outside(phone, '支付 ¥900.35')
  await pageOnTop(phone).getByText('支付成功').waitFor()

  await tap(phone, '查看/打印 销售单')
  await shows(phone, /¥5555.45\/成交.*¥5455.45.*应收金额¥5455.45实收金额¥5455.45已收/)
  await tap(phone, '合计')
  await shows(phone, /积分抵扣-¥100积分明细使用1000获得54/)
  await tap(phone, new RegExp(`^${gift.name}`))
  await shows(phone, `赠品明细${gift.name}x1`)
  await press(phone, '关闭')

  const profit = `${(545545 - Number(cheap.costPrice) * 100) / 100}`
  await phone.goBack()
  await shows(phone, `销售金额5455.45元昨日`)
  await shows(phone, `利润金额${profit}元`)
  await tap(phone, '销售开单')
  await chooseBuyer(phone, buyer)
  await expect.poll(points).toBe(pointsBefore - 1000 + 54)
  await giveUp(phone, 'sell/edit/edit')
  await phone.getByRole('navigation').getByText('报表').tap()
  await shows(phone, `¥5455.45¥${profit}`)
  await tap(phone, '明细')
  await shows(phone, new RegExp(`1单订单量1件商品量5455.45元订单合计${profit}元利润金额.*合计：已收¥5455.45`))

  await tap(phone, cheap.name)
  await pageOnTop(phone).locator('.order-good .picture').tap()
  await tap(phone, '业务状态')
  await shows(phone, /5555.45成交价.*销售开单已收款/)
  await tap(phone, '成交价')
  await shows(phone, /销售实收.*¥5455.45/)

  await phone.goto('about:blank')
  await phone.goto('#/pages/gift/gift-manager')
  await shows(phone, `${gift.name}x${gift.count - 1}/剩余库存${gift.useCount + 1}/已使用`)
})

test('a bag is sold once, and who comes second keeps what was entered', async () => {
  const page = `pages/good/detail/detail?id=${bag!.id}`
  const first = await openSignedIn('boss', page)
  await begin(first)
  await price(first).fill('1234.567')
  const second = await openSignedIn('boss', page, { sharing: first })
  await begin(second)
  expect((await confirm(second)).code).toBe(200)
  expect((await confirm(first)).msg).toContain(`「${bag!.name}」已售出`)
  expect(await price(first).inputValue()).toBe('1234.57')
  expect(await pageOnTop(first).getByText(buyer).count()).toBe(1)
})

test('who serves somebody else in the middle of a sale finds it again', async () => {
  const other = free.find(({ sellPrice }) => Number(sellPrice) > Number(bag!.sellPrice))!
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${bag!.id}`)
  await begin(phone)
  await price(phone).fill('1234.5')
  await tap(phone, '搜索添加')
  const search = pageOnTop(phone, 'good-batch-picker').getByPlaceholder('商品名称')
  await search.fill(other.showCode)
  await search.press('Enter')
  await pageOnTop(phone).getByText(other.name).tap()
  await begin(phone)
  expect((await confirm(phone)).code).toBe(200)
  await tap(phone, '查看/打印 销售单')
  await back(phone, 'sell/detail/detail')
  await tapAt(phone, 'good-batch-picker', '完成')
  await expect.poll(() => price(phone).inputValue()).toBe('1234.5')
})

test('who serves the next customer while nobody knows whether a sale is saved has sold each bag once', async () => {
  const several = free.find(({ productCount }) => productCount > 2)!
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${several.id}`)
  await begin(phone)
  await loseLine(phone, 'AddOrderInfoNew', () => tap(phone, '确认开单'))
  await tap(phone, '搜索添加')
  const search = pageOnTop(phone, 'good-batch-picker').getByPlaceholder('商品名称')
  await search.fill(bag!.showCode)
  await search.press('Enter')
  await pageOnTop(phone).getByText(bag!.name).tap()
  await begin(phone)
  await tap(phone, '确认开单')
  await showsAt(phone, 'modal/confirm', '提交的销售单已保存')
  await agree(phone, '再新增一笔')
  await tap(phone, '查看/打印 销售单')
  await back(phone, 'sell/detail/detail')
  await tapAt(phone, 'good-batch-picker', '完成')
  await tapAt(phone, 'sell/edit/edit', '确认开单')
  await pageOnTop(phone, 'sell/edit/success').waitFor()
  const { list } = await (await askAs(phone))('Order/GetOrderDataList', { pageIndex: 1, pageSize: 3 })
  const names = list.map(
    ({ products }: { products: { productInfo: { name: string } }[] }) => products[0]!.productInfo.name,
  )
  expect(names.filter((name: string) => name === several.name)).toHaveLength(1)
})

test('who serves somebody while choosing goods for a tag finds them chosen', async () => {
  const choice = 'tag/tag-shiftIn'
  const phone = await openSignedIn('boss', 'pages/tag/list')
  await pageOnTop(phone, 'tag/list').getByText(merchant!.entries.goodTags[0]!.name).tap()
  await tapAt(phone, 'tag/tag-detail', '移入商品')
  for (const at of [0, 1]) await pageOnTop(phone, choice).locator('.good-row').nth(at).getByRole('checkbox').tap()
  const search = pageOnTop(phone, choice).getByPlaceholder('商品名称')
  await search.fill(bag!.showCode)
  await search.press('Enter')
  await tapAt(phone, choice, '可移入商品：1 件', bag!.name)
  await begin(phone)
  expect((await confirm(phone)).code).toBe(200)
  await tap(phone, '返回首页')
  await showsAt(phone, choice, '已选商品(2)')
})

test('who has reserved pays the balance, and nobody else gets the bag', async () => {
  const { good, estimatePrice, depositPrice } = reserved
  const other = await openSignedIn('boss', `pages/good/detail/detail?id=${good.id}`)
  await tap(other, '去开单')
  await reads(other, '商品已被预订', () => tap(other, '销售开单'))

  const phone = await openSignedIn('boss', `pages/sell/edit/edit?bookId=${bookId}`, { sharing: other })
  const balance = String(Number(estimatePrice) - Number(depositPrice))
  await pageOnTop(phone).getByText(`¥${balance}`).waitFor()
  const [sent] = await Promise.all([
    phone.waitForRequest('**/AddOrderInfoNew'),
    confirm(phone).then(({ code }) => expect(code).toBe(200)),
  ])
  expect(sent.postDataJSON()).toMatchObject({ bookedOrderId: bookId, receivables: balance })
})
