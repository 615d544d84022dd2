import { expect, it } from 'vitest'
import { emptyCollection } from './collection'
import type { GoodListItem } from './good/list'
import { pickUp } from './logistics'
import {
  type PurchaseReturn,
  type ReturnGoodsLine,
  lineOfGood,
  lineOfProduct,
  returnSums,
  toChangedReturn,
  toPurchaseReturn,
} from './purchase-return'

const line = (costPrice: string | number, count = '1', paymentStatus?: number | string) =>
  ({ id: '1', costPrice, count, paymentStatus }) as ReturnGoodsLine

it.each([
  ['every digit', [line(100.5, '2', 2), line('99.9')], { pieces: 3, cost: '300.9', due: '201' }],
  ['a state that came as text', [line(800, '1', '2')], { pieces: 1, cost: '800', due: '800' }],
  ['nothing paid', [line(800)], { pieces: 1, cost: '800', due: '0' }],
  ['a hidden cost that was not paid', [line('***'), line(5, '1', 2)], { pieces: 2, cost: '***', due: '5' }],
  ['a hidden cost that was paid', [line('***', '1', 2), line(5)], { pieces: 2, cost: '***', due: '***' }],
  ['no goods', [], { pieces: 0, cost: '0', due: '0' }],
])('claims what was paid: %s', (_, lines, sums) => expect(returnSums(lines)).toEqual(sums))

const known = { id: '1', showCode: 'A1', name: 'Kelly' }
const bag = {
  productInfo: {
    ...known,
    imageUrl: '/k.jpg',
    source: { name: '寄卖' },
    shop: { name: '静安' },
    warehouse: { name: '一号仓' },
  },
  count: 2,
  costPrice: 800,
  costPayStatus: 2,
}
it('has the same line for a chosen item and for one of a saved return', () => {
  const chosen = { ...known, imgUrl: '/k.jpg', source: '寄卖', shopName: '静安', wareHouse: '一号仓', costPrice: 800 }
  expect(lineOfProduct(bag)).toEqual({ ...chosen, count: '2', paymentStatus: 2 })
  expect(lineOfGood({ ...chosen, costPaymentStatus: 2 } as GoodListItem)).toEqual({
    ...chosen,
    count: '1',
    paymentStatus: 2,
  })
})

it('sends no hidden sum, and a delivery only once there is one', () => {
  const form = { returnTime: '2026-12-24', reason: 1, memo: '到期' }
  const payload = (cost: string, shipmentStatus: number) =>
    toPurchaseReturn('9', form, [line(cost, '2', 2)], emptyCollection(), { shipmentStatus, shipment: pickUp() })
  expect(JSON.stringify(payload('***', 2))).not.toContain('***')
  expect(payload('***', 2)).not.toHaveProperty('shipment')
  expect(payload('800', 1)).toEqual({
    ...form,
    customerId: '9',
    products: [{ id: '1', count: '2' }],
    returnAmount: '1600',
    shipmentStatus: 1,
    shipment: pickUp(),
    receivablesInfo: expect.objectContaining({ receivable: '1600' }),
  })
  const saved = {
    id: '7',
    customer: { id: '9' },
    products: [bag],
    receivablesInfo: { receivable: 1600 },
  } as PurchaseReturn
  expect(toChangedReturn(saved, form, { ...emptyCollection(), totalCollectionAmount: 500 })).toEqual({
    ...form,
    id: '7',
    customerId: '9',
    products: [{ id: '1', count: '2' }],
    receivablesInfo: expect.objectContaining({ receivable: '1600', totalCollectionAmount: 500 }),
  })
})
