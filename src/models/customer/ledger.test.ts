import { expect, test } from 'vitest'
import { type PointsEntry, type WalletEntry, pointsRow, walletRow } from './ledger'

const entry = { id: 'E', balance: 80, createTime: '', operator: '' }
const order = { id: 'D', showCode: 'X1' }

test.each<[Partial<WalletEntry>, title: string, change: string, line: string | undefined, page?: string]>([
  [
    { type: 1, adjustType: 1, amount: -150, remark: '补差价' },
    '手动调整',
    '-¥150',
    '备注：补差价',
    'pages/customer/wallet/detail?E',
  ],
  [{ type: 1, adjustType: 1, amount: 0 }, '手动调整', '+¥0', '备注：', 'pages/customer/wallet/detail?E'],
  [
    { type: 2, adjustType: 12, amount: 0.5, order, confirmStatus: 2 },
    '客户存入',
    '+¥0.5',
    '预订单:X1',
    'pages/reserve/reserve-particulars/reserve-particulars?D',
  ],
  [{ type: 2, adjustType: 6, amount: 500, order }, '客户存入', '+¥500', '取消销售单：X1', 'pages/sell/detail/detail?D'],
  [
    { type: 3, adjustType: 17, amount: -1, order },
    '客户支出',
    '-¥1',
    '采购退货单:X1',
    'pages/purchase-return/detail?D',
  ],
  [{ type: 7, adjustType: 30, amount: -1, order }, '客户支出', '-¥1', undefined],
])('tells what changed the wallet: %o', (given, title, change, line, page) => {
  const { cause, ...row } = walletRow({ ...entry, ...given } as WalletEntry)
  expect(row).toMatchObject({ title, change, lines: [line, '余额：¥ 80'] })
  expect(cause && `${cause.page}?${cause.id}`).toBe(page)
  expect(row.unconfirmed).toBe(given.confirmStatus === 2)
})

const left = '积分余额(分)：\u00a080'
test.each<
  [
    Partial<PointsEntry>,
    title: string,
    lines: string[],
    page: string | undefined,
    ofLumea?: [title: string, lines: string[], page?: string],
  ]
>([
  [{ adjustmentType: 1, showCode: 'X1', orderId: 'D' }, '销售开单', ['销售单：X1', left], 'pages/sell/detail/detail?D'],
  [{ adjustmentType: 1, showCode: '' }, '销售开单', ['销售单：', left], undefined],
  [{ adjustmentType: 5 }, '手动调整', ['备注：无', left], 'pages/customer/score/detail?E'],
  [
    { adjustmentType: 6, showCode: 'X1', orderId: 'D' },
    '仅退款',
    ['退款单：X1', left],
    'pages/after-sale/refund/detail?D',
  ],
  [
    { adjustmentType: 9, showCode: 'X1', orderId: 'D' },
    '手动调整',
    ['备注：无', left],
    undefined,
    ['找货开单', ['找货单：X1', left], 'pages/find-goods/detail/detail?D'],
  ],
  [
    { adjustmentType: 11, showCode: 'X1', orderId: 'D' },
    '手动调整',
    ['备注：无', left],
    undefined,
    ['客户回收', ['', left], 'pages/good/detail/detail?D'],
  ],
  [{ adjustmentType: 12, remark: '生日' }, '手动调整', ['备注：生日', left], undefined, ['积分赠送', []]],
  [{ adjustmentType: 13 }, '手动调整', ['备注：无', left], undefined, ['赠送撤销', []]],
  [
    { adjustmentType: 14, showCode: 'X1', orderId: 'D' },
    '手动调整',
    ['备注：无', left],
    undefined,
    ['客户小程序积分兑换', ['订单号：X1', left]],
  ],
])(
  'tells what changed the points, and more of it to the client firm: %o',
  (given, title, lines, page, ofLumea = [title, lines, page]) => {
    const told = (lumea: boolean) => {
      const { cause, ...row } = pointsRow({ ...entry, score: -30, ...given } as PointsEntry, lumea)
      expect(row.change).toBe('-30')
      return [row.title, row.lines, cause && `${cause.page}?${cause.id}`]
    }
    expect(told(false)).toEqual([title, lines, page])
    expect(told(true)).toEqual([ofLumea[0], ofLumea[1], ofLumea[2]])
  },
)
