import { type FunctionalComponent, h } from 'vue'
import type { GoodListItem } from '@/models/good/list'
import { strPriceFormat } from '@/utils/price'
import './row.css'

export const priceText = (price: unknown) => strPriceFormat(price, '-')
/** The mark of a price's last change. */
export const change = (up?: number) => (up === undefined || up === 3 ? 'price' : up === 1 ? 'price raised' : 'price lowered')

type Look = 'filled' | 'soft' | 'plain'
const identified: Record<number, string> = { 1: '鉴定通过', 2: '鉴定未过', 3: '鉴定争议', 4: '鉴定中' }
const maintained: Record<number, string> = { 1: '已养护', 3: '养护中' }

/** What staff must know of an item before they offer it. */
export const tagsOf = (good: GoodListItem) =>
  ([
    [good.costPaymentStatus === 2 && '成本已付', 'filled'],
    [good.isMatched === 1 && '找货', 'soft'],
    [good.isBooked === 1 && '预订', 'soft'],
    [good.is_dd === 1 && '抖音锁定', 'soft'],
    [good.is_fen === 1 && '95分锁定', 'soft'],
    [identified[good.identifyStatus], 'plain'],
    [maintained[good.maintainStatus], 'plain'],
    [good.checkStatus < 3 && '盘点中', 'plain'],
  ] satisfies [string | false | undefined, Look][]).filter(([text]) => text)

/** The prices that a customer asks for, and the pieces. */
export const GoodPrices: FunctionalComponent<{ item: GoodListItem; sell?: boolean; cost?: boolean }> = ({ item, sell = true, cost = true }) => h('p', { class: 'good-prices' }, [
  sell && h('span', { class: change(item.sellPriceUp) }, [String(priceText(item.sellPrice)), h('small', '/销售')]),
  cost && h('span', { class: change(item.costPriceUp) }, [String(priceText(item.costPrice)), h('small', '/成本')]),
  cost && h('b', `x${item.productCount}`),
])
GoodPrices.props = ['item', 'sell', 'cost']

/** What ends a card: the tags, which scroll sideways, and the day of stock-in. */
export const GoodFooter: FunctionalComponent<{ item: GoodListItem }> = ({ item }) => {
  const tags = tagsOf(item)
  return h('footer', { class: 'good-footer' }, [
    tags.length ? h('div', tags.map(([text, look]) => h('i', { class: look }, text as string))) : undefined,
    h('span', `入库:${item.stockInDate}`),
  ])
}
GoodFooter.props = ['item']
