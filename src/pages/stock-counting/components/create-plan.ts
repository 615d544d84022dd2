import type { CheckPlan, NewPlan } from '@/models/count'
import { namesOf } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { areSameGoods } from '@/saving/sent-goods'
import { inventoryService } from '@/services/inventory'

/** Names the warehouses of a found count, if the server has answered them, or says how many were sent. */
function warehousesOf({ warehouseId }: NewPlan, found: unknown) {
  const { warehouse } = (found ?? {}) as Partial<CheckPlan>
  return warehouse?.length ? namesOf(warehouse) : `${warehouseId.length}个仓库`
}

/** Creates a stock count, once: a lost one is recognised by its warehouses. */
export const createPlan = createOnce({
  kind: 'count',
  tell: (sent: NewPlan, found) => `盘点计划（${warehousesOf(sent, found)}）`,
  send: (plan) => inventoryService.addCheckPlanInfo(plan),
  async *find({ warehouseId }, ask) {
    const { list } = await ask(() => inventoryService.getCheckPlanListNew({ pageIndex: 1, pageSize: 20, status: 1 }))
    const wanted = warehouseId.map((id) => ({ id }))
    for (const found of list)
      if (areSameGoods(found.warehouse ?? [], wanted))
        yield { found, id: found.id, maker: found.createUser, time: found.createTime }
  },
})
