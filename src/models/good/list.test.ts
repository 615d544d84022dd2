import { expect, it } from 'vitest'
import { PriceList, type PriceDownSort, firstSorts, sortedBy, toSelect, toShortcut } from './list'

const drop = (priceDownDetail?: number): PriceDownSort => ({ priceDown: 2, priceDownDetail, priceDownStartTime: '2026-01-01', priceDownEndTime: '' })

it('lets a new order take the place of the others', () => {
  let sorts = sortedBy(firstSorts(['7']), 'price', 3)
  expect(toShortcut(sorts)).toEqual({ wareHousrList: ['7'], timeSort: -1, priceSort: 3 })
  sorts = sortedBy(sorts, 'depreciate', drop(3))
  expect(toShortcut(sorts)).toEqual({ wareHousrList: ['7'], timeSort: -1, priceSort: -1, priceDown: 2, priceDownDetail: 3, priceDownStartTime: '2026-01-01' })
  expect(sortedBy(sorts, 'price', 1)).toMatchObject({ price: 1, instore: -1, depreciate: { priceDownDetail: 1 } })
  expect(sortedBy(sorts, 'depreciate', drop(1))).toMatchObject({ instore: 1, price: -1 })
  expect(PriceList[2]).toEqual({ id: 3, name: '销售价最高' })
})

it('asks with ids, and with second-level categories only under their own', () => {
  const tree = [{ id: '1', name: '箱包', children: [{ id: '11', name: '手提包', children: [] }] }, { id: '4', name: '腕表', children: [{ id: '41', name: '机械表', children: [] }] }]
  const tag = (id: string, type: number) => ({ id, name: id, type })
  expect(toSelect({ category: ['4', '1'], childCategory: ['11'], tagList: [tag('a', 2)], provider: [{ customerId: '9', name: '王' }], status: [3] }, tree)).toEqual({
    category: [{ parentCategoryId: '4', children: [] }, { parentCategoryId: '1', children: ['11'] }], tagList: { lookNotList: ['a'] }, provider: ['9'], status: [3],
    brand: [], buyer: [], identifierCode: [], maintainerCode: [],
  })
  expect(toSelect({ tagList: [tag('a', 1), tag('b', 2)] }, tree).tagList).toEqual({ lookList: ['a'], lookNotList: ['b'] })
})
