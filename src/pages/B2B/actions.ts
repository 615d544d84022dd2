/*
 * Opens a peer's item and its shop, and offers what a user can do with such an item: look for the
 * same goods, save its pictures, share it, or contact the shop. `useMarketActions` binds these
 * actions to one `counted` setting; saving, sharing and contacting report themselves through
 * `count`, looking for the same does not.
 */
import { marketCard } from '@/configs/cards'
import { type AnsweredLinkman, type B2BItem, type B2BProductDetail, B2BVisitDetailType, titleOf } from '@/models/b2b'
import { b2bService } from '@/services/b2b'
import { openPage, topPage } from '@/shell'
import { get7NiuThumbnail } from '@/utils/image-address'
import { saveImages } from '@/utils/save-media'
import { hideToast, showToast } from '@/utils/toast'
import { shareCard } from '@/utils/wechat'

export const openItem = ({ productId }: B2BItem) => openPage('pages/B2B/detail/detail', { id: productId })
export const openShop = ({ shopId }: Pick<B2BProductDetail, 'shopId'>) =>
  openPage('pages/B2B/shop/list', { shopId: String(shopId) })
const openContacts = (linkmen: AnsweredLinkman[]) =>
  openPage('pages/B2B/detail/components/contact-modal', { contact: linkmen })

type Item = B2BItem & Pick<B2BProductDetail, 'market' | 'shopId'>

/** The actions on a peer's item. The marketplace counts each for the seller, unless `counted` is false. */
export function useMarketActions({ counted = true } = {}) {
  // Nobody waits for the record, and a failed one is only logged, so it can't hold up or break the
  // action itself.
  function count(action: keyof typeof B2BVisitDetailType, { productId }: Item) {
    if (!counted) return
    const detailType = B2BVisitDetailType[action]
    b2bService.addUserVisitRecord({ type: 2, productId, detailType }).catch(console.error)
  }

  return {
    findSame: ({ productId, productImg, peerPrice, conditionType, ...item }: Item, picture = productImg) =>
      openPage('pages/B2B/find-same/list', {
        imageUrl: picture,
        price: Number(peerPrice) || 0, // it may be hidden
        productId,
        name: titleOf(item),
        condition: conditionType,
      }),
    save(item: Item, pictures: string[]) {
      count('save', item)
      return saveImages(pictures)
    },
    async share(item: Item) {
      const isShared = await shareCard({
        ...marketCard,
        title: item.productName,
        picture: get7NiuThumbnail(item.productImg ?? '', { width: 750, height: 400 }),
        path: `pages/product-detail/index?id=${item.productId}&share=1`,
      })
      if (isShared) count('share', item)
    },
    /** Shows the contacts of the item's shop, which are loaded unless the caller has them. */
    async contact(item: Item, linkmen?: AnsweredLinkman[]) {
      // Counts the wish, before it is known whether the contacts can be loaded.
      count('contact', item)
      // An empty list is handed over as well, and opens without a request.
      if (linkmen) return openContacts(linkmen)
      // Remembers which page asked. If the user has left it by the time the answer comes, nothing
      // opens over the page he is on now.
      const page = topPage()
      showToast({ type: 'loading', message: '加载中' })
      const answer = await b2bService
        .getShopDetails({ shop_id: String(item.shopId) })
        .catch(console.error)
        .finally(hideToast)
      if (answer?.code === 200 && topPage() === page) void openContacts(answer.data?.linkmanList ?? [])
    },
  }
}
