/*
 * Buys pieces of the catalogue for a merchant. `buy` draws buyer, source, provider, warehouse and
 * status from the dice it is given, derives the other prices from the catalogue's price and hands
 * everything to `stockIn`. The merchant needs its customers and warehouses before the first call,
 * because both are drawn from its lists.
 */
import { isFrozen } from '@/models/in-use'
import { catalogue } from '../constants/catalogue.ts'
import { parentOf } from '../constants/dictionaries.ts'
import { numberOf, styles } from '../constants/styles.ts'
import { pictureAddresses } from '../pictures/goods-picture.ts'
import { stockIn } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { type Employee, roleOf } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'
import { dice } from './random.ts'

/**
 * To the nearest hundred: 12345 becomes '12300', and anything below 50 becomes '0'.
 */
export const rounded = (price: number) => String(Math.round(price / 100) * 100)
/**
 * Frozen staff are left out, so new work never falls to them.
 */
export const withRole = (merchant: Merchant, role: string) =>
  merchant.employees.filter((user) => roleOf({ merchant, user }).name === role && !isFrozen(user))

/** Adds a piece of the catalogue to the stock, some days ago. */
export function buy(
  world: World,
  merchant: Merchant,
  item: (typeof catalogue)[number],
  days: number,
  { pick, whole }: ReturnType<typeof dice>,
  buyer?: Employee,
) {
  // A given buyer saves a draw, which shifts the draws after it.
  const user = buyer ?? pick(withRole(merchant, '采购'))
  const source = pick(['1', '2', '2', '3', '4', '5'])
  // Sources '4' and '5' need a customer of type 2, the others one of type 1.
  const provider = pick(merchant.customers.filter(({ customerType }) => customerType === (source > '3' ? 2 : 1)))
  const status = pick([3, 3, 3, 3, 1, 2])
  const time = daysAgo(days, whole(10, 19), whole(0, 59))
  // `indexOf` compares by identity, so `item` must be the catalogue's own object; a copy would
  // find no style.
  const style = styles[catalogue.indexOf(item)]!
  return stockIn(
    { world, merchant, user },
    {
      name: item.name,
      brandId: item.brandId,
      productCategoryId: item.categoryId,
      parentCategoryId: parentOf(item.categoryId)!.id as string,
      imgUrlList: pictureAddresses(item.look).map((url) => ({ url, type: 1 })),
      wareHouseId: pick(merchant.warehouses).warehouseId,
      productSource: source,
      productProvider: provider.customerId,
      productNewOrOld: `1000200${pick([1, 2, 3, 3, 4, 4, 5])}`,
      buyerId: user.userId,
      arrivalDate: time.slice(0, 10),
      stockInDate: time,
      annexList: merchant.entries.accessories.slice(0, whole(1, 4)).map(({ id }) => id),
      sku: { id: numberOf(style), name: style.productName, type: 2, imgUrl: style.productImageList[0]!.imgUrl },
      sellPrice: String(item.price),
      costPrice: rounded(item.price * (0.7 + whole(0, 14) / 100)),
      peerPrice: rounded(item.price * 0.92),
      livePrice: rounded(item.price * 0.96),
      shoppePrice: rounded(item.price * 1.45),
    },
    status,
    time,
  )
}
