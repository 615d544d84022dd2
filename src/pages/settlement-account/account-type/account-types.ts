import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { NOTHING_FOUND } from '@/models/search'
import { orderService } from '@/services/order'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const accountTypes: Dictionary = {
  what: '账户类型',
  listTitle: '账户类型管理',
  placeholder: '账户类型名称',
  empty: '暂无账户类型',
  nothingFound: NOTHING_FOUND,
  tip: 'ACCOUNT_TYPE',
  editPage: 'pages/settlement-account/account-type/edit',
  nameLength: 5,
  nameHint: '最长支持5个字',
  note: dictionaryHint('账户类型', '账户'),
  deleteQuestion: deleteQuestion('删除该类型？', '该类型下无关联账户才可以删除哦'),
  list: orderService.getAccountTypeList,
  detail: orderService.getAccountTypeDetail,
  add: orderService.addAccountType,
  save: orderService.updateAccountType,
  remove: orderService.removeAccountType,
  refreshOn: 'accountType',
}
