import { type NewPointsAdjustment, isGift, isRevoked } from '@/models/customer/ledger'
import { inBrief } from '@/models/named'
import { createOnce } from '@/saving/create-once'
import { customerOperateService } from '@/services/customer-operate'

function toldGift({ score, pointValidDays, remark }: NewPointsAdjustment) {
  const details = [`${score}积分`, `${pointValidDays}天有效`, inBrief(remark)]
  return `积分赠送（${details.filter(Boolean).join('，')}）`
}
/** Gives a customer points that expire, once. */
export const givePoints = createOnce<NewPointsAdjustment, unknown>({
  kind: 'points-gift',
  owner: 'customerId',
  tell: toldGift,
  send: (gift) => customerOperateService.addAdjustPointsInfo(gift),
  async *find(sent, ask) {
    const query = { customerId: sent.customerId, pageIndex: 1, pageSize: 20 }
    const { list } = await ask(() => customerOperateService.getCustomerPointsDetail(query))
    const alike = list.filter(
      (entry) =>
        isGift(entry) &&
        entry.score === Number(sent.score) &&
        entry.pointValidDays === Number(sent.pointValidDays) &&
        (entry.remark ?? '') === sent.remark,
    )
    for (const entry of alike) {
      const { id, operator: maker, createTime: time } = entry
      yield { found: id, id, maker, time, ...(isRevoked(entry) && { isOver: true, news: '随后被撤销' }) }
    }
  },
})
