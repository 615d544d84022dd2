import type { ProductDetails } from '@/models/good/record'
import { type WholeGood, toAppraisalProductParam, toProductParam } from '@/models/good/product-param'
import { openPage } from '@/shell'
import { showToast } from '@/utils/toast'

type Obstacle = [message: string, holds: (details: ProductDetails) => boolean]

const notOnShelf: Obstacle = ['商品未上架', ({ status }) => status !== 3]
const offShelf: Obstacle = ['商品已下架', ({ status }) => status === 4]
const counted: Obstacle = ['盘点锁定中', ({ checkStatus }) => checkStatus === 1]
const matched: Obstacle = ['商品已关联定金找货', ({ isMatched }) => isMatched === 1]
const soldElsewhere: Obstacle[] = [
  ['抖音锁定中', ({ is_dd }) => is_dd === 1],
  ['95分锁定中', ({ is_fen }) => is_fen === 1],
  ['闲鱼锁定中', ({ is_xy }) => is_xy === 1],
]

interface HandOff {
  page: string
  /** What speaks against it; the first that holds is told. */
  obstacles: Obstacle[]
  query: (good: WholeGood) => object
}
const product = (good: WholeGood) => ({ product: toProductParam(good) })
const examined = (good: WholeGood) => ({ product: toAppraisalProductParam(good), type: 1 })

/** The forms that begin with the item. */
export const handOffs = {
  sell: { page: 'pages/sell/edit/edit', obstacles: [notOnShelf, counted, matched, ...soldElsewhere], query: product },
  reserve: { page: 'pages/reserve/edit/edit', obstacles: [notOnShelf, matched, counted, ...soldElsewhere], query: product },
  sendBack: {
    page: 'pages/purchase-return/create',
    obstacles: [offShelf, matched, counted, ...soldElsewhere],
    query: (good) => ({ ...product(good), customer: good.base.provider, paymentStatus: good.details.costPaymentStatus }),
  },
  transfer: { page: 'pages/shifting-parking/edit/edit', obstacles: [counted], query: product },
  appraise: { page: 'pages/authenticate/edit/edit', obstacles: [['商品已在鉴定中', ({ identifyStatus }) => identifyStatus === 4]], query: examined },
  maintain: { page: 'pages/curing/stock-add', obstacles: [['商品已在养护中', ({ maintainStatus }) => maintainStatus === 3]], query: examined },
} satisfies Record<string, HandOff>

export function obstacleTo(to: keyof typeof handOffs, details: ProductDetails) {
  const { obstacles }: HandOff = handOffs[to]
  return obstacles.find(([, holds]) => holds(details))?.[0]
}

export function handOff(to: keyof typeof handOffs, good: WholeGood) {
  const message = obstacleTo(to, good.details)
  if (message) showToast({ message })
  else void openPage(handOffs[to].page, handOffs[to].query(good))
}
