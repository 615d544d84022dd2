/*
 * Checks the sums and the sent data of returns, exchanges and refunds with amounts worked out by
 * hand. Goods of an order become form lines, from which totals and then the payloads are made. The
 * sample prices are partly hidden, because an amount must stay usable for calculating while the
 * user sees only `***`.
 */
import { expect, test } from 'vitest'
import {
  type AfterSaleForm,
  type AfterSales,
  exchangeSums,
  linesOfOrder,
  outgoingOf,
  owedAmount,
  returnTotal,
  shownOf,
  toChangedRefund,
  toNewExchange,
  toNewRefund,
  toNewReturn,
  refundError,
  refundLimit,
  unknownAmount,
} from './after-sale'
import { emptyCollection } from './collection'
import type { OrderProduct, SaleOrder } from './order/record'

const product = (id: string, finalShowAmount: number, more: Partial<OrderProduct> = {}): OrderProduct => ({
  productInfo: {
    id,
    showCode: `A${id}`,
    name: 'Kelly',
    imageUrl: '',
    source: { name: '' },
    shop: { name: '' },
    warehouse: { name: '' },
  },
  count: 1,
  dealPrice: 900,
  isBooked: 2,
  isMatched: 2,
  sellStatus: 3,
  finalShowAmount,
  finalAmount: finalShowAmount,
  ...more,
})
/**
 * Each hidden price here has a visible twin: 0.2 for the second item and 60 for the fourth. The
 * third isn't sold yet, so it can't be returned.
 */
const order = {
  id: '7',
  showCode: 'XS7',
  customer: { id: '5' },
  products: [
    product('1', 0.1),
    product('2', 0.2, { finalAmount: '***' }),
    product('3', 50, { sellStatus: 1 }),
    product('4', 60, { sellStatus: 4, finalShowAmount: '***' }),
  ],
} as SaleOrder
const form: AfterSaleForm = { sponsor: { id: '9', name: '周敏' }, sponsorTime: '2026-12-24', memo: '', isDeposit: 1 }
const receipt = { shipmentStatus: 2, shipment: { mode: 1, imgUrl: '' } }

// With both prices hidden the amount is unknown, and counting it as 0 would send too small a
// refund. Unticking the line takes it out of the total, so the message goes.
test('what is hidden both times is not taken for nothing', () => {
  const lines = linesOfOrder({
    products: [product('1', 5), product('2', 5, { finalShowAmount: '***', finalAmount: '***' })],
  })
  expect(unknownAmount(lines)).toBe('暂无权限，请联系管理员')
  lines[1]!.checked = false
  expect(unknownAmount(lines)).toBeUndefined()
})

test('a return gives back what the chosen goods have brought in, hidden prices or not', () => {
  const lines = linesOfOrder(order)
  expect(lines.map(({ id }) => id)).toEqual(['1', '2', '4'])
  expect(returnTotal(lines)).toBe('60.3') // the server may hide either of two prices
  lines[2]!.checked = false
  // Without the fourth item 0.1 + 0.2 gives exactly 0.3, which plain floating point would miss. It
  // is shown as `***` since one price of the second item is hidden, though the sum is known.
  expect([returnTotal(lines), shownOf(lines, returnTotal(lines)), shownOf(lines.slice(0, 1), '0.1')]).toEqual([
    '0.3',
    '***',
    '0.1',
  ])
  expect(toNewReturn(order, form, lines, receipt)).toEqual({
    sponsor: '9',
    sponsorTime: '2026-12-24',
    memo: '',
    orderId: '7',
    orderShowCode: 'XS7',
    customerId: '5',
    ...receipt,
    afterSalesType: 1,
    isUseScore: 2,
    isDeposit: 1,
    returnProducts: [
      { id: '1', count: '1' },
      { id: '2', count: '1' },
    ],
    products: [],
    receivables: 0,
    refund: 0.3,
    afterSalesAmount: -0.3,
  })
})

// Two pieces at 1000.5 make 2001. Less 10 for points that is 1991, and less the returned 900 the
// customer owes 1091.
test('an exchange settles the difference, in either direction', () => {
  const incoming = linesOfOrder({ products: [product('1', 900)] })
  const [outgoing] = outgoingOf({
    products: [
      {
        ...product('8', 0, { count: 2 }),
        productType: 2,
        dealShowPrice: 1000.5,
        finalPrice: 1200,
        finalShowPrice: '***',
      },
    ],
  } as Pick<AfterSales, 'products'>)
  expect(exchangeSums(incoming, [outgoing!], 10)).toEqual({
    deal: '2001',
    out: '1991',
    back: '900',
    difference: '1091',
  })
  // With nothing given out the shop owes the full 900, hence the minus.
  expect(exchangeSums(incoming, []).difference).toBe('-900')
  // No points are passed on here, so the difference is 2001 - 900 = 1101. The adjustment is the
  // deal price less the final price, 1000.5 - 1200 = -199.5.
  expect(toNewExchange(order, form, incoming, [outgoing!], receipt, emptyCollection())).toEqual({
    sponsor: '9',
    sponsorTime: '2026-12-24',
    memo: '',
    orderId: '7',
    orderShowCode: 'XS7',
    customerId: '5',
    ...receipt,
    afterSalesType: 2,
    isDeposit: 1,
    returnProducts: [{ id: '1', count: '1' }],
    products: [{ id: '8', dealPrice: '1000.5', finalPrice: '1000.5', adjustPrice: -199.5, count: '2' }],
    receivables: 2001,
    refund: 900,
    afterSalesAmount: 1101,
    receivablesInfo: expect.objectContaining({ receivable: 1101 }),
  })
})

// The limit is 900 and the deal price 1000. An amount above both gets the message about the deal
// price, one between them names the limit, and exactly 900 is allowed.
test.each([
  ['', '请填写退款金额'],
  ['-50', '请填写正确的退款金额'],
  ['0.005', '请填写正确的退款金额'],
  ['0.00', '退款金额不可为0'],
  ['1000.01', '退款金额不可大于成交价'],
  ['900.01', '退款金额不可大于¥900'],
  ['900', undefined],
])('a refund of "%s": %s', (amount, message) => {
  expect(refundError(amount, 900, 1000)).toBe(message)
  if (message) return
  const person = { sponsor: '9', sponsorTime: '2026-12-24', memo: '' }
  // `refund` stays the text that was typed, while the negated amount is a number. The three goods
  // still sold are all sent, as the refund is divided among them.
  expect(toNewRefund(order, form, linesOfOrder(order), amount)).toMatchObject({
    ...person,
    afterSalesType: 3,
    refund: '900',
    receivables: 0,
    afterSalesAmount: -900,
    isDeposit: 1,
    returnProducts: { length: 3 },
  })
  expect(toChangedRefund('7', form, amount)).toEqual({
    ...person,
    id: '7',
    receivables: 0,
    afterSalesAmount: -900,
    isDeposit: 1,
  })
})
// The goods still sold brought in 0.3 + 60 = 60.3. An open 20.3 lowers that to 40, but an open
// amount below 0 counts as 0 and doesn't raise the limit.
test.each([
  ['what goods that are left have brought in', '0', 60.3],
  ['no more than was paid', '20.3', 40],
  ['nothing that was paid too much', '-5', 60.3],
])('a refund can be %s', (_, open, limit) => {
  const products = [product('1', 0.3), product('3', 50, { sellStatus: 1 }), product('4', 60)]
  expect(Number(refundLimit({ products, open }))).toBe(limit)
})
test('who may not see the price is refused by the server only', () => expect(refundError('900', '***')).toBeUndefined())

// A dash means that the shop owes nothing here: the customer pays, or the record is the return
// half of an exchange, whatever its amount. A hidden amount stays hidden, and 0 is owed as 0.
test.each([
  [1, -300, '300'],
  [1, 50, '-'],
  [4, -300, '-'],
  [1, '***', '***'],
  [3, 0, '0'],
])('kind %s with %s owes %s', (afterSalesType, afterSalesAmount, owed) =>
  expect(owedAmount({ afterSalesType, afterSalesAmount })).toBe(owed),
)
