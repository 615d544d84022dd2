import type { NewOtherConsumption } from '@/models/customer/ledger'
import { findCustomer, spendOutside } from '../../store/customers.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

interface OfCustomer extends Paging {
  customerId: string
}

export const operations: Operations = {
  '/api/OtherConsumption/GetOtherConsumptionList': ({ customerId, ...page }: OfCustomer, context) =>
    paged(findCustomer(context, customerId).outside, page),
  '/api/OtherConsumption/GetOtherConsumptionLog': ({ customerId, ...page }: OfCustomer, context) =>
    paged(findCustomer(context, customerId).outsideLog, page),
  '/api/OtherConsumption/AddOtherConsumptionInfo': ({ customerId, ...given }: NewOtherConsumption, context) =>
    spendOutside(findCustomer(context, customerId), context, given),
}
