import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { maintainService } from '@/services/maintain'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const organizations: Dictionary = {
  what: '养护机构',
  listTitle: '养护机构管理',
  placeholder: '养护机构名称',
  editPage: 'pages/curing/more/organization-add',
  keys: { words: 'keyWords' },
  nameLength: 35,
  nameHint: '最长支持35 个字',
  nameChecked: false,
  accountLength: 100,
  switchLabel: '启用此养护机构',
  note: dictionaryHint('养护机构'),
  addText: '确认新增',
  deleteQuestion: { title: '确认删除', message: '是否确认删除此养护机构', confirmText: '确认' },
  list: maintainService.loadMaintainOrganization,
  detail: maintainService.loadMaintainOrganizationDetail,
  add: maintainService.addMaintainOrganization,
  save: maintainService.editMaintainOrganization,
  remove: maintainService.deleteMaintainOrganization,
  refreshOn: 'maintainer',
}
