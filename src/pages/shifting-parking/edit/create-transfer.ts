import { areSame, useCreateOnce } from '@/hooks/create-once'
import type { NewTransfer } from '@/models/transfer'
import { inventoryService } from '@/services/inventory'
import { dayOf } from '@/utils/day'
import { toTransferQuery } from '../sections'

const DAY = 86_400_000

/** Sends goods off, and only once: the warehouse and the goods tell it. */
export const useCreateTransfer = () =>
  useCreateOnce({
    send: inventoryService.addTransferInfo,
    async find({ warehouseId, products }: NewTransfer): Promise<unknown> {
      const { data } = await inventoryService.getTransferList({
        pageIndex: 1,
        pageSize: 20,
        ...toTransferQuery({
          iQueryOwn: 1,
          wareHouseIds: [warehouseId],
          operateTimeRange: [dayOf(new Date(Date.now() - DAY)), undefined],
        }),
      })
      for (const { id } of data?.list ?? []) {
        const transfer = (await inventoryService.getFindGoodDetail({ id })).data
        const goods = transfer?.products.flatMap(({ productInfo }) => productInfo)
        if (goods && areSame(goods, products)) return transfer
      }
    },
    question: () => ({
      title: '移库单可能已创建',
      message: '上次提交没有收到结果，已有目标仓库和商品相同的移库单，是同一单吗？',
      cancelText: '不是，继续移库',
      confirmText: '是同一单',
    }),
  })
