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
import type { ServiceCancellation } from '@/models/service-order'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'
import { changes, creates, edits, removes } from './changes'

interface One {
  id: string
}

export const maintainService = {
  loadMaintainProject: query<PageData<Organization>, Paging & EntrySearch>('/Api/MaintainProject/GetMaintainProjects'),
  addMaintainProject: creates(
    'maintenanceProject',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainProject'),
  ),
  editMaintainProject: edits(
    'maintenanceProject',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainProject'),
  ),
  deleteMaintainProject: removes('maintenanceProject', post<unknown, One>('/Api/MaintainProject/DelMaintainProject')),

  loadMaintainOrganization: query<PageData<Organization>, Paging & EntrySearch>(
    '/Api/MaintainProject/GetMaintainOrganizations',
  ),
  addMaintainOrganization: creates(
    'maintainer',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainOrganization'),
  ),
  editMaintainOrganization: edits(
    'maintainer',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainOrganization'),
  ),
  deleteMaintainOrganization: removes('maintainer', post<unknown, One>('/Api/MaintainProject/DelMaintainOrganization')),
  loadMaintainOrganizationDetail: post<Organization, One>('/Api/MaintainProject/GetMaintainOrganizationInfo'),

  loadMaintainList: query<PageData<MaintainListRow> & MaintainStatistics, Paging & MaintainListQuery>(
    '/Api/Maintain/GetMaintainList',
  ),
  addStockMaintain: creates('maintenance', post<unknown, NewMaintenance>('/Api/Maintain/AddInnerMaintain')),
  addExternalMaintain: creates(
    'newOutsideMaintenance',
    post<unknown, NewMaintenance>('/Api/Maintain/AddOuterMaintain'),
  ),
  loadMaintainDetail: post<MaintainOrder, One>('/Api/Maintain/GetMaintainDetail'),
  cancelMaintain: changes('maintenance', post<unknown, ServiceCancellation>('/Api/Maintain/CancelMaintain')),
  saveInnerMaintain: edits('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  /** The same path as for goods of the shop. */
  saveOuterMaintain: edits('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  loadMaintainRecord: post<ChangeHistory, One & { pageIndex: -1 }>('/Api/Maintain/GetOperationRecord'),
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
