import type { SellFormLine } from '@/models/order/lines'
import { showTipConfirm } from '@/utils/dialogs'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'
import type { InitialSale } from './initial-values'

/**
 * Loads the billed reservation or sourcing order again, because a colleague may have changed its deposits or pieces
 * while the form was open. False if the user has to look at the new amounts first, or if they didn't come.
 */
export async function renewDeposits(lines: SellFormLine[], load: () => Promise<ApiResponse<InitialSale>>) {
  const { code, data } = await load()
  if (code !== 200 || !data) return false
  const changes = lines.flatMap((line) => {
    const present = data.values.lines?.find(({ id }) => id === line.id)
    const isSame = !present || (present.depositPrice === line.depositPrice && present.count === line.count)
    return isSame ? [] : [{ line, present }]
  })
  if (!changes.length) return true
  for (const { line, present } of changes) {
    const { depositPrice, isPayDeposit, count, productCount } = present
    Object.assign(line, { depositPrice, isPayDeposit, count, productCount })
  }
  hideToast()
  await showTipConfirm('定金或数量刚刚有变更，请核对金额后再开单')
  return false
}
