import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { ReceiptType } from '@/models/finance'
import { isFree } from '../../sandbox/store/goods'
import { seededWorld } from '../../sandbox/seed/world'
import { depositReceipt, stateOf } from '../../sandbox/store/deposits'
import { addPhoto, chooseBuyer, chooseChannel, chooseShop, collect, findByHand, press, row, showsAt } from '../hands'
import { loseAnswer, openSignedIn, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
/** An order whose deposit can still be changed. */
const openOrder = (kind: string) =>
  merchant.deposits.find((one) => one.kind === kind && stateOf(one) === 1 && depositReceipt(one) !== ReceiptType.Get)!
const bag = merchant.goods.find((good) => isFree(good) && good.productCount === 1)!

keepsBoth([
  {
    operation: 'SaveBookedOrder',
    page: 'reserve/edit/edit',
    query: { id: openOrder('booked').id },
    button: '修改预订',
    one: ['订单备注', '周六来取'],
    other: ['定金', '3500'],
  },
  {
    operation: 'SaveDepositMatch',
    page: 'find-goods/edit/edit',
    query: { id: openOrder('matched').id, type: 2 },
    button: '确认修改',
    one: ['客户预算', '88000'],
    other: ['找货周期(天)', '45'],
  },
])

async function wish(phone: Page) {
  const page = 'find-goods/edit/edit'
  const pick = async (label: string, option: string | RegExp) => {
    await row(phone, label, page).locator('.picker-layout').tap()
    await pageOnTop(phone).getByText(option).first().tap()
    await row(phone, label, page).getByText(option).first().waitFor()
  }
  await pick('客户', merchant.customers[3]!.name)
  for (const [label, text] of Object.entries({
    客户预算: '60000',
    定金: '0',
    '找货周期(天)': '30',
    名称: 'Chanel 方胖子 手提包',
  }))
    await row(phone, label, page).getByRole('textbox').fill(text)
  await addPhoto(phone, page)
  await pick('成色', /^SA/)
  await row(phone, '品牌', page).getByText('香奈儿').waitFor()
}
makesOnce([
  {
    operation: 'AddBookedOrder',
    page: 'reserve/edit/edit',
    query: {
      product: { id: bag.id, showCode: bag.showCode, name: bag.name, imgUrl: '', sellPrice: '9000', productCount: 1 },
    },
    button: '确认预订',
    async fill(phone) {
      await chooseBuyer(phone, merchant.customers[3]!.name)
      await pageOnTop(phone, 'reserve/edit/edit').getByPlaceholder('定金').fill('100')
      await chooseChannel(phone, '请选择销售途径')
      await chooseShop(phone, merchant.shops[0]!.shopName)
    },
  },
  {
    operation: 'AddDepositMatch',
    page: 'find-goods/edit/edit',
    button: '确认新增',
    fill: wish,
    found: 'Chanel 方胖子 手提包',
  },
])

test('who has found his order himself reads where its payment code is', async () => {
  const form = 'find-goods/edit/edit'
  const phone = await openSignedIn('boss', `pages/${form}`)
  await wish(phone)
  await row(phone, '定金', form).getByRole('textbox').fill('80')
  await collect(phone, form, { code: 80 })
  await loseAnswer(phone, 'AddDepositMatch', () => press(phone, '确认新增', form))
  await findByHand(phone, form, 'Chanel 方胖子 手提包')
  await showsAt(phone, 'modal/confirm', '收款码请在单据详情中打开')
})
