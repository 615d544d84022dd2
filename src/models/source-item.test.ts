import { expect, test } from 'vitest'
import { GoodStatus } from './good/states'
import { getDicName } from './source-item'

test('a code has a text only when value and type match', () => {
  expect(getDicName(GoodStatus, 2)).toBe('在途')
  expect(getDicName(GoodStatus, '2')).toBe('')
  expect(getDicName(GoodStatus, undefined)).toBe('')
})
