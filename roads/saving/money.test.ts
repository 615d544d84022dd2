import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { toUrl } from '@/shell/address'
import { inDays } from '@/utils/day'
import { isDone } from '../../sandbox/store/daily'
import { isPaid, waitingItems } from '../../sandbox/store/settlements'
import { refundState } from '../../sandbox/store/money'
import { seededWorld } from '../../sandbox/seed/world'
import { agree, open, press, row, saved, tapAt } from '../hands'
import { openSignedIn, pageOnTop } from '../phone'
import { keepsBoth, makesOnce, newPayment } from './saving'

const merchant = seededWorld().merchants[0]!
const account = merchant.accounts.find(({ bankDeposit }) => bankDeposit)
const entry = merchant.dailyEntries.find((one) => !isDone(one))!
const expense = merchant.dailyEntries.find((one) => !isDone(one) && one.payment)!
const cost = merchant.goods
  .flatMap(({ otherCosts }) => otherCosts)
  .find(({ type, payment }) => type === 1 && refundState(payment) === 1)!
const settlement = merchant.settlements.find((one) => !isPaid(one))!
const refund = merchant.afterSales.find(({ kind }) => kind === 3)!
const { customerId } = merchant.customers[3]!

keepsBoth([
  {
    operation: 'SaveAfterSalesInfo',
    page: 'after-sale/refund/edit',
    query: { id: refund.id },
    button: '确认修改',
    one: ['售后备注', '五金有划痕'],
    other: ['退款金额', '150'],
    changes: ['change: -150', newPayment],
  },
  {
    operation: 'SaveSettlementOrder',
    page: 'settle/add',
    query: { editInfo: { id: settlement.id, customer: { id: settlement.customerId }, details: [] } },
    button: '确认修改',
    one: ['结款备注', '周五付款'],
    other: {
      async make(phone) {
        await row(phone, '客户收款账户', 'settle/add').locator('.picker-layout').tap()
        await pageOnTop(phone, 'customer-account-textarea-page').locator('textarea').fill('工商银行 6222')
        await press(phone, '确认', 'customer-account-textarea-page')
      },
      shown: (phone) => row(phone, '客户收款账户', 'settle/add').getByText('工商银行 6222'),
    },
    changes: ['account: 工商银行 6222'],
  },
  {
    operation: 'SaveSettlementAccountInfo',
    page: 'settlement-account/edit',
    query: { id: account!.id },
    one: ['账号', '6222'],
    other: ['开户人', '林安'],
  },
  {
    operation: 'SaveExpenseInfo',
    page: 'daily-ie/edit/edit',
    query: { id: entry.id },
    one: ['备注', '含发票'],
    other: ['0.00', '18'],
  },
  {
    operation: 'SaveExpenseTypeInfo',
    page: 'daily-ie/category/edit',
    query: { id: merchant.dailyTypes[0]!.id },
    one: ['名称', '店租'],
    other: {
      make: (phone) => pageOnTop(phone).getByRole('switch').tap(),
      shown: (phone) => pageOnTop(phone).getByRole('switch', { checked: false }),
    },
    changes: ['status: 2'],
  },
  {
    operation: 'SaveSaleChannelInfo',
    page: 'sell/sale-channel/edit',
    query: { id: '101' },
    one: ['名称', '新客'],
    other: {
      make: (phone) => pageOnTop(phone).getByRole('switch').tap(),
      shown: (phone) => pageOnTop(phone).getByRole('switch', { checked: false }),
    },
    changes: ['status: 2'],
  },
])

test.each([
  ['SaveExpenseInfo', 'daily-ie/edit/edit', expense.id],
  ['SaveOtherCostInfo', 'good/other-cost/edit', cost.id],
])('%s keeps the memo of what was paid meanwhile, not the amount', async (operation, page, id) => {
  const phone = await openSignedIn('boss', toUrl(`pages/${page}`, { id }))
  const amount = pageOnTop(phone, page).getByPlaceholder('0.00')
  const paid = await amount.inputValue()
  await amount.fill('99')
  await row(phone, '备注', page).getByRole('textbox').fill('含发票')
  await phone.request.post('sandbox/pay-out', { data: { id } })
  await press(phone, '保存', page)
  await pageOnTop(phone, 'modal/confirm').getByText(`金额：${paid}`).waitFor()
  await agree(phone, '知道了')
  await saved(phone, operation, () => press(phone, '保存', page))
  await open(phone, page, { id })
  expect([await amount.inputValue(), await row(phone, '备注', page).getByRole('textbox').inputValue()]).toEqual([
    paid,
    '含发票',
  ])
})

const adjust = (type: string, remark: string) => async (phone: Page) => {
  await tapAt(phone, '', type)
  await pageOnTop(phone).getByPlaceholder('请输入', { exact: true }).fill('500')
  await pageOnTop(phone).locator('textarea').fill(remark)
}
const { good, line, order } = waitingItems(merchant)[0]!
makesOnce([
  {
    operation: 'AddSettlementOrder',
    page: 'settle/add',
    query: {
      item: {
        customer: { id: good.productProvider, name: '' },
        products: [
          {
            productInfo: { id: good.id, name: good.name, source: {}, saleType: 1 },
            count: line.count,
            costPrice: good.costPrice,
            orderNo: order.showCode,
          },
        ],
      },
    },
    button: '确认新增',
    async fill(phone) {
      await row(phone, '结款时间').locator('.picker-layout').tap()
      await phone.locator(`[aria-label="${inDays(-40)}"]`).tap() // the list shows it nevertheless
      await tapAt(phone, 'settle/add', '确定')
    },
    found: good.name,
  },
  {
    operation: 'AddSettlementAccountInfo',
    page: 'settlement-account/edit',
    button: '确认新增',
    async fill(phone) {
      await tapAt(phone, 'settlement-account/edit', '请选择')
      await tapAt(phone, 'picker-pages/account-type', '现金')
      await row(phone, '账户名称', 'settlement-account/edit').getByRole('textbox').fill('备用金')
    },
    found: '备用金',
  },
  {
    operation: 'AddExpenseInfo',
    page: 'daily-ie/edit/edit',
    async fill(phone) {
      await pageOnTop(phone, 'daily-ie/edit/edit').getByPlaceholder('0.00').fill('12.5')
      await tapAt(phone, 'daily-ie/edit/edit', '房租')
    },
  },
  ...(
    [
      ['wallet', 'AddAdjustWalletInfo', '确认调整', '增加'],
      ['score', 'AddPointsDetailedNew', '确认调整', '增加'],
      ['score', 'AddPointsDetailedNew', '确认调整', '减少'],
      ['out-system', 'AddOtherConsumptionInfo', '保存', '增加'],
      ['out-system', 'AddOtherConsumptionInfo', '保存', '减少'],
    ] as const
  ).map(([kind, operation, button, type]) => ({
    operation,
    page: `customer/${kind}/edit`,
    query: { customerId },
    button,
    fill: adjust(type, '生日礼金'),
  })),
])
