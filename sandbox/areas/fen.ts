/*
 * Answers requests about a merchant's registration with Fen and the goods offered through it.
 * Registration is nothing more than a stored contact, whose presence makes the merchant
 * registered.
 */
import { need, valueOrHidden, visibleGoods } from '../store/rights.ts'
import { customerOf, goodInfo } from './embedded.ts'
import type { Operations } from './operations.ts'

export const operations: Operations = {
  '/api/Shop/GetFenIsAdReged': (_, { merchant }) => ({ isReged: !!merchant.fenContact }),
  '/api/Shop/AddFenAdRegInfo': (contact, context) => {
    need(context, 'distribution_95fen')
    context.merchant.fenContact = contact
  },
  '/api/Fen/GetFenProductInfos': ({ productCodes, customerCode }, context) => {
    need(context, 'distribution_95fen')
    // An unknown customer code is not refused: `buyer` stays undefined, so `customer` is undefined
    // too while the goods are still answered.
    const buyer = context.merchant.customers.find(({ codeName }) => codeName === customerCode)
    return {
      customer: buyer && customerOf(context, buyer.customerId),
      fenProductInfos: visibleGoods(context)
        .filter(({ id }) => productCodes.includes(id))
        .map((good) => ({
          ...goodInfo(context, good),
          sellPrice: valueOrHidden(context, 'products_manage_sellprice', good.sellPrice),
        })),
    }
  },
}
