import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { customerService } from '@/services/customer'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const sources: Dictionary = {
  what: '客户来源',
  listTitle: '客户来源管理',
  placeholder: '来源名称',
  empty: '暂无客户来源',
  tip: 'CUSTOMER_SOURCE',
  editPage: 'pages/customer/source/edit',
  keys: { name: 'customerSourceName', status: 'customerSourceStatus', words: 'customerSourceName' },
  nameLength: 10,
  nameHint: '最长支持10个字',
  switchLabel: '启用此来源',
  note: dictionaryHint('客户来源', '标签'),
  deleteQuestion: deleteQuestion('删除该来源？', '该来源下无关联客户才可以删除哦'),
  list: customerService.getCustomerSourceList,
  detail: customerService.getCustomerSourceDetail,
  add: customerService.addCustomerSource,
  save: customerService.updateCustomerSource,
  remove: customerService.removeCustomerSource,
  refreshOn: 'customerSource',
  forPickers: true,
}
