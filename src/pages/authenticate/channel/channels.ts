import type { Dictionary } from '@/layout-components/frames/dictionary-pages/dictionary'
import { authenticateService } from '@/services/authenticate'

/** Where customers bought what they bring. */
export const channels: Dictionary = {
  what: '客户购入渠道',
  listTitle: '客户购入渠道管理',
  placeholder: '客户购入渠道名称',
  empty: '暂无客户购入渠道',
  tip: 'AUTHENTICATE_CHANNEL',
  editPage: 'pages/authenticate/channel/edit',
  keys: { name: 'name', status: 'status', words: 'keyWords' },
  nameLength: 5,
  nameHint: '最长支持5个字',
  switchLabel: '启用此购入渠道',
  note: '建议创建通用的客户购入渠道，以便于商户下所有门店均可使用，避免创建重复、无意义客户购入渠道，增加后期管理、统计难度。',
  removal: { title: '删除该购入渠道？', message: '删除后不可恢复，是否确认删除该客户购入渠道？', confirmText: '确认删除', confirmColor: '#F54622' },
  list: authenticateService.getChannelList,
  detail: authenticateService.getChannelDetail,
  add: authenticateService.addChannel,
  save: authenticateService.updateChannel,
  remove: authenticateService.removeChannel,
  announce: ['channel-list', 'refresh-channel'],
  addEvent: 'add-out-product',
}
