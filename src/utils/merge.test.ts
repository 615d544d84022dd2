/*
 * Pins down how `merge` joins three states of a record: what the user entered, what was read
 * before, and what the server holds now. Rows give only the fields that either side changed, and
 * the test lays them over the common start. Where both changed the same thing differently, the
 * user's value stands and the field is named as a conflict; with `true` as fourth argument the
 * colleague's stands. The last test limits the work for long lists.
 */
import { expect, test } from 'vitest'
import { merge } from './merge'

const before = {
  memo: '旧',
  phone: '',
  cost: '100.00',
  tags: [{ id: '1' }, { id: '2' }],
  lines: [
    { id: 'a', price: '1', count: 1 },
    { id: 'b', price: '1', count: 1 },
  ],
  seller: { id: '7', name: '周敏' },
  money: { hasCost: false, account: '' },
  answers: { case: '2', strap: '1' },
}
// Each row holds its title, the user's changes, the colleague's changes, the fields expected after
// merging and the names of the conflicts. A conflict inside a list is reported by the name of the
// list, such as `lines`, not by the element.
test.each([
  ['what only a colleague changed stays', {}, { memo: '新' }, { memo: '新' }, []],
  ['what only the user changed stays', { memo: '我' }, { phone: '138' }, { memo: '我', phone: '138' }, []],
  ['both changed the same', { memo: '我' }, { memo: '他' }, { memo: '我' }, ['memo']],
  ['both wrote the same', { memo: '我' }, { memo: '我' }, { memo: '我' }, []],
  ['missing, null and empty are one', { memo: '我' }, { phone: null }, { memo: '我', phone: '' }, []],
  ['a field has dropped the zeros of an amount', { cost: '100' }, { cost: '120.00' }, { cost: '120.00' }, []],
  ['the server answers the number that was typed', { cost: '120' }, { cost: 120 }, { cost: '120' }, []],
  ['a colleague has emptied a field', { memo: '我' }, { seller: undefined }, { memo: '我', seller: undefined }, []],
  [
    'one takes a tag away, the other adds one',
    { tags: [{ id: '2' }] },
    { tags: [{ id: '1' }, { id: '2' }, { id: '3' }] },
    { tags: [{ id: '2' }, { id: '3' }] },
    [],
  ],
  [
    'both add the same tag, and one another',
    { tags: [...before.tags, { id: '3' }] },
    { tags: [...before.tags, { id: '3' }, { id: '4' }] },
    { tags: [...before.tags, { id: '3' }, { id: '4' }] },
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
    'both add the same line at another price',
    { lines: [...before.lines, { id: 'c', price: '5', count: 1 }] },
    { lines: [...before.lines, { id: 'c', price: '6', count: 1 }] },
    { lines: [...before.lines, { id: 'c', price: '5', count: 1 }] },
    ['lines'],
  ],
  [
    'one changes a line that the other has removed',
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    { lines: [before.lines[1]] },
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    ['lines'],
  ],
  [
    'one removes a line that the other has changed',
    { lines: [before.lines[1]] },
    { lines: [{ id: 'a', price: '9', count: 1 }, before.lines[1]] },
    { lines: [before.lines[1]] },
    ['lines'],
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
  [
    'a colleague renames him, and what the form knows besides stays',
    { seller: { id: '7', name: '周敏', phone: '138' } },
    { seller: { id: '7', name: '周敏敏' } },
    { seller: { id: '7', name: '周敏敏', phone: '138' } },
    [],
  ],
  [
    'both chose the same workshop, of which the server knows more',
    { workshop: { id: '5', name: '匠心' } },
    { workshop: { id: '5', name: '匠心', phone: '138' } },
    { workshop: { id: '5', name: '匠心', phone: '138' } },
    [],
  ],
  [
    'a colleague takes back one answer, the user changes another',
    { answers: { case: '2', strap: '3' } },
    { answers: { strap: '1' } },
    { answers: { case: undefined, strap: '3' } },
    [],
  ],
  [
    'values without a name of their own, each changed in another',
    { money: { hasCost: true, account: '' } },
    { money: { hasCost: false, account: '招行' } },
    { money: { hasCost: true, account: '招行' } },
    [],
  ],
])('%s', (_, entered, now, expected, conflicts) => {
  // The trip through JSON makes the answer like one from a server: fields set to undefined are
  // gone, as in the row where the seller is emptied. It also copies each object, so unchanged
  // values must be recognised by content and not by identity.
  const answered = JSON.parse(JSON.stringify({ ...before, ...now })) as typeof before
  const result = merge({ ...before, ...entered }, before, answered)
  // Fields that a row doesn't mention are left unchecked, but arrays must agree in length, so an
  // empty list of conflicts really means none.
  expect(result).toMatchObject({ merged: expected, conflicts })
})

// Both changed `case` from 1, so the colleague's 5 wins over the user's 2, while `strap` was
// changed by the user alone and stays 3. The line that the colleague removed stays away despite
// its new price. The work that the user removed returns because the colleague has added somebody
// to it, and it comes after what the user kept.
test('what a colleague decides of is his, the rest of the same value stays', () => {
  const [cleaning, polishing] = [{ id: '1', people: [] as string[] }, { id: '2' }]
  const entered = { answers: { case: '2', strap: '3' }, lines: [{ id: 'a', price: '9' }], work: [polishing] }
  const before = { answers: { case: '1', strap: '1' }, lines: [{ id: 'a', price: '1' }], work: [cleaning, polishing] }
  const begun = { ...cleaning, people: ['周敏'] }
  const now = { answers: { case: '5', strap: '1' }, lines: [], work: [begun, polishing] }
  const { merged } = merge(entered, before, now, true)
  expect(merged).toEqual({ answers: { case: '5', strap: '3' }, lines: [], work: [polishing, begun] })
})

// Counts how often ids are read instead of measuring time, which would vary between machines.
// Twice the length gives a ratio near 2 if each person is looked up by key, and near 4 if a list
// is searched for each one; 2.5 leaves room for fixed costs.
test('lists twice as long take twice the work, not four times', () => {
  function stepsFor(count: number) {
    let steps = 0
    const people = (role: string) =>
      Array.from({ length: count }, (_, at) => ({
        role,
        // A getter, so that each read of an id counts as a step.
        get userId() {
          steps++
          return `${at + 1}`
        },
      }))
    // The user has taken out the first person and the colleague has changed everybody's role, so
    // the three lists differ.
    merge({ staff: people('销售').slice(1) }, { staff: people('销售') }, { staff: people('买手') })
    return steps
  }
  expect(stepsFor(200) / stepsFor(100)).toBeLessThan(2.5)
})
