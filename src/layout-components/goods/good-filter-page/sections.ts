/*
 * Holds the table of filters for goods and picks from it the sections that a task leaves open.
 * `sectionsFor` first drops those whose values the task settles by itself; for pages that pick
 * goods it then drops a few more and moves the stock status. Sections are matched by their `name`
 * alone, so a name in `settledBy` that no section has would hide nothing. Apart from that one
 * move, the order of the table is the order on the page.
 */
import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  goodPrices,
  goodSources,
  goodTime,
  tagsOfGoods,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
import { type GoodSelect, GoodTask } from '@/models/good/list'
import {
  BusinessStatus,
  GoodAuthStatus,
  GoodLockStatus,
  GoodMaintainStatus,
  GoodPaymentType,
  GoodStatus,
  GoodTargetType,
  GoodType,
  OverdueStatus,
} from '@/models/good/states'

/** All filters of the goods, in the order of the page. */
export const goodSections: FilterSection<keyof GoodSelect>[] = [
  { ...goodTime('stockInDate', '入库时间'), queryKey: ['stockInStartDate', 'stockInEndDate'], group: '时间范围' },
  { ...goodTime('arrivalDate', '到货时间'), queryKey: ['arrivalStartDate', 'arrivalEndDate'], group: '时间范围' },
  { ...goodTime('onSaleDate', '上架时间'), queryKey: ['onSaleStartDate', 'onSaleEndDate'], group: '时间范围' },
  ...goodPrices.map((section) => ({ ...section, group: '价格范围' })),
  employees('buyer', '买手'),
  { ...customers('provider', '商品来源方'), reset: null },
  tagsOfGoods('tagList'),
  { name: 'status', label: '库存状态', options: GoodStatus, several: true },
  brands('brand'),
  ...categories('category', '一级品类', 'parentCategoryId'),
  goodSources('source'),
  { name: 'type', label: '商品类型', options: GoodType },
  { name: 'targetUserType', label: '适用人群', options: GoodTargetType, several: true },
  { name: 'identifyStatus', label: '鉴定状态', options: GoodAuthStatus, several: true },
  { name: 'maintainStatus', label: '养护状态', options: GoodMaintainStatus, several: true },
  { name: 'businessType', label: '业务状态', options: BusinessStatus, several: true },
  employees('identifierCode', '鉴定师', 'appraisers'),
  employees('maintainerCode', '养护师', 'maintainers'),
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'),
  { name: 'lockStatus', label: '信息锁定状态', options: GoodLockStatus },
  { name: 'providerType', label: '客户类型', options: CustomerType },
  { name: 'payment', label: '付款状态', options: GoodPaymentType },
]

/** The sections that are left out because the task says already which goods it is for. */
const settledBy: Record<number, string[]> = {
  [GoodTask.PUT_ON_SHELF]: ['status', 'businessType'],
  [GoodTask.TAKE_OFF_SHELF]: ['status', 'businessType'],
  [GoodTask.LOCK]: ['lockStatus'],
  [GoodTask.UNLOCK]: ['lockStatus'],
  [GoodTask.APPRAISE]: ['status', 'identifyStatus'],
  [GoodTask.RETURN_TO_SUPPLIER]: ['provider'],
  [GoodTask.SETTLE_CONSIGNMENT]: ['provider', 'status'],
  [GoodTask.MAINTAIN]: ['status', 'maintainStatus'],
}

/** The sections of the goods list, or those of the pages that pick goods for a `GoodTask`. */
export function sectionsFor(task: number, picking: boolean) {
  // A task without an entry, such as -1, hides nothing.
  const hidden = settledBy[task] ?? []
  const shown = goodSections.filter(({ name }) => !hidden.includes(name))
  if (!picking) return shown
  // On these pages the stock status stands before the source of the goods.
  const rank = (name: string) =>
    goodSections.findIndex((section) => section.name === (name === 'status' ? 'source' : name))
  // `status` borrows the rank of `source`, so the two compare as equal, and the stable sort keeps
  // them in the order of the table, `status` first. The brand and the categories, which stand
  // between them there, move ahead: tags, brand, categories, status, source. Ranks are looked up
  // in the full table, so they don't depend on what the task hides. `targetUserType` is dropped
  // for each task here, `businessType` additionally for `MOVE`.
  return shown
    .filter(({ name }) => name !== 'targetUserType' && !(task === GoodTask.MOVE && name === 'businessType'))
    .toSorted((a, b) => rank(a.name) - rank(b.name))
}
