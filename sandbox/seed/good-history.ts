import Big from 'big.js'
import type { BusinessRecord } from '@/models/good/record'
import { type Good, noteHistory } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { giveBack, payOut } from '../store/money.ts'
import { ownerOf } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/** Businesses with their code and state. */
const events: [string, number, Partial<BusinessRecord>][] = [
  ['物流签收', 2, {}],
  ['商品鉴定', 20, { paymentStatus: 2 }],
  ['商品养护', 19, { paymentStatus: 1 }],
  ['商品移库', 21, {}],
  ['商品预订', 11, { receiptStatus: 3, orderStatus: 3 }],
  ['销售开单', 8, { receiptStatus: 2, orderStatus: 2 }],
  ['销售退货', 10, { paymentStatus: 2 }],
  ['商品盘点', 18, {}],
  ['商品预订', 11, { receiptStatus: 1 }],
]

/** Fills the history of one item with nearly everything that can happen. */
export function seedHistory(world: World, merchant: Merchant, good: Good) {
  const { employees, entries } = merchant
  const user = employees[1]!
  const account = '招商银行 6225 8801 2345 6789'
  events.forEach(([businessType, type, state], at) =>
    noteHistory(
      good,
      { user },
      { businessType, type, businessId: world.newId('event'), ...state },
      daysAgo(20 - at, 11 + at, 24),
    ),
  )

  const [cleaning, express, appraisal] = entries.costTypes
  function payment(amount: string, isPaid: boolean) {
    const document = {
      ...giveBack({ ...ownerOf(world, merchant), user }, Big(amount), Big(0), account),
      operatorDate: daysAgo(18, 15),
    }
    if (isPaid) payOut({ world, merchant }, document)
    return document
  }
  const spent = [
    [1, cleaning, '260', true],
    [1, express, '38.5', false],
    [2, appraisal, '150', true],
    [3, cleaning, '480', false],
  ] as const
  good.otherCosts = spent.map(([type, entry, amount, isPaid]) => ({
    id: world.newId('cost'),
    type,
    typeId: entry!.id,
    name: type === 1 ? entry!.name : type === 2 ? '鉴定成本' : '养护成本',
    amount,
    payment: payment(amount, isPaid),
    account,
    date: daysAgo(18).slice(0, 10),
    remark: '',
    imgList: [],
    creator: user.userName,
    records: [
      {
        operateTitle: '新增其他成本',
        operateTime: daysAgo(18, 15),
        contents: [{ label: '操作人', content: user.userName }],
      },
    ],
  }))
  good.priceList = [
    { key: '751', value: good.peerPrice },
    { key: '752', value: good.livePrice },
  ]
}
