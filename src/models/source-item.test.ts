import { expect, test } from 'vitest'
import { GoodStatus } from './good/states'
import { getDicName } from './source-item'

test('a code has its text, whether it comes as a number or as a text', () => {
  expect(getDicName(GoodStatus, 2)).toBe('在途')
  expect(getDicName(GoodStatus, '2')).toBe('在途')
  expect(getDicName(GoodStatus, undefined)).toBe('')
})
