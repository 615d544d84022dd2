import { ref } from 'vue'
import { useChangeOnce } from '@/hooks/change-once'
import { useSave } from '@/hooks/save'
import {
  type GoodsReceiptChoice,
  type LogisticsSide,
  type LogisticsStateChange,
  type ParcelStates,
  toStateChange,
} from '@/models/logistics'
import { inventoryService } from '@/services/inventory'
import type { ApiResponse } from '@/utils/request/types'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'

interface Move {
  parcel: ParcelStates & { id: string }
  /** 1: mark as sent or received; 2: undo that. */
  to: 1 | 2
  /** How the goods are taken into stock: 2 puts them on the shelf right away. */
  type?: 1 | 2
  question?: ConfirmOptions
}

type Change = LogisticsStateChange | GoodsReceiptChoice
function submit(change: Change) {
  const { id, sendStatus, receiveStatus } = change
  const moved = () => ({ id, sendStatus, receiveStatus })
  return 'type' in change
    ? inventoryService.saveProductDelivery(change, moved)
    : inventoryService.saveLogisticsStatus(change, moved)
}

/** Marks parcels as sent or received, and undoes that. */
export function useParcelMoves(side: LogisticsSide, { lock = ref(false), stays = true } = {}) {
  /** Each parcel and direction has its own `useChangeOnce`, because a lost answer concerns one parcel only. */
  const attempts: Record<string, (change: Change) => Promise<ApiResponse>> = {}

  async function send({ parcel, to, type }: Move) {
    const change = { ...toStateChange(parcel, side, to), ...(type && { type }) }
    const { id, sendStatus, receiveStatus } = change
    const attempt = (attempts[`${id} ${to}`] ??= useChangeOnce(
      () => inventoryService.getLogisticsDetails({ id }),
      ({ receiveInfo: current }) => current.sendStatus === sendStatus && current.receiveStatus === receiveStatus,
      submit,
    ))
    return attempt(change)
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
