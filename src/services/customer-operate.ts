import type { PointRule, PointRuleNew } from '@/models/points'
import { post } from '@/utils/request/operation'

/** Money that the shop keeps for a customer; a part of it may not be free yet. */
export interface WalletBalance { totalAmount: number; freezeAmount: number; availableAmount: number }

export const customerOperateService = {
  addGradeInfo: post('/api/CustomersGrade/AddGradeInfo'),
  updateGradeInfo: post('/api/CustomersGrade/SaveGradeInfo'),
  removeGradeInfo: post('/api/CustomersGrade/DelGradeById'),
  getGradeInfoDetail: post('/api/CustomersGrade/GetGradeDetails'),
  getGradeInfoRecord: post('/api/CustomersGrade/GetGradeLog'),
  getGradeInfoList: post('/api/CustomersGrade/GetGradeList'),
  getGradeValidDays: () => post('/api/CustomersGrade/GetGradeValidDays')(),
  saveGradeValidDays: post('/api/CustomersGrade/SaveGradeValidDays'),

  getPointRule: () => post<PointRule>('/api/CustomerPoints/GetPointsRuleDetails')({}),
  getPointRuleRecord: post('/api/CustomerPoints/GetPointsLog'),
  updatePointRule: post('/api/CustomerPoints/SavePointsRuleDetails'),
  getCustomerPointsDetail: post('/api/CustomerPoints/GetPointsDetailsNew'),
  addAdjustPointsInfo: post('/api/CustomerPoints/AddPointsDetailedNew'),
  getAdjustPointsDetail: post('/api/CustomerPoints/GetAdjustPointsDetails'),
  getAdjustPointsRecord: post('/api/CustomerPoints/GetPointsLog'),
  addPointRuleNew: post('/api/CustomerPoints/AddPointRuleNew'),
  updatePointRuleNew: post('/api/CustomerPoints/UpdatePointRuleNew'),
  getPointRuleDetailsNew: () => post<PointRuleNew>('/api/CustomerPoints/GetPointRuleDetailsNew')(),
  revokePoint: post('/api/CustomerPoints/RevokePoints'),

  getWalletDetail: post('/api/CustomerWallet/GetWalletDetails'),
  addAdjustWalletInfo: post('/api/CustomerWallet/AddAdjustWalletInfo'),
  getWalletSummary: post<WalletBalance, { customerId: string }>('/api/CustomerWallet/GetBalance'),
  getAdjustWalletDetail: post('/api/CustomerWallet/GetAdjustWalletDetails'),

  getOtherConsumptionList: post('/api/OtherConsumption/GetOtherConsumptionList'),
  addOtherConsumption: post('/api/OtherConsumption/AddOtherConsumptionInfo'),
  getOtherConsumptionLog: post('/api/OtherConsumption/GetOtherConsumptionLog'),
}
