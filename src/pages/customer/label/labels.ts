import { GlobalEvents } from '@/configs/events'
import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { customerService } from '@/services/customer'

export const labels: Dictionary = {
  what: '客户标签',
  listTitle: '客户标签管理',
  placeholder: '标签名称',
  empty: '暂无客户标签',
  nothingFound: '暂无搜索结果哦\n换个关键词试试吧～',
  tip: 'CUSTOMER_LABEL',
  editPage: 'pages/customer/label/edit',
  keys: { name: 'customerTagName', status: 'customerTagStatus', words: 'customerTagName' },
  nameLength: 15,
  nameHint: '最长支持15个字',
  switchLabel: '启用此标签',
  note: '建议创建通用的客户标签，以便于商户下所有门店均可使用，避免创建重复、无意义标签，增加后期管理、统计难度。',
  removal: { title: '删除该标签？', message: '该标签下无关联客户才可以删除哦', confirmText: '确认删除', confirmColor: '#F54622' },
  list: customerService.getCustomerTagList,
  detail: customerService.getCustomerTagDetail,
  add: customerService.addCustomerTag,
  save: customerService.updateCustomerTag,
  remove: customerService.removeCustomerTag,
  announce: 'customer-label-list',
  addEvent: GlobalEvents.CUSTOMER_TAG_ADD_EVENT,
}
