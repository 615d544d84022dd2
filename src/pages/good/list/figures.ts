import { computed, reactive, ref, shallowRef } from 'vue'
import type { GoodHistoryStats, GoodListQuery, GoodListSummary, GoodOverdueStats, GoodStockCostStats, GoodStocksStats } from '@/models/good/list'
import { goodService } from '@/services/good'
import { onShow } from '@/shell'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'

type Ask<Data> = (query: GoodListQuery) => Promise<ApiResponse<Data>>
/** Level 0 is a sum, 1 a part of it, 2 a part of that part. */
export interface FigureLine<Key = string> { level: 0 | 1 | 2; name: string; note?: string; pieces?: Key; yuan?: Key }
interface Breakdown { title: string; ask: Ask<object>; lines: FigureLine[] }
const breakdown = <Data extends object>(title: string, ask: Ask<Data>, lines: FigureLine<keyof Data & string>[]): Breakdown => ({ title, ask, lines })

/** What each of the four figures is made of. */
export const breakdowns = {
  storeQuantity: breakdown<GoodStocksStats>('库存量', goodService.getGoodStockData, [
    { level: 0, name: '库存量（件）', pieces: 'stocks' },
    { level: 1, name: '在途数量', pieces: 'transit' },
    { level: 1, name: '待上架', pieces: 'waitSale' },
    { level: 1, name: '已上架', pieces: 'onSale' },
  ]),
  storeCost: breakdown<GoodStockCostStats>('库存成本', goodService.getGoodStockCostData, [
    { level: 0, name: '库存成本（元）', yuan: 'cost' },
    { level: 1, name: '新品囤货成本', yuan: 'newProduct' },
    { level: 1, name: '回收成本', yuan: 'recycle' },
    { level: 2, name: '客户回收成本', yuan: 'customerRecycle' },
    { level: 2, name: '同行回收成本', yuan: 'peerRecycle' },
    { level: 1, name: '寄卖成本', yuan: 'consignment' },
    { level: 2, name: '客户寄卖成本', yuan: 'customerConsignment' },
    { level: 2, name: '同行寄卖成本', yuan: 'peerConsignment' },
  ]),
  historyQuantity: breakdown<GoodHistoryStats>('历史总量', goodService.getGoodHistoryData, [
    { level: 0, name: '历史总量（件）', note: '（在库+预订+销售）', pieces: 'totalHistory' },
    { level: 1, name: '在库数量', pieces: 'stock' },
    { level: 1, name: '预订数量', pieces: 'book' },
    { level: 1, name: '销售数量', pieces: 'sale' },
    { level: 0, name: '改库存总量（件）', note: '（退还+其他）', pieces: 'saveStorage' },
    { level: 1, name: '退还数量', pieces: 'refund' },
    { level: 1, name: '其他数量', pieces: 'other' },
    { level: 0, name: '历史入库总量（件）', pieces: 'historyStock' },
  ]),
  exceedCondition: breakdown<GoodOverdueStats>('超期情况', goodService.getGoodOverdueData, [
    { level: 0, name: '超期商品（件/元）', pieces: 'overduePiece', yuan: 'overdueCount' },
    { level: 1, name: '新品囤货', pieces: 'newProductPiece', yuan: 'newProduct' },
    { level: 1, name: '回收商品', pieces: 'recyclePiece', yuan: 'recycle' },
    { level: 2, name: '客户回收', pieces: 'customerRecyclePiece', yuan: 'customerRecycle' },
    { level: 2, name: '同行回收', pieces: 'peerRecyclePiece', yuan: 'peerRecycle' },
    { level: 1, name: '寄卖商品', pieces: 'consignmentPiece', yuan: 'consignment' },
    { level: 2, name: '客户寄卖', pieces: 'customerConsignmentPiece', yuan: 'customerConsignment' },
    { level: 2, name: '同行寄卖', pieces: 'peerConsignmentPiece', yuan: 'peerConsignment' },
  ]),
}
export type BreakdownKey = keyof typeof breakdowns

type Query = () => GoodListQuery

/** An answer belongs to the query that it was asked with: under another one it is shown only until the next has come. */
function useAnswer<Data>(ask: Ask<Data>, query: Query) {
  const answer = shallowRef<{ query: GoodListQuery; data: Data }>()
  /** The query that is being asked with. */
  const asking = shallowRef<GoodListQuery>()
  const settled = ref(false)
  const fresh = computed(() => answer.value?.query === query())
  const newest = newestOnly()

  async function load(request = query()) {
    const counts = newest.ask()
    const asked = query()
    asking.value = asked
    const reply = await ask(request).catch(console.error)
    if (!counts()) return
    asking.value = undefined
    settled.value = true
    if (reply?.code === 200) answer.value = { query: asked, data: reply.data }
  }
  return reactive({
    settled, fresh, load,
    loading: computed(() => !!asking.value),
    data: computed(() => (fresh.value || asking.value ? answer.value?.data : undefined)),
    /** Asks only for what is neither there nor on its way. */
    need: () => (fresh.value || asking.value === query() ? undefined : load()),
  })
}

/** The figures over the list of goods and what they are made of. A new query object outdates them all. */
export function useFigures(query: Query, askSummary: Ask<GoodListSummary>) {
  const summary = useAnswer(askSummary, query)
  const parts = Object.fromEntries(Object.entries(breakdowns).map(([key, { ask }]) => [key, useAnswer(ask, query)])) as Record<BreakdownKey, ReturnType<typeof useAnswer<object>>>
  const visible = ref(false)
  const key = ref<BreakdownKey>('storeQuantity')
  // What counts as overdue can be changed on a page over the open drawer.
  onShow(() => visible.value && void parts[key.value].load())

  return reactive({
    summary: computed(() => summary.data),
    /** The first answer has come, or failed. */
    ready: computed(() => summary.settled),
    /** The figures still belong to an earlier query. */
    outdated: computed(() => summary.loading && !summary.fresh),
    renew: (request: GoodListQuery) => void summary.load(request),

    drawer: computed(() => ({ kind: key.value, visible: visible.value, data: parts[key.value].data, spinning: parts[key.value].loading })),
    open(wanted: BreakdownKey) {
      key.value = wanted
      visible.value = true
      void parts[wanted].need()
    },
    close: () => void (visible.value = false),
  })
}
