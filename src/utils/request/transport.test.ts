import { expect, test } from 'vitest'
import { readEnvelope } from './transport'

test('what a server has no value for is missing, and a list without rows is empty', () => {
  const { data } = readEnvelope('{"code":200,"data":{"list":null,"rows":[{"memo":null,"count":0}]}}')
  expect(data).toStrictEqual({ list: [], rows: [{ memo: undefined, count: 0 }] })
})
