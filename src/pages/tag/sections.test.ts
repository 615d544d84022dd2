import { expect, test } from 'vitest'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import { TagLook } from '@/models/good/tag'
import { moveSections, tagSections, toTagSelect } from './sections'

test('a filter goes out in the words of the server, without the tag itself', () => {
  const tagList = [
    { id: 'own', type: TagLook.show },
    { id: 'other', type: TagLook.hide },
  ]
  const filter = {
    tagList,
    brand: [{ id: '1' }],
    buyer: [{ id: 'u' }],
    provider: [{ customerId: 'c' }],
    newOrOld: ['9'],
    maintainStatus: 2,
    status: [1],
    minCostPrice: '5',
    arrivalStartDate: '2026-01-01',
  }
  expect(toTagSelect({ select: toSelect<FilterValues>(moveSections, filter) }, 'own')).toMatchObject({
    tagLookList: [],
    tagNotLookList: ['other'],
    brands: ['1'],
    buyers: ['u'],
    providers: ['c'],
    newOrOlds: ['9'],
    maintainStatus: [2],
    status: [1],
    minCostPrice: '5',
    arrivalStartDate: '2026-01-01',
  })
  expect(
    toTagSelect(
      { select: toSelect<FilterValues>(tagSections, { operator: [{ id: 'u' }], source: ['2'], identifyStatus: 1 }) },
      'own',
    ),
  ).toMatchObject({ operators: ['u'], sources: ['2'], identifyStatus: [1], maintainStatus: [] })
})
