import { areSame } from '@/hooks/create-once'
import { useChangeOnce } from '@/hooks/change-once'
import { type NewTransfer, isUnderWay } from '@/models/transfer'
import { inventoryService } from '@/services/inventory'

/** Sends goods off, once: after an attempt without an answer they may be under way already. */
export function useCreateTransfer() {
  let sent: NewTransfer
  return useChangeOnce(
    async () => {
      const { data, ...answer } = await inventoryService.getTransferList({
        pageIndex: 1,
        pageSize: 1,
        iQueryOwn: 1,
        wareHouseIds: [sent.warehouseId],
      })
      const latest = data?.list[0]
      return latest ? inventoryService.getFindGoodDetail({ id: latest.id }) : { ...answer, data: null }
    },
    (transfer) =>
      isUnderWay(transfer) &&
      areSame(
        transfer.products.flatMap(({ productInfo }) => productInfo),
        sent.products,
      ),
    (transfer: NewTransfer) => {
      sent = transfer
      return inventoryService.addTransferInfo(transfer)
    },
  )
}
