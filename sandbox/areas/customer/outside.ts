/*
 * Pages through a customer's outside consumption and its log, and adds entries through
 * spendOutside; customerId is split off first, so paging and the new entry get only the other
 * values.
 */
import { findCustomer, spendOutside } from '../../store/customers.ts'
import { type Operations, paged } from '../operations.ts'

export const operations: Operations = {
  '/api/OtherConsumption/GetOtherConsumptionList': ({ customerId, ...page }, context) =>
    paged(findCustomer(context, customerId).outside, page),
  '/api/OtherConsumption/GetOtherConsumptionLog': ({ customerId, ...page }, context) =>
    paged(findCustomer(context, customerId).outsideLog, page),
  '/api/OtherConsumption/AddOtherConsumptionInfo': ({ customerId, ...given }, context) =>
    spendOutside(findCustomer(context, customerId), context, given),
}
