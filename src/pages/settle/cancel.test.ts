import { expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { openForm } from '@/layout-components/forms/testing'
import type { ConsignmentSettlement, SettlementProduct } from '@/models/settlement'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import Cancel from './cancel.vue'

const sold = (id: string, costPrice: number) =>
  ({ productInfo: { id, name: `Kelly ${id}` }, costPrice, costShowPrice: costPrice, count: 1 }) as SettlementProduct
const settlement = {
  id: 's1',
  details: [
    { id: 'o1', showCode: 'XS1', products: [sold('1', 100), sold('2', 30), { ...sold('3', 7), showLable: '已取消' }] },
    { id: 'o2', showCode: 'XS2', products: [sold('1', 100)] },
  ],
} as ConsignmentSettlement

test('both sales of an item are taken out together, and the sum says so', async () => {
  vi.spyOn(orderService, 'getSettleDetail').mockResolvedValue(ok(settlement))
  const send = vi.spyOn(orderService, 'cancelSettleOrder').mockResolvedValue(ok(null))
  await openForm(Cancel, { editInfo: settlement }, { asks: [], next: [] })
  const boxes = () => [...document.querySelectorAll<HTMLElement>('[role=checkbox]')]
  const ticked = () => boxes().map(({ ariaChecked }) => ariaChecked === 'true')
  const says = (text: string) => vi.waitFor(() => expect(document.body.textContent.replace(/\s/g, '')).toContain(text))
  await says('共3件，结款合计:¥230')
  boxes()[0]!.click()
  await says('共1件，结款合计:¥30')
  expect(ticked()).toEqual([false, true, false])
  boxes()[1]!.click()
  boxes()[2]!.click()
  await says('共2件，结款合计:¥200')
  await tap('确认取消')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith({ id: 's1', cancelMemo: '', detailsId: ['1'] }))
})
