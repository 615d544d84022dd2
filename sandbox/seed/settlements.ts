/*
 * Settles goods with three of the providers they came from. It collects the distinct providers of
 * goods that still wait, then creates a settlement of one item for each, six, three and one days
 * ago. The first is paid through the merchant's open payments, the second is left as it is, and
 * the third is cancelled.
 */
import Big from 'big.js'
import type { Merchant } from '../store/merchant.ts'
import { ownerOf } from '../store/organisation.ts'
import { openPayments, payDocument } from '../store/payments.ts'
import { cancelSettlement, createSettlement, waitingItems } from '../store/settlements.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/** A paid settlement, an unpaid and a cancelled one. Most sold goods aren't settled yet. */
export function seedSettlements(world: World, merchant: Merchant) {
  const owner = ownerOf(world, merchant)
  // The calls below use positions 0, 1 and 2, so at least three providers must have goods waiting.
  const providers = [...new Set(waitingItems(owner.merchant).map(({ good }) => good.productProvider))]
  const make = (at: number, days: number) => {
    const customerId = providers[at]!
    const [item] = waitingItems(owner.merchant).filter(({ good }) => good.productProvider === customerId)
    return createSettlement(
      owner,
      {
        customerId,
        operateId: owner.user.userId,
        operateInfo: { id: owner.user.userId, name: owner.user.userName },
        settlementDate: daysAgo(days).slice(0, 10),
        customerAccount: '工商银行 6222 0212 8000',
        memo: '',
        products: [{ id: item!.good.id, orderNo: item!.order.id, saleType: 1, count: '1' }],
        settlementAmount: Number(Big(item!.good.costPrice || 0)),
      },
      daysAgo(days, 14),
    )
  }
  const paid = make(0, 6)
  // The payment is found by the settlement's id, so the settlement has to exist first.
  payDocument(
    owner,
    openPayments(merchant).find(({ id }) => id === paid.id)!,
  )
  make(1, 3)
  const given = make(2, 1)
  cancelSettlement(owner, given, [given.lines[0]!.line.good.id], '客户要求暂缓')
}
