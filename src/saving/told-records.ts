import type { Price } from '@/models/good/record'
import { HIDDEN, isHidden } from '@/models/hidden'
import { goodInText } from '@/models/source-item'
import { inYuan } from '@/utils/price'

// How records are named where the user is told that they are saved.

/** The goods of a row with their numbers and names. */
export const goodsOf = ({ products }: { products: readonly { productInfo: ToldGood }[] }) => ({
  products: products.map(({ productInfo: { showCode, name } }) => ({ showCode, name })),
})

interface ToldGood {
  /** Tells it from others of the same name. */
  showCode?: string
  name?: string
  /** Some documents have their goods in here. */
  productInfo?: ToldGood | ToldGood[]
}
interface ToldDocument {
  showCode?: string
  products?: ToldGood[]
  price?: Price
}
/** Names a document, such as "销售单 XS1（601「方巾」 等2件，¥980）", as far as the server has answered it, or the form says. */
export function toldDocument(what: string, known: unknown) {
  const { showCode, products = [], price = HIDDEN } = (known ?? {}) as ToldDocument
  const [first, ...others] = products.flatMap((product) => product.productInfo ?? product)
  const name = first?.showCode ? goodInText(first) : first?.name
  const details = [
    name && `${name}${others.length ? ` 等${others.length + 1}件` : ''}`,
    !isHidden(price) && inYuan(price),
  ].filter(Boolean)
  return [what, showCode && ` ${showCode}`, details.length > 0 && `（${details.join('，')}）`].filter(Boolean).join('')
}
/** What has become of an order whose payment may lie in the wallet: the same cash must not be booked again. */
export const refunded = (fate = '被取消') => `随后${fate}，款项可能已退回或存入客户钱包`
