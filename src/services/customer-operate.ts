import type {
  CustomerPoints,
  CustomerWallet,
  NewOtherConsumption,
  OtherConsumption,
  PointsAdjustment,
  PointsEntry,
  WalletAdjustment,
  WalletEntry,
} from '@/models/customer/ledger'
import type { CustomersGrade } from '@/models/customer/level'
import type { ChangeRecord } from '@/models/operate-log'
import type { PointRule, PointRuleNew, SavedPointRule, SavedPointRuleNew } from '@/models/points'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'
import { changes, removes } from './changes'

interface Known {
  id: string
}
interface OfCustomer {
  customerId: string
}

export const customerOperateService = {
  addGradeInfo: changes('level', post<unknown, Omit<CustomersGrade, 'id'>>('/api/CustomersGrade/AddGradeInfo')),
  updateGradeInfo: changes('level', post<unknown, CustomersGrade>('/api/CustomersGrade/SaveGradeInfo')),
  removeGradeInfo: removes('level', post<unknown, Known>('/api/CustomersGrade/DelGradeById')),
  getGradeInfoDetail: post<CustomersGrade, Known>('/api/CustomersGrade/GetGradeDetails'),
  getGradeInfoRecord: post<PageData<ChangeRecord>>('/api/CustomersGrade/GetGradeLog'),
  getGradeInfoList: post<PageData<CustomersGrade>>('/api/CustomersGrade/GetGradeList'),
  getGradeValidDays: () => post<{ validDays: number }>('/api/CustomersGrade/GetGradeValidDays')(),
  saveGradeValidDays: changes('level', post<unknown, { validDays: string }>('/api/CustomersGrade/SaveGradeValidDays')),

  getPointRule: () => post<PointRule>('/api/CustomerPoints/GetPointsRuleDetails')({}),
  getPointRuleRecord: post<PageData<ChangeRecord>>('/api/CustomerPoints/GetPointsLog'),
  updatePointRule: changes('pointsRule', post<unknown, SavedPointRule>('/api/CustomerPoints/SavePointsRuleDetails')),
  getCustomerPointsDetail: post<PageData<PointsEntry> & CustomerPoints>('/api/CustomerPoints/GetPointsDetailsNew'),
  addAdjustPointsInfo: changes('points', post<unknown, PointsAdjustment>('/api/CustomerPoints/AddPointsDetailedNew')),
  getAdjustPointsDetail: post<PointsAdjustment, Known>('/api/CustomerPoints/GetAdjustPointsDetails'),
  updatePointRuleNew: changes('pointsRule', post<unknown, SavedPointRuleNew>('/api/CustomerPoints/UpdatePointRuleNew')),
  getPointRuleDetailsNew: () => post<PointRuleNew>('/api/CustomerPoints/GetPointRuleDetailsNew')(),
  revokePoint: changes('points', post<unknown, Known>('/api/CustomerPoints/RevokePoints')),

  getWalletDetail: post<PageData<WalletEntry>>('/api/CustomerWallet/GetWalletDetails'),
  addAdjustWalletInfo: changes('wallet', post<unknown, WalletAdjustment>('/api/CustomerWallet/AddAdjustWalletInfo')),
  getWalletSummary: post<CustomerWallet, OfCustomer>('/api/CustomerWallet/GetBalance'),
  getAdjustWalletDetail: post<WalletAdjustment, Known>('/api/CustomerWallet/GetAdjustWalletDetails'),

  getOtherConsumptionList: post<PageData<OtherConsumption>>('/api/OtherConsumption/GetOtherConsumptionList'),
  addOtherConsumption: changes(
    'outsidePurchase',
    post<unknown, NewOtherConsumption>('/api/OtherConsumption/AddOtherConsumptionInfo'),
  ),
  getOtherConsumptionLog: post<PageData<ChangeRecord>>('/api/OtherConsumption/GetOtherConsumptionLog'),

  // No page asks these: newer ones do their work
  getAdjustPointsRecord: post('/api/CustomerPoints/GetPointsLog'),
  addPointRuleNew: post('/api/CustomerPoints/AddPointRuleNew'),
}
