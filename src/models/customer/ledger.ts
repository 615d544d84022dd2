import type { Price } from '../good/record'
import type { PagePath } from '@/shell'
import { inYuan } from '@/utils/price'

// The changes of customers' wallets and points, and the documents behind them.

/** What the pages of a customer's points and money are opened with. */
export interface LedgerQuery {
  /** The customer's id. */
  id: string
  /** Name, code and photo for the head of the page. */
  customer?: { name: string; code?: string; imageUrl?: string }
}

interface Entry {
  id: string
  /** With its sign. */
  balance: number
  remark?: string
  createTime: string
  operator: string
}

/** The direction of a change of the wallet. */
export const WalletType = { Deduct: 1, In: 2, Out: 3 } as const
/** The causes of a change of the wallet. */
export const AdjustType = {
  deduct: 1,
  saleReturn: 2,
  exchange: 3,
  refund: 4,
  cancelBook: 5,
  cancelOrder: 6,
  cancelFind: 7,
  cancelAppraisal: 8,
  cancelMaintain: 9,
  cancelSettle: 10,
  order: 11,
  book: 12,
  find: 13,
  settle: 14,
  appraisal: 15,
  maintain: 16,
  buyReturn: 17,
} as const
export interface WalletEntry extends Entry {
  type: number
  adjustType: number
  amount: number
  /** 2: not confirmed yet */
  confirmStatus?: number
  order?: { id: string; showCode: string }
}
export interface CustomerWallet {
  totalAmount: number
  /** The amount that can't be used yet. */ freezeAmount: number
  availableAmount: number
}
/** The common values of manual changes. */
interface Adjusted {
  id: string
  /** For points: 1 adds, 2 subtracts. */
  type: number
  remark?: string
  imgList?: string[]
  operator: string
  createTime: string
}
/** A manual change, whose amount has a sign. */
export interface WalletAdjustment extends Adjusted {
  adjustType: number
  amount: number
}
/** A manual change as it is sent. */
export interface NewWalletAdjustment {
  customerId: string
  type: number
  adjustType: number
  amount: string
  remark: string
  imgList: string[]
}

/** The causes of a change of points. */
export const ScoreType = {
  Sell: 1,
  CancelSell: 2,
  Return: 3,
  Exchange: 4,
  Deduct: 5,
  Refund: 6,
  SellChange: 7,
  Book: 8,
  Find: 9,
  Consign: 10,
  Recycle: 11,
  Send: 12,
  SendBack: 13,
  MpRecharge: 14,
  Over: 15,
  PurchaseReturn: 16,
} as const
export interface PointsEntry extends Entry {
  adjustmentType: number
  score: number
  showCode?: string
  orderId?: string
  /** For gifts. */
  pointUseTypeName?: string
  pointValidDays?: number
  pointUseStatus?: number
  imgList?: string[]
}
export const isGift = ({ adjustmentType }: PointsEntry) => adjustmentType === ScoreType.Send
export const isRevoked = ({ pointUseStatus }: PointsEntry) => pointUseStatus === 3
export interface CustomerPoints {
  score: number
  unConfirmScore: number
  useScore: number
  accScore: number
}
export interface PointsAdjustment extends Adjusted {
  score: number
}
/** A manual change of points as it is sent: `type` 1 adds, 2 subtracts. Gifts also have a use and a term. */
export interface NewPointsAdjustment {
  customerId: string
  type: number
  score: string
  remark: string
  imgList: string[]
  pointUseType?: number
  pointValidDays?: string
}
/** Where gifts of points can be used. */
export const PointUseType = [
  { id: 1, name: '通用' },
  { id: 2, name: '仅商城可用' },
  { id: 3, name: '仅消费抵扣' },
]

/** A purchase at another shop; `type` 1 adds, 2 subtracts. */
export interface OtherConsumption {
  type: number
  amount: Price
  operatorDate: string
  operator: string
  remark?: string
  files?: { url: string }[]
}
export interface NewOtherConsumption {
  customerId: string
  type: number
  amount: string
  remark: string
  files: string[]
}

/** The cause of a change, with the page of its document. */
interface Cause {
  /** The text before the document's number. */ line: string
  page: PagePath
}
const sale = 'pages/sell/detail/detail'
const returned = 'pages/after-sale/sale-return/detail'
const exchanged = 'pages/after-sale/exchange/detail'
const refunded = 'pages/after-sale/refund/detail'
const reservation = 'pages/reserve/reserve-particulars/reserve-particulars'
const sourcing = 'pages/find-goods/detail/detail'
const appraisal = 'pages/authenticate/detail/detail'
const maintenance = 'pages/curing/detail'
const settlement = 'pages/settle/detail'
const purchaseReturn = 'pages/purchase-return/detail'

/** Manual changes open their own detail. */
const walletCauses: Record<number, Cause | undefined> = {
  [AdjustType.deduct]: { line: '备注：', page: 'pages/customer/wallet/detail' },
  [AdjustType.saleReturn]: { line: '退货单：', page: returned },
  [AdjustType.exchange]: { line: '换货单：', page: exchanged },
  [AdjustType.refund]: { line: '退款单：', page: refunded },
  [AdjustType.cancelBook]: { line: '取消订单：', page: reservation },
  [AdjustType.cancelOrder]: { line: '取消销售单：', page: sale },
  [AdjustType.cancelFind]: { line: '取消找货单：', page: sourcing },
  [AdjustType.cancelAppraisal]: { line: '取消鉴定单：', page: appraisal },
  [AdjustType.cancelMaintain]: { line: '取消养护单：', page: maintenance },
  [AdjustType.cancelSettle]: { line: '取消结款单：', page: settlement },
  [AdjustType.order]: { line: '销售单:', page: sale },
  [AdjustType.book]: { line: '预订单:', page: reservation },
  [AdjustType.find]: { line: '找货单:', page: sourcing },
  [AdjustType.settle]: { line: '寄卖结款单:', page: settlement },
  [AdjustType.appraisal]: { line: '鉴定单:', page: appraisal },
  [AdjustType.maintain]: { line: '养护单:', page: maintenance },
  [AdjustType.buyReturn]: { line: '采购退货单:', page: purchaseReturn },
}

const walletTypes: Record<number, { title: string; icon: string } | undefined> = {
  [WalletType.Deduct]: { title: '手动调整', icon: 'moneychange' },
  [WalletType.In]: { title: '客户存入', icon: 'wallet' },
}
const spent = { title: '客户支出', icon: 'shopbag' }

type Tone = 'primary' | 'orange' | 'red'
interface ScoreCause extends Partial<Cause> {
  title: string
  icon: string
  tone: Tone
}
const order = { icon: 'order', tone: 'primary' } as const
const back = { icon: 'goodschange', tone: 'orange' } as const

/** Manual changes, and causes that this version of the app doesn't know. */
const byHand: ScoreCause = { title: '手动调整', icon: 'starchange', tone: 'primary', line: '备注：' }
/** The causes of all merchants' points. */
const usualCauses: Record<number, ScoreCause | undefined> = {
  [ScoreType.Sell]: { ...order, title: '销售开单', line: '销售单：', page: sale },
  [ScoreType.CancelSell]: { title: '取消销售单', icon: 'ordererror', tone: 'orange', line: '销售单：', page: sale },
  [ScoreType.Return]: { title: '退货', icon: 'goodsreturn', tone: 'orange', line: '退货单：', page: returned },
  [ScoreType.Exchange]: { ...back, title: '换货', line: '换货单：', page: exchanged },
  [ScoreType.Deduct]: { ...byHand, page: 'pages/customer/score/detail' },
  [ScoreType.Refund]: { ...back, title: '仅退款', line: '退款单：', page: refunded },
  [ScoreType.SellChange]: { ...order, title: '销售单修改', line: '销售单：', page: sale },
}
/** Further causes for merchants with the newer points. Without a `line` the balance isn't shown either. */
const lumeaCauses: Record<number, ScoreCause | undefined> = {
  ...usualCauses,
  [ScoreType.Book]: { ...order, title: '预定开单', line: '预定单：', page: reservation },
  [ScoreType.Find]: { ...order, title: '找货开单', line: '找货单：', page: sourcing },
  [ScoreType.Consign]: { ...order, title: '客户寄卖', line: '结款单：', page: settlement },
  [ScoreType.Recycle]: { ...order, title: '客户回收', line: '', page: 'pages/good/detail/detail' },
  [ScoreType.Send]: { title: '积分赠送', icon: 'starchange', tone: 'primary' },
  [ScoreType.SendBack]: { title: '赠送撤销', icon: 'starchange', tone: 'red' },
  [ScoreType.MpRecharge]: { title: '客户小程序积分兑换', icon: 'gift', tone: 'red', line: '订单号：' },
  [ScoreType.Over]: { title: '积分过期', icon: 'starchange', tone: 'red' },
  [ScoreType.PurchaseReturn]: { ...order, title: '采购退货', line: '采购退货单：', page: purchaseReturn },
}
const scoreCause = (type: number, lumea = false) => (lumea ? lumeaCauses : usualCauses)[type] ?? byHand

/** The page of the document behind a change; without the document's number there is none. */
function causeOfWallet({ id, adjustType, order }: WalletEntry) {
  const page = walletCauses[adjustType]?.page
  if (page) return adjustType === AdjustType.deduct ? { page, id } : order && { page, id: order.id }
}
function causeOfPoints({ id, adjustmentType, showCode, orderId }: PointsEntry, lumea = false) {
  const { page } = scoreCause(adjustmentType, lumea)
  if (page) return adjustmentType === ScoreType.Deduct ? { page, id } : showCode ? { page, id: orderId! } : undefined
}

/** An entry in the words of its list. */
export interface LedgerRow {
  title: string
  icon: string
  tone: Tone
  /** With its sign. */
  change: string
  unconfirmed?: boolean
  /** The cause and the balance after the change. Empty lines are left out. */
  lines: (string | undefined)[]
  /** The page that a tap opens. */
  cause?: { page: PagePath; id: string }
}
const withSign = (amount = 0, unit = '') => `${amount < 0 ? '-' : '+'}${unit}${Math.abs(amount)}`

export function walletRow(entry: WalletEntry): LedgerRow {
  const { type, adjustType, amount, balance, confirmStatus, remark, order } = entry
  const isByHand = type === WalletType.Deduct || adjustType === AdjustType.deduct
  const line = walletCauses[isByHand ? AdjustType.deduct : adjustType]?.line
  return {
    ...(walletTypes[type] ?? spent),
    tone: 'primary',
    change: withSign(amount, '¥'),
    unconfirmed: confirmStatus === 2,
    cause: causeOfWallet(entry),
    lines: [line && line + ((isByHand ? remark : order?.showCode) ?? ''), `余额：${inYuan(balance, { gap: true })}`],
  }
}
export function pointsRow(entry: PointsEntry, lumea = false): LedgerRow {
  const { adjustmentType, score, balance, showCode, remark } = entry
  const { title, icon, tone, line } = scoreCause(adjustmentType, lumea)
  return {
    title,
    icon,
    tone,
    change: withSign(score),
    cause: causeOfPoints(entry, lumea),
    lines:
      line === undefined
        ? []
        : [
            line && line + (line === byHand.line ? remark || '无' : (showCode ?? '')),
            `积分余额(分)：\u00a0${balance ?? '-'}`,
          ],
  }
}
