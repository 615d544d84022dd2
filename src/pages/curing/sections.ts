import { brands, categories, employees, vouchers } from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { type Stage, stageSections } from '@/layout-components/filtering/service-filter'
import { type MaintainListSelect, MaintainStatus, maintainWays } from '@/models/maintain'

/** The date by which orders of a status are filtered and sorted. */
export const stageOf = (status: number): Stage =>
  (({ [MaintainStatus.DONE]: 'complete', [MaintainStatus.CANCELLED]: 'cancel' }) as const)[status] ?? 'create'

/** Left out where nothing is chosen, because the server may not know these keys. */
const chosenIds = (records: { id: string }[] = []) => (records.length ? records.map(({ id }) => id) : undefined)

/**
 * All filters of maintenance, in the order of the page. Only the date that the orders of a status are about is offered,
 * and those of `also`.
 */
export const maintainSections = (status = 0, also?: Stage): FilterSection<keyof MaintainListSelect>[] => [
  ...stageSections((stage) => !status || stage === stageOf(status) || stage === also),
  employees('initiator', '服务发起人'),
  { name: 'serverType', label: '服务方式', options: maintainWays, asList: true },
  { ...employees('maintainer', '养护师'), toQuery: chosenIds },
  { name: 'organization', label: '养护机构', page: 'pages/picker-pages/maintain-org', toQuery: chosenIds },
  { name: 'maintainProject', label: '养护项目', page: 'pages/picker-pages/maintain-project' },
  brands('brand'),
  ...categories('category', '一级品类', 'ParentCategoryId').slice(0, 1),
  {
    name: 'receiptStatus',
    label: '收款状态',
    options: [
      { id: 2, name: '已收款' },
      { id: 1, name: '未收款' },
      { id: 3, name: '不收' },
    ],
    asList: true,
  },
  vouchers('receiptVoucher', '收款凭证'),
  {
    name: 'payStatus',
    label: '付款状态',
    options: [
      { id: 2, name: '已付' },
      { id: 1, name: '未付' },
      { id: 3, name: '不付' },
    ],
    asList: true,
  },
  vouchers('payVoucher', '付款凭证'),
]
