import { employees, shops } from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { QuickChip } from '@/layout-components/filtering/quick-filter-bar/chips'
import type { CustomerListQuery, CustomerSelect, CustomerShortcut } from '@/models/customer/list'
import { CustomerType, Sex } from '@/models/customer/record'
import { LogType } from '@/models/search'
import type { SourceItem } from '@/models/source-item'
import { customerOperateService } from '@/services/customer-operate'
import { useUserStore } from '@/store/user'
import type { PagePath } from '@/shell'

async function loadLevels(): Promise<SourceItem[]> {
  const { data } = await customerOperateService.getGradeInfoList({ pageIndex: -1, pageSize: 100 })
  return data?.list ?? []
}
const numberedOptions = (first: number, ...names: string[]): SourceItem[] =>
  names.map((name, at) => ({ id: first + at, name }))
const pageSection = <Name extends string>(name: Name, label: string, page: PagePath): FilterSection<Name> => ({
  name,
  label,
  page,
  params: { showAdd: false },
})

/** All filters of the customers, in the order of the page. */
export const customerSections: FilterSection<keyof CustomerSelect>[] = [
  { name: 'createTime', label: '创建时间', range: 'date', queryKey: ['createMinTime', 'createMaxTime'] },
  { name: 'businessTime', label: '最近业务时间', range: 'date', queryKey: ['businessMinTime', 'businessMaxTime'] },
  {
    name: 'consumeRanking',
    label: '消费次数排名',
    options: numberedOptions(1, '前10', '前50', '前100', '有过消费'),
    asList: true,
  },
  {
    name: 'recycleRanking',
    label: '回收寄卖数量',
    options: numberedOptions(1, '前10', '前50', '前100', '有过回收寄卖'),
    asList: true,
  },
  pageSection('customerSource', '客户来源', 'pages/picker-pages/customer-source'),
  { name: 'customerGrade', label: '会员等级', load: loadLevels, several: true },
  pageSection('customerTag', '客户标签', 'pages/picker-pages/customer-label'),
  {
    name: 'buyActivation',
    label: '消费情况',
    options: numberedOptions(0, '无买', '无复购', '有复购', '多次复购'),
    several: true,
  },
  {
    name: 'sellActivation',
    label: '寄卖情况',
    options: numberedOptions(0, '无卖', '无复卖', '有复卖', '多次复卖'),
    several: true,
  },
  { name: 'followWarning', label: '待跟进类型', options: numberedOptions(1, '消费待跟进', '寄卖待跟进'), asList: true },
  { name: 'lossType', label: '流失类型', options: numberedOptions(1, '消费流失', '寄卖流失'), asList: true },
  { name: 'activeType', label: '活跃类型', options: numberedOptions(1, '消费活跃', '寄卖活跃'), asList: true },
  shops('shopId'),
  employees('maintainer', '维护人', 'responsible'),
  employees('assist', '协助人', 'assistants'),
  { name: 'customerStatus', label: '客户启用状态', options: numberedOptions(1, '启用', '冻结'), asList: true },
  { name: 'sex', label: '性别', options: Sex, asList: true },
]

const toggleChip = (name: keyof CustomerShortcut, options: SourceItem[], shown?: () => boolean): QuickChip => ({
  name,
  options,
  toggles: true,
  shown,
})
const seesLumea = () => useUserStore().hasPermission('customer_point_power')
export const customerChips = [
  toggleChip('lumeaBindStatus', numberedOptions(1, '绑定小程序'), seesLumea),
  toggleChip('customerAttribute', numberedOptions(1, '潜客')),
  toggleChip('customerType', CustomerType),
  toggleChip('clock', numberedOptions(1, '跟进闹钟')),
]

/** The filter of the list: the criteria of the filter page, and the chips, which the server takes separately. */
export interface CustomerFilter extends FilterValues {
  lumeaBindStatus?: number
  customerAttribute?: number
  customerType?: number
  clock?: number
}
export function toCustomerQuery({
  lumeaBindStatus,
  customerAttribute,
  customerType,
  clock,
  ...filter
}: CustomerFilter): CustomerListQuery {
  const isOn = lumeaBindStatus || customerAttribute || customerType || clock
  return {
    keyWords: '',
    type: LogType.customer,
    select: toSelect<CustomerSelect>(customerSections, filter),
    ...(isOn && {
      shortcut: { ...(seesLumea() && { lumeaBindStatus: !!lumeaBindStatus }), customerAttribute, customerType, clock },
    }),
  }
}
