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

test('of hundreds of goods only those in sight are drawn; a tick that was taken away far down is not lost on the way back', async () => {
  const products = Array.from({ length: 400 }, (_, at) => sold(String(at), 100))
  const editInfo = { ...settlement, details: [{ id: 'o1', showCode: 'XS1', products }] }
  const shell = await openForm(Cancel, { editInfo }, { asks: [], next: [] })
  const box = (at: number) => document.querySelector<HTMLElement>(`[role=checkbox][aria-label="Kelly ${at}"]`)
  await vi.waitFor(() => expect(box(0)).toBeTruthy())
  expect(box(399)).toBeNull()
  const view = box(0)!.closest('.scrolls')!
  await vi.waitFor(() => {
    view.scrollTop = 1e6
    expect(box(399)).toBeTruthy()
  })
  box(399)!.click()
  await vi.waitFor(() => expect(box(399)!.ariaChecked).toBe('false'))
  view.scrollTop = 0
  await vi.waitFor(() => expect(box(0)).toBeTruthy())
  await vi.waitFor(() => expect(shell.state.busy).toBe(false))
  shell.pressBack()
  await vi.waitFor(() => expect(document.body.textContent).toContain('是否确认退出取消结款'))
})
