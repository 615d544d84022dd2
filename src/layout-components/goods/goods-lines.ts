import { type MaybeRefOrGetter, type Ref, toValue } from 'vue'
import { getGoodByScan } from '@/hooks/scan-good'
import type { GoodConditions, GoodListItem, GoodSelect } from '@/models/good/list'
import type { ScannedGood } from '@/models/good/scanned-good'
import { askPage, type PagePath } from '@/shell'
import { confirm } from '@/utils/dialogs'
import { finder } from '@/utils/finder'
import { showToast } from '@/utils/toast'

/** The page on which a form chooses its goods, and the props for it. */
export interface GoodsChoice {
  page: PagePath
  title: string
  tip: string
  defaultParams: GoodConditions & Pick<GoodSelect, 'status' | 'provider' | 'identifyStatus'>
  /** The `GoodTask`, by which the filter page has its sections. */
  type?: number
  sellPriceHidden?: boolean
}
/** The page and the conditions for goods that are sold, reserved or given in exchange. */
export const goodsForSale: GoodsChoice = {
  page: 'pages/picker-pages/good-batch-picker',
  title: '添加商品',
  tip: '已上架商品',
  defaultParams: { status: [3], isFilterOutFen: 1, isFilterOutXy: 1 },
}

interface Options<Line> {
  choice: MaybeRefOrGetter<GoodsChoice>
  lineOfRow: (row: GoodListItem) => Line
  /** Makes a line of a scanned item; without it, goods can't be scanned. */
  lineOfScan?: (good: ScannedGood) => Line
  /** The message if a scanned item can't be taken. */
  refusal?: (good: ScannedGood) => string | undefined
  /** The message if a scanned item is in the form already. */
  addedText?: string
  /** Scanned goods are added at the top. */
  latestFirst?: boolean
  /** The question before an item is removed. */
  removal?: string
  /** Called when the user has added or removed goods. */
  changed?: () => void
}

/** The goods of a form. The user chooses them on another page or scans their labels; each item is added once. */
export function useGoodsLines<Line extends { id: string }>(
  lines: Ref<Line[]>,
  {
    choice,
    lineOfRow,
    lineOfScan,
    refusal,
    addedText = '商品已添加请勿重复添加',
    latestFirst,
    removal = '是否确认移除该商品？',
    changed,
  }: Options<Line>,
) {
  function change(newLines: Line[]) {
    lines.value = newLines
    changed?.()
  }
  /** Chooses goods. Those that were in the form before keep their entered values. */
  async function choose() {
    const { page, ...query } = toValue(choice)
    const rows = await askPage<GoodListItem[]>(page, { ...query, value: lines.value })
    const find = finder(lines.value, ({ id }) => id)
    if (rows) change(rows.map((row: GoodListItem) => find(row.id)[0] ?? lineOfRow(row)))
  }
  async function scan() {
    const good = lineOfScan && (await getGoodByScan(refusal))
    if (!good) return
    if (lines.value.some(({ id }) => id === good.productCode)) showToast({ message: addedText })
    else change(latestFirst ? [lineOfScan(good), ...lines.value] : [...lines.value, lineOfScan(good)])
  }
  async function remove({ id }: Line) {
    if ((await confirm({ title: '提示', message: removal })) === 'confirm')
      change(lines.value.filter((line) => line.id !== id))
  }
  return { choose, scan, remove }
}
