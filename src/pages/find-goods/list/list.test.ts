import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import type { ProductDetails } from '@/models/good/record'
import type { DepositMatch, DepositMatchRow } from '@/models/sourcing'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import FindList from './list.vue'

const wanted = {
  productInfo: { name: 'Birkin 30', newOrOld: 'SA' },
  depositPrice: 1000,
  budgetAmount: 90000,
  matchCycle: 30,
  surplusTime: -3,
  timeout: 3,
  count: 1,
}
const row: DepositMatchRow = {
  id: '5',
  matchStatus: 1,
  receiptStatus: 1,
  customer: { name: '王', shopCode: '0001' },
  seller: { name: '周敏' },
  createTime: '2026-02-09 10:00',
  products: [wanted],
}
const list = vi.spyOn(orderService, 'getFindGoodList')
const asked = () => {
  const { select, shortcut } = list.mock.lastCall![0] as unknown as {
    select: Record<string, unknown>
    shortcut: object
  }
  return { select, shortcut: JSON.parse(JSON.stringify(shortcut)) }
}

beforeEach(async () => {
  list.mockReset().mockImplementation(async () =>
    ok({
      list: [structuredClone(row)],
      total: 1,
      orderQuantity: '1/单',
      timeoutQuantity: '7/件',
      depositAmount: '1000/元',
    }),
  )
  const filter = { setup: () => (void useAnswerPage().answer({ newOrold: ['10002003'], payment: [2] }), () => null) }
  await startPages({
    home: { render: () => null },
    'pages/find-goods/list/list': FindList,
    'pages/find-goods/filter/filter': filter,
  })
  await openPage('pages/find-goods/list/list')
  await vi.waitFor(() => expect(document.querySelector('.dated-card')).toBeTruthy())
})

test('each tab has a sort of its own until another is chosen; only one of both holds', async () => {
  expect(asked().shortcut).toEqual({ orderStatus: null, timeSort: 1 })
  await page.getByRole('tab', { name: '已找到' }).click()
  await expect.poll(() => asked().shortcut).toEqual({ orderStatus: 2, timeSort: 2 })
  await page.getByText('预算排序').click()
  await page.getByText('预算最多').click()
  await expect.poll(() => asked().shortcut).toEqual({ orderStatus: 2, budgetSort: 1 })
  await page.getByText('筛选').click()
  await expect.poll(asked).toMatchObject({
    shortcut: { orderStatus: 2, budgetSort: 1 },
    select: { newOrold: ['10002003'], newOrOld: ['10002003'], cycleRange: [2] },
  })
  await page.getByText('最近创建').click()
  await page.getByText('剩余时间最少').click()
  await expect.poll(() => asked().shortcut).toEqual({ orderStatus: 2, timeSort: 3 })
  await page.getByRole('tab', { name: '已取消' }).click()
  await expect.poll(() => asked().shortcut).toEqual({ orderStatus: 4, timeSort: 4 })
  await expect.poll(() => document.querySelector('.figures')!.textContent).toContain('0超时商品')
})

test('the figures come with the rows, and are asked for again when one has changed', async () => {
  await expect.element(page.getByText('超时商品')).toBeVisible()
  expect(list).toHaveBeenCalledOnce()
  list.mockImplementation(async () =>
    ok({
      list: [{ ...row, seller: { name: '何欣' } }],
      total: 1,
      orderQuantity: '1/单',
      timeoutQuantity: '0/件',
      depositAmount: '2500/元',
    }),
  )
  dispatchRefreshEvent('sourcing', { id: '5', seller: { name: '何欣' }, products: [wanted] })
  await expect.element(page.getByText('何欣')).toBeVisible()
  await expect.poll(() => document.querySelector('.figures')!.textContent).toContain('2500')
})

test.each([
  ['waits for the shelf: the list stays where it is', 2, '该商品未上架，请上架后再试', 2],
  ['a colleague has just sold: the list loads again', 3, '该单已开单', 3],
])('who bills a found item that %s', async (_, orderStatus, told, times) => {
  useUserStore().permission.powerList = ['sale_bill']
  list.mockImplementation(async () => ok({ list: [{ ...row, matchStatus: 2 }], total: 1 }) as never)
  await page.getByRole('tab', { name: '已找到' }).click()
  const details = [{ products: [{ productInfo: { id: 'g1' } }] }]
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(ok({ orderStatus, details } as DepositMatch))
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(ok({ status: 1 } as ProductDetails))
  await page.getByRole('button', { name: '开单' }).click()
  await expect.element(page.getByText(told)).toBeVisible()
  await expect.poll(() => list.mock.calls.length).toBe(times)
})

test.each([
  ['cancels an order', 'sold', '取消', 3, '该单已成交'],
  ['cancels an order', 'cancelled', '取消', 4, '该单已取消'],
  ['enters what was found for an order', 'found for', '找到商品', 2, '该单已找到'],
])('who %s is told at the first tap if a colleague has %s it', async (_, __, name, orderStatus, told) => {
  const customer = { id: '9', name: '王' }
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(ok({ orderStatus, customer } as DepositMatch))
  await page.getByRole('button', { name, exact: true }).click()
  await expect.element(page.getByText(told)).toBeVisible()
  await expect.poll(() => list.mock.calls.length).toBe(2)
})

test('who enters what was found chooses at once where it is, however slow the line is', async () => {
  vi.spyOn(orderService, 'getFindGoodDetail').mockReturnValue(new Promise(() => {}))
  await page.getByRole('button', { name: '找到商品' }).click()
  await expect.element(page.getByText('（从现有库存中进行选择）')).toBeVisible()
})
