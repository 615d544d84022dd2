import { type Ref, computed, watch } from 'vue'
import { orgService } from '@/services/organisation'
import { useUserStore } from '@/store/user'
import { useRecord } from './record'
import type { Named } from '@/models/named'

/** Whoever writes an order sells it, unless he names somebody else. The session names him before his profile has come. */
export function currentEmployee(): Named | undefined {
  const { userInfo, user } = useUserStore()
  const { userId: id, userName: name } = userInfo.userId ? userInfo : { ...user, userName: user.nickname }
  return id ? { id, name } : undefined
}

/**
 * The shops that a seller sells for, and the one of them that an order belongs to. A shop of a former seller
 * doesn't stay; the only one is chosen by itself. `own` is the shop of an order that was booked with this
 * seller: it can stay, whatever his shops are by now. Of several shops the user chooses, unless the `first` is proposed.
 */
export function useSellerShops(
  seller: () => { id: string } | undefined,
  shopId: Ref<string | undefined>,
  own: () => Named | undefined = () => undefined,
  proposed?: 'first',
) {
  const { record, state, reload } = useRecord(() => orgService.getShopsByUserId({ userId: seller()!.id }), {
    lazy: true,
    initial: [],
  })
  const shops = computed(() => {
    const list: Named[] = record.value!.map(({ shopId: id, shopName: name }) => ({ id, name }))
    const kept = own()
    return kept && list.every(({ id }) => id !== kept.id) ? [...list, kept] : list
  })
  watch(
    () => seller()?.id,
    (id) => id && reload(),
    { immediate: true },
  )
  watch([state, shops, shopId], () => {
    if (state.value === 'ready' && shops.value.every(({ id }) => id !== shopId.value))
      shopId.value = shops.value.length === 1 || proposed === 'first' ? shops.value[0]?.id : undefined
  })
  /** The row that would say so is hidden. */
  const lacking = (who = '主销售员') =>
    !shopId.value && shops.value.length < 2 ? `${who}没有所属门店，请更换${who}` : undefined
  return { shops, lacking, state, reload }
}
