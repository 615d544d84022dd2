import type {
  AppraisalCounts,
  AppraisalListQuery,
  AppraisalListRow,
  AppraisalOrder,
  AppraisalStatistics,
  AppraisalTransferSetting,
  ChangedAppraisal,
  EntrySearch,
  NewAppraisal,
  Organization,
  PurchasingChannel,
  QualityCheck,
  QualityForm,
  QualityOrder,
  SavedOutProduct,
} from '@/models/authenticate'
import type { ChangeRecord } from '@/models/operate-log'
import { OrderType, type ServiceCancellation } from '@/models/service-order'
import { openPage } from '@/shell'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { creates } from './creates'

const newAppraisal = {
  what: '鉴定单',
  look: ({ customer, status: tab }: NewAppraisal) =>
    openPage('pages/authenticate/list/list', {
      defaultQuery: { type: customer ? OrderType.CUSTOMER : OrderType.STOCK, tab },
    }),
}

export const authenticateService = {
  getOrganizationList: query<PageData<Organization>, Paging & EntrySearch>(
    '/Api/AppraisalOrganization/GetAppraisalOrganizations',
  ),
  addOrganization: changes(
    'appraiser',
    post<unknown, Omit<Organization, 'id'>>('/Api/AppraisalOrganization/AddAppraisalOrganization'),
  ),
  updateOrganization: edits(
    'appraiser',
    post<unknown, Organization>('/Api/AppraisalOrganization/UpdAppraisalOrganization'),
  ),
  getOrganizationDetail: post<Organization, WithId>('/Api/AppraisalOrganization/GetAppraisalOrganizationInfo'),
  removeOrganization: removes(
    'appraiser',
    post<unknown, WithId>('/Api/AppraisalOrganization/DelAppraisalOrganization'),
  ),
  getTransferSetting: () => post<AppraisalTransferSetting>('/Api/AppraisalStocktransfer/GetStocktransferSettings')({}),
  updateTransferSetting: edits(
    'settings',
    post<unknown, AppraisalTransferSetting>('/Api/AppraisalStocktransfer/SaveStocktransferSettings'),
  ),

  getChannelList: query<PageData<PurchasingChannel>, Paging & EntrySearch>(
    '/api/PurchasingChannels/GetPurchasingChannelsList',
  ),
  /** Answers the new id. */
  addChannel: changes(
    'purchaseChannel',
    post<string, Omit<PurchasingChannel, 'id'>>('/api/PurchasingChannels/AddPurchasingChannels'),
  ),
  getChannelDetail: post<PurchasingChannel, WithId>('/api/PurchasingChannels/GetPurchasingChannelsDetails'),
  updateChannel: edits(
    'purchaseChannel',
    post<unknown, PurchasingChannel>('/api/PurchasingChannels/SavePurchasingChannels'),
  ),
  removeChannel: removes('purchaseChannel', post<unknown, WithId>('/api/PurchasingChannels/DelPurchasingChannelsById')),

  getAppraisalList: query<PageData<AppraisalListRow> & AppraisalCounts, Paging & AppraisalListQuery>(
    '/api/Appraisal/GetAppraisalList',
  ),
  addStockAppraisal: creates(
    'appraisal',
    post<unknown, NewAppraisal>('/api/Appraisal/AddInteriorAppraisal'),
    newAppraisal,
  ),
  addExternalAppraisal: creates(
    'appraisal',
    post<unknown, NewAppraisal>('/api/Appraisal/AddExternalAppraisal'),
    newAppraisal,
  ),
  updateStockAppraisal: edits('appraisal', post<unknown, ChangedAppraisal>('/api/Appraisal/SaveInteriorAppraisal')),
  updateExternalAppraisal: edits('appraisal', post<unknown, ChangedAppraisal>('/api/Appraisal/SaveExternalAppraisal')),
  updateExternalProduct: edits('appraisal', post<unknown, SavedOutProduct>('/api/Appraisal/SaveOutProduct')),
  cancelExternalAppraisal: changes('appraisal', post<unknown, ServiceCancellation>('/api/Appraisal/CancelAppraisal')),
  getAppraisalDetail: post<AppraisalOrder, WithId>('/api/Appraisal/GetAppraisalDetails'),
  getAppraisalSummary: query<AppraisalStatistics, Partial<Paging> & AppraisalListQuery>(
    '/api/Appraisal/GetAppraisalStatistics',
  ),
  getAppraisalRecord: query<PageData<ChangeRecord>, Paging & WithId>('/api/Appraisal/GetOperationRecord'),
  getAppraisalPrintImage: post<{ imageUrl: string }, { printId: string; productId: string; orderId: string }>(
    '/api/TemplatePrint/PrintAppriseOuterProductImage',
  ),
  getSysConfigInfo: post<
    { list?: { options?: QualityCheck[] }[] },
    { pageIndex: number; pageSize: number; select: { type: string; name: string } }
  >('/api/Dictionary/GetDictionatryList'),

  addQualityOrder: edits('quality', post<unknown, QualityForm>('/api/QualityOrder/AddQualityOrder')),
  saveQualityOrder: edits('quality', post<unknown, QualityForm>('/api/QualityOrder/SaveQualityOrder')),
  getQualityOrderDetail: post<QualityOrder, WithId>('/api/QualityOrder/GetQualityOrderDetail'),
  getQualityOrderLogs: list<{ title: string; time: string; operator?: string; content?: string }, WithId>(
    '/api/QualityOrder/GetQualityOrderLogs',
  ),
}
