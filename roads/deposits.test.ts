/*
 * These tests follow deposits from the reservation form to a sale, a refund or a refusal. The
 * pages do the work, while answerTo gives access to the server's answer where the screen alone
 * wouldn't prove the outcome. Expected amounts are computed from the seeded bag and from the
 * buyer's wallet. Where several people compete for one bag, further phones share the first one's
 * data, and the order of their steps decides who is refused.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import { stateOf } from '../sandbox/store/deposits'
import { seededWorld } from '../sandbox/seed/world'
import {
  back,
  chooseBuyer,
  chooseChannel,
  chooseShop,
  collectCash,
  enterReceipt,
  giveUp,
  outside,
  reads,
  shows,
  showsAt,
  tap,
} from './hands'
import { answerTo, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const reservations = merchant.deposits.filter(({ kind }) => kind === 'booked')
/**
 * The reservations still open in the seed. The list's total is checked against their number, and
 * the first of them is edited in the last test.
 */
const waiting = reservations.filter((one) => stateOf(one) === 1)
/**
 * The bag must be free, dearer than 5000, so that a deposit of 5000 leaves a balance, and a single
 * piece, so that one reservation is enough to block the next.
 */
const bag = merchant.goods.find((good) => isFree(good) && good.productCount === 1 && Number(good.sellPrice) > 5000)!
/** This customer has 4,000 yuan in his wallet. */
const buyer = merchant.customers[3]!

/**
 * Reads takes the taps as a function, so the text is tied to what these taps bring up.
 */
const says = (phone: Page, text: string, ...taps: string[]) => reads(phone, text, () => tap(phone, ...taps))

/**
 * The locator is looked up anew at each use, so it also serves after the page has changed. With
 * several items in the form it matches one field for each, and the caller has to choose.
 */
const deposit = (phone: Page) => pageOnTop(phone).getByPlaceholder('定金')
/** Opens the form from an item's own page and fills in everything but the deposit. */
async function reserve(phone: Page) {
  await tap(phone, '去开单', '预订')
  await chooseBuyer(phone, buyer.name)
  await chooseChannel(phone, '请选择销售途径')
  await chooseShop(phone, merchant.shops[0]!.shopName)
}

test('a deposit from the wallet and by a code holds the bag, and in the end only the balance is due', async () => {
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${bag.id}`)
  await reserve(phone)
  await deposit(phone).fill('5000')
  await tap(phone, '我方收取款项的账户明细')
  await pageOnTop(phone).getByRole('switch').tap()
  // The deposit of 5000 is split: 2000 from the wallet and the remaining 3000 by the code below.
  // Only the 3000 is left to be paid outside the app.
  await pageOnTop(phone).getByPlaceholder('请输入').first().fill('2000')
  await tap(phone, '二维码收款')
  await enterReceipt(phone, '微信-静安旗舰店', '3000')
  await tap(phone, '保存')
  expect((await answerTo(phone, 'AddBookedOrder', () => tap(phone, '确认预订'))).code).toBe(200)
  await outside(phone, '支付 ¥3000')
  await pageOnTop(phone).getByText('支付成功').waitFor()

  await tap(phone, '返回预订管理')
  await shows(phone, `${waiting.length + 1}单预订单量`)
  await tap(phone, bag.name)
  await shows(phone, /应收金额¥5000实收金额¥5000已收/)
  // In the list the name led to the reservation. Here, inside the reservation, it leads to the
  // item's own page.
  await tap(phone, bag.name)
  await pageOnTop(phone, 'good/detail/detail').getByText('预订', { exact: true }).waitFor()
  await back(phone)
  await pageOnTop(phone).getByRole('heading', { name: buyer.name }).tap()
  // The wallet held 4000, and 2000 of it went into the deposit.
  await shows(phone, '2000元余额')
  await back(phone)

  await tap(phone, '销售开单')
  // The sale takes over the whole deposit, whichever way it was paid: a bag at 8000 would leave
  // 3000 due.
  await pageOnTop(phone)
    .getByText(`¥${Number(bag.sellPrice) - 5000}`, { exact: true })
    .waitFor()
  expect((await answerTo(phone, 'AddOrderInfoNew', () => tap(phone, '确认开单'))).code).toBe(200)
  await tap(phone, '查看/打印 销售单')
  await pageOnTop(phone).locator('.row', { hasText: '关联预订单' }).getByText(/^YD/).tap()
  await shows(phone, '已开单')
  await pageOnTop(phone)
    .getByText(/^关联销售单/)
    .tap()
  await shows(phone, `应收金额¥${Number(bag.sellPrice) - 5000}`)
  await pageOnTop(phone).getByLabel('操作记录').tap()
  await showsAt(phone, 'sell/record', /销售单号.*XS/)
})

test('of two bags one is billed, and the deposit of the other goes into the wallet', async () => {
  const phone = await openSignedIn('boss', 'pages/reserve/list')
  await tap(phone, '新增')
  await chooseBuyer(phone, buyer.name)
  await tap(phone, '搜索添加')
  // Only rows with a digit right before "/销售" count, which leaves out goods without a sale price.
  const priced = pageOnTop(phone)
    .locator('.good-row')
    .filter({ hasText: /\d\/销售/ })
  // The name has to be read while the picker is open. It identifies the second bag through the
  // rest of the test.
  const left = await priced.nth(1).locator('.name').innerText()
  for (const at of [0, 1]) await priced.nth(at).getByRole('checkbox').tap()
  await tap(phone, '完成')
  await deposit(phone).first().fill('1000')
  await deposit(phone).last().fill('1500')
  await chooseChannel(phone, '请选择销售途径')
  await chooseShop(phone, merchant.shops[0]!.shopName)
  // The two deposits, 1000 and 1500, are paid together in cash.
  await collectCash(phone, '2500')
  expect((await answerTo(phone, 'AddBookedOrder', () => tap(phone, '确认预订'))).code).toBe(200)

  await tap(phone, '查看/打印 预订单', '销售开单')
  // The tap takes the second bag out of the sale, so its reservation stays open and the order is
  // billed in part.
  await pageOnTop(phone).getByRole('checkbox', { name: left }).tap()
  expect((await answerTo(phone, 'AddOrderInfoNew', () => tap(phone, '确认开单'))).code).toBe(200)
  await tap(phone, '查看/打印 销售单')
  await pageOnTop(phone).locator('.row', { hasText: '关联预订单' }).getByText(/^YD/).tap()
  await shows(phone, '开单中')
  await tap(phone, '取消预订')
  await shows(phone, '定金¥1500已收')
  await tap(phone, '是', '确认取消', '确认')
  // Only the deposit of the unbilled bag is returned: 1500 of the 2500. It goes into the wallet,
  // which rises from 4000 to 5500.
  await shows(phone, /已开单.*退款金额¥1500已付/)
  await pageOnTop(phone).getByRole('heading', { name: buyer.name }).tap()
  await shows(phone, '5500元余额')
  await back(phone)
  await tap(phone, left)
  // The cancelled bag must be free again, so the form has to accept it once more.
  await tap(phone, '去开单', '预订')
  await pageOnTop(phone, 'reserve/edit/edit').getByText(left).waitFor()
})

test('what can not be is refused, and all entries stay', async () => {
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${bag.id}`)
  await reserve(phone)
  // One yuan above the price is the smallest whole amount that has to be refused.
  await deposit(phone).fill(String(Number(bag.sellPrice) + 1))
  await says(phone, '成交价不可小于定金', '确认预订')
  await deposit(phone).fill('5000')
  await tap(phone, '我方收取款项的账户明细')
  await pageOnTop(phone).getByRole('switch').tap()
  // The wallet holds 4000, so this is one yuan too much.
  await pageOnTop(phone).getByPlaceholder('请输入').first().fill('4001')
  await says(phone, '客户钱包余额不足', '保存')
  await giveUp(phone)

  // The first phone keeps its filled form open while the second one reserves the same bag. Its own
  // attempt comes too late and has to fail without clearing the form.
  const second = await openSignedIn('boss', `pages/good/detail/detail?id=${bag.id}`, { sharing: phone })
  await reserve(second)
  await deposit(second).fill('100')
  expect((await answerTo(second, 'AddBookedOrder', () => tap(second, '确认预订'))).code).toBe(200)
  expect((await answerTo(phone, 'AddBookedOrder', () => tap(phone, '确认预订'))).msg).toContain(
    `「${bag.name}」已被预订`,
  )
  expect(await deposit(phone).inputValue()).toBe('5000')
  expect(await pageOnTop(phone).getByText(buyer.name).count()).toBe(1)

  // The cancellation is filled in but not confirmed yet. It stays open while a colleague bills the
  // reservation, so the confirmation further down meets a state that has changed in the meantime.
  await tap(second, '查看/打印 预订单', '取消预订')
  await pageOnTop(second).locator('textarea').fill('客户改变主意')
  const clerk = await openSignedIn('tangli', 'pages/reserve/list', { sharing: phone })
  await tap(clerk, bag.name)
  await says(clerk, '暂无权限，请联系管理员', '销售开单')
  // The refused clerk stays on the reservation's page.
  await pageOnTop(clerk).getByText('预订单详情').waitFor()

  const colleague = await openSignedIn('boss', 'pages/reserve/list', { sharing: phone })
  await pageOnTop(colleague).getByText('开单', { exact: true }).first().tap() // the newest reservation
  expect((await answerTo(colleague, 'AddOrderInfoNew', () => tap(colleague, '确认开单'))).code).toBe(200)
  await tap(second, '确认取消')
  expect((await answerTo(second, 'CancelBookedOrder', () => tap(second, '确认'))).msg).toBe('该订单已开单，不可取消')
  expect(await pageOnTop(second).locator('textarea').inputValue()).toBe('客户改变主意')
})

test('what stands open can be edited', async () => {
  const search = merchant.deposits.find((one) => one.kind === 'matched' && stateOf(one) === 1)!
  for (const [path, button, operation] of [
    [`pages/reserve/edit/edit?id=${waiting[0]!.id}`, '修改预订', 'SaveBookedOrder'],
    [`pages/find-goods/edit/edit?id=${search.id}`, '确认修改', 'SaveDepositMatch'],
  ] as const) {
    // Nothing is changed in the form. Saving what was loaded has to be accepted as it is, for a
    // reservation as well as for a search.
    const phone = await openSignedIn('boss', path)
    expect((await answerTo(phone, operation, () => tap(phone, button))).msg).toBe('ok')
  }
})
