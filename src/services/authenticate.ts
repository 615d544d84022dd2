import type {
  AppraisalCounts,
  AppraisalListQuery,
  AppraisalListRow,
  AppraisalOrder,
  AppraisalStatistics,
  AppraisalTransferSetting,
  ChangedAppraisal,
  NewAppraisal,
  Organization,
  PurchasingChannel,
  QualityCheck,
  QualityForm,
  QualityOrder,
  SavedOutProduct,
} from '@/models/authenticate'
import type { ChangeRecord } from '@/models/operate-log'
import type { ServiceCancellation } from '@/models/service-order'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

interface One {
  id: string
}

export const authenticateService = {
  getOrganizationList: post<PageData<Organization>>('/Api/AppraisalOrganization/GetAppraisalOrganizations'),
  addOrganization: post<unknown, Omit<Organization, 'id'>>('/Api/AppraisalOrganization/AddAppraisalOrganization'),
  updateOrganization: post<unknown, Organization>('/Api/AppraisalOrganization/UpdAppraisalOrganization'),
  getOrganizationDetail: post<Organization, One>('/Api/AppraisalOrganization/GetAppraisalOrganizationInfo'),
  removeOrganization: post<unknown, One>('/Api/AppraisalOrganization/DelAppraisalOrganization'),
  getTransferSetting: () => post<AppraisalTransferSetting>('/Api/AppraisalStocktransfer/GetStocktransferSettings')({}),
  updateTransferSetting: post<unknown, AppraisalTransferSetting>(
    '/Api/AppraisalStocktransfer/SaveStocktransferSettings',
  ),

  getChannelList: post<PageData<PurchasingChannel>>('/api/PurchasingChannels/GetPurchasingChannelsList'),
  /** Answers the id. */
  addChannel: post<string, Omit<PurchasingChannel, 'id'>>('/api/PurchasingChannels/AddPurchasingChannels'),
  getChannelDetail: post<PurchasingChannel, One>('/api/PurchasingChannels/GetPurchasingChannelsDetails'),
  updateChannel: post<unknown, PurchasingChannel>('/api/PurchasingChannels/SavePurchasingChannels'),
  removeChannel: post<unknown, One>('/api/PurchasingChannels/DelPurchasingChannelsById'),

  getAppraisalList: post<PageData<AppraisalListRow> & AppraisalCounts, AppraisalListQuery>(
    '/api/Appraisal/GetAppraisalList',
  ),
  addStockAppraisal: post<unknown, NewAppraisal>('/api/Appraisal/AddInteriorAppraisal'),
  addExternalAppraisal: post<unknown, NewAppraisal>('/api/Appraisal/AddExternalAppraisal'),
  updateStockAppraisal: post<unknown, ChangedAppraisal>('/api/Appraisal/SaveInteriorAppraisal'),
  updateExternalAppraisal: post<unknown, ChangedAppraisal>('/api/Appraisal/SaveExternalAppraisal'),
  updateExternalProduct: post<unknown, SavedOutProduct>('/api/Appraisal/SaveOutProduct'),
  cancelExternalAppraisal: post<unknown, ServiceCancellation>('/api/Appraisal/CancelAppraisal'),
  getAppraisalDetail: post<AppraisalOrder, One>('/api/Appraisal/GetAppraisalDetails'),
  getAppraisalSummary: post<AppraisalStatistics, AppraisalListQuery>('/api/Appraisal/GetAppraisalStatistics'),
  getAppraisalRecord: post<PageData<ChangeRecord>>('/api/Appraisal/GetOperationRecord'),
  getAppraisalPrintImage: post<{ imageUrl: string }, { printId: string; productId: string; orderId: string }>(
    '/api/TemplatePrint/PrintAppriseOuterProductImage',
  ),
  getSysConfigInfo: post<
    PageData<{ options: QualityCheck[] }>,
    { pageIndex: number; pageSize: number; select: { type: string; name: string } }
  >('/api/Dictionary/GetDictionatryList'),

  addQualityOrder: post<unknown, QualityForm>('/api/QualityOrder/AddQualityOrder'),
  saveQualityOrder: post<unknown, QualityForm>('/api/QualityOrder/SaveQualityOrder'),
  getQualityOrderDetail: post<QualityOrder, One>('/api/QualityOrder/GetQualityOrderDetail'),
  getQualityOrderLogs: post<{ title: string; time: string; operator: string; content: string }[], One>(
    '/api/QualityOrder/GetQualityOrderLogs',
  ),
}
