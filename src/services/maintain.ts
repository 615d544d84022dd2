import type { EntrySearch, Organization } from '@/models/authenticate'
import type {
  MaintainListQuery,
  MaintainListRow,
  MaintainOrder,
  MaintainStatistics,
  MaintainTransferSetting,
  NewMaintenance,
  SavedMaintainProduct,
  SavedMaintenance,
} from '@/models/maintain'
import type { ChangeHistory } from '@/models/operate-log'
import { OrderType, type ServiceCancellation } from '@/models/service-order'
import { openPage } from '@/shell'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { creates } from './creates'

const newMaintenance = {
  what: '养护单',
  look: ({ customerId, status: tab }: NewMaintenance) =>
    openPage('pages/curing/list', { defaultQuery: { type: customerId ? OrderType.CUSTOMER : OrderType.STOCK, tab } }),
}

export const maintainService = {
  loadMaintainProject: query<PageData<Organization>, Paging & EntrySearch>('/Api/MaintainProject/GetMaintainProjects'),
  addMaintainProject: changes(
    'maintenanceProject',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainProject'),
  ),
  editMaintainProject: edits(
    'maintenanceProject',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainProject'),
  ),
  deleteMaintainProject: removes(
    'maintenanceProject',
    post<unknown, WithId>('/Api/MaintainProject/DelMaintainProject'),
  ),

  loadMaintainOrganization: query<PageData<Organization>, Paging & EntrySearch>(
    '/Api/MaintainProject/GetMaintainOrganizations',
  ),
  addMaintainOrganization: changes(
    'maintainer',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainOrganization'),
  ),
  editMaintainOrganization: edits(
    'maintainer',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainOrganization'),
  ),
  deleteMaintainOrganization: removes(
    'maintainer',
    post<unknown, WithId>('/Api/MaintainProject/DelMaintainOrganization'),
  ),
  loadMaintainOrganizationDetail: post<Organization, WithId>('/Api/MaintainProject/GetMaintainOrganizationInfo'),

  loadMaintainList: query<PageData<MaintainListRow> & MaintainStatistics, Paging & MaintainListQuery>(
    '/Api/Maintain/GetMaintainList',
  ),
  addStockMaintain: creates(
    'maintenance',
    post<unknown, NewMaintenance>('/Api/Maintain/AddInnerMaintain'),
    newMaintenance,
  ),
  addExternalMaintain: creates(
    'newOutsideMaintenance',
    post<unknown, NewMaintenance>('/Api/Maintain/AddOuterMaintain'),
    newMaintenance,
  ),
  loadMaintainDetail: post<MaintainOrder, WithId>('/Api/Maintain/GetMaintainDetail'),
  cancelMaintain: changes('maintenance', post<unknown, ServiceCancellation>('/Api/Maintain/CancelMaintain')),
  saveInnerMaintain: edits('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  /** The same path as for goods of the shop. */
  saveOuterMaintain: edits('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  loadMaintainRecord: post<ChangeHistory, WithId & { pageIndex: -1 }>('/Api/Maintain/GetOperationRecord'),
  updateOutProduct: edits('maintenance', post<unknown, SavedMaintainProduct>('/Api/Maintain/SaveOuterProduct')),
  checkCompleteFrequency: post<{ products?: { frequency: number }[] }, { productIds: string[] }>(
    '/Api/Maintain/GetCompleteFrequency',
  ),

  saveMaintainStock: edits(
    'settings',
    post<unknown, MaintainTransferSetting>('/Api/MaintainProject/SaveMaintainSTSetting'),
  ),
  getMaintainStock: () => post<MaintainTransferSetting>('/Api/MaintainProject/GetMaintainSTSettings')({}),
}
