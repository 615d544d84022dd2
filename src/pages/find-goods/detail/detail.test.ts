import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { button, startPages, tapIn } from '@/components/testing'
import type { ProductDetails } from '@/models/good/record'
import type { DepositMatch, FoundProduct } from '@/models/sourcing'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import { RequestFailure } from '@/utils/request/transport'
import Detail from './detail.vue'

const product = {
  productInfo: {
    id: 'g1',
    showCode: '60101',
    name: 'Kelly 28',
    imageUrl: '',
    source: { name: '' },
    shop: { name: '' },
    warehouse: { name: '' },
  },
  sellPrice: 900,
  costPrice: '***',
} as FoundProduct
const match = {
  id: 'm1',
  showCode: 'ZH1',
  orderStatus: 1,
  receiptStatus: 1,
  refundStatus: 3,
  editStatus: true,
  refundAmount: 40,
  depositAmount: 100,
  budgetAmount: 900,
  matchCycle: 7,
  createTime: '2026-12-01 10:00:00',
  nowTime: '2026-12-03 22:00:00',
  dealTime: '2026-12-08 11:00:00',
  cancelReason: 2,
  customer: { id: 'c1', name: '张婉', codeName: '0001' },
  shop: { id: 's1', name: '' },
  productInfo: {
    name: 'Kelly',
    brand: { id: '4', name: '爱马仕' },
    category: { id: '1', name: '手提包' },
    newOrold: { id: '' },
  },
  imgUrlList: [],
  details: [{ products: [product] }],
} as DepositMatch

/** The questions and tips that were shown. */
const asked: string[] = []
async function open(change: Partial<DepositMatch>, rights = ['sale_bill']) {
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue({ code: 200, msg: '', data: { ...match, ...change } })
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(ok({ status: 3 } as ProductDetails))
  useUserStore().permission.powerList = rights as never
  const nothing = { render: () => null }
  const agree = {
    setup() {
      asked.push(usePage<{ message: string }>().query.message)
      void useAnswerPage().answer('confirm')
      return () => null
    },
  }
  const shell = await startPages({
    home: nothing,
    detail: Detail,
    'pages/modal/confirm': agree,
    'pages/good/edit/edit': { setup: () => (void useAnswerPage().answer({ id: 'g9' }), () => null) },
    'pages/find-goods/edit/edit': nothing,
    'pages/find-goods/cancel/cancel': nothing,
    'pages/sell/edit/edit': nothing,
  })
  await shell.open('detail?id=m1')
  await flushPromises()
  return shell
}
const telling = [
  '编辑',
  '取消订单',
  '重新找货',
  '正式开单',
  'Kelly 28',
  '剩余：4天',
  '超时：0天',
  '关联销售单',
  '客户放弃',
  '退款金额',
  '未付',
]

test.each<[string, Partial<DepositMatch>, string[]]>([
  ['sought', {}, ['编辑', '取消订单', '剩余：4天']],
  ['sought for too long', { matchCycle: 2 }, ['编辑', '取消订单', '超时：0天']],
  ['found', { orderStatus: 2 }, ['取消订单', '重新找货', '正式开单', 'Kelly 28', '剩余：4天']],
  [
    'found, but not told what',
    { orderStatus: 2, details: undefined },
    ['取消订单', '重新找货', '正式开单', '剩余：4天'],
  ],
  ['sold an hour late', { orderStatus: 3 }, ['Kelly 28', '超时：0天', '关联销售单']],
  ['cancelled before anything came in', { orderStatus: 4, details: undefined }, ['客户放弃']],
  [
    'cancelled when a part had come in',
    { orderStatus: 4, details: [], receiptStatus: 5, refundStatus: 1 },
    ['客户放弃', '退款金额', '未付'],
  ],
  ['cancelled with nothing to pay back', { orderStatus: 4, receiptStatus: 2 }, ['Kelly 28', '客户放弃', '退款金额']],
])('what a sourcing order tells and offers: %s', async (_, change, expected) => {
  await open(change)
  expect(telling.filter((text) => document.body.textContent.includes(text))).toEqual(expected)
})

test.each<[string, Partial<DepositMatch>, string[], string]>([
  ['编辑', { editStatus: false }, ['sale_bill'], 'detail'],
  ['取消订单', { editStatus: false }, [], 'pages/find-goods/cancel/cancel'],
  ['编辑', { receiptStatus: 2 }, [], 'pages/find-goods/edit/edit'],
  ['正式开单', { orderStatus: 2 }, [], 'detail'],
  ['正式开单', { orderStatus: 2 }, ['sale_bill'], 'pages/sell/edit/edit'],
])('%s with %o and the rights %o', async (name, change, rights, path) => {
  const shell = await open(change, rights)
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click()
  await flushPromises()
  expect(shell.top()!.route.path).toBe(path)
})

test.each([
  ['waits for the shelf', ok({ status: 1 } as ProductDetails), 'detail'],
  ['is out of the sight of who sells it', { code: 403, msg: '', data: null }, 'pages/sell/edit/edit'],
])('the sale of a found item that %s', async (_, answer, path) => {
  const shell = await open({ orderStatus: 2 })
  vi.mocked(goodService.getGoodBaseDetail).mockResolvedValue(answer)
  await tapIn('button', '正式开单')
  await flushPromises()
  expect(shell.top()!.route.path).toBe(path)
  expect(document.body.textContent.includes('该商品未上架，请上架后再试')).toBe(path === 'detail')
})

test('a sourcing order that another phone has changed shows where it stands once an attempt is refused', async () => {
  await open({ orderStatus: 2, editStatus: false })
  vi.spyOn(orderService, 'againFindGood').mockResolvedValue({ code: 500, msg: '该找货单没有已找到的商品', data: null })
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue({ code: 200, msg: '', data: match })
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('重新找货'))!.click()
  await vi.waitUntil(() => button('找到商品'))
})

test.each([
  ['is linked right away', 1, 'g1', 2, undefined],
  ['stays linked if that has arrived', 2, 'g9', 1, '该操作已经完成'],
  ['is not called linked if a colleague has found another one', 2, 'g1', 1, '您选择的商品没有关联'],
])('a new item whose link to the order got no answer %s', async (_, orderStatus, found, times, told) => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  await open({ editStatus: false }, ['products_add'])
  const link = vi.spyOn(orderService, 'soughtFindGood').mockResolvedValue({ code: 200, msg: '', data: null })
  link.mockImplementationOnce(async () => {
    vi.mocked(orderService.getFindGoodDetail).mockResolvedValue({
      code: 200,
      msg: '',
      data: {
        ...match,
        orderStatus,
        details: [{ products: [{ ...product, productInfo: { ...product.productInfo, id: found } }] }],
      },
    })
    throw new RequestFailure(-1, '')
  })
  for (const choice of ['找到商品', '新增商品']) await tapIn('button', choice)
  await vi.waitUntil(() => vi.mocked(orderService.getFindGoodDetail).mock.calls.length > 2)
  await flushPromises()
  expect(link.mock.calls).toEqual(Array(times).fill([{ id: 'm1', productId: 'g9' }]))
  if (told) expect(asked.at(-1)).toContain(told)
})
