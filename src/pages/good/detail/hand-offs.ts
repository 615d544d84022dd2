import { firstObstacle, obstacleTexts, obstaclesTo } from '@/models/good/obstacles'
import type { ProductDetails } from '@/models/good/record'
import { type WholeGood, toAppraisalProductParam, toProductParam } from '@/models/good/product-param'
import { refresh } from '@/services/changes'
import { openPage, type PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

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
  return obstacle && obstacleTexts[obstacle]
}

/** Opens the form, or says what is in the way. The page loads again then, because a colleague may have removed that. */
export function handOff(to: keyof typeof handOffs, good: WholeGood) {
  const message = obstacleTo(to, good.details)
  if (!message) return void openPage(handOffs[to].page, handOffs[to].query(good))
  showToast({ message })
  refresh('goodPage')
}
