import { type DailyKindId, DailyKind } from '@/models/finance'
import { addDaily } from '../store/daily.ts'
import type { Merchant } from '../store/merchant.ts'
import { ownerOf } from '../store/organisation.ts'
import { payDocument } from '../store/payments.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

const categories: Record<DailyKindId, string> = { 1: '房租 水电费 快递费 餐饮费', 2: '鉴定费 保养费 其他收入' }
/** Small incomes and expenses every few days, and some of today. */
export function seedDaily(world: World, merchant: Merchant) {
  const owner = ownerOf(world, merchant)
  for (const kind of [DailyKind.EXPENSE, DailyKind.INCOME])
    for (const name of categories[kind].split(' '))
      merchant.dailyTypes.push({ id: world.newId('entry'), kind, name, status: 1 })
  merchant.dailyTypes.find(({ name }) => name === '餐饮费')!.status = 2
  const book = (days: number, name: string, amount: number, remark = '', pays = true) => {
    const { id: typeId, kind } = merchant.dailyTypes.find((type) => type.name === name)!
    const entry = addDaily(
      owner,
      {
        ieType: kind,
        typeId,
        shopId: merchant.shops[0]!.shopId,
        date: daysAgo(days).slice(0, 10),
        remark,
        imgList: [],
        amount: String(amount),
        ...(kind === DailyKind.EXPENSE && { account: '上海静安物业 3100 6600' }),
        ...(kind === DailyKind.INCOME &&
          pays && { receivablesInfo: { accounts: [{ accountId: merchant.accounts[0]!.id, amount, colType: 1 }] } }),
      },
      daysAgo(days, 18, 30),
    )
    if (entry.payment && pays) payDocument(owner, { id: entry.id, showCode: entry.id, payment: entry.payment })
  }
  book(12, '水电费', 1260.5)
  book(8, '鉴定费', 300, '客户送检 2 件')
  book(3, '快递费', 86, '顺丰月结')
  book(1, '保养费', 480)
  book(0, '快递费', 25.5, '', false)
  book(0, '鉴定费', 150)
  book(0, '其他收入', 60, '包装礼盒', false)
}
