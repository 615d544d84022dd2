/*
 * Describes the columns of three report tables, each sorted at first by quantity with the largest
 * on top. The table component reads these descriptions: `sorted` orders the rows by `key`, and
 * `cellText` writes each cell according to the column's flags. An absent or empty value reads '-'.
 */
import type { BuyerRankRow, SellerRankRow, StatementRow } from '@/models/statement'
import { inPieces } from '@/utils/price'
import { DESCENDING, type SummaryTable } from './summary'

/** The table of sales. `title` names what they are grouped by. */
export const salesTable = (title: string): SummaryTable<StatementRow> => ({
  defaultSort: { key: 'salesVolume', sort: DESCENDING },
  columns: [
    { title, dataIndex: 'name' },
    { title: '销量', dataIndex: 'salesVolume', width: 120, sort: true, format: inPieces },
    { title: '销售额', dataIndex: 'sales', sort: true, showYang: true },
    { title: '利润', dataIndex: 'profit', sort: true, showYang: true },
  ],
})

/**
 * Sorting takes figures as numbers, and what isn't one counts as 0, so a hidden profit ranks
 * between gains and losses.
 */
export const sellerTable: SummaryTable<SellerRankRow> = {
  defaultSort: { key: 'salesVolume', sort: DESCENDING },
  columns: [
    { title: '销售员', dataIndex: 'name' },
    { title: '售出量', dataIndex: 'salesVolume', width: 130, sort: true, format: inPieces },
    { title: '销售额', dataIndex: 'sales', sort: true, showYang: true },
    { title: '利润', dataIndex: 'profit', sort: true, showYang: true },
    { title: '利润率', dataIndex: 'profitRate', sort: true, showPercent: true },
  ],
}

/**
 * Its rows carry the quantity as `beSalesVolume`, so the column and the first sort must both use
 * that key. A rate of 8 reads '8%'.
 */
export const buyerTable: SummaryTable<BuyerRankRow> = {
  defaultSort: { key: 'beSalesVolume', sort: DESCENDING },
  columns: [
    { title: '买手', dataIndex: 'name' },
    { title: '被售量', dataIndex: 'beSalesVolume', width: 130, sort: true, format: inPieces },
    { title: '利润', dataIndex: 'profit', sort: true },
    { title: '回报率', dataIndex: 'feedbackRate', width: 120, sort: true, showPercent: true },
  ],
}
