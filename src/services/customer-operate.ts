import type {
  CustomerPoints,
  CustomerWallet,
  NewOtherConsumption,
  NewPointsAdjustment,
  NewWalletAdjustment,
  OtherConsumption,
  PointsAdjustment,
  PointsEntry,
  WalletAdjustment,
  WalletEntry,
} from '@/models/customer/ledger'
import type { CustomersGrade } from '@/models/customer/level'
import { hasAmount } from '@/models/hidden'
import type { ChangeRecord } from '@/models/operate-log'
import type { PointRule, PointRuleNew, SavedPointRule, SavedPointRuleNew } from '@/models/points'
import { openPage } from '@/shell'
import { orUnset, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { type Alike, creates, search } from './creates'

interface OfCustomer {
  customerId: string
}

export const customerOperateService = {
  addGradeInfo: changes(
    'level',
    post<unknown, Omit<CustomersGrade, 'id' | 'customerCount'>>('/api/CustomersGrade/AddGradeInfo'),
  ),
  updateGradeInfo: edits(
    'level',
    post<unknown, Omit<CustomersGrade, 'customerCount'>>('/api/CustomersGrade/SaveGradeInfo'),
  ),
  removeGradeInfo: removes('level', post<unknown, WithId>('/api/CustomersGrade/DelGradeById')),
  getGradeInfoDetail: post<Omit<CustomersGrade, 'id' | 'customerCount'>, WithId>('/api/CustomersGrade/GetGradeDetails'),
  getGradeInfoRecord: query<PageData<ChangeRecord>, Paging & Partial<WithId>>('/api/CustomersGrade/GetGradeLog'),
  getGradeInfoList: query<PageData<CustomersGrade>, Paging>('/api/CustomersGrade/GetGradeList'),
  getGradeValidDays: () => post<{ validDays: number }>('/api/CustomersGrade/GetGradeValidDays')(),
  saveGradeValidDays: changes('level', post<unknown, { validDays: string }>('/api/CustomersGrade/SaveGradeValidDays')),

  /** The rule of merchants without `customer_point_power`; those with it have `getPointRuleDetailsNew`. */
  getPointRule: () => orUnset(post<PointRule>('/api/CustomerPoints/GetPointsRuleDetails')({})),
  getPointRuleRecord: query<PageData<ChangeRecord>, Paging>('/api/CustomerPoints/GetPointsLog'),
  updatePointRule: edits('pointsRule', post<unknown, SavedPointRule>('/api/CustomerPoints/SavePointsRuleDetails')),
  getCustomerPointsDetail: query<PageData<PointsEntry> & CustomerPoints, Paging & OfCustomer>(
    '/api/CustomerPoints/GetPointsDetailsNew',
  ),
  addAdjustPointsInfo: creates(
    'customerPage',
    post<unknown, NewPointsAdjustment>('/api/CustomerPoints/AddPointsDetailedNew'),
    {
      what: '积分调整',
      look: ({ customerId: id, pointUseType }) =>
        openPage(pointUseType ? 'pages/lumea/customer-score/list' : 'pages/customer/score/list', { id }),
      alike: samePoints,
    },
  ),
  getAdjustPointsDetail: post<PointsAdjustment, WithId>('/api/CustomerPoints/GetAdjustPointsDetails'),
  updatePointRuleNew: edits('pointsRule', post<unknown, SavedPointRuleNew>('/api/CustomerPoints/UpdatePointRuleNew')),
  /** The newer rule, in which each kind of business earns its own points. */
  getPointRuleDetailsNew: () => orUnset(post<PointRuleNew>('/api/CustomerPoints/GetPointRuleDetailsNew')()),
  revokePoint: changes('customerPage', post<unknown, WithId>('/api/CustomerPoints/RevokePoints')),

  getWalletDetail: query<PageData<WalletEntry>, Paging & OfCustomer>('/api/CustomerWallet/GetWalletDetails'),
  addAdjustWalletInfo: creates(
    'customerPage',
    post<unknown, NewWalletAdjustment>('/api/CustomerWallet/AddAdjustWalletInfo'),
    {
      what: '余额调整',
      look: ({ customerId }) => openPage('pages/customer/wallet/list', { id: customerId }),
      alike: sameMoney,
    },
  ),
  getWalletSummary: post<CustomerWallet, OfCustomer>('/api/CustomerWallet/GetBalance', { ignoreError: true }),
  getAdjustWalletDetail: post<WalletAdjustment, WithId>('/api/CustomerWallet/GetAdjustWalletDetails'),

  getOtherConsumptionList: query<PageData<OtherConsumption>, Paging & OfCustomer>(
    '/api/OtherConsumption/GetOtherConsumptionList',
  ),
  addOtherConsumption: creates(
    'outsidePurchase',
    post<unknown, NewOtherConsumption>('/api/OtherConsumption/AddOtherConsumptionInfo'),
    {
      what: '系统外消费',
      look: ({ customerId }) => openPage('pages/customer/out-system/list', { customerId }),
      alike: samePurchases,
    },
  ),
  getOtherConsumptionLog: query<PageData<ChangeRecord>, Paging & OfCustomer>(
    '/api/OtherConsumption/GetOtherConsumptionLog',
  ),

  // Not used by any page: newer operations have replaced them
  getAdjustPointsRecord: post('/api/CustomerPoints/GetPointsLog'),
  addPointRuleNew: post('/api/CustomerPoints/AddPointRuleNew'),
}

const latest = { pageIndex: 1, pageSize: 20 }

async function sameMoney({ customerId, amount }: NewWalletAdjustment): Promise<Alike[]> {
  const { list } = await search(() => customerOperateService.getWalletDetail({ customerId, ...latest }))
  const same = list.filter((entry) => hasAmount(entry.amount, amount))
  return same.map(({ operator: maker, createTime: time }) => ({ maker, time }))
}
async function samePoints({ customerId, type, score }: NewPointsAdjustment): Promise<Alike[]> {
  const { list } = await search(() => customerOperateService.getCustomerPointsDetail({ customerId, ...latest }))
  const same = list.filter((entry) => hasAmount(entry.score, type === 1 ? score : `-${score}`))
  return same.map(({ operator: maker, createTime: time }) => ({ maker, time }))
}
async function samePurchases({ customerId, amount }: NewOtherConsumption): Promise<Alike[]> {
  const { list } = await search(() => customerOperateService.getOtherConsumptionList({ customerId, ...latest }))
  const same = list.filter((purchase) => hasAmount(purchase.amount, amount))
  return same.map(({ operator: maker, operatorDate: time }) => ({ maker, time }))
}
