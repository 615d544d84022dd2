import { usePermission } from '@/hooks/permission'
import { firstObstacle, obstaclesTo } from '@/models/good/obstacles'
import { isInTransit, isLocked } from '@/models/good/states'
import type { SourceItem } from '@/models/source-item'
import type { WholeGood } from '@/models/good/product-param'
import type { useGoodChanges } from './changes'
import { goodPages } from './pages'

interface MenuItem extends SourceItem<number> {
  shown?: boolean
  run: () => unknown
}

/** What else can be done with the item, the most pressing first. */
export function menuOf(good: WholeGood, changes: Pick<ReturnType<typeof useGoodChanges>, 'lock' | 'unlock' | 'putDown' | 'remove'>, sharePriceCard: () => unknown): MenuItem[] {
  const { logisticsId, confirmStatus } = good.details
  const locked = isLocked(good.details)
  const items: MenuItem[] = [
    { id: 5, name: '分享给客户确认价格', shown: !!confirmStatus && usePermission().hasPermission('customer_point_power'), run: sharePriceCard },
    { id: 3, name: logisticsId ? '查看物流' : '添加物流', shown: isInTransit(good.details), run: () => goodPages.logistics(good) },
    { id: 4, name: '取消上架', shown: !firstObstacle(obstaclesTo.takeOffShelf, good.details), run: changes.putDown },
    { id: 1, name: locked ? '信息解锁' : '信息锁定', permission: 'products_manage_lock', run: locked ? changes.unlock : changes.lock },
    { id: 2, name: '复制新建', run: () => goodPages.copy(good) },
    { id: 6, name: '删除', permission: 'products_manage_delete', run: changes.remove },
  ]
  return items.filter(({ shown = true }) => shown)
}
