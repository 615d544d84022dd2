/*
 * Checks the conversion of nested server options and the look-ups in the result, all on one tree
 * that is built once.
 */
import { expect, test } from 'vitest'
import { getSourceName, getSourceParentId, transferDicToSoure } from './dictionary'

const tree = transferDicToSoure([
  { id: 1, name: '箱包', option: [{ id: 11, name: '手提包', option: [{ id: 111, name: '小号' }] }] },
  { id: 2, name: '腕表' },
  { id: 3, name: null as never },
])

test('server options become picker options at any depth', () => {
  expect(tree).toEqual([
    {
      id: 1,
      name: '箱包',
      children: [{ id: 11, name: '手提包', children: [{ id: 111, name: '小号', children: [] }] }],
    },
    { id: 2, name: '腕表', children: [] },
    { id: 3, name: '', children: [] },
  ])
})

// The text '2' doesn't match the number 2, and names are sought in the top level only, so 11 has
// none there. 111 lies two levels down and 2 is a group itself, so neither has a parent.
test('names and parents are found by the exact id, parents one level up', () => {
  expect([getSourceName(tree, 2), getSourceName(tree, '2'), getSourceName(tree, 11)]).toEqual(['腕表', '', ''])
  expect([getSourceParentId(tree, 11), getSourceParentId(tree, 111), getSourceParentId(tree, 2)]).toEqual([
    1,
    undefined,
    undefined,
  ])
})
