import {
  type NewOtherConsumption,
  type NewPointsAdjustment,
  type NewWalletAdjustment,
  AdjustType,
  ScoreType,
} from '@/models/customer/ledger'
import { inBrief } from '@/models/named'
import { createOnce } from '@/saving/create-once'
import type { Ask } from '@/saving/fate'
import type { Once } from '@/services/changes'
import { customerOperateService } from '@/services/customer-operate'
import { type Amount, compare, subtract } from '@/utils/money'
import { inYuan } from '@/utils/price'
import type { ApiResponse } from '@/utils/request/types'

/** A change of a balance that exists; its amount has a sign. */
interface MadeAdjustment {
  id: string
  operator: string
  time: string
  change: Amount
  remark?: string
}
interface AdjustmentOptions<Form> {
  /** What is changed, such as "points": a name for the attempts that the phone remembers. */
  kind: string
  /** What the user calls such a change. */
  what: string
  inUnit: (amount: Amount) => string
  /** The amount of the server's form, with its sign. */
  changeOf: (form: Form) => Amount
  send: (form: Once<Form>) => Promise<ApiResponse<unknown>>
  /** The latest changes of a customer that were made by hand. */
  latest: (customerId: string, ask: Ask) => Promise<MadeAdjustment[]>
}

/** Changes a customer's points or money by hand, once: a lost change is looked up among the latest. */
const createAdjustment = <Form extends { customerId: string; remark: string }>({
  kind,
  what,
  inUnit,
  changeOf,
  send,
  latest,
}: AdjustmentOptions<Form>) =>
  createOnce<Form, unknown>({
    kind,
    owner: 'customerId',
    tell(sent) {
      const change = changeOf(sent)
      const direction = compare(change, 0) < 0 ? '减少' : '增加'
      return `${what}（${direction}${inUnit(subtract(change).replace('-', ''))}，${inBrief(sent.remark)}）`
    },
    send,
    async *find(sent, ask) {
      for (const { id, operator: maker, time, change, remark = '' } of await latest(sent.customerId, ask))
        if (compare(change, changeOf(sent)) === 0 && remark === sent.remark) yield { found: id, id, maker, time }
    },
  })

const page = { pageIndex: 1, pageSize: 20 }
/** The amount with its sign: `type` 1 adds, 2 subtracts. */
export const signed = <Value extends Amount>({ type, amount }: { type: number; amount: Value }) =>
  type === 1 ? amount : `-${amount}`

export const adjustWallet = createAdjustment<NewWalletAdjustment>({
  kind: 'wallet',
  what: '手动调整余额',
  inUnit: inYuan,
  changeOf: ({ amount }) => amount,
  send: (change) => customerOperateService.addAdjustWalletInfo(change),
  async latest(customerId, ask) {
    const { list } = await ask(() => customerOperateService.getWalletDetail({ customerId, ...page }))
    return list
      .filter(({ adjustType }) => adjustType === AdjustType.deduct)
      .map(({ createTime: time, amount: change, ...entry }) => ({ ...entry, time, change }))
  },
})

export const adjustPoints = createAdjustment<NewPointsAdjustment>({
  kind: 'points',
  what: '手动调整积分',
  inUnit: String,
  changeOf: ({ type, score }) => signed({ type, amount: score }),
  send: (change) => customerOperateService.addAdjustPointsInfo(change),
  async latest(customerId, ask) {
    const { list } = await ask(() => customerOperateService.getCustomerPointsDetail({ customerId, ...page }))
    return list
      .filter(({ adjustmentType }) => adjustmentType === ScoreType.Deduct)
      .map(({ createTime: time, score: change, ...entry }) => ({ ...entry, time, change }))
  },
})

export const addOutsidePurchase = createAdjustment<NewOtherConsumption>({
  kind: 'outside-purchase',
  what: '系统外消费金额',
  inUnit: inYuan,
  changeOf: signed,
  send: (purchase) => customerOperateService.addOtherConsumption(purchase),
  async latest(customerId, ask) {
    const { list, total } = await ask(() => customerOperateService.getOtherConsumptionList({ customerId, ...page }))
    return list.map(({ operatorDate: time, ...entry }, at) => ({
      ...entry,
      id: [customerId, time, total - at].join(), // they have none, but the latest stands first and none is ever deleted
      time,
      change: signed(entry),
    }))
  },
})
