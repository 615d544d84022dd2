/** A warehouse that the user may choose. */
export interface WarehouseChoice {
  warehouseId: string
  name: string
  shopName: string
  /** 1 in use, 2 frozen. */
  status: number
}
/** A warehouse in the merchant's list of all. */
export interface WarehouseRow { id: string; name: string; /** 1 in use, 2 frozen. */ status: number }
/** Nothing can be put into it any more. */
export const isFrozen = ({ status }: { status?: number }) => status !== 1
