import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, tapIn, textsOf } from '@/components/testing'
import type { AppraisalOrder, AppraisalOrderItem } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'
import { useAppStore } from '@/store/app'
import AppraisalDetail from './detail.vue'

const bag: AppraisalOrderItem = {
  id: 'g1',
  name: 'Kelly 28',
  showCode: '601',
  source: { name: '回收' },
  cost: 80,
  income: 0,
  appraisalStatus: 2,
}
const running: AppraisalOrder = {
  id: '5',
  showCode: 'JD5',
  type: 1,
  status: 2,
  remainTime: 0,
  cycle: 3,
  actualDays: 0,
  createTime: '2026-12-01',
  serverType: 1,
  initiator: { id: '1', name: '徐凯' },
  products: [bag],
  hasCost: 2,
  hasIncome: 2,
  payStatus: 1,
  receiptStatus: 2,
  editStatus: true,
}
const brought: Partial<AppraisalOrder> = {
  type: 2,
  customer: { id: 'c1', name: '王', codeName: '0001' },
  products: [{ ...bag, source: undefined, price: 900 }],
}

const blank = { render: () => '' }
async function show(special: Partial<AppraisalOrder>) {
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue({
    code: 200,
    msg: '',
    data: { ...running, ...special },
  })
  const pages = [
    'pages/good/detail/detail',
    'pages/authenticate/detail/out-product-detail',
    'pages/authenticate/edit/edit',
    'pages/amount-detail/amount-detail',
    'pages/customer/detail/detail',
  ]
  const shell = await startPages({
    home: blank,
    detail: AppraisalDetail,
    ...Object.fromEntries(pages.map((path) => [path, blank])),
  })
  await shell.open('detail?id=5')
  await flushPromises()
  return shell
}

test.each<[title: string, state: string, buttons: string[], good: string, money: string[], Partial<AppraisalOrder>]>([
  ['库存商品鉴定单', '鉴定中剩余(0天)', ['编辑', '鉴定'], 'Kelly28601|回收', [], {}],
  [
    '库存商品鉴定单',
    '已完成超时(2天)',
    [],
    'Kelly28601|回收¥80/鉴定成本未过',
    ['鉴定成本¥80未付'],
    { status: 1, remainTime: -2, hasCost: 1, payInfo: { receivable: 80 } as AppraisalOrder['payInfo'] },
  ],
  [
    '外部商品鉴定单',
    '已取消',
    [],
    'Kelly28601¥900/购入¥0/鉴定收入未过',
    ['客户王(0001)', '鉴定收入¥0已收'],
    { ...brought, status: 3, remainTime: -2, hasIncome: 1 },
  ],
])('%s, %s: what can be done is %j', async (title, state, buttons, good, money, special) => {
  await show(special)
  expect(document.body.textContent).toContain(title)
  expect(textsOf('.record-state > header')).toEqual([state])
  expect(textsOf('.vnx-bottom-inset button')).toEqual(buttons)
  expect(textsOf('.form-good')).toEqual([good])
  expect(textsOf('.row').filter((row) => /^(客户|鉴定收入|鉴定成本)/.test(row))).toEqual(money)
  expect(document.querySelectorAll('[aria-label="更多操作"]')).toHaveLength(special.status === 3 ? 0 : 1)
})

test.each<[text: string, path: string, selector: string, Partial<AppraisalOrder>]>([
  ['Kelly', 'pages/good/detail/detail', '.form-good', {}],
  ['Kelly', 'pages/authenticate/detail/out-product-detail', '.form-good', brought],
  ['编辑', 'pages/authenticate/edit/edit', 'button', {}],
  ['编辑', 'detail', 'button', { editStatus: false }],
  ['未付', 'pages/amount-detail/amount-detail', '.row .value', { hasCost: 1 }],
  ['客户', 'pages/customer/detail/detail', '.row .label', brought],
])('a tap on %s leads to %s', async (text, path, selector, special) => {
  const shell = await show(special)
  await tapIn(selector, text)
  expect(shell.top()!.route.path).toBe(path)
})

test('what was found out about an item folds out, and only where something was', async () => {
  const found = { ...bag, accessory: ['2', 'gone'], imgList: ['/a.jpg', '/b.jpg'] }
  useAppStore().dictionary = [
    {
      value: 'Accessory',
      option: [
        { id: '1', name: '防尘袋' },
        { id: '2', name: '包装盒' },
      ],
    },
  ]
  await show({ status: 1, products: [found, { ...bag, id: 'g2', accessory: ['gone'] }] })
  expect(textsOf('.item-result')).toEqual(['原配配件情况包装盒结果备注展开-'])
  await tapIn('button', '展开')
  expect(textsOf('.item-result')).toEqual([expect.stringContaining('备注图片（2）图片')])
})
