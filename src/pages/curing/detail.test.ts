import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, tap, tapText, textsOf } from '@/components/testing'
import type { MaintainOrder, MaintainOrderItem } from '@/models/maintain'
import { maintainService } from '@/services/maintain'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'

const person = { id: 'u', name: '徐凯' }
const projects = [
  { id: 'p', name: '清洁', maintainers: [person, { id: 'v', name: '何欣' }] },
  { id: 'q', name: '补色', maintainers: [] },
]
const item: MaintainOrderItem = {
  id: 'g',
  showCode: '601',
  name: 'Kelly 28',
  imageUrl: '',
  completeFrequency: 0,
  projects,
  cost: 80,
  income: 0,
  imgList: [],
  afterImgList: [],
  remark: '',
}
const order: MaintainOrder = {
  id: 'o',
  showCode: 'YH1',
  type: 1,
  status: 3,
  serverType: 1,
  startTime: '2026-12-01',
  cycle: 7,
  remainTime: 0,
  remark: '',
  hasCost: 2,
  hasIncome: 2,
  payStatus: 3,
  receiptStatus: 3,
  totalCost: 80,
  qualityStatus: 2,
  editStatus: true,
  products: [item],
}
const blank = { render: () => '' }
const others = [
  'pages/curing/maintain',
  'pages/curing/components/cancel',
  'pages/curing/components/out-product-detail',
  'pages/authenticate/fittings/detail/detail',
  'pages/amount-detail/amount-detail',
  'pages/good/detail/detail',
]
async function open(special: Partial<MaintainOrder>, rights = ['products_maintain_manage_complete', 'quality_manage']) {
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue({
    code: 200,
    msg: '',
    data: { ...order, ...special },
  })
  useUserStore().permission.powerList = rights as never
  const shell = await startPages({
    home: blank,
    detail: Detail,
    ...Object.fromEntries(others.map((path) => [path, blank])),
  })
  await shell.open('detail?id=o')
  await flushPromises()
  return shell
}

const byOthers = { serverType: 2, organization: { id: 'z', name: '匠心' } }
test.each<[state: string, progress: string, by: string[], buttons: string[], Partial<MaintainOrder>]>([
  ['养护中剩余：0天', '1/2', ['养护师徐凯,何欣', '未养护'], ['编辑', '继续养护'], {}],
  ['待养护超时：3天', '1/2', ['养护师徐凯,何欣', '未养护'], ['编辑', '养护'], { status: 2, remainTime: '-3' }],
  [
    '已完成准时完成',
    '2/2',
    ['匠心', '匠心'],
    ['查看质检单'],
    {
      ...byOthers,
      status: 1,
      remainTime: 2,
      qualityStatus: 1,
      products: [{ ...item, projects: projects.map(({ id, name }) => ({ id, name })) }],
    },
  ],
  ['已完成超时：2天', '1/2', ['养护师徐凯,何欣', '未养护'], [], { status: 1, remainTime: -2 }],
  ['已取消', '1/2', ['养护师徐凯,何欣', '未养护'], [], { status: 4, remainTime: -2 }],
])('%s, %s done by %j: what can be done is %j', async (state, progress, by, buttons, special) => {
  await open(special)
  expect(textsOf('.record-state > header')).toEqual([state])
  expect([textsOf('.progress'), textsOf('.by')]).toEqual([[progress], by])
  expect(textsOf('.vnx-bottom-inset button')).toEqual(buttons)
  expect(document.querySelectorAll('[aria-label=更多操作]')).toHaveLength(special.status === 4 ? 0 : 1)
})

const complete = ['products_maintain_manage_complete']
test.each<[string, string, object, Partial<MaintainOrder>, string[]?]>([
  ['编辑', 'pages/curing/maintain', { maintainType: 3, id: 'o', status: 1 }, {}, []],
  ['编辑', 'detail', {}, { editStatus: false }],
  ['继续养护', 'pages/curing/maintain', { maintainType: 1 }, { type: 2 }],
  ['继续养护', 'detail', {}, {}, []],
  ['查看质检单', 'pages/authenticate/fittings/detail/detail', { id: 'g' }, { status: 1, qualityStatus: 1 }],
  ['Kelly 28', 'pages/good/detail/detail', { id: 'g' }, {}, complete],
  [
    'Kelly 28',
    'pages/curing/components/out-product-detail',
    { product: { id: 'o', remark: 'a&b#c' } },
    { type: 2, remark: 'a&b#c' },
  ],
  ['¥80', 'pages/amount-detail/amount-detail', { type: 2, detail: { receivable: 80 } }, { hasCost: 1 }],
])('a tap on %s leads to %s', async (text, path, query, special, rights) => {
  const shell = await open(special, rights)
  await tapText(text)
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(path))
  expect(shell.top()!.query).toMatchObject(query)
})

test('who has paid a part of the repair is not asked for the whole amount', async () => {
  await open({ type: 2, hasIncome: 1, receiptStatus: 5, products: [{ ...item, income: 580 }] })
  expect(textsOf('.row')).toContain('养护收入¥580部分已收')
})

test('a result is changed only by who may complete', async () => {
  const shell = await open({ status: 1 }, [])
  await tap('更多操作', '修改养护结果')
  expect(shell.top()!.route.path).toBe('detail')
  await tap('取消养护')
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/curing/components/cancel'))
  expect(shell.top()!.query).toMatchObject({ id: 'o', type: 1 })
})

test.each([
  ['costs less', 1, 100, '客户多付¥100'],
  ['costs more', 1, 300, undefined],
  ['has no price yet', 2, 0, undefined],
])('of the 200 that were paid for work that %s the shop owes what is too much', async (_, status, income, told) => {
  const receivablesInfo = { receivable: income, accounts: [{ amount: 200 }] }
  await open({ status, hasIncome: 1, receiptStatus: 2, products: [{ ...item, income }], receivablesInfo })
  expect(/客户多付¥\d+/.exec(document.body.textContent.replace(/\s/g, ''))?.[0]).toBe(told)
})
