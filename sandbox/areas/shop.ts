/*
 * Answers the shop list with a page of the merchant's shops.
 */
import { paged, type Operations, type Paging } from '../operations.ts'

export const shop: Operations = {
  '/api/Shop/GetShopList': (query: Paging, { merchant }) => paged(merchant.shops, query),
}
