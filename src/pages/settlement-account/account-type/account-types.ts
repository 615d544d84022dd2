import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { orderService } from '@/services/order'

export const accountTypes: Dictionary = {
  what: '账户类型',
  listTitle: '账户类型管理',
  placeholder: '账户类型名称',
  empty: '暂无账户类型',
  nothingFound: '暂无搜索结果哦\n换个关键词试试吧～',
  tip: 'ACCOUNT_TYPE',
  editPage: 'pages/settlement-account/account-type/edit',
  nameLength: 5,
  nameHint: '最长支持5个字',
  note: '建议创建通用的账户类型，以便于商户下所有门店均可使用，避免创建重复、无意义账户，增加后期管理、统计难度。',
  removal: { title: '删除该类型？', message: '该类型下无关联账户才可以删除哦', confirmText: '确认删除', confirmColor: '#F54622' },
  list: orderService.getAccountTypeList,
  detail: orderService.getAccountTypeDetail,
  add: orderService.addAccountType,
  save: orderService.updateAccountType,
  remove: orderService.removeAccountType,
  announce: ['account-type-list', 'settlement-account-list', 'settlement-account-detail'],
}
