/*
 * Mounts a single row with a numeric productShowCode, which the double cast gets past the declared
 * type, and checks that the number is still printed before the source.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { SettleGoodsRow } from '@/models/settlement'
import ConsignBatchItem from './consign-batch-item.vue'

test('a sold item whose number comes as a number can be chosen for a settlement, too', () => {
  const item = { productShowCode: 60100126, productSource: '客户寄卖' } as unknown as SettleGoodsRow
  const row = mountInPage(ConsignBatchItem, { props: { item } })
  expect(row.get('.line').text()).toBe('60100126 | 客户寄卖')
})
