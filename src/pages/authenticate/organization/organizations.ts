/*
 * Describes appraisal organisations to the shared dictionary pages: their texts, limits, edit page
 * and the service calls behind them.
 */
import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { authenticateService } from '@/services/authenticate'
import { dictionaryHint } from '@/utils/dictionary-hint'

/**
 * The limit of 35 also stands in the text of `nameHint`, so change both together. The service
 * functions are read once, when this module loads; replacing them on `authenticateService` later
 * has no effect here.
 */
export const organizations: Dictionary = {
  what: '鉴定机构',
  listTitle: '鉴定机构管理',
  placeholder: '鉴定机构名称',
  empty: '暂无鉴定机构',
  tip: 'AUTHENTICATE_ORGANIZATION',
  editPage: 'pages/authenticate/organization/edit',
  keys: { words: 'keyWords' },
  nameLength: 35,
  nameHint: '最长支持35个字',
  accountLength: 240,
  switchLabel: '启用此鉴定机构',
  note: dictionaryHint('鉴定机构'),
  deleteQuestion: deleteQuestion('删除该鉴定机构？', '该鉴定机构下无关联鉴定单才可以删除哦'),
  list: authenticateService.getOrganizationList,
  detail: authenticateService.getOrganizationDetail,
  add: authenticateService.addOrganization,
  save: authenticateService.updateOrganization,
  remove: authenticateService.removeOrganization,
  refreshOn: 'appraiser',
}
