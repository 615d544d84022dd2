import type { OfficialPurchase } from '@/models/check-price'
import { createOnce } from '@/saving/create-once'
import { checkPriceService } from '@/services/check-price'

/**
 * Submits a purchase request, once. Requests can't be looked up, so after a lost answer the user decides whether to
 * send again.
 */
export const createPurchase = createOnce<OfficialPurchase, unknown>({
  kind: 'officialPurchase',
  tell: ({ quantity, unitPrice }) => `采购（${quantity}件，¥${unitPrice}）`,
  send: (purchase) => checkPriceService.addPurchase(purchase),
  async *find() {
    yield null
  },
})
