import Big from 'big.js'
import type { Good } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { giveBack, payOut } from '../store/money.ts'
import { ownerOf } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/** Gives an item costs that the shop has entered, one of them paid, and prices of its own kinds. */
export function seedCosts(world: World, merchant: Merchant, good: Good) {
  const { employees, entries } = merchant
  const user = employees[1]!
  const account = '招商银行 6225 8801 2345 6789'

  const [cleaning, express] = entries.costTypes
  function payment(amount: string, isPaid: boolean) {
    const document = giveBack({ ...ownerOf(world, merchant), user }, Big(amount), Big(0), account)
    if (isPaid) payOut({ world, merchant }, document, daysAgo(18, 15))
    return document
  }
  const spent = [
    [cleaning, '260', true],
    [express, '38.5', false],
  ] as const
  good.otherCosts = spent.map(([entry, amount, isPaid]) => ({
    id: world.newId('cost'),
    type: 1,
    typeId: entry!.id,
    name: entry!.name,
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
