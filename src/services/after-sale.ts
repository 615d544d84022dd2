import type {
  AfterSales,
  AfterSalesQuery,
  AfterSalesListItem,
  AfterSalesSummary,
  ChangedAfterSale,
  NewAfterSale,
} from '@/models/after-sale'
import type { ShipmentInfo } from '@/models/logistics'
import type { ChangeRecord } from '@/models/operate-log'
import { openPage } from '@/shell'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits } from './changes'
import { creates } from './creates'

export const afterSaleService = {
  getAfterSaleList: query<PageData<AfterSalesListItem> & AfterSalesSummary, Paging & AfterSalesQuery>(
    '/api/AfterSales/GetAfterSalesList',
  ),
  addAfterSale: creates('afterSale', post<unknown, NewAfterSale>('/api/AfterSales/AddAfterSalesInfo'), {
    what: '售后单',
    look: () => openPage('pages/after-sale/list/list'),
  }),
  updateAfterSale: edits('afterSale', post<unknown, ChangedAfterSale>('/api/AfterSales/SaveAfterSalesInfo')),
  getAfterSaleDetail: post<AfterSales, WithId>('/api/AfterSales/GetAfterSalesDetail'),
  getAfterSaleRecord: query<PageData<ChangeRecord>, Paging & WithId>('/api/AfterSales/GetOperatingRecord'),
  saveOrderShipmentInfo: changes(
    'afterSale',
    post<unknown, WithId & { shipmentStatus: 1; shipment: ShipmentInfo }>('/api/AfterSales/SaveOrderShipmentInfo'),
  ),
  getPointsDetail: post('/api/AfterSales/GetPointDetails'),
}
