import type { AllocationGoodsLine, SoldMeanwhile } from '@/models/allocation'
import { isOffShelf } from '@/models/good/states'
import { inOneLine } from '@/models/named'
import { allRows } from '@/saving/all-rows'
import { allocationService } from '@/services/allocation'
import { confirm } from '@/utils/dialogs'
import { isValid } from '@/utils/is-valid'
import type { ApiResponse } from '@/utils/request/types'

/** Whether the sender has sold an item since he has offered it. */
export const isGone = ({ storageStatus }: AllocationGoodsLine) => isOffShelf({ status: storageStatus })

/** The whole batch, of which a list may show only a part. */
export async function loadGoods(id: string): Promise<ApiResponse<AllocationGoodsLine[]>> {
  const goods: AllocationGoodsLine[] = []
  for await (const line of allRows((paging) => allocationService.getAllocationDetail({ ...paging, id, status: 0 })))
    goods.push(line)
  return { code: 200, msg: '', data: goods }
}

/**
 * Only the user knows which goods the sender has sold to this shop. `known` is what he has said before. Undefined if he
 * closes a question, or nothing is left to take in.
 */
export async function askWhatWasBought(goods: AllocationGoodsLine[], known: SoldMeanwhile[] = []) {
  const sold: SoldMeanwhile[] = []
  for (const { productCode: id, name } of goods.filter(isGone)) {
    const said = known.find((one) => one.id === id)
    const answer =
      !said &&
      (await confirm({
        title: '对方已下架',
        message: `「${inOneLine(name)}」是卖给本店的吗？是则作为已买下的商品一并入库，不是则不入库。`,
        cancelText: '不是',
        confirmText: '是本店买下的',
        tellDismissal: true,
      }))
    if (answer === 'dismiss') return
    sold.push(said || { id, bought: answer === 'confirm' ? 1 : 2 })
  }
  const leftOut = sold.filter(({ bought }) => bought === 2)
  return isValid(leftOut.length === goods.length ? '没有可入库的商品' : undefined) ? sold : undefined
}
