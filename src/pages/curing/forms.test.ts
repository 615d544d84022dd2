import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { renewDay } from '@/hooks/current-day'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import type { ProductDetails } from '@/models/good/record'
import type { CollectionLine } from '@/models/collection'
import type { MaintainOrder } from '@/models/maintain'
import { goodService } from '@/services/good'
import { maintainService } from '@/services/maintain'
import { inDays, today } from '@/utils/day'
import Maintain from './maintain.vue'
import StockAdd from './stock-add.vue'
import { ok } from '@/services/testing'

const refused = { code: 500, msg: '', data: null }
const [goods, projects, brought, people, customers, collection, organizations] = [
  'pages/picker-pages/good-all-picker',
  'pages/picker-pages/maintain-project',
  'pages/curing/out-product',
  'pages/picker-pages/employee',
  'pages/picker-pages/customer',
  'pages/picker-pages/collection-detail',
  'pages/picker-pages/maintain-org',
] as const
const cleaning = { id: 'p', name: '清洁' }
const xu = { id: 'u', name: '徐凯' }

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(maintainService, 'getMaintainStock').mockResolvedValue(
    ok({ done: { id: 'w1', name: '养护仓' }, todo: { id: 'w2', name: '总仓' } }),
  )
  vi.spyOn(maintainService, 'checkCompleteFrequency').mockResolvedValue(ok({ products: [{ frequency: 3 }] }))
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(
    ok({
      imgUrlList: [
        { url: '/own.jpg', type: 1 },
        { url: '/film.mp4', type: 3 },
      ],
    } as ProductDetails),
  )
})
const open = (form: object, query: string) =>
  openForm(form, query, { asks: [goods, projects, brought, people, customers, collection, organizations], next: [] })
const field = (label: string) => row(label)!.querySelector('input')!
const fold = () => document.querySelector<HTMLElement>('.vnx-collapse > .head')!.click()
async function add(button: string, page: string, item: object) {
  answers[page] = item
  await tap(button)
  await vi.waitFor(() => expect(document.querySelector('.form-good')).toBeTruthy())
}

test('pictures stay when they are folded away, and the next item takes over nothing from a removed one', async () => {
  const send = vi.spyOn(maintainService, 'addStockMaintain').mockResolvedValue(refused)
  await open(StockAdd, 'type=1')
  await add('搜索', goods, [{ id: 'g1', name: 'Kelly', showCode: '1', imgUrl: '' }])
  await vi.waitFor(() => expect(document.querySelector('.form-good')!.textContent).toContain('已养护3次'))
  await pick('养护项目', projects, [cleaning])
  await tap('养护成本')
  type(field('养护成本'), '80.555')
  type(field('养护周期(天)'), '7')
  fold()
  await vi.waitFor(() => expect(document.querySelector('[role=checkbox]')).toBeTruthy())
  document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  fold()
  await tap('确认新增')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        isTransfer: 1,
        hasCost: 1,
        hasIncome: 2,
        products: [
          { id: 'g1', wareHouseId: 'w1', cost: '80.56', income: '0', projectId: ['p'], imgList: ['/own.jpg'] },
        ],
      }),
    ),
  )

  await tap('养护收入')
  type(field('养护收入'), '200')
  await pick('收款明细', collection, {
    accounts: [{ accountId: 'a', amount: '200', colType: 1 }],
    imgList: [],
    walletAmount: 0,
    totalCollectionAmount: 200,
  })
  document.querySelector<HTMLElement>('[aria-label=移除Kelly]')!.click()
  await vi.waitFor(() => expect(document.querySelector('.form-good')).toBeNull())
  await add('搜索', goods, [{ id: 'g2', name: 'Birkin', showCode: '2', imgUrl: '' }])
  await tap('确认新增')
  expect(send).toHaveBeenCalledOnce() // nothing is to be done with it yet
  await pick('养护项目', projects, [cleaning])
  await tap('养护收入')
  type(field('养护收入'), '100')
  await tap('确认新增')
  await vi.waitFor(() =>
    expect(send).toHaveBeenLastCalledWith(
      expect.objectContaining({
        hasCost: 2,
        products: [expect.objectContaining({ id: 'g2', cost: '0', income: '100', imgList: [] })],
      }),
    ),
  )
  expect(asked).toEqual([expect.stringContaining('是否确认移除')]) // nothing was collected for it that could differ
})

const order = {
  id: 'o',
  type: 2,
  status: 3,
  serverType: 1,
  startTime: '2026-12-01',
  cycle: 7,
  remark: '',
  hasCost: 2,
  hasIncome: 1,
  payStatus: 3,
  receiptStatus: 1,
  initiator: xu,
  receivablesInfo: {
    accounts: [{ accountId: 'a', amount: 50, colType: 1, colSetAccId: 4 }],
    imgList: [],
    totalCollectionAmount: 50,
    walletAmount: 0,
  },
  products: [
    {
      id: 'x',
      name: '手表',
      imageUrl: '/1.jpg',
      productImgList: ['/1.jpg', '/2.jpg'],
      income: 200,
      imgList: ['/before.jpg'],
      afterImgList: [],
      remark: '抛光',
      projects: [
        { ...cleaning, maintainers: [xu] },
        { id: 'q', name: '补色' },
      ],
    },
  ],
} as unknown as MaintainOrder

test('progress is saved with all there is; the end waits for somebody for each project, and a changed or removed income is asked about', async () => {
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(order))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('养护收入')).toBeTruthy())
  await tap('完成养护')
  expect(send).not.toHaveBeenCalled()
  await tap('保存进度')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        status: 3,
        isTransfer: 2,
        receivablesInfo: expect.objectContaining({
          receivable: 200,
          accounts: [expect.objectContaining({ colSetAccId: 4 })],
        }),
        products: [
          expect.objectContaining({
            productImgList: ['/1.jpg', '/2.jpg'],
            imgList: ['/before.jpg'],
            remark: '抛光',
            projects: [
              { id: 'p', maintainerIds: ['u'] },
              { id: 'q', maintainerIds: [] },
            ],
          }),
        ],
      }),
      expect.any(Function),
    ),
  )

  answers[people] = [xu]
  ;[...document.querySelectorAll<HTMLElement>('[aria-label=养护师] .picker-layout')].at(-1)!.click()
  await flushPromises()
  type(field('养护收入'), '300')
  answers['pages/modal/confirm'] = 'cancel'
  await tap('完成养护')
  await vi.waitFor(() => expect(asked).toEqual(['收款明细金额与应收款项金额不相等，是否继续保存？']))
  await flushPromises()
  type(field('养护收入'), '30')
  await tap('完成养护')
  await vi.waitFor(() => expect(asked[1]).toMatch(/^已收款比收入多¥20。/))
  await flushPromises()
  await pick('收款明细', collection, { ...order.receivablesInfo, totalCollectionAmount: 300 })
  await tap('养护收入')
  await tap('完成养护')
  await vi.waitFor(() => expect(asked[2]).toContain('已填写的收款¥300不会入账'))
  expect(send).toHaveBeenCalledOnce()
})

test('a further project leaves those who have done the others', async () => {
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok({ ...order, type: 1 }))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=3&status=1')
  await vi.waitFor(() => expect(row('养护项目')).toBeTruthy())
  await pick('养护项目', projects, [
    { ...cleaning, maintainers: [xu] },
    { id: 'r', name: '换扣' },
  ])
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0].products[0]!.projects).toEqual([
    { id: 'p', maintainerIds: ['u'] },
    { id: 'r', maintainerIds: [] },
  ])
})

test("maintenance that a colleague has cancelled meanwhile does not go on, and the customer's money is in his wallet", async () => {
  const load = vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(order))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(ok(null))
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('养护收入')).toBeTruthy())
  load.mockResolvedValue(ok({ ...order, status: 4 }))
  await tap('保存进度')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringMatching(/没有保存.*已收款¥50.*钱包/)]))
  expect(send).not.toHaveBeenCalled()
})

test.each([
  ['the rest that the customer pays meanwhile is booked', '200', 1],
  ['without further money nothing is sent again', undefined, 0],
])('a colleague finishes the maintenance first: %s', async (_, amount, times) => {
  const load = vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(order))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(ok(null))
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('养护收入')).toBeTruthy())
  const accounts = [{ accountId: 'a', amount, colType: 1, colSetAccId: 4 }]
  if (amount)
    await pick('收款明细', collection, { accounts, imgList: [], walletAmount: 0, totalCollectionAmount: amount })
  load.mockResolvedValue(ok({ ...order, status: 1 }))
  await tap('保存进度')
  await vi.waitFor(() => expect([send.mock.calls.length, asked.length]).toEqual([times, 1 - times]))
  expect(send.mock.calls.map(([{ status, receivablesInfo }]) => [status, receivablesInfo!.accounts])).toEqual(
    amount ? [[1, [expect.objectContaining({ amount })]]] : [],
  )
})

test('what an organisation has done names nobody of the shop', async () => {
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(
    ok({ ...order, serverType: 2, organization: { id: 'g', name: '匠心养护' } }),
  )
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('养护机构')).toBeTruthy())
  await tap('完成养护')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0].products[0]!.projects).toEqual([
    { id: 'p', maintainerIds: [] },
    { id: 'q', maintainerIds: [] },
  ])
})

test("neither another organisation nor the shop's own people are paid to the account of the former one", async () => {
  const money = { hasCost: 1, payStatus: 1, account: '匠心的账户' }
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(
    ok({ ...order, ...money, hasIncome: 2, serverType: 2, organization: { id: 'g', name: '匠心养护' } }),
  )
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('对方收款账户')?.textContent).toContain('匠心的账户'))
  await tap('内部养护')
  expect(row('对方收款账户')!.textContent).not.toContain('匠心的账户')
  await tap('养护机构')
  expect(row('对方收款账户')!.textContent).toContain('匠心的账户')
  await pick('养护机构', organizations, { id: 'h', name: '巧手养护' })
  await tap('养护收入')
  await tap('完成养护')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ organization: 'h', hasCost: 1, account: '' })
})

test('an organisation that was chosen while a colleague entered the account of the former one is not paid there', async () => {
  const stored = {
    ...order,
    hasCost: 1,
    payStatus: 1,
    account: '',
    serverType: 2,
    organization: { id: 'g', name: '匠心' },
  }
  const load = vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(stored))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=1&status=2')
  await vi.waitFor(() => expect(row('养护机构')).toBeTruthy())
  await pick('养护机构', organizations, { id: 'h', name: '巧手' })
  load.mockResolvedValue(ok({ ...stored, account: '匠心的账户' }))
  await tap('保存进度')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ organization: 'h', account: '' })
})

test('an item that was moved while its result was corrected stays where it is', async () => {
  const at = (name: string) =>
    ok({ ...order, type: 1, status: 1, products: [{ ...order.products[0]!, warehouse: { id: name, name } }] })
  const load = vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(at('总仓'))
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=2&status=1')
  await vi.waitFor(() => expect(row('使用商品移库')).toBeTruthy())
  row('使用商品移库')!.querySelector<HTMLElement>('[role=switch]')!.click()
  answers[people] = [xu]
  ;[...document.querySelectorAll<HTMLElement>('[aria-label=养护师] .picker-layout')].at(-1)!.click()
  await flushPromises()
  load.mockResolvedValue(at('柜台'))
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ isTransfer: 1, products: [{ warehouseId: '柜台' }] })
})

test('another customer pays nothing from his wallet for the former one, whose own payment is not forgotten', async () => {
  const receivablesInfo = { ...order.receivablesInfo, walletAmount: 30, totalCollectionAmount: 80 }
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok({ ...order, receivablesInfo }))
  const send = vi.spyOn(maintainService, 'saveOuterMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=3&status=2')
  await vi.waitFor(() => expect(row('养护客户')).toBeTruthy())
  await pick('养护客户', customers, { id: 'c2', name: '张婉' })
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({
    customerId: 'c2',
    receivablesInfo: { walletAmount: 0, totalCollectionAmount: 50 },
  })
  expect(asked[0]).toMatch(/钱包抵扣已移除[^]*已收的¥50仍计入本单/)
})

test.each([
  ['stays as it is', 200, []],
  ['can be given back if it is too much', 100, ['收款明细']],
])('what a customer has paid %s', async (_, receivable, changeable) => {
  const receivablesInfo = {
    ...order.receivablesInfo,
    receivable,
    accounts: [{ accountId: 'a', amount: '200', colType: 1 } as CollectionLine],
  }
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok({ ...order, receiptStatus: 2, receivablesInfo }))
  await open(Maintain, 'id=o&maintainType=3&status=2')
  await vi.waitFor(() => expect(row('收款明细')).toBeTruthy())
  expect(
    ['养护客户', '养护收入', '收款明细'].filter((label) => !row(label)!.querySelector(':disabled, .disabled')),
  ).toEqual(changeable)
})

test('an income that is paid while it is being changed stays as it was paid, and the rest can be saved', async () => {
  const unpaid = { ...order, customer: { id: 'c', name: '张婉', codeName: '0001' } }
  const load = vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(unpaid))
  const send = vi.spyOn(maintainService, 'saveOuterMaintain').mockResolvedValue(refused)
  await open(Maintain, 'id=o&maintainType=3&status=2')
  await vi.waitFor(() => expect(row('养护收入')).toBeTruthy())
  type(field('养护收入'), '300')
  load.mockResolvedValue(ok({ ...unpaid, receiptStatus: 2 }))
  await tap('保存')
  await vi.waitFor(() => expect(asked.at(-1)).toContain('已恢复原值'))
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0].products[0]).toMatchObject({ income: '200' })
})

test.each([
  ['is finished after midnight is of the new day, which the form tells', 1, 0],
  ['was finished before midnight stays so when it is corrected', 2, -1],
])('maintenance that %s', async (_, mode, days) => {
  const [works, begun] = [mode === 1, today()]
  const [status, completeTime] = works ? [3, undefined] : [1, begun]
  const products = [{ ...order.products[0]!, projects: [{ ...cleaning, maintainers: [xu] }] }]
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(
    ok({ ...order, type: 1, status, completeTime, products }),
  )
  const send = vi.spyOn(maintainService, 'saveInnerMaintain').mockResolvedValue(refused)
  await open(Maintain, `id=o&maintainType=${mode}&status=1`)
  await vi.waitFor(() => expect(row('完成时间')).toBeTruthy())
  vi.setSystemTime(Date.now() + 86_400_000)
  onTestFinished(() => (vi.useRealTimers(), renewDay()))
  renewDay()
  await flushPromises()
  expect(document.body.textContent!.includes(`日期改为 ${today()}`)).toBe(works)
  await tap(works ? '完成养护' : '保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ completeTime: inDays(days) })
})
