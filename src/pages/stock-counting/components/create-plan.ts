import type { CheckPlan, NewPlan } from '@/models/count'
import { namesOf } from '@/models/source-item'
import { areSame, createOnce } from '@/saving/old-create-once'
import { inventoryService } from '@/services/inventory'

/** Names the warehouses of a found count, if the server has answered them. */
function warehousesOf(found: unknown) {
  const { warehouse } = (found ?? {}) as Partial<CheckPlan>
  return warehouse?.length ? `（${namesOf(warehouse)}）` : ''
}

/** Creates a stock count, once: a lost one is recognised by its warehouses. */
export const createPlan = createOnce({
  kind: 'count',
  subject: ({ warehouseId }: NewPlan) => [...warehouseId].sort(),
  send: (plan) => inventoryService.addCheckPlanInfo(plan),
  async *find({ warehouseId }, ask) {
    const { list } = await ask(inventoryService.getCheckPlanListNew({ pageIndex: 1, pageSize: 20, status: 1 }))
    const wanted = warehouseId.map((id) => ({ id }))
    for (const found of list)
      if (areSame(found.warehouse ?? [], wanted))
        yield { found, id: found.id, maker: found.createUser, time: found.createTime }
  },
  question: (found) => ({
    title: '盘点可能已创建',
    message: `上次提交没有收到结果，已有仓库相同的盘点${warehousesOf(found)}，是同一次吗？`,
    cancelText: '不是，继续新增',
    confirmText: '是同一次',
  }),
})
