/*
 * Answers requests about a customer's points by reading and changing the merchant's points ledger.
 * A change first checks the right and the input, then goes through changePoints and ends with a
 * note on the customer. A gift is a ledger entry that carries a gift object; taking it back adds a
 * counter-entry and marks that object as revoked.
 */
import { PointUseType, type PointsEntry, ScoreType } from '@/models/customer/ledger'
import { getDicName } from '@/models/source-item'
import { type Context, refuse } from '../../store/context.ts'
import { findCustomer, noteCustomer } from '../../store/customers.ts'
import { type Entry, changePoints, ledgerOf, pointsOf } from '../../store/money.ts'
import { need } from '../../store/rights.ts'
import { type Operations, paged } from '../operations.ts'

/**
 * An entry without a gift gets neither the gift fields nor the images, as spreading undefined adds
 * nothing.
 */
const toEntry = ({
  id,
  cause,
  amount,
  balance,
  document,
  remark,
  imgList,
  time,
  operator,
  gift,
}: Entry & { balance: number }): PointsEntry => ({
  id,
  adjustmentType: cause,
  score: Number(amount),
  balance,
  showCode: document?.showCode ?? '',
  orderId: document?.id,
  remark,
  createTime: time,
  operator,
  ...(gift && {
    pointUseTypeName: getDicName(PointUseType, gift.useType),
    pointValidDays: gift.validDays,
    pointUseStatus: gift.revoked ? 3 : 1,
    imgList,
  }),
})

function findEntry(context: Context, id: string) {
  const entry = context.merchant.points.find((one) => one.id === id) ?? refuse('该记录不存在')
  return { entry, customer: findCustomer(context, entry.customerId) }
}
/**
 * Numeric text is accepted, so "30" becomes 30; 0, 1.5, empty text and a missing value are
 * refused.
 */
const toWholeNumber = (count: unknown, name: string) =>
  Number.isInteger(Number(count)) && Number(count) > 0 ? Number(count) : refuse(`${name}需大于0`)

export const operations: Operations = {
  '/api/CustomerPoints/GetPointsDetailsNew': ({ customerId, ...page }, context) => {
    findCustomer(context, customerId)
    const score = pointsOf(context.merchant, customerId)
    return {
      ...paged(ledgerOf(context.merchant, 'points', customerId).map(toEntry), page),
      score,
      unConfirmScore: 0,
      useScore: score,
      accScore: score,
    }
  },
  '/api/CustomerPoints/AddPointsDetailedNew': (
    { customerId, type, score, remark, imgList, pointUseType, pointValidDays },
    context,
  ) => {
    need(context, pointUseType ? 'sale_customer_give_points' : 'sysconfig_member_set_point_balance')
    const customer = findCustomer(context, customerId)
    if (pointUseType) {
      const gift = { useType: pointUseType, validDays: toWholeNumber(pointValidDays, '积分有效期') }
      changePoints(context, {
        customerId,
        amount: String(toWholeNumber(score, '赠送积分')),
        cause: ScoreType.Send,
        remark,
        imgList,
        gift,
      })
      return noteCustomer(customer, context, '赠送积分', `${score}分`)
    }
    if (!remark) refuse('请输入调整备注')
    // The sign comes from type: a score of 50 becomes "50" for type 1 and "-50" otherwise.
    // GetAdjustPointsDetails splits it again into a type and a positive score.
    const amount = `${type === 1 ? '' : '-'}${score}`
    changePoints(context, { customerId, amount, cause: ScoreType.Deduct, remark, imgList })
    noteCustomer(customer, context, '调整积分', `${amount}分，${remark}`)
  },
  '/api/CustomerPoints/GetAdjustPointsDetails': ({ id }, context) => {
    const { amount, remark = '', imgList = [], operator, time } = findEntry(context, id).entry
    return {
      id,
      type: Number(amount) > 0 ? 1 : 2,
      score: Math.abs(Number(amount)),
      remark,
      imgList,
      operator,
      createTime: time,
    }
  },
  '/api/CustomerPoints/RevokePoints': ({ id }, context) => {
    need(context, 'sale_customer_give_points')
    const {
      entry: { customerId, amount, gift },
      customer,
    } = findEntry(context, id)
    if (!gift || gift.revoked) refuse('该赠送已撤销')
    // A gift of 50 is countered by "-50". The mark is set after the ledger change, so that a
    // change that throws leaves the gift unmarked.
    changePoints(context, { customerId, amount: `-${amount}`, cause: ScoreType.SendBack })
    gift.revoked = true
    noteCustomer(customer, context, '撤销赠送积分', `${amount}分`)
  },
}
