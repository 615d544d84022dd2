import { type Ref, computed, watch } from 'vue'
import { orgService } from '@/services/organisation'
import { useRecord } from './record'

interface Named { id: string; name: string }

/**
 * The shops that a seller sells for, and the one of them that an order belongs to. A shop of a former seller
 * doesn't stay; the only one is chosen by itself. `own` is the shop of an order that was booked with this
 * seller: it can stay, whatever his shops are by now.
 */
export function useSellerShops(seller: () => { id: string } | undefined, shopId: Ref<string | undefined>, own: () => Named | undefined = () => undefined) {
  const { record, state, reload } = useRecord(() => orgService.getShopsByUserId({ userId: seller()!.id }), { later: true, known: [] })
  const shops = computed(() => {
    const list: Named[] = record.value!.map(({ shopId: id, shopName: name }) => ({ id, name }))
    const kept = own()
    return kept && list.every(({ id }) => id !== kept.id) ? [...list, kept] : list
  })
  watch(() => seller()?.id, (id) => id && reload(), { immediate: true })
  watch([state, shops, shopId], () => {
    if (state.value === 'ready' && shops.value.every(({ id }) => id !== shopId.value)) shopId.value = shops.value.length === 1 ? shops.value[0]!.id : undefined
  })
  return { shops, state, reload }
}
