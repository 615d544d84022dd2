import { post } from '@/utils/request/operation'

export const authenticateService = {
  getOrganizationList: post('/Api/AppraisalOrganization/GetAppraisalOrganizations'),
  addOrganization: post('/Api/AppraisalOrganization/AddAppraisalOrganization'),
  updateOrganization: post('/Api/AppraisalOrganization/UpdAppraisalOrganization'),
  getOrganizationDetail: post('/Api/AppraisalOrganization/GetAppraisalOrganizationInfo'),
  removeOrganization: post('/Api/AppraisalOrganization/DelAppraisalOrganization'),
  getTransferSetting: () => post('/Api/AppraisalStocktransfer/GetStocktransferSettings')({}),
  updateTransferSetting: post('/Api/AppraisalStocktransfer/SaveStocktransferSettings'),

  getChannelList: post('/api/PurchasingChannels/GetPurchasingChannelsList'),
  addChannel: post('/api/PurchasingChannels/AddPurchasingChannels'),
  getChannelDetail: post('/api/PurchasingChannels/GetPurchasingChannelsDetails'),
  updateChannel: post('/api/PurchasingChannels/SavePurchasingChannels'),
  removeChannel: post('/api/PurchasingChannels/DelPurchasingChannelsById'),

  getAppraisalList: post('/api/Appraisal/GetAppraisalList'),
  addStockAppraisal: post('/api/Appraisal/AddInteriorAppraisal'),
  addExternalAppraisal: post('/api/Appraisal/AddExternalAppraisal'),
  updateStockAppraisal: post('/api/Appraisal/SaveInteriorAppraisal'),
  updateExternalAppraisal: post('/api/Appraisal/SaveExternalAppraisal'),
  updateExternalProduct: post('/api/Appraisal/SaveOutProduct'),
  cancelExternalAppraisal: post('/api/Appraisal/CancelAppraisal'),
  getAppraisalDetail: post('/api/Appraisal/GetAppraisalDetails'),
  getAppraisalSummary: post('/api/Appraisal/GetAppraisalStatistics'),
  getAppraisalRecord: post('/api/Appraisal/GetOperationRecord'),
  getAppraisalPrintImage: post('/api/TemplatePrint/PrintAppriseOuterProductImage'),
  getSysConfigInfo: post('/api/Dictionary/GetDictionatryList'),

  addQualityOrder: post('/api/QualityOrder/AddQualityOrder'),
  saveQualityOrder: post('/api/QualityOrder/SaveQualityOrder'),
  getQualityOrderDetail: post('/api/QualityOrder/GetQualityOrderDetail'),
  getQualityOrderLogs: post('/api/QualityOrder/GetQualityOrderLogs'),
}
