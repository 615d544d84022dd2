/** A warehouse that the user may choose. */
export interface WarehouseChoice {
  warehouseId: string
  name: string
  shopName: string
  /** 1 in use, 2 frozen. */
  status: number
}
