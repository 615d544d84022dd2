import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { customerService } from '@/services/customer'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const followTypes: Dictionary = {
  what: '跟进类型',
  listTitle: '跟进类型管理',
  placeholder: '跟进类型名称',
  empty: '暂无跟进类型',
  tip: 'FOLLOW_TYPE',
  editPage: 'pages/customer/follow-type/edit',
  keys: { name: 'followTypeName', status: 'followStatus', words: 'followTypeName' },
  nameLength: 10,
  nameHint: '最长支持10个字',
  switchLabel: '启用此类型',
  note: dictionaryHint('跟进类型', '标签'),
  deleteQuestion: deleteQuestion('删除该类型？', '该类型下无关联客户才可以删除哦'),
  list: customerService.getFollowTypeList,
  detail: customerService.getFollowTypeDetail,
  add: customerService.addFollowType,
  save: customerService.updateFollowType,
  remove: customerService.removeFollowType,
  refreshOn: 'followType',
  forPickers: true,
}
