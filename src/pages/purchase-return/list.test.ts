import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { PurchaseReturnProduct, PurchaseReturnRow } from '@/models/purchase-return'
import ReturnCard from './components/return-card.vue'
import { returnSections } from './sections'

const named = { name: '' }
const line = (id: string, costPrice: number | string, costPayStatus: number, count = 1) =>
  ({
    productInfo: { id, name: id, showCode: '', imageUrl: '', source: named, warehouse: named, shop: named },
    count,
    costPrice,
    costPayStatus,
  }) as PurchaseReturnProduct

test.each<[string, Partial<PurchaseReturnRow>]>([
  [
    '已发货 共3件，成本: ¥300.9退款: 已收 ¥201',
    { shipmentStatus: 1, receiptStatus: 2, products: [line('a', 100.5, 2, 2), line('b', 99.9, 1)] },
  ],
  ['未发货 共1件，成本: ¥99.9退款: ¥0', { receiptStatus: 3, products: [line('b', 99.9, 1)] }],
  [
    '未发货 共1件，成本: ¥99.9退款: 部分已收 ¥99.9',
    {
      products: [line('a', 99.9, 2)],
      receivablesInfo: { accounts: [{ accountId: '1', colType: 1, amount: '50' }], receivable: 99.9 },
    },
  ],
  ['未发货 共2件，成本: ¥***退款: 未收 ¥***', { products: [line('a', '***', 2), line('b', 99.9, 1)] }],
])('a card tells what the goods have cost and what of it is claimed: %s', (text, special) => {
  const item: PurchaseReturnRow = {
    id: '1',
    showCode: '',
    returnTime: '',
    memo: '',
    customerName: '王',
    customerCodeName: '0001',
    createUser: '',
    productCount: 1,
    returnAmount: '300.9',
    shipmentStatus: 2,
    receiptStatus: 1,
    products: [],
    ...special,
  }
  const card = mount(ReturnCard, { props: { item } })
  expect(['header p', '.total'].map((part) => card.get(part).text().replace(/\s+/g, ' ')).join(' ')).toBe(text)
})

test('the server is asked under names of its own', () => {
  const picked = {
    buyer: [{ id: 'e1' }],
    from: [{ customerId: 'c1' }],
    warehouseId: [{ id: 'w1' }],
    brand: [{ id: 'b1' }],
    tags: [
      { id: 't1', type: 1 },
      { id: 't2', type: 2 },
    ],
    resource: ['3'],
    returnTimeRange: ['2026-01-01', ''],
    receiptStatus: 2,
  }
  expect(toSelect(returnSections, picked)).toEqual({
    buyer: ['e1'],
    provider: ['c1'],
    warehouse: ['w1'],
    brand: ['b1'],
    tagList: { lookList: ['t1'], lookNotList: ['t2'] },
    source: ['3'],
    newOrOld: [],
    category: [],
    returnTimeRange: { startTime: '2026-01-01' },
    receiptStatus: 2,
  })
})
