/*
 * Describes the state of a sale's form and builds it. The form starts out from newValues, and
 * customerOf turns the customer of an existing order into the pick item that the form holds. A new
 * sale begins not shipped, with the pick-up shipment, an empty collection and today as its day,
 * while customer and gifts stay undefined.
 */
import { type ReceivablesInfo, emptyCollection } from '@/models/collection'
import type { CustomerPickItem } from '@/models/customer/record'
import type { SellFormLine } from '@/models/order/lines'
import type { SellPointDeduction } from '@/models/order/payload'
import { type ShipmentInfo, pickUp } from '@/models/logistics'
import { type OrderCustomer, customerField } from '@/models/order/record'
import { today } from '@/utils/day'
import type { Named } from '@/models/named'

/** The values of a sale's form. */
export interface SaleValues {
  customer?: CustomerPickItem
  lines: SellFormLine[]
  points: SellPointDeduction
  /** Undefined until they have loaded. */
  gifts?: (Named & { count: number })[]
  /** 1 shipped, 2 not. */
  shipmentStatus: number
  shipment: ShipmentInfo
  collection: ReceivablesInfo
  saleChannel2Id?: string
  mainSeller?: Named
  shopId?: string
  subSellers: Named[]
  sellTime: string
  memo: string
}

/**
 * A function and not a constant, so that each form gets arrays of its own and the day is read when
 * the form is made.
 */
export const newValues = (mainSeller?: Named): SaleValues => ({
  lines: [],
  points: { usePoint: 0, pointDeductAmount: 0 },
  shipmentStatus: 2,
  shipment: pickUp(),
  collection: emptyCollection(),
  mainSeller,
  subSellers: [],
  sellTime: today(),
  memo: '',
})
/**
 * The result of customerField is spread last, so its fields win over those of the same name in the
 * order's customer.
 */
export const customerOf = (customer: OrderCustomer): CustomerPickItem => ({ ...customer, ...customerField(customer) })
