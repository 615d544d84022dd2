import { expect, it } from 'vitest'
import type { SaleOrder } from '@/models/order/record'
import { drawReceipt } from './pictures/receipt'

it.each([
  [1, 1],
  [15, 2],
  [40, 4],
])('lists %i goods with their whole names, and the footer, on %i pages', (count, length) => {
  const name = (at: number) => `${at + 1}号 爱马仕 Kelly 28 金棕色 Togo 金扣 附原装防尘袋 雨衣 锁匙 购买小票`
  const footer = '请妥善保管此单据。'.repeat(26)
  const order = {
    showCode: 'XS1',
    sellTime: '2026-10-01 12:30:00',
    customer: { name: '测试客户' },
    realAmount: '1280000',
    depositAmount: '0',
    products: Array.from({ length: count }, (_, at) => ({
      productInfo: { name: name(at) },
      count: 1,
      finalAmount: '1280000',
    })),
  } as unknown as SaleOrder
  const pages = drawReceipt('壹藏名品', order, footer)
  expect(pages).toHaveLength(length)
  const texts = pages.flatMap((page) => [...page.matchAll(/ y="(\d+)"[^>]*>([^<]+)<\/text>/g)])
  const printed = texts.map(([, , text]) => text!.replaceAll(' ', '')).join('')
  const goods = printed.replaceAll('x1¥1280000', '')
  for (let at = 0; at < count; at++) expect(goods).toContain(name(at).replaceAll(' ', ''))
  expect(printed).toContain(footer)
  expect(Math.max(...texts.map(([, y]) => Number(y)))).toBeLessThan(1190)
})
