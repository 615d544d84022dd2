import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import type { Organization } from '@/models/authenticate'
import type { Merged } from '@/services/changes'
import { maintainService } from '@/services/maintain'
import { dictionaryHint } from '@/utils/dictionary-hint'

/** The server stores projects like organisations, which have an account. */
const unpaid = { account: '' }

export const projects: Dictionary = {
  what: '养护项目',
  listTitle: '养护项目管理',
  placeholder: '养护项目名称',
  editPage: 'pages/curing/more/project-add',
  keys: { words: 'keyWords' },
  nameLength: 15,
  nameHint: '最长支持15个字',
  switchLabel: '启用此养护项目',
  note: dictionaryHint('养护项目'),
  addText: '确认新增',
  deleteQuestion: { title: '确认删除', message: '是否确认删除此养护项目', confirmText: '确认' },
  list: maintainService.loadMaintainProject,
  add(project: Organization) {
    return maintainService.addMaintainProject({ ...project, ...unpaid })
  },
  save: (project: Merged<Organization>) => maintainService.editMaintainProject({ ...project, ...unpaid }),
  remove: maintainService.deleteMaintainProject,
  refreshOn: 'maintenanceProject',
}
