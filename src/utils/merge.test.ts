import { expect, test } from 'vitest'
import { merge } from './merge'

const before = {
  memo: '旧',
  phone: '',
  tags: [{ id: '1' }, { id: '2' }],
  lines: [
    { id: 'a', price: '1', count: 1 },
    { id: 'b', price: '1', count: 1 },
  ],
  seller: { id: '7', name: '周敏' },
  attributes: { year: '2019' } as Record<string, string>,
}
test.each([
  ['what only a colleague changed stays', {}, { memo: '新' }, { memo: '新' }, []],
  ['what only the user changed stays', { memo: '我' }, { phone: '138' }, { memo: '我', phone: '138' }, []],
  ['both changed the same', { memo: '我' }, { memo: '他' }, { memo: '我' }, ['memo']],
  ['both wrote the same', { memo: '我' }, { memo: '我' }, { memo: '我' }, []],
  ['missing, null and empty are one', { memo: '我' }, { phone: null }, { memo: '我' }, []],
  [
    'one takes a tag away, the other adds one',
    { tags: [{ id: '2' }] },
    { tags: [{ id: '1' }, { id: '2' }, { id: '3' }] },
    { tags: [{ id: '2' }, { id: '3' }] },
    [],
  ],
  [
    'one changes the price of a line, the other its count',
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    { lines: [{ id: 'a', price: '1', count: 3 }, before.lines[1]] },
    { lines: [{ id: 'a', price: '9', count: 3 }, before.lines[1]] },
    [],
  ],
  [
    'one changes a line that the other has removed',
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    { lines: [before.lines[1]] },
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    ['lines'],
  ],
  [
    'one fills in an attribute, the other removes one',
    { attributes: { year: '2019', engraving: 'A' } },
    { attributes: {} },
    { attributes: { year: undefined, engraving: 'A' } },
    [],
  ],
  [
    'each chose another seller',
    { seller: { id: '8', name: '陈浩' } },
    { seller: { id: '9', name: '唐丽' } },
    { seller: { id: '8', name: '陈浩' } },
    ['seller'],
  ],
  [
    'the form knows more of the seller than was read',
    { seller: { id: '7', name: '周敏', phone: '138' } },
    { seller: { id: '9', name: '唐丽' } },
    { seller: { id: '9', name: '唐丽' } },
    [],
  ],
])('%s', (_, entered, now, expected, disputed) => {
  const result = merge({ ...before, ...entered }, before, { ...before, ...now } as typeof before)
  expect(result).toMatchObject({ merged: expected, disputed })
})
