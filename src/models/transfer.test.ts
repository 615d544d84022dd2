/*
 * Feeds the same piece of goods in the four shapes that reach a transfer, and expects the same
 * form line from each, apart from the count. The line is then turned into a payload, which has to
 * keep nothing but id and count.
 */
import { expect, test } from 'vitest'
import {
  toTransferPayload,
  transferLineOfProduct,
  transferLineOfRow,
  transferLineOfScan,
  transferLinesOf,
} from './transfer'

const known = {
  id: '7',
  showCode: 'A7',
  name: 'Kelly',
  imgUrl: '/k.jpg',
  source: '回收',
  shopName: '静安',
  wareHouse: '一号仓',
}
const nested = {
  showCode: 'A7',
  name: 'Kelly',
  imgUrl: '/k.jpg',
  source: { name: '回收' },
  shop: { name: '静安' },
  costPrice: '***',
  sellPrice: 0,
  productCount: 3,
}
test.each([
  ['a chosen row', transferLineOfRow({ ...known, costPrice: '***', sellPrice: 0, productCount: 3 } as never), '3'],
  ['a scanned item', transferLineOfScan({ ...nested, productCode: '7', wareHouse: { name: '一号仓' } } as never), '3'],
  [
    'an item that its page hands over',
    transferLineOfProduct({
      ...known,
      costPrice: '***',
      sellPrice: '0',
      count: '1',
      productCount: 1,
      isBooked: 2,
      isPayDeposit: 2,
    }),
    '1',
  ],
  [
    'one that goes home',
    transferLinesOf({
      products: [
        {
          warehouseId: '1',
          warehouseName: '二号仓',
          count: 3,
          productInfo: [{ ...nested, id: '7', warehouse: { name: '一号仓' }, count: 3 }],
        },
      ],
    })[0],
    '3',
  ],
])('%s is a line, its hidden cost stays hidden', (_, line, count) => {
  // A cost of '***' comes through as it is, while a selling price of 0 or '0' turns into '-'.
  expect(line).toEqual({ ...known, costPrice: '***', sellPrice: '-', count })
  // Strict equality also fails on a `shipment` key that holds undefined, so the key itself has to
  // be absent.
  expect(toTransferPayload([line!])).toStrictEqual({ inTransitStatus: 2, products: [{ id: '7', count }] })
})
