import type { Organization } from '@/models/authenticate'
import type {
  MaintainListRow,
  MaintainOrder,
  MaintainStatistics,
  MaintainTransferSetting,
  NewMaintenance,
  SavedMaintainProduct,
  SavedMaintenance,
} from '@/models/maintain'
import type { ChangeRecord } from '@/models/operate-log'
import type { ServiceCancellation } from '@/models/service-order'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'
import { changes, removes } from './changes'

interface One {
  id: string
}

export const maintainService = {
  loadMaintainProject: post<PageData<Organization>>('/Api/MaintainProject/GetMaintainProjects'),
  addMaintainProject: changes(
    'maintenanceProject',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainProject'),
  ),
  editMaintainProject: changes(
    'maintenanceProject',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainProject'),
  ),
  deleteMaintainProject: removes('maintenanceProject', post<unknown, One>('/Api/MaintainProject/DelMaintainProject')),

  loadMaintainOrganization: post<PageData<Organization>>('/Api/MaintainProject/GetMaintainOrganizations'),
  addMaintainOrganization: changes(
    'maintainer',
    post<unknown, Omit<Organization, 'id'>>('/Api/MaintainProject/AddMaintainOrganization'),
  ),
  editMaintainOrganization: changes(
    'maintainer',
    post<unknown, Organization>('/Api/MaintainProject/UpdMaintainOrganization'),
  ),
  deleteMaintainOrganization: removes('maintainer', post<unknown, One>('/Api/MaintainProject/DelMaintainOrganization')),
  loadMaintainOrganizationDetail: post<Organization, One>('/Api/MaintainProject/GetMaintainOrganizationInfo'),

  loadMaintainList: post<PageData<MaintainListRow> & MaintainStatistics>('/Api/Maintain/GetMaintainList'),
  addStockMaintain: changes('maintenance', post<unknown, NewMaintenance>('/Api/Maintain/AddInnerMaintain')),
  addExternalMaintain: changes(
    'newOutsideMaintenance',
    post<unknown, NewMaintenance>('/Api/Maintain/AddOuterMaintain'),
  ),
  loadMaintainDetail: post<MaintainOrder, One>('/Api/Maintain/GetMaintainDetail'),
  cancelMaintain: changes('maintenance', post<unknown, ServiceCancellation>('/Api/Maintain/CancelMaintain')),
  saveInnerMaintain: changes('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  /** The server saves both kinds at one path. */
  saveOuterMaintain: changes('maintenance', post<unknown, SavedMaintenance>('/Api/Maintain/SaveInnerMaintain')),
  loadMaintainRecord: post<{ list: ChangeRecord[] }, One & { pageIndex: -1 }>('/Api/Maintain/GetOperationRecord'),
  updateOutProduct: changes('maintenance', post<unknown, SavedMaintainProduct>('/Api/Maintain/SaveOuterProduct')),
  checkCompleteFrequency: post<{ products: { frequency: number }[] }, { productIds: string[] }>(
    '/Api/Maintain/GetCompleteFrequency',
  ),

  saveMaintainStock: post<unknown, MaintainTransferSetting>('/Api/MaintainProject/SaveMaintainSTSetting'),
  getMaintainStock: () => post<MaintainTransferSetting>('/Api/MaintainProject/GetMaintainSTSettings')({}),
}
