import type { AllocationGoodsLine } from '@/models/allocation'
import { isOffShelf } from '@/models/good/states'
import { inOneLine } from '@/models/named'
import { allocationService } from '@/services/allocation'
import { confirm } from '@/utils/dialogs'
import { allRows } from '@/utils/request/all-rows'

/** Whether the sender has taken an item off the shelf since he has offered it, perhaps because he has sold it. */
export const isGone = ({ storageStatus }: AllocationGoodsLine) => isOffShelf({ status: storageStatus })

/** Those of the whole batch, of which a list may show only a part. */
export async function loadGone(id: string) {
  const gone: AllocationGoodsLine[] = []
  for await (const line of allRows((paging) => allocationService.getAllocationDetail({ ...paging, id, status: 0 })))
    if (isGone(line)) gone.push(line)
  return gone
}

/** Only the peer knows whether the shop still gets these goods. So the user can ask him first. */
export async function askAboutGone(goods: AllocationGoodsLine[]) {
  const names = goods.map(({ name }) => `「${inOneLine(name)}」`).join('')
  const message = `对方已下架${names}，可能已售出。请先与对方确认，再决定是否入库。`
  return (await confirm({ title: '对方已下架', message, confirmText: '继续入库' })) === 'confirm'
}
