import type { OfficialPurchase } from '@/models/check-price'
import { createOnce } from '@/saving/old-create-once'
import { checkPriceService } from '@/services/check-price'

/**
 * Submits a purchase request, once. Requests can't be looked up, so after a lost answer the user decides whether to
 * send again.
 */
export const createPurchase = createOnce({
  kind: 'officialPurchase',
  subject: ({ productId }: OfficialPurchase) => productId,
  send: (purchase) => checkPriceService.addPurchase(purchase),
  async *find() {
    yield null
  },
  question: () => ({
    title: '采购已提交',
    message: '刚才已提交过该商品的采购，是同一单吗？',
    cancelText: '不是，继续采购',
    confirmText: '是同一单',
  }),
})
