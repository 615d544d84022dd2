import { computed, shallowRef } from 'vue'
import { type ReceivablesInfo, sumOfLines } from '@/models/collection'
import type { GoodListItem } from '@/models/good/list'
import { type Obstacle, firstObstacle, obstacleTexts } from '@/models/good/obstacles'
import { type SellFormLine, lineOfRow } from '@/models/order/lines'
import { goodService } from '@/services/good'
import { usePage } from '@/shell'
import { quietly } from '@/utils/request/request'
import { compare } from '@/utils/money'
import { showToast } from '@/utils/toast'
import { hasAmount, isWaiting } from './create-once'
import { onReturn } from './on-return'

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

interface GivenGood {
  id: string
  name: string
  /** False for what the user has unticked. */
  checked?: boolean
}
/** No list has deleted goods, nor those that the user may not see: only their own record tells them apart. */
async function deletedAmong(goods: readonly GivenGood[]) {
  const answers = await Promise.all(goods.map(({ id }) => quietly(() => goodService.getGoodDetail({ id }))))
  return goods.flatMap(({ id, name }, at) => (/删除/.test(answers[at]!.msg) ? { id, text: `「${name}」已被删除` } : []))
}

/**
 * Goods that a form wasn't given by their list: the page that has handed them over may be old, and a reservation is. They
 * may have been sold, sent away or deleted since. `renew` asks for that; `warning` says which of them can't be taken,
 * before the user enters the rest and takes the money. `renewed` gets the goods as they are now.
 */
export function useGivenGoods(
  given: () => readonly GivenGood[],
  among: readonly Obstacle[],
  renewed = (_: GoodListItem[]) => {},
) {
  const held = shallowRef<{ id: string; text: string }[]>([])
  async function ask() {
    const asked = [...given()]
    if (!asked.length) return
    const query = { pageIndex: 1, pageSize: asked.length, productId: asked.map(({ id }) => id) }
    const { data } = await quietly(() => goodService.getGoodListNew(query))
    if (!data) return
    const missing = asked.filter(({ id }) => !data.list.some((good) => good.id === id))
    held.value = [...heldAmong(data.list, among), ...(await deletedAmong(missing))]
    renewed(data.list)
  }
  /** The user may take out what he can't have, or untick it if it was reserved. */
  const warning = computed(() => {
    const ids = new Set(given().flatMap(({ id, checked }) => (checked === false ? [] : id)))
    return held.value.flatMap(({ id, text }) => (ids.has(id) ? text : [])).join('，')
  })
  let state: 'unasked' | 'asking' | 'asked' = 'unasked'
  function renew() {
    state = 'asking'
    void ask()
      .catch(console.error)
      .finally(() => (state = 'asked'))
  }
  const page = usePage()
  onReturn(() => state === 'asked' && !isWaiting(page) && renew()) // the form may have been open for hours
  return { warning, renew }
}

/**
 * The same for goods to sell or to reserve, whose prices may have changed, too: `priced` takes the new ones over, until the
 * customer has paid something.
 */
export function useGivenLines(
  form: { lines: SellFormLine[]; collection: ReceivablesInfo },
  among: readonly Obstacle[],
  priced: boolean,
) {
  const page = usePage()
  const renewPrices = (goods: GoodListItem[]) => {
    // The page that lies over the form may be the one where he pays.
    if (!page.shown || compare(sumOfLines(form.collection), 0)) return
    for (const good of goods) {
      const line = form.lines.find(({ id }) => id === good.id)
      if (line) renewPrice(line, good)
    }
  }
  return useGivenGoods(() => form.lines, ['offShelf', 'inTransit', ...among], priced ? renewPrices : undefined)
}
