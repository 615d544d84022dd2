import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { maintainService } from '@/services/maintain'

/** The server keeps projects as it keeps organisations, which are paid. */
const unpaid = { account: '' }

export const projects: Dictionary = {
  what: '养护项目',
  listTitle: '养护项目管理',
  placeholder: '养护项目名称',
  editPage: 'pages/curing/more/project-add',
  keys: { name: 'name', status: 'status', words: 'keyWords' },
  nameLength: 15,
  nameHint: '最长支持15个字',
  switchLabel: '启用此养护项目',
  note: '建议创建通用的养护项目，以便于商户下所有门店均可使用，避免创建重复、无意义养护项目，增加后期管理、统计难度。',
  addText: '确认新增',
  removal: { title: '确认删除', message: '是否确认删除此养护项目', confirmText: '确认' },
  list: maintainService.loadMaintainProject,
  add: (project) => maintainService.addMaintainProject({ ...project, ...unpaid }),
  save: (project) => maintainService.editMaintainProject({ ...project, ...unpaid }),
  remove: maintainService.deleteMaintainProject,
  announce: 'project-refresh-list',
}
