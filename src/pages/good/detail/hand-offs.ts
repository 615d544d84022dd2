import { type Obstacle, firstObstacle, obstaclesTo } from '@/models/good/obstacles'
import type { ProductDetails } from '@/models/good/record'
import { type WholeGood, toAppraisalProductParam, toProductParam } from '@/models/good/product-param'
import { refresh } from '@/services/changes'
import { openPage, type PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

const messages: Record<Obstacle, string> = {
  notOnShelf: '商品未上架',
  offShelf: '商品已下架',
  inTransit: '商品在途',
  counted: '盘点锁定中',
  reserved: '商品已被预订',
  sourced: '商品已关联定金找货',
  dd: '抖音锁定中',
  fen: '95分锁定中',
  xianyu: '闲鱼锁定中',
  atAppraisal: '商品已在鉴定中',
  atMaintenance: '商品已在养护中',
}

interface HandOff {
  page: PagePath
  query: (good: WholeGood) => object
}
const toProductProps = (good: WholeGood) => ({ product: toProductParam(good) })
const toAppraisalProps = (good: WholeGood) => ({ product: toAppraisalProductParam(good), type: 1 })

/** The forms that can begin with this item. */
export const handOffs = {
  sell: { page: 'pages/sell/edit/edit', query: toProductProps },
  reserve: { page: 'pages/reserve/edit/edit', query: toProductProps },
  sendBack: {
    page: 'pages/purchase-return/create',
    query: (good) => ({
      ...toProductProps(good),
      customer: good.base.provider,
      paymentStatus: good.details.costPaymentStatus,
    }),
  },
  transfer: { page: 'pages/shifting-parking/edit/edit', query: toProductProps },
  appraise: { page: 'pages/authenticate/edit/edit', query: toAppraisalProps },
  maintain: { page: 'pages/curing/stock-add', query: toAppraisalProps },
} satisfies Record<string, HandOff>

export function obstacleTo(to: keyof typeof handOffs, details: ProductDetails) {
  const obstacle = firstObstacle(obstaclesTo[to], details)
  return obstacle && messages[obstacle]
}

/** Opens the form, or says what is in the way. The page loads again then, because a colleague may have removed that. */
export function handOff(to: keyof typeof handOffs, good: WholeGood) {
  const message = obstacleTo(to, good.details)
  if (!message) return void openPage(handOffs[to].page, handOffs[to].query(good))
  showToast({ message })
  refresh('goodPage')
}
