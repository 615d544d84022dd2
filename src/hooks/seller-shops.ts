import { type Ref, shallowRef, watch } from 'vue'
import type { SourceItem } from '@/models/source-item'
import { orgService } from '@/services/organisation'
import { newestOnly } from '@/utils/newest'

/**
 * The shops that a seller sells for, and the one of them that an order belongs to. A shop of a former seller
 * doesn't stay; the only one is chosen by itself.
 */
export function useSellerShops(seller: () => { id: string } | undefined, shopId: Ref<string | undefined>) {
  const shops = shallowRef<SourceItem<string>[]>([])
  const newest = newestOnly()
  watch(() => seller()?.id, async (userId) => {
    const counts = newest.ask()
    const answer = userId ? await orgService.getShopsByUserId({ userId }).catch(console.error) : undefined
    if (!counts() || (userId && !answer?.data)) return
    shops.value = (answer?.data ?? []).map(({ shopId: id, shopName: name }) => ({ id, name }))
    if (!shops.value.some(({ id }) => id === shopId.value)) shopId.value = shops.value.length === 1 ? shops.value[0]!.id : undefined
  }, { immediate: true })
  return shops
}
