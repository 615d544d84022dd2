import { brands, categories, employees, vouchers } from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { type Stage, stageSections } from '@/layout-components/filtering/service-filter'
import { type AppraisalListSelect, AppraisalResult, AppraisalStatus, appraisalWays } from '@/models/authenticate'

/** The date by which orders of a status are filtered and sorted. */
export const stageOf = (status: number): Stage =>
  (({ [AppraisalStatus.DONE]: 'complete', [AppraisalStatus.CANCELLED]: 'cancel' }) as const)[status] ?? 'create'

const stagesOf = (status: number) => stageSections((stage) => stage === 'create' || stage === stageOf(status))

/** All filters of appraisals, in the order of the page; dates that the orders of a status don't have are left out. */
export const appraisalSections = (status = 0): FilterSection<keyof AppraisalListSelect>[] => [
  ...stagesOf(status).slice(0, 2),
  { name: 'appraisalStatus', label: '鉴定结果', options: AppraisalResult },
  ...stagesOf(status).slice(2), // the day of cancelling
  employees('initiator', '服务发起人'),
  { name: 'serverType', label: '服务方式', options: appraisalWays, asList: true },
  employees('appraiser', '鉴定师'),
  { name: 'organization', label: '鉴定机构', page: 'pages/picker-pages/authenticate-org' },
  brands('brand'),
  ...categories('category', '品类', 'parentCategoryId'),
  {
    name: 'receiptStatus',
    label: '收款状态',
    options: [
      { id: 1, name: '未收款' },
      { id: 2, name: '已收款' },
      { id: 3, name: '不收' },
    ],
    several: true,
  },
  vouchers('receiptVoucher', '收款凭证'),
  {
    name: 'payStatus',
    label: '付款状态',
    options: [
      { id: 1, name: '未付款' },
      { id: 2, name: '已付款' },
      { id: 3, name: '不付' },
    ],
    several: true,
  },
  vouchers('payVoucher', '付款凭证'),
]
