import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { authenticateService } from '@/services/authenticate'

export const organizations: Dictionary = {
  what: '鉴定机构',
  listTitle: '鉴定机构管理',
  placeholder: '鉴定机构名称',
  empty: '暂无鉴定机构',
  tip: 'AUTHENTICATE_ORGANIZATION',
  editPage: 'pages/authenticate/organization/edit',
  keys: { name: 'name', status: 'status', words: 'keyWords' },
  nameLength: 35,
  nameHint: '最长支持35个字',
  accountLength: 240,
  switchLabel: '启用此鉴定机构',
  note: '建议创建通用的鉴定机构，以便于商户下所有门店均可使用，避免创建重复、无意义鉴定机构，增加后期管理、统计难度。',
  removal: { title: '删除该鉴定机构？', message: '该鉴定机构下无关联鉴定单才可以删除哦', confirmText: '确认删除', confirmColor: '#F54622' },
  list: authenticateService.getOrganizationList,
  detail: authenticateService.getOrganizationDetail,
  add: authenticateService.addOrganization,
  save: authenticateService.updateOrganization,
  remove: authenticateService.removeOrganization,
  announce: 'organization-list',
}
