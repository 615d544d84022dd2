import type { Ref } from 'vue'
import { getGoodByScan } from '@/hooks/scan-good'
import type { GoodConditions, GoodListItem, GoodSelect } from '@/models/good/list'
import type { ScannedGood } from '@/models/good/scanned-good'
import { askPage, type PagePath } from '@/shell'
import { confirm } from '@/utils/dialogs'
import { showToast } from '@/utils/toast'

/** The page on which a form chooses its goods, and what it offers there. */
export interface GoodsChoice {
  page: PagePath
  title: string
  tip: string
  defaultParams: GoodConditions & Pick<GoodSelect, 'status' | 'provider' | 'identifyStatus'>
  /** Which filters it offers. */
  type?: number
  sellPriceHidden?: boolean
}
/** What can be sold and reserved. */
export const goodsForSale: GoodsChoice = {
  page: 'pages/picker-pages/good-batch-picker',
  title: '添加商品',
  tip: '已上架商品',
  defaultParams: { status: [3], isFilterOutFen: 1, isFilterOutXy: 1 },
}

interface Options<Line> {
  choice: GoodsChoice
  lineOfRow: (row: GoodListItem) => Line
  /** Without it, goods are chosen only. */
  lineOfScan?: (good: ScannedGood) => Line
  /** Why a scanned item can't be taken, as the user reads it. */
  refusal?: (good: ScannedGood) => string | undefined
  /** A scanned item stands on top. */
  latestFirst?: boolean
  /** Asked before one is removed. */
  removal?: string
  /** Told when the user has added or removed something. */
  changed?: () => void
}

/** The goods of a form: chosen on a page of their own or by their labels, each once, and removed after a question. */
export function useGoodsLines<Line extends { id: string }>(
  lines: Ref<Line[]>,
  {
    choice: { page, ...query },
    lineOfRow,
    lineOfScan,
    refusal,
    latestFirst,
    removal = '是否确认移除该商品？',
    changed,
  }: Options<Line>,
) {
  function change(now: Line[]) {
    lines.value = now
    changed?.()
  }
  /** What stays chosen keeps all that was typed. */
  async function choose() {
    const rows = await askPage<GoodListItem[]>(page, { ...query, value: lines.value })
    if (rows) change(rows.map((row: GoodListItem) => lines.value.find(({ id }) => id === row.id) ?? lineOfRow(row)))
  }
  async function scan() {
    const good = lineOfScan && (await getGoodByScan())
    if (!good) return
    const message =
      refusal?.(good) ?? (lines.value.some(({ id }) => id === good.productCode) ? '商品已添加请勿重复添加' : undefined)
    if (message) showToast({ message })
    else change(latestFirst ? [lineOfScan(good), ...lines.value] : [...lines.value, lineOfScan(good)])
  }
  async function remove({ id }: Line) {
    if ((await confirm({ title: '提示', message: removal })) === 'confirm')
      change(lines.value.filter((line) => line.id !== id))
  }
  return { choose, scan, remove }
}
