/*
 * Checks the money rules of a collection on plain objects: its sums, the merge of three states,
 * and the texts for payments that a merge leaves out. States are passed in the order entered,
 * before, now, and colSetAccId ties a line in one to the same line in another; 0 marks a line that
 * is not saved yet. The fixtures around the 60 code serve two tables of cases, so a changed amount
 * there shifts the expected totals in the merge cases as well.
 */
import { expect, test } from 'vitest'
import {
  type CollectionLine,
  asSaved,
  collectionSums,
  doubtfulLines,
  emptyCollection,
  hasMoneyMoved,
  leftOut,
  mergeCollection,
  newLine,
  toCollection,
  toGroups,
} from './collection'

const line = (amount: string, values: Partial<CollectionLine> = {}) => ({
  ...newLine(),
  accountId: '1',
  amount,
  ...values,
})

// The 99 and the 77 never reach a total: 100.10 + 0.2 + 50 = 150.3. What remains is 200 - 50 =
// 150, but it is undefined without a wallet amount, or when the wallet exceeds the amount due, as
// 201 does for 200.
test.each([
  [['100.10', '0.2'], '50', '200', { total: '150.3', difference: '-49.7', remaining: '150' }],
  [['100'], '', '100', { total: '100', difference: '0', remaining: undefined }],
  [[], '200', '200', { total: '200', difference: '0', remaining: '0' }],
  [[], '201', '200', { total: '201', difference: '1', remaining: undefined }],
])(
  '%j and %s from the wallet for %s, beside a line without an account and an expired code: %j',
  (amounts, wallet, due, sums) =>
    expect(
      collectionSums(
        [...amounts.map((amount) => line(amount)), line('99', { accountId: '' }), line('77', { settlementStatus: 5 })],
        wallet,
        due,
      ),
    ).toEqual(sums),
)

test('a form that opens a collection leaves out an expired code, though the server counts it', () => {
  const accounts = [line('9510', { settlementStatus: 5 }), line('9510.5')]
  // The given total is 9510 + 9510.5 + 1000. One expired line is enough to have it summed anew, as
  // 9510.5 + 1000.
  const answered = { accounts, walletAmount: 1000, totalCollectionAmount: 20020.5 }
  expect(toCollection(answered).totalCollectionAmount).toBe('10510.5')
})

const code = line('60', { colType: 2, colSetAccId: 1, settlementStatus: 1 })
const saved = { ...emptyCollection(), accounts: [code], receivable: 100 }
const collecting = { ...saved, accounts: [code, line('40')] }
// The user's own unsaved line is no reason to look again by itself; it matters only once the
// amount due differs too.
test.each([
  ['nothing has', collecting, saved, false],
  ['a code was paid', saved, { ...saved, accounts: [{ ...code, settlementStatus: 2 }] }, true],
  ['the wallet has paid', saved, { ...saved, walletAmount: 40 }, true],
  ['the amount due has changed', saved, { ...saved, receivable: 90 }, false],
  ['the amount due has changed while he collected', collecting, { ...saved, receivable: 90 }, true],
])('whether the user has to look at the money again: %s', (_, entered, now, moved) =>
  expect(hasMoneyMoved(entered, saved, now)).toBe(moved),
)

const booked = { ...line('40'), colSetAccId: 2, settlementStatus: 2 }
test.each([
  ['the same payment', false, [1, 2], '100'],
  ['another one', true, [1, 0, 2], '140'],
])('a colleague has booked as much on the same account, and a code was paid: it is %s', (_, further, ids, total) => {
  const now = { ...saved, accounts: [{ ...code, settlementStatus: 2 }, booked] }
  const { accounts, totalCollectionAmount } = mergeCollection([collecting, saved, now], further)
  expect([accounts.map(({ colSetAccId }) => colSetAccId), totalCollectionAmount]).toEqual([ids, total])
  // The entered state still has status 1 here, so the paid status must come from the present one.
  expect(accounts[0]!.settlementStatus).toBe(2)
})

test.each([
  ['corrected', [line('150', { colSetAccId: 7 })], '150'],
  ['taken away', [], '0'],
])('an amount that was %s meanwhile is as it is booked, although the user has corrected it, too', (_, now, total) => {
  const [before, entered] = ['100', '200'].map((amount) => ({
    ...emptyCollection(),
    accounts: [line(amount, { colSetAccId: 7, name: '现金' })],
  }))
  const states = [entered!, before!, { ...emptyCollection(), accounts: now }] as const
  const merged = mergeCollection([...states], false)
  expect(merged).toMatchObject({ accounts: now, totalCollectionAmount: total })
  expect(leftOut(merged, [...states])).toEqual(['现金 由¥100改为¥200'])
})

test.each([
  ['the same payment', false, '500'],
  ['another one', true, '800'],
])('of 200 a colleague has made 500, as the user has: the 300 are %s', (_, further, total) => {
  const collection = (amount: string, colSetAccId: number) => ({
    ...emptyCollection(),
    accounts: [line(amount, { colSetAccId })],
  })
  // Some servers replace a corrected line by a new one.
  for (const id of [7, 8]) {
    // With number 8 the raised line is gone from the present state, so the whole present state is
    // searched for a 500. Either way the part in doubt is 500 - 200 = 300.
    const states = [collection('500', 7), collection('200', 7), collection('500', id)] as const
    expect(doubtfulLines(...states).map(({ amount }) => amount)).toEqual(['500'])
    expect(mergeCollection([...states], further).totalCollectionAmount).toBe(total)
  }
})

test('of 200 the user has made 300, a colleague has added another 300: both are counted', () => {
  const [before, entered] = ['200', '300'].map((amount) => ({
    ...emptyCollection(),
    accounts: [line(amount, { colSetAccId: 7 })],
  }))
  const now = { ...before!, accounts: [...before!.accounts, line('300', { colSetAccId: 8 })] }
  expect(doubtfulLines(entered!, before!, now)).toEqual([])
  expect(mergeCollection([entered!, before!, now], false).totalCollectionAmount).toBe('600')
})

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
  const elsewhere = line('50', { accountId: '2', colSetAccId: 5 })
  const saved = [
    elsewhere,
    line('50.0', { colSetAccId: 2 }),
    line('50', { colSetAccId: 3 }),
    line('7', { colSetAccId: 4 }),
  ]
  // Each match uses up a saved line, so the third 50 finds none and stays new. 50.0 matches by
  // value, and the 50 on account 2 is passed over.
  const lines = asSaved([line('100', { colSetAccId: 1 }), line('50'), line('50'), line('50')], saved)
  expect(lines.map(({ colSetAccId }) => colSetAccId)).toEqual([1, 2, 3, 0])
})
