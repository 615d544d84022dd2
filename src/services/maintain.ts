import { post } from '@/utils/request/operation'

export const maintainService = {
  loadMaintainProject: post('/Api/MaintainProject/GetMaintainProjects'),
  addMaintainProject: post('/Api/MaintainProject/AddMaintainProject'),
  editMaintainProject: post('/Api/MaintainProject/UpdMaintainProject'),
  deleteMaintainProject: post('/Api/MaintainProject/DelMaintainProject'),

  loadMaintainOrganization: post('/Api/MaintainProject/GetMaintainOrganizations'),
  addMaintainOrganization: post('/Api/MaintainProject/AddMaintainOrganization'),
  editMaintainOrganization: post('/Api/MaintainProject/UpdMaintainOrganization'),
  deleteMaintainOrganization: post('/Api/MaintainProject/DelMaintainOrganization'),
  loadMaintainOrganizationDetail: post('/Api/MaintainProject/GetMaintainOrganizationInfo'),

  loadMaintainList: post('/Api/Maintain/GetMaintainList'),
  addStockMaintain: post('/Api/Maintain/AddInnerMaintain'),
  addExternalMaintain: post('/Api/Maintain/AddOuterMaintain'),
  loadMaintainDetail: post('/Api/Maintain/GetMaintainDetail'),
  cancelMaintain: post('/Api/Maintain/CancelMaintain'),
  saveInnerMaintain: post('/Api/Maintain/SaveInnerMaintain'),
  /** The server saves both kinds at one path. */
  saveOuterMaintain: post('/Api/Maintain/SaveInnerMaintain'),
  loadMaintainRecord: post('/Api/Maintain/GetOperationRecord'),
  updateOutProduct: post('/Api/Maintain/SaveOuterProduct'),
  checkCompleteFrequency: post('/Api/Maintain/GetCompleteFrequency'),

  saveMaintainStock: post('/Api/MaintainProject/SaveMaintainSTSetting'),
  getMaintainStock: () => post('/Api/MaintainProject/GetMaintainSTSettings')({}),
}
