/*
 * Opens forms by their address for orders that are already cancelled, finished, sold or sent back,
 * as an outdated page could still do. The seeded data supplies one order for each case, and its id
 * goes into the form's query. The form must say what has become of the order and close itself once
 * that is acknowledged.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { stateOf } from '../../sandbox/store/deposits'
import { type Order, isCancelled, isKept } from '../../sandbox/store/orders'
import { agree, showsAt } from '../hands'
import { openSignedIn } from '../phone'

const merchant = seededWorld().merchants[0]!

/**
 * If the seed has no such service, reading id throws while the module loads, so no test of this
 * file runs. The same holds for depositIn and the finds in the table.
 */
const serviceIn = (state: string, kind: string) =>
  merchant.services.find((service) => service.kind === kind && service.state === state)!.id
/**
 * A deposit without lines is passed over even if its state fits.
 */
const depositIn = (state: number, kind: string) =>
  merchant.deposits.find((one) => stateOf(one) === state && one.kind === kind && one.lines.length)!.id
/**
 * Cancelled orders are ruled out first, since they have their own row and their own message.
 */
const isAllBack = (order: Order) => !isCancelled(order) && !isKept(order)
const collection = 'pages/picker-pages/collection-detail-edit'
const [reservation, sourcing] = ['pages/reserve/edit/edit', 'pages/find-goods/edit/edit']
// The last column completes 该单已…; rows without it expect 取消. So 开单 gives 该单已开单, and a missing one
// gives 该单已取消.
test.each<[order: string, form: string, id: string, done?: string]>([
  ['a cancelled sale', 'pages/sell/edit/edit', merchant.orders.find(isCancelled)!.id],
  ['a cancelled reservation', reservation, depositIn(4, 'booked')],
  ['a reservation whose goods were sold', reservation, depositIn(3, 'booked'), '开单'],
  ['a sourcing order for which goods were found', sourcing, depositIn(2, 'matched'), '找到商品'],
  ['a cancelled appraisal', 'pages/authenticate/edit/edit', serviceIn('cancelled', 'appraisal')],
  ['an appraisal with its results', 'pages/authenticate/edit/complete', serviceIn('done', 'appraisal'), '完成'],
  ['a cancelled repair', 'pages/curing/maintain', serviceIn('cancelled', 'maintenance')],
  ["a cancelled repair's cancellation", 'pages/curing/components/cancel', serviceIn('cancelled', 'maintenance')],
  ['a finished repair', 'pages/curing/maintain', serviceIn('done', 'maintenance'), '完成'],
  ['a sale whose goods have all come back', 'pages/sell/edit/edit', merchant.orders.find(isAllBack)!.id, '全部退货'],
  ["a cancelled sale's money", collection, merchant.orders.find(isCancelled)!.id],
  ["a cancelled reservation's money", `${collection}?vnxBusType=bookedorder`, depositIn(4, 'booked')],
])("who opens the form of %s, as a page that doesn't know it still offers, is told so", async (_, form, id, done) => {
  // One form has a query of its own, so its id is joined with & and becomes
  // ?vnxBusType=bookedorder&id=…; the others start theirs with ?.
  const phone = await openSignedIn('boss', `${form}${form.includes('?') ? '&' : '?'}id=${id}`)
  await showsAt(phone, 'modal/confirm', `该单已${done ?? '取消'}`)
  await agree(phone, '知道了')
  // data-path is compared without the query. Polling gives the form time to close after the tap.
  await expect.poll(() => phone.locator(`[data-path="${form.split('?')[0]}"]`).count()).toBe(0)
})
