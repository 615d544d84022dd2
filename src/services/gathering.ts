import { post } from '@/utils/request/operation'

export const gatheringService = {
  getColQrCodeUrls: post('/api/ReceivableManage/GetColQrCodeUrls'),
  closeQrOrder: post('/api/ReceivableManage/CloseQrOrder'),
  modifyReceivablesInfo: post('/api/Receivables/ModifyReceivablesInfo'),
}
