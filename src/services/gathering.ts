import type { ReceivablesInfo, VnxBusType } from '@/models/collection'
import type { CollectionQrCode } from '@/models/payment-code'
import { list, post } from '@/utils/request/operation'
import { changes, edits } from './changes'

export const gatheringService = {
  /** Called every few seconds, so the user isn't told of failures. */
  getColQrCodeUrls: list<
    CollectionQrCode,
    { vnxBusType: VnxBusType; vnxOrderCode: string; notIncVnxRecAccountNos: string[] }
  >('/api/ReceivableManage/GetColQrCodeUrls', { ignoreError: true }),
  /** Voids a payment code, so that the customer can no longer pay with it. */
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
      Pick<ReceivablesInfo, 'id' | 'accounts' | 'imgList' | 'walletAmount'> & {
        totalCollectionAmount: number
        orderShowCode?: string
        showCode?: string
        orderCode: string
        customerCode: string
        vnxBusType: VnxBusType
      }
    >('/api/Receivables/ModifyReceivablesInfo'),
  ),
}
