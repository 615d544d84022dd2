import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  tagsOfGoods,
  seesGoodTimes,
  seesPrices,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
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
export const goodSections: FilterSection[] = [
  {
    name: 'date',
    label: '时间范围',
    range: 'date',
    shown: seesGoodTimes,
    kinds: [
      { id: 'stockInDate', name: '入库时间', ends: ['stockInStartDate', 'stockInEndDate'] },
      { id: 'arrivalDate', name: '到货时间', ends: ['arrivalStartDate', 'arrivalEndDate'] },
      { id: 'onSaleDate', name: '上架时间', ends: ['onSaleStartDate', 'onSaleEndDate'] },
    ],
  },
  {
    name: 'price',
    label: '价格范围',
    range: 'price',
    shown: () => (['costPrice', 'sellPrice', 'peerPrice'] as const).some(seesPrices),
    kinds: [
      { id: 'costPrice', name: '成本价', ends: ['minCostPrice', 'maxCostPrice'], shown: () => seesPrices('costPrice') },
      { id: 'sellPrice', name: '销售价', ends: ['minSellPrice', 'maxSellPrice'], shown: () => seesPrices('sellPrice') },
      { id: 'peerPrice', name: '同行价', ends: ['minPeerPrice', 'maxPeerPrice'], shown: () => seesPrices('peerPrice') },
    ],
  },
  employees('buyer', '买手'),
  { ...customers('provider', '商品来源方'), reset: null },
  tagsOfGoods('tagList'),
  { name: 'status', label: '库存状态', options: GoodStatus, several: true },
  brands('brand'),
  ...categories('一级品类', { parentKey: 'parentCategoryId' }),
  dictionary('source', '商品来源', 'OldProductSource'),
  { name: 'type', label: '商品类型', options: GoodType },
  { name: 'targetUserType', label: '适用人群', options: GoodTargetType, several: true },
  { name: 'identifyStatus', label: '鉴定状态', options: GoodAuthStatus, several: true },
  { name: 'maintainStatus', label: '养护状态', options: GoodMaintainStatus, several: true },
  { name: 'businessType', label: '业务状态', options: BusinessStatus, several: true },
  employees('identifierCode', '鉴定师', 4),
  employees('maintainerCode', '养护师', 5),
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'),
  { name: 'lockStatus', label: '信息锁定状态', options: GoodLockStatus },
  { name: 'providerType', label: '客户类型', options: CustomerType },
  { name: 'payment', label: '付款状态', options: GoodPaymentType },
]

/** What the opener's task has settled already, by the code that it hands over. */
const settled: Record<number, string[]> = {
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
export function sectionsFor(type: number, picking: boolean): FilterSection[] {
  const hidden = settled[type] ?? []
  const shown = goodSections.filter(({ name }) => !hidden.includes(name))
  if (!picking) return shown
  const moving = type === 9
  // The stock state stands right before the source.
  const rank = (name: string) =>
    goodSections.findIndex((section) => section.name === (name === 'status' ? 'source' : name))
  return shown
    .filter(({ name }) => name !== 'targetUserType' && !(moving && name === 'businessType'))
    .toSorted((one, other) => rank(one.name) - rank(other.name))
}
