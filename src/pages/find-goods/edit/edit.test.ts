import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import { newLine } from '@/models/collection'
import type { DepositMatch, DepositMatchPayload, EditedMatch } from '@/models/sourcing'
import { changes } from '@/services/changes'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import Edit from './edit.vue'

const customers = 'pages/picker-pages/customer-order'
const collection = 'pages/picker-pages/collection-detail-merchants'
const stored = {
  customer: { id: 'c1', name: '张婉', showCode: '0001' },
  budgetAmount: 900,
  depositAmount: 0,
  matchCycle: 30,
  seller: { id: 'anna', name: '安娜' },
  productInfo: { name: 'Kelly', brand: { id: '4', name: '爱马仕' }, category: { id: '101' }, newOrold: { id: 'A' } },
  imgUrlList: [
    { url: 'film', type: 2 },
    { url: 'photo', type: 1 },
  ],
  receiptInfo: { id: 'r1', accounts: [], imgList: [], totalCollectionAmount: 80, walletAmount: 80 },
} satisfies EditedMatch

beforeEach(() => {
  vi.restoreAllMocks()
  Object.assign(useUserStore().userInfo, { userId: 'anna', userName: '安娜' })
  useAppStore().dictionary = [{ value: 'ProductNewOrOld', option: [{ id: 'A', name: 'A-轻微使用痕迹' }] }]
  vi.spyOn(orgService, 'getShopsByUserId').mockImplementation(async ({ userId }) =>
    ok(
      userId === 'bo'
        ? []
        : [
            { shopId: 's1', shopName: '静安店' },
            { shopId: 's2', shopName: '徐汇店' },
          ],
    ),
  )
  vi.spyOn(orderService, 'getBookedOrderInfo').mockResolvedValue(ok(structuredClone(stored)))
  vi.spyOn(orderService, 'getFindGoodDetail').mockResolvedValue(ok({ shop: { id: 's2' } } as DepositMatch))
  vi.spyOn(goodService, 'getBrandCategoryInText').mockResolvedValue(
    ok({ brand: { id: '9', name: '香奈儿' }, category: { id: '101' } }),
  )
})

const open = (query: string) =>
  openForm(Edit, query, {
    asks: [customers, 'pages/picker-pages/employee', 'pages/picker-pages/brand', collection],
    next: ['pages/find-goods/edit/success', 'pages/find-goods/edit/success-gathering'],
  })
const field = (label: string) => row(label)!.querySelector('input')!
const says = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))
async function fill() {
  const shell = await open('')
  await pick('客户', customers, { id: 'c1', name: '张婉(0001)' })
  for (const [label, text] of [
    ['客户预算', '900'],
    ['定金', '100.5'],
    ['找货周期(天)', '30'],
  ] as const)
    type(field(label), text)
  await pick('品牌', 'pages/picker-pages/brand', { id: '4', name: '爱马仕' })
  type(field('名称'), 'Kelly')
  field('名称').blur()
  await flushPromises()
  row('成色')!.querySelector<HTMLElement>('.picker-layout')!.click()
  await flushPromises()
  document.querySelector<HTMLElement>('[role=option]')!.click()
  await flushPromises()
  return shell
}

test("a new sourcing order lies in the seller's first shop; its name fills in only what was not chosen", async () => {
  const send = vi.fn(async (_: DepositMatchPayload) => ok({ id: 'm1', showCode: 'ZH1' }))
  vi.spyOn(orderService, 'serverFindGood').mockImplementation(send)
  const shell = await fill()
  await pick('收款明细', collection, {
    accounts: [{ ...newLine(), accountId: 'a', amount: '100.5', colType: 2 }],
    imgList: [],
    totalCollectionAmount: 100.5,
    walletAmount: 0,
  })
  await tap('确认新增')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith({
      id: '',
      shopId: 's1',
      customerId: 'c1',
      sellerId: 'anna',
      budgetAmount: '900',
      depositAmount: 100.5,
      matchCycle: '30',
      requirements: '',
      imgUrlList: [],
      productInfo: {
        name: 'Kelly',
        brand: { id: '4', name: '爱马仕' },
        category: { id: '101' },
        newOrold: { id: 'A' },
      },
      receiptInfo: {
        accounts: [{ accountId: 'a', amount: '100.5', colType: 2 }],
        imgList: [],
        totalCollectionAmount: 100.5,
        walletAmount: 0,
        id: undefined,
        receivable: '100.5',
      },
    }),
  )
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/find-goods/edit/success-gathering'))
})

test.each([
  ['the same customer', undefined],
  ['another customer', { id: 'c2', name: '李思(0002)' }],
])('an edited sourcing order keeps its shop, its pictures and a deposit of nothing: %s', async (_, other) => {
  const send = vi.fn().mockResolvedValue(ok(null))
  vi.spyOn(orderService, 'updateFindGood').mockImplementation(changes('sourcing', send))
  const announced = vi.spyOn(bus, 'emit')
  await open('id=m1&type=1')
  if (other) await pick('客户', customers, other)
  type(field('客户预算'), '1000')
  await tap('确认修改')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith(
      expect.objectContaining({
        id: 'm1',
        shopId: 's2',
        customerId: other ? 'c2' : 'c1',
        depositAmount: 0,
        imgUrlList: [
          { url: 'photo', type: 1 },
          { url: 'film', type: 2 },
        ],
        receiptInfo: expect.objectContaining({ id: 'r1', walletAmount: other ? 0 : 80 }),
      }),
    ),
  )
  const row = {
    id: 'm1',
    seller: { name: '安娜' },
    products: [
      {
        count: 1,
        depositPrice: 0,
        budgetAmount: '1000',
        matchCycle: '30',
        productInfo: { name: 'Kelly', newOrOld: 'A', imageUrl: 'photo' },
      },
    ],
  }
  await vi.waitFor(() =>
    expect(announced).toHaveBeenCalledWith(
      'REFRESH_EVENT',
      expect.arrayContaining(['sourcingPage', 'sourcing']),
      other ? undefined : row,
      expect.anything(),
    ),
  )
})

test("a colleague's sourcing order keeps its shop, even if its shop is known before its seller", async () => {
  Object.assign(useUserStore().userInfo, { userId: 'chen', userName: '陈浩' })
  const shops = [
    { shopId: 's1', shopName: '静安店' },
    { shopId: 's2', shopName: '徐汇店' },
  ]
  vi.mocked(orgService.getShopsByUserId).mockImplementation(async ({ userId }) =>
    ok(userId === 'chen' ? shops.slice(0, 1) : shops),
  )
  let answer = () => {}
  vi.mocked(orderService.getBookedOrderInfo).mockImplementationOnce(
    () => new Promise((done) => (answer = () => done(ok(structuredClone(stored))))),
  )
  const send = vi.spyOn(orderService, 'updateFindGood').mockResolvedValue(ok(null))
  await open('id=m1&type=1')
  await flushPromises()
  answer()
  await vi.waitFor(() => expect(field('客户预算').value).toBe('900'))
  await tap('确认修改')
  await vi.waitFor(() => expect(send.mock.calls[0]?.[0]).toMatchObject({ shopId: 's2' }))
})

test('what was paid in full locks the customer, the deposit and the seller', async () => {
  await open('id=m1&type=2')
  expect(
    ['客户', '客户预算', '定金', '找货周期(天)', '销售员'].filter((label) =>
      row(label)!.querySelector('input, .picker-layout:not(:disabled)'),
    ),
  ).toEqual(['客户预算', '找货周期(天)'])
})

test('a deposit that is paid while it is being edited stays as it was paid', async () => {
  const code = { ...newLine(), accountId: 'a', amount: 20, colType: 2 as const, colSetAccId: 7 }
  const paidBy = (settlementStatus: number): EditedMatch => ({
    ...stored,
    depositAmount: 100,
    receiptInfo: { ...stored.receiptInfo, accounts: [{ ...code, settlementStatus }], totalCollectionAmount: 100 },
  })
  vi.mocked(orderService.getBookedOrderInfo).mockResolvedValue(ok(paidBy(1)))
  const send = vi.spyOn(orderService, 'updateFindGood').mockResolvedValue(ok(null))
  await open('id=m1&type=1')
  type(field('定金'), '50')
  await pick('客户', customers, { id: 'c2', name: '李思(0002)' })
  vi.mocked(orderService.getBookedOrderInfo).mockResolvedValue(ok(paidBy(2)))
  await tap('确认修改')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('已恢复原值：\n客户：张婉(0001)\n定金：100\n收款明细已有更新'))
  await flushPromises()
  await tap('确认修改')
  await vi.waitFor(() =>
    expect(send.mock.calls[0]?.[0]).toMatchObject({
      customerId: 'c1',
      depositAmount: 100,
      receiptInfo: { walletAmount: 80, totalCollectionAmount: 100 },
    }),
  )
})

test('a collected deposit that the user may not see is never sent back', async () => {
  const send = vi.spyOn(orderService, 'updateFindGood')
  vi.mocked(orderService.getBookedOrderInfo).mockResolvedValue(ok({ ...stored, depositAmount: '***' }))
  await open('id=m1&type=2')
  await tap('确认修改')
  await says('暂无权限')
  expect(send).not.toHaveBeenCalled()
})

test('a seller without a shop, and amounts that can not be, are refused by name', async () => {
  const send = vi.spyOn(orderService, 'updateFindGood')
  answers['pages/modal/confirm'] = 'cancel'
  await open('id=m1&type=1')
  type(field('定金'), '901')
  await tap('确认修改')
  await says('客户预算大于定金')
  type(field('找货周期(天)'), '1000000')
  await tap('确认修改')
  await says('周期小于六位数')
  await pick('销售员', 'pages/picker-pages/employee', { id: 'bo', name: '阿波' })
  await tap('确认修改')
  await says('销售员没有所属门店')
  expect(send).not.toHaveBeenCalled()
})

test('the shop to which a colleague has moved an order stays when its budget is corrected', async () => {
  const send = vi.spyOn(orderService, 'updateFindGood').mockResolvedValue(ok(null))
  await open('id=m1&type=1')
  type(field('客户预算'), '1000')
  vi.mocked(orderService.getFindGoodDetail).mockResolvedValue(ok({ shop: { id: 's1' } } as DepositMatch))
  await tap('确认修改')
  await vi.waitFor(() => expect(send.mock.calls[0]?.[0]).toMatchObject({ shopId: 's1', budgetAmount: '1000' }))
})

test("an order whose shop the server doesn't name is edited, too, and belongs to its seller's first", async () => {
  vi.mocked(orderService.getFindGoodDetail).mockResolvedValue(ok({ id: 'm1' } as DepositMatch))
  const send = vi.spyOn(orderService, 'updateFindGood').mockResolvedValue(ok(null))
  await open('id=m1&type=1')
  type(field('客户预算'), '1000')
  await tap('确认修改')
  await vi.waitFor(() => expect(send.mock.calls[0]?.[0]).toMatchObject({ shopId: 's1', budgetAmount: '1000' }))
})
