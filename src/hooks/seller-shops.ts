import { type Ref, computed, watch } from 'vue'
import { orgService } from '@/services/organisation'
import { useUserStore } from '@/store/user'
import { currentEmployee } from './current-employee'
import { useRecord } from './record'
import type { Named } from '@/models/named'

/**
 * The shops of a seller, and the one that an order belongs to. With another seller the shop changes, too; a single shop
 * is chosen by itself. An order without a seller, who may also come with an empty id, belongs to a shop of the user.
 * `own` is the shop of an existing order with this seller, which stays even if he has left it; the server may not say its
 * name. Of several shops the user chooses, unless `first` proposes the first.
 */
export function useSellerShops(
  seller: Ref<Named | undefined>,
  shopId: Ref<string | undefined>,
  own: () => { id: string; name?: string } | undefined = () => undefined,
  proposed?: 'first',
) {
  const sellerId = () => seller.value?.id || currentEmployee()?.id
  async function load() {
    const userId = sellerId()!
    const answer = await orgService.getShopsByUserId({ userId })
    // The server may know nothing of a colleague who has left. Trying again is useless, but another can be chosen.
    const hasLeft = answer.code !== 200 && userId !== currentEmployee()?.id
    return hasLeft ? { ...answer, code: 200, data: [] } : answer
  }
  const { record, state, reload } = useRecord(load, { lazy: true, initial: [] })
  const shops = computed(() => {
    const list: Named[] = record.value!.map(({ shopId: id, shopName: name }) => ({ id, name }))
    const kept = own()
    if (!kept || list.some(({ id }) => id === kept.id)) return list
    const known = useUserStore().userShops.find(({ id }) => id === kept.id)
    return [...list, { id: kept.id, name: kept.name ?? known?.name ?? '当前门店' }]
  })
  // At once: the shops of the former seller must not decide about the shop that comes with a new one.
  watch(sellerId, (id) => id && reload(), { immediate: true, flush: 'sync' })
  watch([state, shops, shopId], () => {
    if (state.value === 'ready' && shops.value.every(({ id }) => id !== shopId.value))
      shopId.value = shops.value.length === 1 || proposed === 'first' ? shops.value[0]?.id : undefined
  })
  /** The shop that the order had with each seller whom the user has replaced. */
  const former = new Map<string | undefined, string | undefined>()
  /** Another seller is chosen. One who comes back brings the shop with him. */
  function setSeller(chosen?: Named) {
    former.set(sellerId(), shopId.value)
    seller.value = chosen
    if (former.has(sellerId())) shopId.value = former.get(sellerId())
  }
  /** The message for a missing shop, whose row may be hidden. */
  const lacking = (who = '主销售员') =>
    !shopId.value && shops.value.length < 2 ? `${who}没有所属门店，请更换${who}` : undefined
  return { shops, setSeller, lacking, state, reload }
}
