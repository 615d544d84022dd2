import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { goodService } from '@/services/good'

export const accessories: Dictionary = {
  what: '商品附件',
  listTitle: '商品附件管理',
  placeholder: '商品附件名称',
  empty: '暂无商品附件',
  tip: 'CUSTOMER_SOURCE',
  editPage: 'pages/good/accessory/edit',
  nameLength: 10,
  nameHint: '最长支持10个字',
  switchLabel: '启用此附件',
  note: '建议创建通用的商品附件，以便于商品下所有门店均可使用，避免创建重复、无意义附件，增加后期管理、统计难度。',
  deleteQuestion: deleteQuestion('删除该附件？', '该附件下无关联商品才可以删除哦'),
  list: goodService.getAccessoryList,
  detail: goodService.getGoodAccessoryDetails,
  add: goodService.addAccessoryInfo,
  save: goodService.saveGoodAccessoryInfo,
  remove: goodService.removeAccessoryByid,
  refreshOn: 'accessory',
}
