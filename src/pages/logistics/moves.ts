import { ref } from 'vue'
import { changeOnce } from '@/hooks/change-once'
import { useSave } from '@/hooks/save'
import {
  type GoodsReceiptChoice,
  type LogisticsSide,
  type LogisticsStateChange,
  type ParcelStates,
  toStateChange,
} from '@/models/logistics'
import { inventoryService } from '@/services/inventory'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'

interface Move {
  parcel: ParcelStates & { id: string }
  /** 1: it is sent, or received. 2: it isn't after all. */
  to: 1 | 2
  /** How the goods in it are taken in. */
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

/** Moves parcels of one side on, and back. */
export function useParcelMoves(side: LogisticsSide, { lock = ref(false), stays = true } = {}) {
  function send({ parcel, to, type }: Move) {
    const { id } = parcel
    return changeOnce({
      kind: 'parcel',
      load: () => inventoryService.getLogisticsDetails({ id }),
      isDone: ({ receiveInfo: now }) => (side === 1 ? now.sendStatus : now.receiveStatus) === to,
      send: ({ receiveInfo: now }) => submit({ ...toStateChange({ ...now, id }, side, to), ...(type && { type }) }),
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
