import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { waitingItems } from '../sandbox/store/settlements'
import { seededWorld } from '../sandbox/seed/world'
import { add, subtract } from '../src/utils/money'
import { agree, giveUp, showsAt, outside } from './hands'
import { answerTo, askAs, loseAnswer, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const waiting = waitingItems(merchant)
/** A peer two of whose bags were sold. */
const ownerId = waiting.map(({ good }) => good.productProvider).find((id, at, all) => all.indexOf(id) !== at)!
const owner = merchant.customers.find(({ customerId }) => customerId === ownerId)!
const [left, settled] = waiting.flatMap(({ good }) => (good.productProvider === ownerId ? [good] : []))
const both = add(left!.costPrice, settled!.costPrice)

const card = (phone: Page) =>
  pageOnTop(phone, 'settle/list').locator('.dated-card').filter({ hasText: owner.name }).first()
const paidOut = async (phone: Page) => {
  const { list } = await (
    await askAs(phone)
  )('SettlementAccount/GetSettlementAccountList', { pageIndex: 1, pageSize: 100 })
  return add(...list.map(({ amountPaid }: { amountPaid: string }) => amountPaid))
}

test('of two sold bags one is taken out again, the other is paid, and then nothing can be changed', async () => {
  const phone = await openSignedIn('boss', 'pages/settle/list')
  const before = await paidOut(phone)
  await card(phone).getByRole('button', { name: '结款' }).tap()
  await pageOnTop(phone, 'settle/add')
    .getByRole('button', { name: `移除${left!.name}` })
    .tap()
  await agree(phone)
  await showsAt(phone, 'settle/add', `共1件，结款合计:¥${settled!.costPrice}`)
  await pageOnTop(phone, 'settle/add').getByText('批量添加').tap()
  await pageOnTop(phone, 'picker-pages/consign-all-picker').getByRole('checkbox', { name: left!.name }).tap()
  await pageOnTop(phone, 'picker-pages/consign-all-picker').getByText('完成').tap()
  await showsAt(phone, 'settle/add', `共2件，结款合计:¥${both}`)
  await pageOnTop(phone, 'settle/add').getByText('确认新增').tap()

  await pageOnTop(phone, 'settle/list').getByRole('tab', { name: '已结款' }).tap()
  await card(phone).getByText(`¥${both}`).waitFor()
  await card(phone).getByText('取消结款').tap()
  await pageOnTop(phone, 'settle/cancel').getByRole('checkbox', { name: settled!.name }).tap()
  await showsAt(phone, 'settle/cancel', `共1件，结款合计:¥${left!.costPrice}`)
  await pageOnTop(phone, 'settle/cancel').getByText('确认取消').tap()
  await agree(phone)
  await card(phone).getByText(`¥${settled!.costPrice}`).waitFor()

  await card(phone).tap()
  await showsAt(phone, 'settle/detail', `实结1件，取消1件，结款金额¥${settled!.costPrice}`)
  await pageOnTop(phone, 'settle/detail').getByText('取消结款').tap()
  await pageOnTop(phone, 'settle/cancel').locator('textarea').fill('客户改主意')
  await outside(phone, `付款 ¥${settled!.costPrice}`)
  await pageOnTop(phone, 'settle/cancel').getByText('确认取消').tap()
  expect((await answerTo(phone, 'CancelSettlementOrder', () => agree(phone))).code).not.toBe(200)
  expect(await pageOnTop(phone, 'settle/cancel').locator('textarea').inputValue()).toBe('客户改主意')

  await giveUp(phone, 'settle/cancel')
  await showsAt(phone, 'settle/detail', `¥${settled!.costPrice}已付`)
  expect(
    await pageOnTop(phone, 'settle/detail')
      .getByText(/^(修改|取消结款)$/)
      .count(),
  ).toBe(0)
  expect(subtract(await paidOut(phone), before)).toBe(settled!.costPrice)
  await pageOnTop(phone, 'settle/detail').getByText(settled!.name).tap()
  await pageOnTop(phone, 'good/detail/detail').getByText('成本已付').first().waitFor()
})

test('a settlement whose cancelling got no answer is not cancelled twice', async () => {
  const phone = await openSignedIn('boss', 'pages/settle/list')
  await card(phone).getByRole('button', { name: '结款' }).tap()
  await pageOnTop(phone, 'settle/add').getByText('确认新增').tap()
  await pageOnTop(phone, 'settle/list').getByRole('tab', { name: '已结款' }).tap()
  await card(phone).getByText('取消结款').tap()
  await pageOnTop(phone, 'settle/cancel').getByText('确认取消').tap()
  await loseAnswer(phone, 'CancelSettlementOrder', () => agree(phone))
  await pageOnTop(phone, 'settle/cancel').getByText('确认取消').tap()
  await agree(phone)
  await agree(phone, '知道了')
  await card(phone).getByText('共0件').waitFor()
})
