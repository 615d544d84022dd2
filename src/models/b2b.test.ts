/*
 * Checks the price rules for peers' goods and the reading of contacts whose keys come in two
 * spellings.
 */
import { expect, test } from 'vitest'
import { reachesMinimumPrice, linkmanOf, priceGap, toMarketPrice } from './b2b'

test.each([
  ['100', undefined],
  ['100.004', undefined],
  ['100.005', '100.01'],
  ['100.01', '100.01'],
  ['150.10', '150.1'],
  ['5000.00', '5000'],
  ['.', undefined],
  ['', undefined],
])('a peer price of "%s" is saved as %s', (text, saved) => expect(toMarketPrice(text)).toBe(saved))

test.each([
  ['100', false],
  ['100.01', true],
  [8000, true],
  ['', false],
  [undefined, false],
  ['***', undefined],
])('whether %s is dear enough: %s', (price, enough) => expect(reachesMinimumPrice(price)).toBe(enough))

// The size is rounded without its sign, so halves go away from zero: 999.5 against 1000 gives -1.
test.each([
  [1200, 1000, 200],
  [999.5, 1000, -1],
  [1000.4, 1000, 0],
  [1000, 1000, 0],
  [1200, 0, 0],
  ['***', 1000, 0],
])('%s beside %s is dearer by %s', (price, origin, gap) => expect(priceGap(price, origin)).toBe(gap))

test('a contact is read however the answer spells it', () => {
  expect(linkmanOf({ name: '方', weChant: 'fang', orCode: '/a.png' })).toEqual({
    name: '方',
    tel: '',
    duty: '',
    weChat: 'fang',
    oRCode: '/a.png',
  })
  expect(linkmanOf({ weChat: 'li', oRCode: '/b.png', weChant: '' })).toMatchObject({ weChat: 'li', oRCode: '/b.png' })
})
