import { computed, shallowRef } from 'vue'
import { type ReceivablesInfo, sumOfLines } from '@/models/collection'
import type { GoodListItem } from '@/models/good/list'
import { type Obstacle, firstObstacle, obstacleTexts } from '@/models/good/obstacles'
import { hasAmount } from '@/models/hidden'
import { type SellFormLine, lineOfRow } from '@/models/order/lines'
import { goodInText } from '@/models/source-item'
import { isUnanswered } from '@/services/creates'
import { goodService } from '@/services/good'
import { usePage } from '@/shell'
import { MISSING_RIGHT } from '@/utils/request/codes'
import { quietly } from '@/utils/request/request'
import { finder } from '@/utils/finder'
import { compare } from '@/utils/money'
import { showToast } from '@/utils/toast'
import { onSeen } from './on-seen'

/** Above the buttons there is room for two. */
const inShort = (texts: string[]) =>
  texts.length > 2 ? `${texts.slice(0, 2).join('，')}，共${texts.length}件` : texts.join('，')

/** Answers the message for the user if the price has changed. */
function renewPrice(line: SellFormLine, good: GoodListItem) {
  const { sellPrice, realSellPrice } = lineOfRow(good)
  const before = line.sellPrice
  Object.assign(line, { sellPrice, realSellPrice })
  if (hasAmount(sellPrice, before)) return []
  if (line.dealPrice === before) line.dealPrice = sellPrice
  return `「${line.name || line.showCode}」的售价已${sellPrice ? `改为¥${sellPrice}` : '取消'}`
}

interface HeldGood {
  id: string
  text: string
}
/** Which of the goods can't be taken, and why. */
export const heldAmong = (goods: readonly GoodListItem[], among: readonly Obstacle[]) =>
  goods.flatMap((good) => {
    const obstacle = firstObstacle(among, good)
    return obstacle ? { id: good.id, text: goodInText(good) + obstacleTexts[obstacle] } : []
  })

interface GivenGood {
  id: string
  showCode?: string
  name: string
  /** False for what the user has unticked. */
  checked?: boolean
}
/** No list has deleted goods, nor those that the user may not see any more: only their own record tells why. */
async function goneAmong(goods: readonly GivenGood[], mayBeUnseen?: boolean) {
  const answers = await Promise.all(goods.map(({ id }) => quietly(() => goodService.getGoodDetail({ id }))))
  return goods.flatMap((good, at) => {
    const { code, msg } = answers[at]!
    const reason = /删除/.test(msg) ? '已被删除' : code === MISSING_RIGHT && !mayBeUnseen && '已不在您可查看的范围内'
    return reason ? { id: good.id, text: goodInText(good) + reason } : []
  })
}

interface GivenOptions {
  /** Gets the goods as they are now. */
  renewed?: (goods: GoodListItem[]) => void
  /** The goods are those of a document, which may have some that the user can't see. */
  mayBeUnseen?: boolean
  /** Deleted goods can be taken, too. */
  mayBeGone?: boolean
}
/**
 * The goods of a new document may have been sold, sent away or deleted since they were chosen: the form may be open for
 * hours, and the page that has handed them over may be old. It looks at them whenever the user comes back to it. `warning`
 * says which of them can't be taken, before the user enters the rest and takes the money.
 */
export function useGivenGoods(
  /** None if the form edits a document, which holds its goods itself. */
  given: () => readonly GivenGood[],
  /** What keeps goods from being taken, or a rule of the form's own. */
  among: readonly Obstacle[] | ((goods: GoodListItem[]) => HeldGood[]),
  { renewed, mayBeUnseen, mayBeGone }: GivenOptions = {},
) {
  const page = usePage()
  const held = shallowRef<HeldGood[]>([])
  let [asks, taken] = [0, 0]
  async function hold(asked: readonly GivenGood[], goods: GoodListItem[], look: number) {
    const find = finder(goods, ({ id }) => id)
    const missing = mayBeGone ? [] : asked.filter(({ id }) => !find(id).length)
    const present = typeof among === 'function' ? among(goods) : heldAmong(goods, among)
    const found = [...present, ...(await goneAmong(missing, mayBeUnseen))]
    if (look < taken || page.saving || page.done || isUnanswered(page)) return // the form's own document may hold them
    taken = look
    held.value = found
    renewed?.(goods)
  }
  async function ask() {
    const asked = [...given()]
    if (!asked.length) return
    const look = ++asks
    const productId = asked.map(({ id }) => id)
    const { data } = await quietly(() =>
      goodService.getGoodListNew({ pageIndex: 1, pageSize: asked.length, productId }),
    )
    if (!data) return
    await hold(asked, data.list, look)
  }
  /** The user may take out what he can't have, or untick it if it was reserved. */
  const warning = computed(() => {
    const taking = given().filter(({ checked }) => checked !== false)
    return inShort(held.value.flatMap(({ id, text }) => (taking.some((good) => good.id === id) ? text : [])))
  })
  const renew = () => void ask().catch(console.error)
  onSeen(renew)
  /** For goods that the form has just loaded itself. */
  const lookAt = (asked: readonly GivenGood[], goods: GoodListItem[]) =>
    void hold(asked, goods, ++asks).catch(console.error)
  return { warning, renew, lookAt }
}

interface LinesOptions {
  lines: () => SellFormLine[]
  among: readonly Obstacle[]
  /** What the customer has paid; undefined if the prices are those of another document. */
  collection: () => ReceivablesInfo | undefined
}
/** The same for goods to sell or to reserve. Their prices follow those of the goods until the customer has paid something. */
export function useGivenLines({ lines, among, collection }: LinesOptions) {
  const page = usePage()
  function renewPrices(goods: GoodListItem[]) {
    const collected = collection()
    // The page that lies over the form may be the one where he pays.
    if (!page.shown || !collected || compare(sumOfLines(collected), 0)) return
    const find = finder(lines(), ({ id }) => id)
    const changes = goods.flatMap((good) => {
      const [line] = find(good.id)
      return line ? renewPrice(line, good) : []
    })
    if (changes.length) showToast({ message: inShort(changes) })
  }
  return useGivenGoods(lines, ['offShelf', 'inTransit', ...among], {
    renewed: renewPrices,
    mayBeUnseen: !collection(),
  })
}
