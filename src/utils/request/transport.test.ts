/*
 * Checks how `readEnvelope` tidies an answer's data at every depth.
 */
import { expect, test } from 'vitest'
import { readEnvelope } from './transport'

test('what a server has no value for is missing, and a list without rows is empty', () => {
  const { data } = readEnvelope('{"code":200,"data":{"list":null,"rows":[{"memo":null,"count":0}]}}')
  expect(data).toStrictEqual({ list: [], rows: [{ memo: undefined, count: 0 }] })
})

test('a name that would turn round what stands behind it is shown without that', () => {
  // The first character stands in the JSON as it is, the second as an escape that exists only
  // after parsing, so cleaning the raw body wouldn't catch both.
  const { data } = readEnvelope('{"code":200,"data":{"list":[{"name":"吕岚\u202e","tags":["\\u2067新客"]}]}}')
  expect(data).toEqual({ list: [{ name: '吕岚', tags: ['新客'] }] })
})
