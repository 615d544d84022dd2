import { toRef } from 'vue'
import type { Named } from '@/models/named'
import { channelOf } from '@/models/order/sale-channel'
import { joinRecords } from './record'
import { useSaleChannels } from './sale-channels'
import { useSellerShops } from './seller-shops'

/** Who sells an order, where and by which channel. */
interface SoldBy {
  saleChannel2Id?: string
  mainSeller?: Named
  shopId?: string
  subSellers?: Named[]
}
/** The same of the order that is edited. */
interface StoredSale {
  saleChannel1?: Named
  saleChannel2?: Named
  mainSeller?: Named
  shop?: { id: string }
}

/** Channel, sellers and shop in the form of a sale or a reservation, with what they are chosen from: see `seller-rows`. */
export function useOrderSellers(values: SoldBy, stored: () => StoredSale | undefined) {
  const { channels, groupOf, ...loading } = useSaleChannels()
  /** The order's own shop holds as long as its seller stays the same. */
  const ownShop = () => (stored()?.mainSeller?.id === values.mainSeller?.id ? stored()?.shop : undefined)
  const { shops, setSeller, lacking, ...loadingShops } = useSellerShops(
    toRef(values, 'mainSeller'),
    toRef(values, 'shopId'),
    ownShop,
  )
  /** The order's own channel may no longer be offered. */
  function chosenGroup() {
    const { saleChannel1, saleChannel2 } = stored() ?? {}
    const id = values.saleChannel2Id
    return id && (groupOf(id) ?? (id === saleChannel2?.id ? saleChannel1?.id : undefined))
  }
  return {
    values,
    channels,
    groupOf,
    chosenGroup,
    /** The name of a chosen channel that is no longer offered. */
    formerChannel: () => channelOf(stored() ?? {}),
    shops,
    setSeller,
    lacking,
    ...joinRecords(loading, loadingShops),
  }
}
export type OrderSellers = ReturnType<typeof useOrderSellers>
