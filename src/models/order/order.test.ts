/*
 * Follows an item through the form of an order: from its various origins into a line, from the
 * chosen lines into sums, and from there into what is sent. Each line comes from one of the
 * `lineOf` functions, and the sums and the payload read only its text fields. The last test stands
 * apart and reads an order from a page's query. Amounts are compared as decimal text, so a
 * rounding error of floating point would show.
 */
import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '../good/list'
import { type ScannedGood, toOrderLine } from '../good/scanned-good'
import { newLine } from '../collection'
import {
  type SellFormLine,
  amountsOf,
  lineOfFen,
  lineOfParam,
  lineOfReserved,
  lineOfRow,
  lineOfScan,
  lineOfSold,
  lineOfSourced,
  piecesIn,
} from './lines'
import { toSalePayload } from './payload'
import { fenOrderOf } from './sources'

const good = {
  id: '1',
  showCode: '60100001',
  name: 'Kelly',
  imageUrl: 'k.jpg',
  source: { name: '客户寄卖' },
  shop: { name: '静安' },
  warehouse: { name: '静安仓' },
}
const scanned = (sellPrice: ScannedGood['sellPrice']) =>
  ({ productCode: '1', sellPrice, source: {}, shop: {}, wareHouse: {} }) as ScannedGood
/**
 * The values are spread over a finished line, so nothing is derived from them: a test that sets
 * `sellPrice` must also set `realSellPrice` and `dealPrice` if it needs them.
 */
const line = (values: Partial<SellFormLine>) => ({
  ...lineOfReserved({ productInfo: good, count: 1, estimatePrice: 0, depositPrice: 0 }, 2),
  ...values,
})

// Only the fields named in a case are compared. A hidden price leaves `sellPrice` empty while
// `realSellPrice` still gets its number from the second price field. `dealPrice` follows
// `sellPrice` unless the source brings its own, and a price of 0 becomes empty, because it has to
// be typed.
test.each<[string, SellFormLine, Partial<SellFormLine>]>([
  [
    'a picked item',
    lineOfRow({ id: '1', sellPrice: '100.5', sellShowPrice: 100.5 } as GoodListItem),
    { sellPrice: '100.5', dealPrice: '100.5', realSellPrice: '100.5', depositPrice: '', isBooked: 2 },
  ],
  [
    'one whose price is hidden',
    lineOfRow({ id: '1', sellPrice: '***', sellShowPrice: 100.5 } as GoodListItem),
    { sellPrice: '', dealPrice: '', realSellPrice: '100.5' },
  ],
  [
    'a scanned one',
    lineOfScan(scanned('8800')),
    { id: '1', sellPrice: '8800', dealPrice: '8800', realSellPrice: '8800' },
  ],
  [
    'one that the home page has scanned',
    lineOfParam(toOrderLine(scanned('8800'))),
    { id: '1', sellPrice: '8800', dealPrice: '8800', realSellPrice: '8800' },
  ],
  [
    'one that another page hands over at a price of its own',
    lineOfParam({ ...toOrderLine(scanned('8800')), dealPrice: '8500', depositPrice: '100' }),
    { sellPrice: '8800', dealPrice: '8500', depositPrice: '100' },
  ],
  ['one without a price', lineOfParam(toOrderLine(scanned(undefined))), { sellPrice: '', dealPrice: '' }],
  [
    'one without a price from its own page',
    lineOfParam({ ...toOrderLine(scanned('0')), sellPrice: '0', dealPrice: '0' }),
    { sellPrice: '', dealPrice: '' },
  ],
  [
    'a reserved one',
    lineOfReserved({ productInfo: good, count: 2, estimatePrice: 90, depositPrice: 10 }, 5),
    { count: '2', productCount: 2, dealPrice: '90', depositPrice: '10', isBooked: 1, isPayDeposit: 5 },
  ],
  [
    'a sought one',
    lineOfSourced({ productInfo: good, sellPrice: '***', realSellPrice: 80 }, 2, 20),
    { dealPrice: '', realSellPrice: '80', depositPrice: '20', isMatch: 1 },
  ],
  [
    'one of the 95分 channel',
    lineOfFen({ ...good, sellPrice: '70' }, { productCode: '1', count: 3, finalPrice: 65 }),
    { count: '3', sellPrice: '70', dealPrice: '', fenEstimatePrice: '65' },
  ],
  [
    'one of a saved order',
    lineOfSold({
      productInfo: good,
      count: 2,
      dealPrice: '***',
      dealShowPrice: 60,
      sellPrice: '***',
      sellShowPrice: 70,
      depositPrice: 5,
      isBooked: 2,
      isMatched: 2,
      sellStatus: 3,
    }),
    { count: '2', dealPrice: '60', sellPrice: '', realSellPrice: '70', depositPrice: '5' },
  ],
  [
    'one that was found for the customer, at prices that the user may see',
    lineOfSold({ productInfo: good, count: 1, dealPrice: 60, sellPrice: 70, isBooked: 2, isMatched: 1, sellStatus: 3 }),
    { dealPrice: '60', sellPrice: '70', realSellPrice: '70', isMatch: 1 },
  ],
])('%s becomes a line', (_, made, expected) => expect(made).toMatchObject(expected))

test('the chosen lines add up exactly, by the piece', () => {
  // Two pieces at 100.1 and one at 0.2 make 200.4, as a count of 0 still stands for one piece.
  // Less the deposit of 2 × 10.1 = 20.2 and 50 for points, 130.2 is due. The unchecked line adds
  // neither pieces nor money.
  const lines = [
    line({ dealPrice: '100.1', sellPrice: '120', realSellPrice: '120', depositPrice: '10.1', count: '2' }),
    line({ dealPrice: '0.2', sellPrice: '', realSellPrice: '1', count: '0' }),
    line({ dealPrice: '999', checked: false }),
  ]
  expect(piecesIn(lines)).toBe(3)
  expect(amountsOf(lines, 50, 'shown')).toEqual({
    dealAmount: '200.4',
    originalAmount: '240',
    depositAmount: '20.2',
    realAmount: '130.2',
  })
  // The empty `sellPrice` of the second line adds nothing to the shown 240, but its real price of
  // 1 is part of what is sent.
  expect(amountsOf(lines, 50, 'sent').originalAmount).toBe('241')
  expect(amountsOf([], 0, 'sent').realAmount).toBe('0')
})

test('an order is sent with ids, sums of the real prices, and no line without an account', () => {
  const lines = [
    line({ id: 'a', dealPrice: '100', realSellPrice: '120', depositPrice: '20' }),
    line({ id: 'b', dealPrice: '50.5', realSellPrice: '60' }),
    line({ id: 'c', checked: false }),
  ]
  // This `newLine` comes from the collection and makes a line of payment, not of goods. The blank
  // one sent beside it has no account and must be dropped.
  const paid = { ...newLine(), accountId: '7', amount: '70.5', name: '现金', colSetAccId: 3 }
  // The round trip through JSON leaves what the server would get: keys whose value is undefined
  // disappear.
  const sent = JSON.parse(
    JSON.stringify(
      toSalePayload({
        customerId: { id: '9', name: '王(0001)' },
        gifts: [{ id: 'g', name: '方巾', count: 2 }],
        saleChannel2Id: '101',
        shopId: 's',
        mainSeller: { id: 'm', name: '安娜' },
        subSellerIds: [{ id: 'n', name: '阿波' }],
        memo: '生日礼物',
        lines,
        shipmentStatus: 2,
        points: { usePoint: 500, pointDeductAmount: 50 },
        collection: {
          id: 'r',
          imgList: ['/slip.jpg'],
          accounts: [paid, newLine()],
          totalCollectionAmount: '80.5',
          walletAmount: 10,
        },
      }),
    ),
  )
  // The original amount is 120 + 60 = 180 and the agreed one 100 + 50.5 = 150.5, hence the
  // adjustment of -29.5. Less the deposit of 20 and 50 for points, 80.5 is due, which 70.5 from
  // the account and 10 from the wallet cover.
  expect(sent).toEqual({
    customerId: '9',
    saleChannel2Id: '101',
    shopId: 's',
    shipmentStatus: 2,
    memo: '生日礼物',
    mainSellerId: 'm',
    subSellerIds: ['n'],
    gifts: [{ id: 'g', count: 2 }],
    products: [
      { id: 'a', dealPrice: '100', count: '1' },
      { id: 'b', dealPrice: '50.5', count: '1' },
    ],
    fenOrderNo: '',
    originAmount: '180',
    dealAmount: '150.5',
    adjustAmount: '-29.5',
    depositAmount: '20',
    receivables: '80.5',
    balanceAmount: '80.5',
    isUseScore: 1,
    pointDeductAmount: 50,
    usePoint: 500,
    receivablesInfo: {
      id: 'r',
      imgList: ['/slip.jpg'],
      accounts: [{ accountId: '7', amount: '70.5', colType: 1, colSetAccId: 3 }],
      totalCollectionAmount: 80.5,
      walletAmount: 10,
      receivable: '80.5',
    },
  })
})

const none = { fenOrderNo: 'F1', saleChannel2Code: '101', saleTime: '2026-12-23' }
// A single object counts as a list of one, percent-encoded or not, and a numeric code becomes
// text. A count of -3 falls back to 1 and an unreadable price to 0. Broken JSON or a null entry
// gives no products, but the rest of the query is still read.
test.each([
  [
    { ...none, fenProductInfos: '{"productCode":7,"count":2,"finalPrice":59.800000000000004}' },
    {
      orderNo: 'F1',
      saleChannel2Id: '101',
      saleTime: '2026-12-23',
      products: [{ productCode: '7', count: 2, finalPrice: '59.8' }],
    },
  ],
  [
    { ...none, fenProductInfos: '%7B%22productCode%22%3A%227%22%2C%22count%22%3A-3%2C%22finalPrice%22%3A%22x%22%7D' },
    { products: [{ productCode: '7', count: 1, finalPrice: '0' }] },
  ],
  [
    { ...none, fenProductInfos: '{"productCode"', saleTime: 'today', saleChannel2Code: { id: 1 } },
    { products: [], saleTime: undefined, saleChannel2Id: undefined },
  ],
  [{ ...none, fenProductInfos: '[null]' }, { products: [] }],
])('of what the 95分 page says, only what can be read counts: %j', (query, read) => {
  // Keeps the output of the run quiet if unreadable input is logged.
  vi.spyOn(console, 'error').mockReturnValue()
  expect(fenOrderOf(query)).toMatchObject(read)
})
