import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { NOTHING_FOUND } from '@/models/search'
import { customerService } from '@/services/customer'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const labels: Dictionary = {
  what: '客户标签',
  listTitle: '客户标签管理',
  placeholder: '标签名称',
  empty: '暂无客户标签',
  nothingFound: NOTHING_FOUND,
  tip: 'CUSTOMER_LABEL',
  editPage: 'pages/customer/label/edit',
  keys: { name: 'customerTagName', status: 'customerTagStatus', words: 'customerTagName' },
  nameLength: 15,
  nameHint: '最长支持15个字',
  switchLabel: '启用此标签',
  note: dictionaryHint('客户标签', '标签'),
  deleteQuestion: deleteQuestion('删除该标签？', '该标签下无关联客户才可以删除哦'),
  list: customerService.getCustomerTagList,
  detail: customerService.getCustomerTagDetail,
  add: customerService.addCustomerTag,
  save: customerService.updateCustomerTag,
  remove: customerService.removeCustomerTag,
  refreshOn: 'customerTag',
  forPickers: true,
}
