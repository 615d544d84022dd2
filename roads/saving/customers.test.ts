import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { today } from '@/utils/day'
import { seededWorld } from '../../sandbox/seed/world'
import { row, tapAt } from '../hands'
import { pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
const quiet = ({ followStatus }: { followStatus: number }) => followStatus !== 1
const { customerId: id, follows } = merchant.customers.find((one) => one.follows.some(quiet))!
const follow = follows.find(quiet)
const [level] = merchant.levels
async function fill(phone: Page, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await row(phone, label).getByRole('textbox').fill(text)
}
const reminds = (phone: Page) => pageOnTop(phone, 'customer/edit-follow-type').getByRole('switch')

keepsBoth([
  {
    operation: 'SaveCustomerInfo',
    page: 'customer/edit/edit',
    query: { id },
    one: ['名称', '沈清如'],
    other: ['微信号', 'qingru88'],
    changes: ['birthday', 'favourites'].map((key) => expect.stringContaining(key)), // also sent beside "choosable"
  },
  {
    operation: 'SaveCustomerFollowinfo',
    page: 'customer/edit-follow-type',
    query: { id: follow!.id, customerId: id },
    one: ['跟进内容', '约了周六看包'],
    other: {
      make: (phone) => reminds(phone).tap(),
      shown: (phone) => reminds(phone).and(phone.getByRole('switch', { checked: true })),
    },
    changes: ['followStatus: 1', `remindDate: ${today()}`],
  },
  {
    operation: 'SaveGradeInfo',
    page: 'lumea/setting/customer-operate/customer-level/edit-lumea',
    query: { id: level!.id },
    one: ['名称', '黑金'],
    other: ['最低业务金额', '66000'],
  },
  {
    operation: 'SavePointsRuleDetails',
    page: 'setting/customer-operate/score-setting',
    one: ['每消费(元)', '200'],
    other: ['每单抵扣上限', '35'],
  },
  {
    operation: 'UpdatePointRuleNew',
    page: 'lumea/setting/customer-operate/score-setting-lumea',
    one: ['积分有效天数', '300'],
    other: ['每单抵扣上限', '35'],
  },
])

const customerForm = 'customer/edit/edit'
async function fillCustomer(phone: Page) {
  await fill(phone, { 名称: '沈清如', 客户编号: '5678' })
  await row(phone, '所属门店').locator('.picker-layout').tap()
  await pageOnTop(phone).getByRole('dialog').getByText(merchant.shops[0]!.shopName).tap()
  await row(phone, '客户来源', customerForm).locator('.picker-layout').tap()
  await tapAt(phone, 'picker-pages/customer-source', '朋友介绍')
}
makesOnce([
  { operation: 'AddCustomerInfo', page: customerForm, fill: fillCustomer },
  {
    operation: 'AddCustomerFollowinfo',
    page: 'customer/edit-follow-type',
    query: { customerId: id },
    async fill(phone) {
      await row(phone, '跟进内容').getByRole('textbox').fill('约了今晚看包')
      await row(phone, '跟进类型').locator('.picker-layout').tap()
      await tapAt(phone, 'picker-pages/customer-follow', '电话回访')
    },
    found: '约了今晚看包',
  },
])
