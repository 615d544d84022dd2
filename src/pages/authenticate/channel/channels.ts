import { type Dictionary, deleteQuestion } from '@/layout-components/frames/dictionary-pages/dictionary'
import { authenticateService } from '@/services/authenticate'
import { dictionaryHint } from '@/utils/dictionary-hint'

/** The places where customers bought the items that they bring. */
export const channels: Dictionary = {
  what: '客户购入渠道',
  listTitle: '客户购入渠道管理',
  placeholder: '客户购入渠道名称',
  empty: '暂无客户购入渠道',
  tip: 'AUTHENTICATE_CHANNEL',
  editPage: 'pages/authenticate/channel/edit',
  keys: { words: 'keyWords' },
  nameLength: 5,
  nameHint: '最长支持5个字',
  switchLabel: '启用此购入渠道',
  note: dictionaryHint('客户购入渠道'),
  deleteQuestion: deleteQuestion('删除该购入渠道？', '删除后不可恢复，是否确认删除该客户购入渠道？'),
  list: authenticateService.getChannelList,
  detail: authenticateService.getChannelDetail,
  add: authenticateService.addChannel,
  save: authenticateService.updateChannel,
  remove: authenticateService.removeChannel,
  refreshOn: 'purchaseChannel',
  forPickers: true,
}
