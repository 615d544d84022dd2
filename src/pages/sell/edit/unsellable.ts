import { firstObstacle, obstacleTexts } from '@/models/good/obstacles'
import { goodService } from '@/services/good'
import { quietly } from '@/utils/request/request'

/** Says which of the reserved goods can't be sold now: they may be on their way to another shop, or being counted. */
export async function unsellable(lines: readonly { id: string }[]) {
  const { data } = await quietly(() =>
    goodService.getGoodListNew({ pageIndex: 1, pageSize: lines.length, productId: lines.map(({ id }) => id) }),
  )
  const obstacles = (data?.list ?? []).flatMap((good) => {
    const obstacle = firstObstacle(['inTransit', 'notOnShelf', 'counted'], good)
    return obstacle ? `「${good.name}」${obstacleTexts[obstacle]}` : []
  })
  return obstacles.length ? `${obstacles.join('，')}，暂时不能开单` : ''
}
