import { computed, ref } from 'vue'
import type { GoodListItem } from '@/models/good/list'
import { type Obstacle, firstObstacle, obstacleTexts } from '@/models/good/obstacles'
import { type SellFormLine, lineOfRow } from '@/models/order/lines'
import { goodService } from '@/services/good'
import { onShow } from '@/shell'
import { quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'
import { hasAmount } from './create-once'

function renewPrice(line: SellFormLine, good: GoodListItem) {
  const { sellPrice, realSellPrice } = lineOfRow(good)
  if (hasAmount(sellPrice, line.sellPrice)) return
  if (line.dealPrice === line.sellPrice) line.dealPrice = sellPrice
  Object.assign(line, { sellPrice, realSellPrice })
  showToast({ message: `「${line.name}」的售价已改为¥${sellPrice}` })
}

/** Which of the goods can't be taken, and why. */
export const heldAmong = (goods: readonly GoodListItem[], among: readonly Obstacle[]) =>
  goods.flatMap((good) => {
    const obstacle = firstObstacle(among, good)
    return obstacle ? { id: good.id, text: `「${good.name}」${obstacleTexts[obstacle]}` } : []
  })

/**
 * Goods that a form wasn't given by their list: the page that has handed them over may be old, and a reservation is. They
 * may have been sold, sent away or, with `priced`, got another price since. `renew` asks for that; `warning` says which
 * of them can't be taken, before the user takes the money.
 */
export function useGivenGoods(form: { lines: SellFormLine[] }, among: readonly Obstacle[], priced: boolean) {
  const obstacles = ref<{ id: string; text: string }[]>([])
  async function renew() {
    const ids = form.lines.map(({ id }) => id)
    if (!ids.length) return
    const query = { pageIndex: 1, pageSize: ids.length, productId: ids }
    const { data } = await quietly(() => goodService.getGoodListNew(query))
    const goods = data?.list ?? []
    obstacles.value = heldAmong(goods, ['offShelf', 'inTransit', ...among])
    for (const good of priced ? goods : []) {
      const line = form.lines.find(({ id }) => id === good.id)
      if (line) renewPrice(line, good)
    }
  }
  /** The user may take out what he can't sell, or untick it if it was reserved. */
  const warning = computed(() => {
    const ids = new Set(form.lines.flatMap(({ id, checked }) => (checked ? id : [])))
    return obstacles.value.flatMap(({ id, text }) => (ids.has(id) ? text : [])).join('，')
  })
  const ask = () => void renew().catch(console.error)
  onShow(() => warning.value && ask()) // it may be free again
  return { warning, renew: ask }
}
