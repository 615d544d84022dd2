import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { goodService } from '@/services/good'
import { dictionaryHint } from '@/utils/dictionary-hint'

export const costTypes: Dictionary = {
  what: '其他成本分类',
  listTitle: '其他成本分类管理',
  placeholder: '分类名称',
  empty: '暂无其他成本分类',
  tip: 'OTHER_COST_CATEGORY',
  editPage: 'pages/good/other-cost/type/edit',
  keys: { words: 'keyWords' },
  nameLength: 5,
  nameHint: '最长支持 5 个字',
  switchLabel: '启用此类型',
  note: dictionaryHint('记账分类', '的分类'),
  deleteQuestion: { title: '提示', message: '是否确认删除该其他成本分类？' },
  list: goodService.getGoodOtherCostTypeList,
  add: goodService.addGoodOtherCostType,
  save: goodService.updateGoodOtherCostType,
  remove: goodService.removeGoodOtherCostType,
  refreshOn: 'otherCostType',
}
