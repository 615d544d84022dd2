import type { GoodForm } from '@/models/good/record'
import { isOffShelf } from '@/models/good/states'
import type { PermissionCode } from '@/models/rights'

interface RowConditions {
  editing: boolean
  inTransit: boolean
  /** `GoodStatus` of the edited item. */
  status?: number
  costHidden: boolean
  productCount: string
  config: Pick<GoodForm, 'shopGoodNoStatus' | 'priceTypeStatus'>
  /** Whether the shop takes part in the marketplace. */
  isOnMarketplace: boolean
  may: (right: PermissionCode) => boolean
}

/** Which rows the form has. A value without a row is neither shown nor changed. */
export const rowsOf = ({
  editing,
  inTransit,
  status,
  costHidden,
  productCount,
  config,
  isOnMarketplace,
  may,
}: RowConditions) => ({
  outPictures: may('products_manage_editimg'),
  source: !editing || may('products_manage_products_source'),
  provider: !editing || may('products_manage_customers_visible_products'),
  /** The shop's own number is for a single piece. */
  shopGoodNo: config.shopGoodNoStatus === 1 && (productCount === '1' || (editing && isOffShelf({ status }))),
  costPrice: editing
    ? !costHidden
    : may('products_manage_costprice_visible_products') || may('products_manage_costprice_oneself'),
  sellPrice: may('products_manage_sellprice'),
  peerPrice: may('products_manage_peerprice'),
  livePrice: may('products_manage_liveprice'),
  shoppePrice: true,
  otherPrices: config.priceTypeStatus === 1 && may('products_manage_otherprice'),
  sync: isOnMarketplace && may('other_b2b'),
  productCount: !editing,
  arrivalDate: !inTransit && !(editing && may('products_businesstime_power')),
  stockInDate: !(editing && may('products_businesstime_power')),
})
export type Rows = ReturnType<typeof rowsOf>
