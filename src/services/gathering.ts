import type { ReceivablesInfo, VnxBusType } from '@/models/collection'
import type { CollectionQrCode } from '@/models/payment-code'
import { list, post } from '@/utils/request/operation'
import { changes, edits } from './changes'

export const gatheringService = {
  /** Asked again and again, so it doesn't tell each failure. */
  getColQrCodeUrls: list<
    CollectionQrCode,
    { vnxBusType: VnxBusType; vnxOrderCode: string; notIncVnxRecAccountNos: string[] }
  >('/api/ReceivableManage/GetColQrCodeUrls', { ignoreError: true }),
  /** The customer can no longer pay by this code. */
  closeQrOrder: changes(
    'collection',
    post<unknown, { vnxBusType: VnxBusType; settlementAccountCode: string; vnxRecAccountNo: string }>(
      '/api/ReceivableManage/CloseQrOrder',
    ),
  ),
  modifyReceivablesInfo: edits(
    'collection',
    post<
      unknown,
      Pick<ReceivablesInfo, 'id' | 'accounts' | 'imgList' | 'totalCollectionAmount' | 'walletAmount'> & {
        orderShowCode?: string
        showCode?: string
        orderCode: string
        customerCode: string
        vnxBusType: VnxBusType
      }
    >('/api/Receivables/ModifyReceivablesInfo'),
  ),
}
