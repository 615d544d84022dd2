/** The kinds of search. Each has its own history. */
export const LogType = {
  department: 1,
  role: 2,
  employee: 3,
  warehouse: 4,
  customer: 5,
  customerName: 6,
  customerMobile: 7,
  good: 8,
  goodName: 9,
  goodRemark: 10,
  stockCount: 11,
} as const

/** Said where words have found nothing. */
export const NOTHING_FOUND = '暂无搜索结果哦\n换个关键词试试吧～'

/** The searched words, and the kind of search (`LogType`). */
export interface WordSearch {
  type: number
  keyWords: string
}
