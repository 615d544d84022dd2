/*
 * Checks the helpers that put names, codes and notes into text, above all when a part is absent.
 */
import { expect, test } from 'vitest'
import { GoodStatus } from './good/states'
import { getDicName, goodInText, nameWithCode, namesOf, withNote } from './source-item'

test('a code has a text only when value and type match', () => {
  expect(getDicName(GoodStatus, 2)).toBe('在途')
  expect(getDicName(GoodStatus, '2')).toBe('')
  expect(getDicName(GoodStatus, undefined)).toBe('')
})

// A note of 0 is shown, since only an empty or undefined one is dropped. Records without a name
// leave no stray comma.
test.each([
  [nameWithCode({ name: '张三', codeName: '0001' }), '张三(0001)'],
  [nameWithCode({ name: '张三', shopCode: '0001' }, ['（', '）']), '张三（0001）'],
  [nameWithCode({ showCode: '0001' }), '(0001)'],
  [nameWithCode({ name: '张三' }), '张三'],
  [nameWithCode({}), ''],
  [withNote('静安仓', 0), '静安仓(0)'],
  [goodInText({ showCode: '60100001', name: 'Kelly' }), '60100001「Kelly」'],
  [goodInText({ showCode: '60100001' }), '60100001'],
  [namesOf([{ name: '周敏' }, {}, { name: '陈浩' }]), '周敏,陈浩'],
])('a name leaves out what is missing: %s', (text, shown) => expect(text).toBe(shown))
