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
  /** 1: it is sent, or received. 2: it isn't after all. */
  to: 1 | 2
  /** How the goods in it are taken in. */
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

/** Moves parcels of one side on, and back. */
export function useParcelMoves(side: LogisticsSide, { lock = ref(false), stays = true } = {}) {
  /** One for each parcel and direction: an answer that got lost concerns that parcel only. */
  const attempts: Record<string, (change: Change) => Promise<ApiResponse>> = {}

  async function send({ parcel, to, type }: Move) {
    const change = { ...toStateChange(parcel, side, to), ...(type && { type }) }
    const { id, sendStatus, receiveStatus } = change
    const attempt = (attempts[`${id} ${to}`] ??= useChangeOnce(
      () => inventoryService.getLogisticsDetails({ id }),
      ({ receiveInfo: now }) => now.sendStatus === sendStatus && now.receiveStatus === receiveStatus,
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
