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
import { hasAmount } from './create-once'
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
 * The goods of a new document may have been sold, sent away or deleted since they were chosen: the form may be open for
 * hours, and the page that has handed them over may be old. It looks at them whenever the user comes back to it. `warning`
 * says which of them can't be taken, before the user enters the rest and takes the money. `renewed` gets the goods as they
 * are now.
 */
export function useGivenGoods(
  /** None if the form edits a document, which holds its goods itself. */
  given: () => readonly GivenGood[],
  among: readonly Obstacle[],
  /** Makes the document. What holds the goods may be one whose answer got lost: it asks about that itself. */
  { sentAmong }: { sentAmong: (ids: string[]) => Promise<string[]> },
  renewed = (_: GoodListItem[]) => {},
) {
  const held = shallowRef<{ id: string; text: string }[]>([])
  async function ask() {
    const sent = await sentAmong(given().map(({ id }) => id))
    const asked = given().filter(({ id }) => !sent.includes(id))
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
  let isAsking = false
  function renew() {
    if (isAsking) return
    isAsking = true
    void ask()
      .catch(console.error)
      .finally(() => (isAsking = false))
  }
  renew()
  onReturn(renew)
  return { warning, renew }
}

interface LinesOptions {
  lines: () => SellFormLine[]
  among: readonly Obstacle[]
  /** What the customer has paid; undefined if the prices are those of another document. */
  collection: () => ReceivablesInfo | undefined
}
/** The same for goods to sell or to reserve. Their prices follow those of the goods until the customer has paid something. */
export function useGivenLines({ lines, among, collection }: LinesOptions, create: Parameters<typeof useGivenGoods>[2]) {
  const page = usePage()
  function renewPrices(goods: GoodListItem[]) {
    const collected = collection()
    // The page that lies over the form may be the one where he pays.
    if (!page.shown || !collected || compare(sumOfLines(collected), 0)) return
    for (const good of goods) {
      const line = lines().find(({ id }) => id === good.id)
      if (line) renewPrice(line, good)
    }
  }
  return useGivenGoods(lines, ['offShelf', 'inTransit', ...among], create, renewPrices)
}
