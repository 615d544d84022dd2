import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, tapIn, textsOf } from '@/components/testing'
import type { AfterSaleProduct, AfterSales } from '@/models/after-sale'
import type { ReceivablesInfo } from '@/models/collection'
import { afterSaleService } from '@/services/after-sale'
import ReturnDetail from '../../sale-return/detail.vue'

const named = { id: '1', name: '' }
const bag = {
  productInfo: {
    id: 'g1',
    showCode: '601',
    name: 'Kelly 28',
    imageUrl: '',
    source: named,
    shop: named,
    warehouse: named,
  },
  count: 1,
  productType: 1,
  finalPrice: 300,
  finalShowPrice: 300,
  refund: 300,
} satisfies AfterSaleProduct
const returned: AfterSales = {
  id: '5',
  showCode: 'SH5',
  afterSalesType: 1,
  order: { id: '7', showCode: 'XS7' },
  customer: { id: 'c1', name: '王', showCode: '0001' },
  sponsor: named,
  sponsorTime: '',
  memo: '',
  products: [bag],
  receivables: 0,
  refund: 300,
  afterSalesAmount: -300,
  afterSalesShowAmount: -300,
  needRefund: '300',
  isDeposit: 2,
  usePoint: 0,
  getPoint: 0,
  receiptInfo: { receivable: 300, totalCollectionAmount: 0 } as ReceivablesInfo,
  payStatus: 1,
  orderReceiptStatus: 2,
  shipmentStatus: 2,
  editStatus: true,
}
/** Some servers leave out the total. */
const paid = { payStatus: 2, receiptInfo: { receivable: 300 } }
const exchange = {
  afterSalesType: 2,
  aboutAfterSale: { id: '6', showCode: 'SH6' },
  receivables: 1100,
  products: [bag, { ...bag, productType: 2, dealPrice: 1100 }],
  afterSalesAmount: 800,
  usePoint: 50,
  getPoint: 9,
  price: [
    { title: '成交价合计', amount: 1150, children: [{ title: '订单原价', amount: 1150 }] },
    { title: '积分抵扣', amount: -50 },
    { title: '应收合计', amount: 1100 },
  ],
}

const blank = { render: () => null }
async function open(special: Partial<AfterSales>) {
  vi.spyOn(afterSaleService, 'getAfterSaleDetail').mockResolvedValue({
    code: 200,
    msg: '',
    data: { ...returned, ...special },
  })
  const pages = [
    'pages/after-sale/exchange/edit',
    'pages/after-sale/exchange/detail',
    'pages/after-sale/logistics',
    'pages/amount-detail/amount-detail',
    'pages/customer/detail/detail',
  ]
  const shell = await startPages({
    home: blank,
    detail: ReturnDetail,
    ...Object.fromEntries(pages.map((path) => [path, blank])),
  })
  await shell.open('detail?id=5')
  await flushPromises()
  return shell
}

test.each<[title: string, buttons: string[], tags: string[], money: string[], Partial<AfterSales>]>([
  ['退货单', ['编辑', '收货'], ['未收货', '未付款'], ['应付金额¥300', '实付金额¥0未付'], {}],
  ['退货单', [], ['已收货', '已付款'], ['应付金额¥300', '实付金额¥300已付'], { shipmentStatus: 1, ...paid }],
  [
    '退货单',
    [],
    ['已收货'],
    ['应付金额¥0', '实付金额¥0'],
    { shipmentStatus: 1, payStatus: 3, afterSalesAmount: 0, needRefund: '0', receiptInfo: undefined },
  ],
  ['退货单', ['编辑', '收货'], ['未收货', '未付款'], ['应付金额¥***', '实付金额¥***'], { afterSalesAmount: '***' }],
  ['换货退货单', ['收货'], ['未收货'], ['应付金额-'], { afterSalesType: 4, aboutAfterSale: exchange.aboutAfterSale }],
  ['换货退货单', [], ['已收货'], ['应付金额-'], { afterSalesType: 4, shipmentStatus: 1 }],
  ['退款单', ['编辑'], [], ['应付金额¥300', '实付金额¥0'], { afterSalesType: 3, payStatus: 3 }],
  ['退款单', [], ['已付款'], ['应付金额¥300', '实付金额¥300已付'], { afterSalesType: 3, ...paid }],
  ['换货单', ['编辑'], [], ['差额¥800未收'], exchange],
  ['换货单', ['编辑'], [], ['差额¥800部分已收'], { ...exchange, payStatus: 5 }],
  ['换货单', ['编辑'], [], ['差额-¥800已付'], { ...exchange, afterSalesAmount: -800, payStatus: 2 }],
  ['换货单', ['编辑'], [], ['差额¥0'], { ...exchange, afterSalesAmount: 0, payStatus: 3 }],
])(
  'whatever page opened it, the record says what it is and what can be done: %s, %j, %j',
  async (title, buttons, tags, money, special) => {
    await open(special)
    expect(document.body.textContent).toContain(title)
    expect(textsOf('.record-state > header > :not(.owner)')).toEqual(tags)
    expect(textsOf('.row').filter((row) => /^(应付|实付|差额)/.test(row))).toEqual(money)
    expect(textsOf('.vnx-bottom-inset button')).toEqual(buttons)
  },
)

test.each<[string[], Partial<AfterSales>]>([
  [['抵扣未收款¥200.5', '应付金额¥99.5'], { afterSalesAmount: -99.5, needRefund: '99.5' }],
  [['抵扣未收款¥100', '差额-¥800未付'], { ...exchange, refund: 2000, afterSalesAmount: -800 }],
  [['退还多收款¥500', '应付金额¥800'], { afterSalesAmount: -800, needRefund: '800' }],
  [['差额-¥850未付'], { ...exchange, refund: 2000, receivables: 1200, pointDeductAmount: 50, afterSalesAmount: -850 }],
  [['应付金额-'], { afterSalesType: 4, afterSalesAmount: 0 }],
  [['差额¥800未收', '退货抵扣¥100.5', '应收金额¥699.5'], { ...exchange, receiptInfo: { receivable: 699.5 } }],
])(
  'what had not been paid, was paid too much or has come back since explains another amount: %j',
  async (rows, special) => {
    await open(special)
    expect(textsOf('.row').filter((row) => /^(抵扣|退还|退货抵扣|应付|应收|差额)/.test(row))).toEqual(rows)
  },
)

test('an exchange tells both sides and how the new price came about', async () => {
  await open(exchange)
  expect(textsOf('.goods')).toEqual([
    expect.stringMatching(/^换入商品Kelly28.*¥300\/售后合计¥300$/),
    expect.stringMatching(/^换出商品Kelly28.*¥1100\/成交订单合计¥1100订单原价¥1150积分抵扣-¥50积分明细使用50获得9$/),
  ])
  await tapIn('.folded-sum button', '订单合计')
  expect(textsOf('.folded-sum')).toEqual(['订单合计¥1100'])
})

test.each<[text: string, path: string, selector: string, Partial<AfterSales>]>([
  ['未收', 'pages/amount-detail/amount-detail', '.row .value', exchange],
  ['¥***', 'detail', '.row .value', { afterSalesAmount: '***' }],
  [
    'SH6',
    'pages/after-sale/exchange/detail',
    '.row .value',
    { afterSalesType: 4, aboutAfterSale: exchange.aboutAfterSale },
  ],
  ['王（0001）', 'pages/customer/detail/detail', 'h2', {}],
  ['王（***）', 'detail', 'h2', { customer: { id: 'c1', name: '王', showCode: '***' } }],
  ['编辑', 'detail', 'button', { ...exchange, editStatus: false }],
  ['编辑', 'pages/after-sale/exchange/edit', 'button', exchange],
  ['收货', 'pages/after-sale/logistics', 'button', {}],
])('a tap on %s leads to %s', async (text, path, selector, special) => {
  const shell = await open(special)
  await tapIn(selector, text)
  expect(shell.top()!.route.path).toBe(path)
})
