import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import type { BookedOrder } from '@/models/reservation'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import Detail from './reserve-particulars.vue'

const good = {
  productInfo: {
    id: 'g1',
    showCode: '60101',
    name: 'Kelly',
    imageUrl: '',
    source: { name: '' },
    shop: { name: '' },
    warehouse: { name: '' },
  },
  count: 2,
  estimatePrice: 900,
  depositPrice: 100,
  billingStatus: 1,
}
const order = {
  id: 'b1',
  showCode: 'YD1',
  orderStatus: 1,
  receiptStatus: 1,
  refundStatus: 3,
  editStatus: true,
  receivables: 200,
  refundAmount: 40,
  estimateAmount: 1800,
  depositAmount: 200,
  createTime: '',
  customer: { id: 'c1', name: '张婉', codeName: '0001' },
  shop: { id: 's1', name: '' },
  details: [{ products: [good] }, { id: 'o1', showCode: 'XS1', products: [{ ...good, billingStatus: 2 }] }],
} as BookedOrder

async function open(change: Partial<BookedOrder>) {
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue({ code: 200, msg: '', data: { ...order, ...change } })
  useUserStore().permission.powerList = ['sale_bill']
  const nothing = { render: () => null }
  const shell = await startPages({
    home: nothing,
    detail: Detail,
    'pages/sell/detail/detail': nothing,
    'pages/sell/edit/edit': nothing,
    'pages/reserve/cancel/cancel': nothing,
  })
  await shell.open('detail?id=b1')
  await flushPromises()
  return shell
}
const shown = (...texts: string[]) => texts.filter((text) => document.body.textContent.includes(text))

test.each<[string, Partial<BookedOrder>, string[]]>([
  ['nothing came in', {}, ['编辑', '取消预订', '销售开单']],
  ['all came in', { receiptStatus: 2 }, ['取消预订', '销售开单']],
  ['a part came in, and a part was billed', { orderStatus: 2, receiptStatus: 5 }, ['编辑', '取消预订', '销售开单']],
  ['billed', { orderStatus: 3, receiptStatus: 2 }, []],
  ['billed, with money to pay back', { orderStatus: 3, receiptStatus: 2, refundStatus: 1 }, ['退款金额']],
  ['cancelled before anything came in', { orderStatus: 4 }, []],
  ['cancelled when a part had come in', { orderStatus: 4, receiptStatus: 5, refundStatus: 1 }, ['退款金额']],
])('what a reservation offers: %s', async (_, change, expected) => {
  await open(change)
  expect(shown('编辑', '取消预订', '销售开单', '退款金额')).toEqual(expected)
})

test.each<[string, Partial<BookedOrder>, string]>([
  ['that the wallet has got in part', { payInfo: { receivable: 40, walletAmount: 10 } }, '¥40部分已付'],
  ['with what was paid too much for its sale', { payInfo: { receivable: 60 } }, '¥60未付'],
  ['that is hidden', { refundAmount: '***', payInfo: { receivable: 40, walletAmount: 10 } }, '¥***部分已付'],
  ['that went back with the sale', { refundStatus: 3 }, '¥40'],
])('the refund of a cancelled reservation %s', async (_, change, expected) => {
  await open({ orderStatus: 4, receiptStatus: 2, refundStatus: 1, ...change })
  const rows = [...document.querySelectorAll('.row')].map(({ textContent }) => textContent.replace(/\s/g, ''))
  expect(rows).toContain(`退款金额${expected}`)
})

test('it leads to the sale that billed a part, and hands on what waits', async () => {
  const shell = await open({ orderStatus: 2, receiptStatus: 2 })
  const tap = async (name: string) => {
    ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click()
    await flushPromises()
    const { route, query } = shell.top()!
    await shell.back()
    return [route.path, query]
  }
  expect(document.body.textContent).toContain('共4件')
  expect(await tap('关联销售单：XS1')).toEqual(['pages/sell/detail/detail', { id: 'XS1' }])
  expect(await tap('取消预订')).toEqual([
    'pages/reserve/cancel/cancel',
    { reservation: expect.objectContaining({ id: 'b1', productInfo: [order.details[0]] }) },
  ])
  expect(await tap('销售开单')).toEqual(['pages/sell/edit/edit', { bookId: 'b1' }])
})
