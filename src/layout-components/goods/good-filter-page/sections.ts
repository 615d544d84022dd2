import type { Range } from '@/layout-components/filtering/filter/ranges'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import { CustomerType } from '@/models/customer'
import type { DictionaryName } from '@/models/dictionary'
import type { GoodFilterAnswer } from '@/models/good/list'
import { BusinessStatus, GoodAuthStatus, GoodLockStatus, GoodMaintainStatus, GoodPaymentType, GoodStatus, GoodTargetType, GoodType, OverdueStatus } from '@/models/good/states'
import type { SourceItem } from '@/models/source-item'

export interface Section {
  name: 'date' | 'price' | keyof GoodFilterAnswer
  label: string
  /** Options of our own, or of the server. */
  options?: SourceItem[]
  dictionary?: DictionaryName
  several?: boolean
  /** The page that picks, and what it is told. */
  page?: string
  params?: object
  format?: (items: { name: string; type?: number }[]) => string
}
const names = (items: { name: string }[]) => items.map(({ name }) => name).join(',')
const employees = (title: string, userType: number) => ({ page: 'pages/picker-pages/employee', params: { title, userType, isIncludedFreeze: true }, format: names })

/** Every criterion of the goods, in the order of the page. */
const sections: Section[] = [
  { name: 'date', label: '时间范围' },
  { name: 'price', label: '价格范围' },
  { name: 'buyer', label: '买手', ...employees('买手', 3) },
  { name: 'provider', label: '商品来源方', page: 'pages/picker-pages/customer-multiple', params: { title: '商品来源方', userType: 1 }, format: names },
  { name: 'tagList', label: '商品标签', page: 'pages/picker-pages/good-label-filter', format: (tags) => tags.map(({ name, type }) => `${name}(${type === 1 ? '看' : '不看'})`).join(',') },
  { name: 'status', label: '库存状态', options: GoodStatus, several: true },
  { name: 'brand', label: '品牌' },
  { name: 'category', label: '一级品类' },
  { name: 'childCategory', label: '二级品类' },
  { name: 'source', label: '商品来源', dictionary: 'OldProductSource', several: true },
  { name: 'type', label: '商品类型', options: GoodType },
  { name: 'targetUserType', label: '适用人群', options: GoodTargetType, several: true },
  { name: 'identifyStatus', label: '鉴定状态', options: GoodAuthStatus, several: true },
  { name: 'maintainStatus', label: '养护状态', options: GoodMaintainStatus, several: true },
  { name: 'businessType', label: '业务状态', options: BusinessStatus, several: true },
  { name: 'identifierCode', label: '鉴定师', ...employees('鉴定师', 4) },
  { name: 'maintainerCode', label: '养护师', ...employees('养护师', 5) },
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  { name: 'newOrOld', label: '商品成色', dictionary: 'OldProductNewOrOld', several: true },
  { name: 'lockStatus', label: '信息锁定状态', options: GoodLockStatus },
  { name: 'providerType', label: '客户类型', options: CustomerType },
  { name: 'payment', label: '付款状态', options: GoodPaymentType },
]

/** What the opener's task has settled already, by the codes of `GoodFilterType`. */
const settled: Record<number, Section['name'][]> = {
  1: ['status', 'businessType'], // put on the shelf
  2: ['status', 'businessType'], // take off the shelf
  3: ['lockStatus'], // lock
  4: ['lockStatus'], // unlock
  5: ['status', 'identifyStatus'], // appraise
  6: ['provider'], // return to the supplier
  7: ['provider', 'status'], // settle a consignment
  8: ['status', 'maintainStatus'], // maintain
}

/** The sections of the goods list, or those of the pages that pick goods. */
export function sectionsFor(type: number, picking: boolean): Section[] {
  const hidden = settled[type] ?? []
  const shown = sections.filter(({ name }) => !hidden.includes(name))
  if (!picking) return shown
  const moving = type === 9
  // The stock state stands right before the source.
  const rank = (name: string) => sections.findIndex((section) => section.name === (name === 'status' ? 'source' : name))
  return shown
    .filter(({ name }) => name !== 'targetUserType' && !(moving && name === 'businessType'))
    .toSorted((one, other) => rank(one.name) - rank(other.name))
}

/** Only one kind of dates and one of prices holds a range at a time; the answer has a field for each end. */
export const dateKinds = [{ id: 'stockInDate', name: '入库时间' }, { id: 'arrivalDate', name: '到货时间' }, { id: 'onSaleDate', name: '上架时间' }]
export const priceKinds = [{ id: 'costPrice', name: '成本价' }, { id: 'sellPrice', name: '销售价' }, { id: 'peerPrice', name: '同行价' }]
const ends = {
  stockInDate: ['stockInStartDate', 'stockInEndDate'], arrivalDate: ['arrivalStartDate', 'arrivalEndDate'], onSaleDate: ['onSaleStartDate', 'onSaleEndDate'],
  costPrice: ['minCostPrice', 'maxCostPrice'], sellPrice: ['minSellPrice', 'maxSellPrice'], peerPrice: ['minPeerPrice', 'maxPeerPrice'],
} as const

export const toValues = (answer: FilterValues): FilterValues =>
  ({ ...answer, ...Object.fromEntries(Object.entries(ends).map(([kind, keys]) => [kind, keys.map((key) => answer[key])])) })
/** The last kind that holds a range. */
export const kindOf = (kinds: typeof dateKinds, values: FilterValues) =>
  kinds.findLast(({ id }) => (values[id] as unknown[] | undefined)?.some(Boolean))?.id ?? kinds[0]!.id

export function toAnswer(values: FilterValues): FilterValues {
  const answer: FilterValues = { businessType: [], ...values }
  for (const [kind, keys] of Object.entries(ends)) {
    keys.forEach((key, end) => (answer[key] = (values[kind] as Range | undefined)?.[end]))
    delete answer[kind]
  }
  return answer
}

export function wrongRange(values: FilterValues) {
  const kind = priceKinds.find(({ id }) => {
    const [from, to] = (values[id] as Range | undefined) ?? []
    return from && to && Number(from) > Number(to)
  })
  return kind && `${kind.name}最小金额不可大于最大金额`
}
