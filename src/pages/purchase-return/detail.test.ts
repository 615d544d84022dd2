import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, tapIn, textsOf } from '@/components/testing'
import { emptyCollection } from '@/models/collection'
import { pickUp } from '@/models/logistics'
import type { PurchaseReturn } from '@/models/purchase-return'
import { changes } from '@/services/changes'
import { inventoryService } from '@/services/inventory'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import ReturnDetail from './detail.vue'

const named = { id: '1', name: '' }
const bag = {
  productInfo: { ...named, showCode: '601', imageUrl: '', source: named, shop: named, warehouse: named },
  count: 1,
  costPrice: 300,
  costPayStatus: 2,
}
const open: PurchaseReturn = {
  id: '5',
  showCode: 'CT5',
  returnTime: '2026-12-01',
  memo: '',
  products: [bag],
  productCount: 1,
  returnAmount: '1',
  shipmentStatus: 2,
  receiptStatus: 1,
  customer: { id: 'c1', name: '王', shopCode: '0001' },
  receivablesInfo: { ...emptyCollection(), receivable: 300 },
  createUser: named,
  shipment: { ...pickUp(), id: 'p1', expressNo: 'SF1' },
}
const hidden = { products: [{ ...bag, costPrice: '***' }] }

const blank = { render: () => null }
const load = vi.spyOn(inventoryService, 'loadPurchaseDetail')
async function show(special: Partial<PurchaseReturn>, pages = {}) {
  load.mockReset().mockResolvedValue({ code: 200, msg: '', data: { ...open, ...special } })
  const others = ['pages/amount-detail/amount-detail', 'pages/logistics/detail/detail', 'pages/purchase-return/edit']
  const shell = await startPages({
    home: blank,
    detail: ReturnDetail,
    ...Object.fromEntries(others.map((path) => [path, blank])),
    ...pages,
  })
  await shell.open('detail?id=5')
  await flushPromises()
  return shell
}

test.each<[state: string, refund: string, sum: string, buttons: string[], delivery: string[], Partial<PurchaseReturn>]>(
  [
    ['未发货未收款', '¥300未收', '¥300', ['编辑', '发货'], [], {}],
    ['未发货', '¥0', '¥300', ['编辑', '发货'], [], { receiptStatus: 3, receivablesInfo: emptyCollection() }],
    [
      '未发货部分收款',
      '¥300部分已收',
      '¥300',
      ['编辑', '发货'],
      [],
      { receivablesInfo: { receivable: 300, accounts: [{ accountId: 'a', amount: 200 }] } },
    ],
    ['未发货已收款', '¥300已收', '¥300', [], [], { receiptStatus: 2 }],
    ['已发货未收款', '¥300未收', '¥300', [], ['配送方式自提'], { shipmentStatus: 1 }],
    [
      '已发货未收款',
      '¥300未收',
      '¥300',
      [],
      ['配送方式顺丰', '快递单号SF1'],
      { shipmentStatus: 1, shipment: { ...open.shipment!, mode: 2 } },
    ],
    ['未发货未收款', '¥***未收', '¥***', ['编辑', '发货'], [], hidden],
    [
      '未发货部分收款',
      '¥***部分已收',
      '¥***',
      ['编辑', '发货'],
      [],
      { ...hidden, receivablesInfo: { receivable: '***', accounts: [{ accountId: 'a', amount: 200 }] } },
    ],
    ['未发货未收款', '¥300未收', '¥1', ['编辑', '发货'], [], { products: [] }],
  ],
)('%s, %s of %s: what can be done is %j', async (state, refund, sum, buttons, delivery, special) => {
  await show(special)
  expect(textsOf('.record-state > header')).toEqual([state])
  expect(textsOf('.row').filter((row) => /^(退款金额|配送|快递)/.test(row))).toEqual([`退款金额${refund}`, ...delivery])
  expect(textsOf('.card-sum')).toEqual([`成本合计${sum}`])
  expect(textsOf('.vnx-bottom-inset button')).toEqual(buttons)
})

test.each<[text: string, path: string, Partial<PurchaseReturn>]>([
  ['未收', 'pages/amount-detail/amount-detail', {}],
  ['¥***', 'detail', hidden],
  ['¥300', 'detail', { receiptStatus: 3 }],
  ['自提', 'pages/logistics/detail/detail', { shipmentStatus: 1 }],
  ['编辑', 'pages/purchase-return/edit', {}],
])('a tap on %s leads to %s', async (text, path, special) => {
  const shell = await show(special)
  await tapIn('.row .value, .vnx-bottom-inset button', text)
  expect(shell.top()!.route.path).toBe(path)
})

test('what is entered for the parcel is kept until the goods are sent', async () => {
  const given: unknown[] = []
  const delivery = {
    setup() {
      given.push(usePage().query.value)
      void useAnswerPage().answer({ mode: 2, expressNo: 'SF7' })
      return () => null
    },
  }
  const send = vi
    .fn()
    .mockResolvedValueOnce({ code: 500, msg: '', data: null })
    .mockResolvedValue({ code: 200, msg: '', data: null })
  vi.spyOn(inventoryService, 'sendGoods').mockImplementation(changes('purchaseReturn', send))
  await show({}, { 'pages/sell/edit/logistics': delivery })
  await tapIn('.vnx-bottom-inset button', '发货')
  await expect.poll(() => load.mock.calls.length).toBeGreaterThan(1)
  await tapIn('.vnx-bottom-inset button', '发货')
  await expect.poll(() => send.mock.calls.length).toBe(2)
  expect(send).toHaveBeenLastCalledWith({ id: '5', shipmentStatus: 1, shipment: { mode: 2, expressNo: 'SF7' } })
  expect(given).toMatchObject([{ mode: 1 }, { mode: 2, expressNo: 'SF7' }])
})
