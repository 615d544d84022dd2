import { isSameId } from '@/models/source-item'
import { goodService } from '@/services/good'
import type { Ask } from './fate'

export interface Numbered {
  id: string
  showCode?: string
}

/**
 * The goods of a form with their numbers, so that a lost document can be recognised by them: pieces that leave others of
 * their item behind have an id of their own there.
 */
export async function withNumbers<Sent extends { id: string }>(ask: Ask, products: readonly Sent[]) {
  const productId = products.map(({ id }) => id)
  const { list } = await ask(() => goodService.getGoodListNew({ pageIndex: 1, pageSize: products.length, productId }))
  return products.map((product) => ({
    ...product,
    showCode: list.find(({ id }) => isSameId(id, product.id))?.showCode,
  }))
}
export const isSameGood = (one: Numbered, other: Numbered) =>
  isSameId(one.id, other.id) || (!!one.showCode && one.showCode === other.showCode)
/** Whether a document has the same goods as a form. One whose pieces it has in several rows counts once. */
export const areSameGoods = (found: readonly Numbered[], sent: readonly Numbered[]) =>
  found.every((one) => sent.some((other) => isSameGood(one, other))) &&
  sent.every((one) => found.some((other) => isSameGood(one, other)))
