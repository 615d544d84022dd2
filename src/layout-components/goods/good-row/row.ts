import { type FunctionalComponent, h } from 'vue'
import { seesGoodTimes } from '@/hooks/permission'
import { isLockedBy } from '@/models/good/channels'
import type { ShownGood } from '@/models/good/list'
import {
  appraisalNames,
  isBeingCounted,
  isCostPaid,
  isReserved,
  isSourced,
  maintenanceNames,
} from '@/models/good/states'
import { strPriceFormat } from '@/utils/price'
import './row.css'

export const priceText = (price: unknown) => strPriceFormat(price, '-')
/** The arrow for a price's last change. */
export const change = (up?: number) =>
  up === undefined || up === 3 ? 'price' : up === 1 ? 'price raised' : 'price lowered'

type Look = 'filled' | 'soft' | 'plain'

/** The states of an item that staff must know before they offer it. */
const tagsOf = (good: ShownGood) =>
  (
    [
      [isCostPaid(good) && '成本已付', 'filled'],
      [isSourced(good) && '找货', 'soft'],
      [isReserved(good) && '预订', 'soft'],
      [isLockedBy('dd', good) && '抖音锁定', 'soft'],
      [isLockedBy('fen', good) && '95分锁定', 'soft'],
      [appraisalNames[good.identifyStatus ?? 0], 'plain'],
      [maintenanceNames[good.maintainStatus ?? 0], 'plain'],
      [isBeingCounted(good) && '盘点中', 'plain'],
    ] satisfies [string | false | undefined, Look][]
  ).filter(([text]) => text)

const priceOf = (price: unknown, up: number | undefined, kind: string) =>
  h('span', [h('span', { class: change(up) }, String(priceText(price))), h('small', kind)])
/** The prices of an item that staff need for customers, and its number of pieces. */
export const GoodPrices: FunctionalComponent<{ item: ShownGood; sell?: boolean; cost?: boolean }> = ({
  item,
  sell = true,
  cost = true,
}) =>
  h('p', { class: 'good-prices' }, [
    sell && priceOf(item.sellPrice, item.sellPriceUp, '/销售'),
    cost && priceOf(item.costPrice, item.costPriceUp, '/成本'),
    cost && item.productCount !== undefined && h('span', { class: 'count' }, `x${item.productCount}`),
  ])
GoodPrices.props = ['item', 'sell', 'cost']

/** The day when the item came into stock, for users who may see such days. */
export const stockInDay = ({ stockInDate }: Pick<ShownGood, 'stockInDate'>) =>
  seesGoodTimes() ? stockInDate : undefined

/** The bottom of an item's card: its tags, which scroll sideways, and the day of stock-in. */
export const GoodFooter: FunctionalComponent<{ item: ShownGood }> = ({ item }) => {
  const [tags, day] = [tagsOf(item), stockInDay(item)]
  return h('footer', { class: 'good-footer' }, [
    tags.length
      ? h(
          'div',
          tags.map(([text, look]) => h('i', { class: look }, text as string)),
        )
      : undefined,
    day && h('span', `入库:${day}`),
  ])
}
GoodFooter.props = ['item']
