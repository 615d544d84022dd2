/*
 * Checks how an order's price lines turn into sums and a list of changes. Each case feeds lines to
 * `priceChanges`, compares only the sums it names, and joins each change with `signed` into a
 * text.
 */
import { expect, test } from 'vitest'
import type { OrderPriceLine } from './record'
import { priceChanges, signed } from './price'

const deal = (adjustment: string | number): OrderPriceLine => ({
  title: '成交价合计',
  amount: 0,
  children: [
    { title: '订单原价', amount: 900 },
    { title: '手动调整', amount: adjustment },
  ],
})
const line = (title: string, amount: string | number) => ({ title, amount })

// Hidden points are subtracted from 0 and so become 0, which drops them from the changes, while a
// hidden adjustment passes through unchanged and stays. Its text ends in a space because its
// figure is empty.
test.each<[string, OrderPriceLine[], object, string[]]>([
  ['nothing has changed', [deal(0), line('积分抵扣', 0)], { discount: '0', afterSale: '0' }, []],
  [
    'it was lowered, and paid in part by points',
    [deal(-100.1), line('积分抵扣', 50.2)],
    { discount: '-150.3', afterSale: '0' },
    ['手动调整 - 100.1', '积分抵扣 - 50.2'],
  ],
  ['it was raised', [deal(30)], { discount: '30' }, ['手动调整 + 30']],
  [
    'money went back after the sale',
    [deal(0), line('售后合计', -80)],
    { discount: '0', afterSale: '80' },
    ['售后 - 80'],
  ],
  [
    'the user may not see how',
    [deal('***'), line('积分抵扣', '***')],
    { discount: '0', origin: 900 },
    ['手动调整 *** '],
  ],
  ['the server tells nothing', [], { discount: '0', afterSale: '0', origin: '0' }, []],
])('what the price of an order is made of when %s', (_, price, sums, changes) => {
  const made = priceChanges({ price })
  expect(made).toMatchObject(sums)
  expect(made.changes.map(({ title, amount }) => `${title} ${signed(amount).sign} ${signed(amount).figure}`)).toEqual(
    changes,
  )
})
