import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tap, tapText } from '@/components/testing'
import { answers, asked, openForm, pick } from '@/layout-components/forms/testing'
import { type ReceivablesInfo, emptyCollection, newLine } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { PurchaseReturn, PurchaseReturnPayload } from '@/models/purchase-return'
import type { GoodListItem } from '@/models/good/list'
import type { ProductBase } from '@/models/good/record'
import { creates } from '@/services/creates'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { goBack, usePage } from '@/shell'
import { toUrl } from '@/shell/address'
import { RequestFailure } from '@/utils/request/transport'
import ReturnCreate from './create.vue'
import ReturnEdit from './edit.vue'

const blank = { render: () => null }
const line = { name: 'Kelly', showCode: '601', imgUrl: '', shopName: '', wareHouse: '' }
const named = { id: '1', name: '' }
beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(goodService, 'getGoodDetail').mockResolvedValue(ok({ provider: named } as ProductBase))
  vi.spyOn(inventoryService, 'loadPurchaseList').mockResolvedValue(ok({ list: [], total: 0 }))
})

test.each([
  [300, 300],
  ['***', '***'],
])('a bag that cost %s: the refund is told as %s', async (costPrice, told) => {
  let shouldGet: unknown
  const collection = {
    setup() {
      shouldGet = usePage().query.shouldGet
      return blank.render
    },
  }
  const shell = await startPages({ home: blank, edit: ReturnEdit, 'pages/picker-pages/collection-detail': collection })
  const products = [
    {
      productInfo: { ...named, showCode: '601', imageUrl: '', source: named, shop: named, warehouse: named },
      count: 1,
      costPrice,
      costPayStatus: 2,
    },
  ]
  const item = {
    id: '5',
    returnTime: '2026-12-01',
    products,
    customer: named,
    receivablesInfo: { ...emptyCollection(), receivable: 300 },
  }
  vi.spyOn(inventoryService, 'loadPurchaseDetail').mockResolvedValue(ok(item as unknown as PurchaseReturn))
  await shell.open(toUrl('edit', { item }))
  await flushPromises()
  ;[...document.querySelectorAll<HTMLElement>('*')]
    .findLast(({ textContent }) => textContent.trim() === '我方收取款项的账户明细')!
    .click()
  await expect.poll(() => shouldGet).toBe(told)
})

/** Two collect a refund at once, the colleague first. Answers what is sent for the user. */
async function collectTwice(receiptStatus: number) {
  const item = { id: '5', returnTime: '2026-12-01', products: [], customer: named }
  const paid = (accountId: string, colSetAccId = 0) => ({
    ...emptyCollection(),
    accounts: [{ ...newLine(), accountId, amount: 200, colSetAccId }],
    totalCollectionAmount: 200,
  })
  const load = vi.spyOn(inventoryService, 'loadPurchaseDetail')
  const give = (receivablesInfo: ReceivablesInfo, status = 1) =>
    load.mockResolvedValue(
      ok({ ...item, receiptStatus: status, receivablesInfo: { ...receivablesInfo, receivable: 300 } } as never),
    )
  const send = vi.spyOn(inventoryService, 'editPurchaseReturn').mockResolvedValue(ok(null))
  give(emptyCollection())
  const page = 'pages/picker-pages/collection-detail'
  await openForm(ReturnEdit, { item }, { asks: [page], next: [] })
  await pick('收款明细', page, paid('a'))
  give(paid('b', 7), receiptStatus)
  await tap('保存')
  return send
}

test('a refund that a colleague has collected, too, is asked about before it is booked twice', async () => {
  const send = await collectTwice(ReceiptType.PortionGet)
  await vi.waitFor(() => expect(asked.at(-1)).toContain('收款明细已有更新'))
  await flushPromises()
  answers['pages/modal/confirm'] = 'cancel'
  await tap('保存')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('收款明细金额与应收款项金额不相等'))
  expect(send).not.toHaveBeenCalled()
})

test('what is collected of a refund that has just come in is taken out again', async () => {
  const send = await collectTwice(ReceiptType.Get)
  await vi.waitFor(() => expect(asked.at(-1)).toContain('您填写的以下收款没有计入'))
  expect(send).not.toHaveBeenCalled()
  await tap('保存') // as who was not answered does
  await vi.waitFor(() => expect(asked.at(-1)).toContain('该操作已经完成'))
  expect(send).not.toHaveBeenCalled()
})

test.each([
  ['sent off', { shipmentStatus: 1, receiptStatus: 1 }],
  ['paid for', { shipmentStatus: 2, receiptStatus: 2 }],
])('a return that a colleague has %s is not edited, and the user knows it at once', async (_, state) => {
  const item = { id: '5', returnTime: '2026-12-01', products: [], customer: named }
  vi.spyOn(inventoryService, 'loadPurchaseDetail').mockResolvedValue(ok({ ...item, ...state } as never))
  const shell = await openForm(ReturnEdit, { item }, { asks: [], next: [] })
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'))
  expect(asked).toEqual(['该单已发货或已收款，不能再修改'])
})

/** Lets the server accept new returns. */
function acceptNew() {
  const create = vi.fn(async (_: PurchaseReturnPayload) => ok(null))
  vi.spyOn(inventoryService, 'createPurchaseReturn').mockImplementation(
    creates('purchaseReturn', create, { what: '采购退货单', look() {} }),
  )
  return create
}

test.each([
  ['an unpaid bag is booked nowhere, and the user knows it', 1, 300, []],
  ['a bag whose cost the user may not see is booked', 2, '***', [expect.objectContaining({ accountId: 'a' })]],
])('what the provider pays for %s', async (_, paymentStatus, costPrice, accounts) => {
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [], total: 0 }))
  const create = acceptNew()
  const product = { ...line, id: '1', count: '1', costPrice }
  const page = 'pages/picker-pages/collection-detail'
  await openForm(ReturnCreate, { product, paymentStatus, customer: named }, { asks: [page], next: [] })
  const entered = [{ ...newLine(), accountId: 'a', amount: 500 }]
  await pick('收款明细', page, { ...emptyCollection(), accounts: entered, totalCollectionAmount: 500 })
  await tapText('请选择', '成色不符')
  await tap('确认退货')
  await vi.waitFor(() => expect(create).toHaveBeenCalledOnce())
  expect(asked.some((question) => question?.includes('已填写的收款¥500不会入账'))).toBe(!accounts.length)
  expect(create.mock.calls[0]![0].receivablesInfo).toMatchObject({ accounts })
})

test('a refund whose amounts the user may not see is never sent back', async () => {
  const product = {
    productInfo: { ...named, source: named, shop: named, warehouse: named },
    count: 1,
    costPrice: '***',
  }
  const item = { id: '5', returnTime: '2026-12-01', products: [product], customer: named }
  const accounts = [{ ...newLine(), accountId: 'a', amount: '***', colSetAccId: 7 }]
  const receivablesInfo = { ...emptyCollection(), accounts, receivable: '***' }
  vi.spyOn(inventoryService, 'loadPurchaseDetail').mockResolvedValue(ok({ ...item, receivablesInfo } as never))
  const send = vi.spyOn(inventoryService, 'editPurchaseReturn').mockResolvedValue(ok(null))
  await openForm(ReturnEdit, { item }, { asks: [], next: [] })
  await tap('保存')
  await vi.waitFor(() => expect(document.body.textContent).toContain('暂无权限'))
  expect(send).not.toHaveBeenCalled()
})

const [known, corrected] = ['南城', '北城'].map((name, at) => ({ id: `provider${at}`, name }))
test.each([
  ['the provider whom it has by now', ok({ provider: corrected } as ProductBase), corrected],
  ['the one of the page before, if it was deleted', { code: 500, msg: '该商品已被删除', data: null }, known],
])('an item goes back to %s', async (_, answer, provider) => {
  vi.spyOn(goodService, 'getGoodDetail').mockResolvedValue(answer)
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [], total: 0 }))
  const create = acceptNew()
  let choice: unknown
  const picker = { setup: () => ((choice = usePage().query), blank.render) }
  const pages = { home: blank, create: ReturnCreate, 'pages/picker-pages/good-batch-picker': picker }
  const shell = await startPages(pages)
  const product = { ...line, id: '1', count: '1', costPrice: 300 }
  await shell.open(toUrl('create', { product, customer: known }))
  await tapText('搜索')
  await vi.waitFor(() => expect(choice).toMatchObject({ defaultParams: { provider: [provider!.id] } }))
  await goBack()
  await tapText('请选择', '成色不符')
  await tap('确认退货')
  await vi.waitFor(() => expect(create).toHaveBeenCalledWith(expect.objectContaining({ customerId: provider!.id })))
})

test.each([
  [
    'a batch from a peer',
    {
      products: [
        { ...line, id: '1', count: '2', costPrice: 300 },
        { ...line, id: '2', count: '1', costPrice: 50 },
      ],
    },
    ['1', '2'],
    /成本合计:￥650.*应收合计:￥600/,
  ],
  [
    'a batch one piece of which lies in another warehouse',
    { products: [{ ...line, id: '3', count: '3', costPrice: 100 }] },
    ['3'],
    /x2.*共2件，成本合计:￥200.*应收合计:￥200/,
  ],
  [
    'an item whose page was opened before it was paid for',
    { product: { ...line, id: '1', count: '1', costPrice: 300 }, paymentStatus: 1 },
    ['1'],
    /成本合计:￥300.*应收合计:￥300/,
  ],
])('of %s, what was paid for is claimed', async (_, handedOver, ids, sums) => {
  const list = [
    { id: '1', costPaymentStatus: 2 },
    { id: '2', costPaymentStatus: 1 },
    { id: '3', costPaymentStatus: 2, productCount: 2 },
  ] as GoodListItem[]
  const ask = vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list, total: 2 }))
  const shell = await startPages({ home: blank, create: ReturnCreate })
  await shell.open(toUrl('create', { ...handedOver, customer: named }))
  await expect.poll(() => document.body.textContent.replace(/\s/g, '')).toMatch(sums)
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ productId: ids }))
})

test('a cost that was paid while the form was open is claimed, and seen before the goods go back', async () => {
  const rows = (costPaymentStatus: number) =>
    ok({ list: [{ id: '1', costPrice: 300, costPaymentStatus }] as GoodListItem[], total: 1 })
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValueOnce(rows(1)).mockResolvedValue(rows(2))
  const create = acceptNew()
  const product = { ...line, id: '1', count: '1', costPrice: 300 }
  await openForm(ReturnCreate, { product, customer: named }, { asks: [], next: [] })
  await tapText('请选择', '成色不符')
  await tap('确认退货')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('成本刚有变动')]))
  expect(document.body.textContent.replace(/\s/g, '')).toContain('应收合计:￥300')
  expect(create).not.toHaveBeenCalled()
  await tap('确认退货')
  await vi.waitFor(() =>
    expect(create).toHaveBeenCalledWith(
      expect.objectContaining({ receivablesInfo: expect.objectContaining({ receivable: '300' }) }),
    ),
  )
})

test.each([
  ['sold', { status: 4 }, '「Kelly」商品已下架，暂时不能退货'],
  ['reserved', { status: 3, isBooked: 1 }, '「Kelly」商品已被预订，暂时不能退货'],
])(
  'a bag that a colleague has just %s is named as soon as the form opens, until it is removed',
  async (_, now, text) => {
    const list = [{ id: '1', name: 'Kelly', ...now }] as GoodListItem[]
    vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list, total: 1 }))
    const product = { ...line, id: '1', count: '1', costPrice: 300 }
    await openForm(ReturnCreate, { product, customer: named }, { asks: [], next: [] })
    await expect.poll(() => document.body.textContent).toContain(text)
    document.querySelector<HTMLElement>('[aria-label^="移除"], [aria-label^="删除"]')!.click()
    await expect.poll(() => document.body.textContent).not.toContain(text)
  },
)

test('a batch goes back to its provider, apart from a bag for which he was corrected', async () => {
  const list = [corrected!, known!].map(({ name }, id) => ({
    id: String(id),
    name: `Kelly ${id}`,
    provider: name,
    status: 3,
  }))
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: list as GoodListItem[], total: 2 }))
  vi.spyOn(goodService, 'getGoodDetail').mockResolvedValue(ok({ provider: corrected } as ProductBase))
  const products = list.map(({ id }) => ({ ...line, id, count: '1', costPrice: 300 }))
  await openForm(ReturnCreate, { products, customer: known }, { asks: [], next: [] })
  await expect.poll(() => document.body.textContent).toContain('「Kelly 0」的来源方是「北城」，暂时不能退货')
  expect(document.body.textContent).toContain('客户南城')
})

test('a form with such a bag can still be saved after the way back to it on a broken line', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const list = [{ id: '1', name: 'Kelly', status: 4 }] as GoodListItem[]
  const ask = vi.spyOn(goodService, 'getGoodListNew').mockResolvedValueOnce(ok({ list, total: 1 }))
  ask.mockRejectedValue(new TypeError('Failed to fetch'))
  const product = { ...line, id: '1', count: '1', costPrice: 300 }
  const collection = 'pages/picker-pages/collection-detail'
  await openForm(ReturnCreate, { product, customer: named }, { asks: [collection], next: [] })
  await expect.poll(() => document.body.textContent).toContain('暂时不能退货')
  await tapText('我方收取款项的账户明细')
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2))
  await flushPromises()
  expect(document.body.textContent).not.toContain('加载失败')
})

test('a bag that may have gone back without an answer is not said to be held', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const row = (status: number) => ok({ list: [{ id: '1', name: 'Kelly', status }] as GoodListItem[], total: 1 })
  const list = vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(row(3))
  acceptNew().mockImplementation(async () => {
    list.mockResolvedValue(row(4))
    throw new RequestFailure(-1, '')
  })
  const product = { ...line, id: '1', count: '1', costPrice: 300 }
  await openForm(ReturnCreate, { product, customer: named }, { asks: [], next: [] })
  await tapText('请选择', '成色不符')
  await tap('确认退货', '暂时无法确认')
  const times = list.mock.calls.length
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() => expect(list.mock.calls.length).toBeGreaterThan(times))
  await flushPromises()
  expect(document.body.textContent).not.toContain('暂时不能退货')
})

test.each([
  ['looked through them leaves without a question', 400],
  ['removed the last one is asked before he leaves', 399],
])('of hundreds of goods only those in sight are drawn; who has %s', async (_, left) => {
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [], total: 0 }))
  const products = Array.from({ length: 400 }, (_, at) => ({
    ...line,
    id: String(at),
    name: `Kelly ${at}`,
    count: '1',
    costPrice: 300,
  }))
  const shell = await openForm(ReturnCreate, { products, customer: named }, { asks: [], next: [] })
  const remove = (at: number) => document.querySelector<HTMLElement>(`[aria-label="移除Kelly ${at}"]`)
  await vi.waitFor(() => expect(remove(0)).toBeTruthy())
  expect(remove(399)).toBeNull()
  const view = remove(0)!.closest('.scrolls')!
  document.querySelector('textarea')!.focus()
  await vi.waitFor(() => {
    view.scrollTop = 1e6
    expect(remove(399)).toBeTruthy()
  })
  if (left < 400) remove(399)!.click()
  await vi.waitFor(() => expect(document.body.textContent.replace(/\s/g, '')).toContain(`共${left}件`))
  await vi.waitFor(() => expect(shell.state.busy).toBe(false))
  view.scrollTop = 0
  await vi.waitFor(() => expect(remove(0)).toBeTruthy())
  shell.pressBack()
  const asks = () => document.body.textContent.includes('是否确认退出采购退货')
  await vi.waitFor(() => expect([asks(), !!remove(0)]).toEqual([left < 400, left < 400]))
})
