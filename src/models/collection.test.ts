import { expect, test } from 'vitest'
import { type CollectionLine, asSaved, collectionSums, newLine, paidOf, receiptStatusOf, toGroups } from './collection'

const line = (amount: string, values: Partial<CollectionLine> = {}) => ({
  ...newLine(),
  accountId: '1',
  amount,
  ...values,
})

test.each([
  [['100.10', '0.2'], '50', '200', { total: '150.3', difference: '-49.7', remaining: '150' }],
  [['100'], '', '100', { total: '100', difference: '0', remaining: undefined }],
  [[], '200', '200', { total: '200', difference: '0', remaining: '0' }],
  [[], '201', '200', { total: '201', difference: '1', remaining: undefined }],
])('%j and %s from the wallet for %s: %j', (amounts, wallet, due, sums) =>
  expect(
    collectionSums([...amounts.map((amount) => line(amount)), line('99', { accountId: '' })], wallet, due),
  ).toEqual(sums),
)

test.each([
  [[], 0, '0', '0', 3],
  [[line('100', { colType: 2, settlementStatus: 1 })], 0, '100', '0', 1],
  [[line('60', { settlementStatus: 2 }), line('40', { colType: 2 })], 0, '100', '60', 5],
  [[line('60', { settlementStatus: 2 })], 40, '100', '100', 2],
])('of %j and %i from the wallet for %s, %s is paid: %i', (accounts, walletAmount, due, paid, status) =>
  expect([paidOf({ accounts, walletAmount }), receiptStatusOf(accounts, walletAmount, due)]).toEqual([paid, status]),
)

test('options are called after their group, and the usual ones come first', () => {
  const list = [
    { id: '1', name: '微信', option: [{ id: '11', name: '静安' }] },
    { id: '2', name: '现金' },
  ]
  expect(toGroups({ list, common: [{ id: '11', name: '静安', parentName: '微信' }] }, '常用结算账户')).toEqual([
    { id: 'usual', name: '常用结算账户', children: [{ id: '11', name: '微信-静安' }] },
    { id: '1', name: '微信', children: [{ id: '11', name: '微信-静安', children: [] }] },
    { id: '2', name: '现金', children: [] },
  ])
  expect(toGroups({ list, common: [] }, '常用结算账户')).toHaveLength(2)
})

test('lines that were saved already stay as they were saved, each once', () => {
  const saved = [line('50.0', { colSetAccId: 2 }), line('50', { colSetAccId: 3 }), line('7', { colSetAccId: 4 })]
  const lines = asSaved([line('100', { colSetAccId: 1 }), line('50'), line('50'), line('50')], saved)
  expect(lines.map(({ colSetAccId }) => colSetAccId)).toEqual([1, 2, 3, 0])
})
