import { ref } from 'vue'
import { useSave } from '@/hooks/save'
import {
  type GoodsReceiptChoice,
  type LogisticsSide,
  type LogisticsStateChange,
  type ParcelStates,
  toStateChange,
} from '@/models/logistics'
import { changeOnce } from '@/saving/change-once'
import { inventoryService } from '@/services/inventory'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'

interface Move {
  parcel: ParcelStates & { id: string }
  /** 1: mark as sent or received; 2: undo that. */
  to: 1 | 2
  /** How the goods are taken into stock: 2 puts them on the shelf right away. */
  type?: 1 | 2
  question?: ConfirmOptions
}

function submit(change: LogisticsStateChange | GoodsReceiptChoice) {
  const { id, sendStatus, receiveStatus } = change
  const moved = () => ({ id, sendStatus, receiveStatus })
  return 'type' in change
    ? inventoryService.saveProductDelivery(change, moved)
    : inventoryService.saveLogisticsStatus(change, moved)
}

/** Marks parcels as sent or received, and undoes that. */
export function useParcelMoves(side: LogisticsSide, { lock = ref(false), stays = true } = {}) {
  function send({ parcel, to, type }: Move) {
    const { id } = parcel
    return changeOnce({
      kind: 'parcel',
      load: () => inventoryService.getLogisticsDetails({ id }),
      isDone: ({ receiveInfo: current }) => (side === 1 ? current.sendStatus : current.receiveStatus) === to,
      send: ({ receiveInfo: current }) =>
        submit({ ...toStateChange({ ...current, id }, side, to), ...(type && { type }) }),
    })
  }

  return useSave(
    {
      check: async ({ question }: Move) =>
        !question || (await confirm({ message: '', confirmText: '确认', ...question })) === 'confirm',
      send,
      stays,
    },
    lock,
  )
}
