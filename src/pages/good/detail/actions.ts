import type { Action } from '@/layout-components/lists/action-bar.vue'
import { channels, isLockedBy, lockingChannels } from '@/models/good/channels'
import { firstObstacle, obstaclesTo } from '@/models/good/obstacles'
import type { WholeGood } from '@/models/good/product-param'
import { isInTransit, isLocked, isOffShelf, isOnShelf } from '@/models/good/states'
import { useUserStore } from '@/store/user'
import type { useGoodChanges } from './changes'
import { handOff } from './hand-offs'
import { goodPages } from './pages'

interface Handlers {
  changes: Pick<
    ReturnType<typeof useGoodChanges>,
    'lock' | 'unlock' | 'putOnShelf' | 'takeOffShelf' | 'keepInStore' | 'remove'
  >
  print: () => unknown
  sharePriceCard: () => unknown
}

/**
 * The bar below the item, whose main button is the next step. If a sales channel has locked the item, a button says to
 * continue there.
 */
export const barActions = ({ changes, print }: Handlers): Action<WholeGood>[] => [
  { name: '打印', icon: 'print', run: print },
  { name: '编辑', allowed: ({ details }) => details.editStatus, run: goodPages.edit },
  ...lockingChannels.map((key) => ({
    name: `请在${channels[key].name}分销操作`,
    shown: ({ details }: WholeGood) => isOnShelf(details) && isLockedBy(key, details),
  })),
  {
    name: '去开单',
    primary: true,
    shown: ({ details }) => isOnShelf(details) && !lockingChannels.some((key) => isLockedBy(key, details)),
    choices: [
      { name: '预订', permission: 'sale_booked', run: (good) => handOff('reserve', good) },
      { name: '销售开单', permission: 'sale_bill', run: (good) => handOff('sell', good) },
    ],
  },
  {
    name: '到货入库',
    primary: true,
    shown: ({ details }) => isInTransit(details),
    choices: [
      { name: '暂不上架', run: changes.keepInStore },
      { name: '直接上架', run: changes.putOnShelf },
    ],
  },
  {
    name: '上架',
    primary: true,
    shown: ({ details }) => ![isOnShelf, isInTransit, isOffShelf].some((isInState) => isInState(details)),
    run: changes.putOnShelf,
  },
  { name: '上架', shown: ({ details }) => isOffShelf(details), refusal: '该商品已下架' },
]

/** The further actions, the most urgent first. */
export const moreActions = ({ changes, sharePriceCard }: Handlers): Action<WholeGood>[] => [
  {
    name: '分享给客户确认价格',
    shown: ({ details }) => !!details.confirmStatus && useUserStore().hasPermission('customer_point_power'),
    run: sharePriceCard,
  },
  { name: '查看物流', shown: ({ details }) => isInTransit(details) && !!details.logisticsId, run: goodPages.logistics },
  { name: '添加物流', shown: ({ details }) => isInTransit(details) && !details.logisticsId, run: goodPages.logistics },
  {
    name: '取消上架',
    shown: ({ details }) => !firstObstacle(obstaclesTo.takeOffShelf, details),
    run: changes.takeOffShelf,
  },
  {
    name: '信息解锁',
    shown: ({ details }) => isLocked(details),
    permission: 'products_manage_lock',
    run: changes.unlock,
  },
  {
    name: '信息锁定',
    shown: ({ details }) => !isLocked(details),
    permission: 'products_manage_lock',
    run: changes.lock,
  },
  { name: '复制新建', run: goodPages.copy },
  { name: '删除', permission: 'products_manage_delete', run: changes.remove },
]
