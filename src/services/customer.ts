import type { CustomerQuestion } from '@/models/customer/list'
import type { ConsignRecord, ConsumeRecord, ConsumeStat } from '@/models/customer/business'
import type {
  CustomerAnalysisSetting,
  CustomerBaseInfo,
  CustomerCard,
  CustomerEditView,
  CustomerFieldConfig,
  CustomerFieldSetting,
  CustomerFollow,
  CustomerFollowSummary,
  CustomerFollowType,
  CustomerListRow,
  CustomerListSummary,
  CustomerOperateEntry,
  CustomerPortrait,
  CustomerPreference,
  CustomerSearch,
  CustomerRow,
  CustomerSource,
  SentCustomer,
  CustomerTag,
  NewCustomer,
  SavedFollow,
  BuyerRow,
} from '@/models/customer/record'
import { LogType } from '@/models/search'
import { openPage } from '@/shell'
import { dayOf } from '@/utils/day'
import { list, post, query } from '@/utils/request/operation'
import { session } from '@/utils/request/session'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { type Alike, creates, search, unseen } from './creates'

/** The customers that were found, and in `common` those that were chosen lately. */
type Choice<Row> = PageData<Row> & { common?: Row[] }
/** The query for a small dictionary. The name is sent only if the user searches for it. */
type Searched<Entry extends WithId, Name extends keyof Entry> = Omit<Entry, 'id' | Name> & Partial<Pick<Entry, Name>>

export const customerService = {
  getCustomerTagList: query<PageData<CustomerTag>, Paging & Searched<CustomerTag, 'customerTagName'>>(
    '/api/CustomerTag/GetTagList',
  ),
  addCustomerTag: changes('customerTag', post<string, Omit<CustomerTag, 'id'>>('/api/CustomerTag/AddTaginfo')),
  updateCustomerTag: edits('customerTag', post<unknown, CustomerTag>('/api/CustomerTag/SaveTaginfo')),
  removeCustomerTag: removes('customerTag', post<unknown, WithId>('/api/CustomerTag/DelTaginfoById')),
  getCustomerTagDetail: post<Omit<CustomerTag, 'id'>, WithId>('/api/CustomerTag/GetTagnfoDetails'),

  getFollowTypeList: query<PageData<CustomerFollowType>, Paging & Searched<CustomerFollowType, 'followTypeName'>>(
    '/api/CustomerFollowType/GetFollowTypeList',
  ),
  addFollowType: changes(
    'followType',
    post<string, Omit<CustomerFollowType, 'id'>>('/api/CustomerFollowType/AddFollowTypeinfo'),
  ),
  updateFollowType: edits(
    'followType',
    post<unknown, CustomerFollowType>('/api/CustomerFollowType/SaveFollowTypeinfo'),
  ),
  removeFollowType: removes('followType', post<unknown, WithId>('/api/CustomerFollowType/DelFollowTypeById')),
  getFollowTypeDetail: post<Omit<CustomerFollowType, 'id'>, WithId>('/api/CustomerFollowType/GetFollowTypeinfoDetails'),

  getCustomerSourceList: query<PageData<CustomerSource>, Paging & Searched<CustomerSource, 'customerSourceName'>>(
    '/api/CustomerSource/GetSourceList',
  ),
  addCustomerSource: changes(
    'customerSource',
    post<string, Omit<CustomerSource, 'id'>>('/api/CustomerSource/AddSourceinfo'),
  ),
  updateCustomerSource: edits('customerSource', post<unknown, CustomerSource>('/api/CustomerSource/SaveSourceinfo')),
  removeCustomerSource: removes('customerSource', post<unknown, WithId>('/api/CustomerSource/DelSourceinfoById')),
  getCustomerSourceDetail: post<Omit<CustomerSource, 'id'>, WithId>('/api/CustomerSource/GetSourceDetails'),

  getCustomerAnalysisSetting: () => list<CustomerAnalysisSetting>('/api/CustomerAnalyse/FindAnalyse')(),
  updateCustomerAnalysisSetting: edits(
    'customer',
    post<unknown, Omit<CustomerAnalysisSetting, 'analyseType'>[]>('/api/CustomerAnalyse/SaveAnalyseinfo'),
  ),
  getCustomerInfoSetting: () => list<CustomerFieldSetting>('/api/Merchant/GetConfigListById')(),
  updateCustomerInfoSetting: edits(
    'settings',
    post<unknown, { id: string; sort: number }[]>('/api/Merchant/SaveConfigInfoById'),
  ),
  getCustomerEditSetting: () => list<CustomerFieldConfig>('/api/Merchant/GetCheckedConfigList')(),

  getCustomerList: query<PageData<CustomerListRow>, Paging & CustomerQuestion>('/api/Customers/GetCustomersListById'),
  getCustomerListSummary: query<CustomerListSummary, Partial<Paging> & CustomerQuestion>(
    '/api/Customers/GetCustomersDataSummary',
  ),
  addCustomer: creates('customer', post<NewCustomer, SentCustomer>('/api/Customers/AddCustomerInfo'), {
    what: '客户',
    look: () => openPage('pages/customer/list/list'),
    alike: sameCustomers,
  }),
  updateCustomer: edits('customer', post<unknown, SentCustomer>('/api/Customers/SaveCustomerInfo')),
  getCustomerEditDetail: post<CustomerEditView, WithId>('/api/Customers/GetCustomerInfo'),
  getCustomerBaseInfo: post<CustomerBaseInfo, WithId>('/api/Customers/GetCustomerBase'),
  getCustomerCardInfo: post<CustomerCard, WithId>('/api/Customers/GetCustomerDetails'),
  getCustomerPortrayal: post<CustomerPortrait, WithId>('/api/Customers/GetCustomerLikeness'),
  getCustomerPreference: post<CustomerPreference, WithId>('/api/Customers/GetConsumePreference'),
  getCustomerConsignPreference: post<CustomerPreference, WithId>('/api/Customers/GetConsignPreference'),
  getCustomerOperateRecord: list<CustomerOperateEntry, WithId>('/api/Customers/GetOperatingRecord'),
  changeCustomerStatus: changes(
    'customer',
    post<unknown, WithId & { customerStatus: 1 | 2 }>('/api/Customers/SaveCustomersStatusInfo'),
  ),
  removeCustomer: removes('customer', post<unknown, WithId>('/api/Customers/DelCustomersinfoById')),
  updateCustomerLabel: edits(
    'customerPage',
    post<unknown, WithId & { tagIds: string[] }>('/api/Customers/AddCustomerTag'),
  ),
  updateCustomerAssists: edits(
    'customerPage',
    post<unknown, WithId & { assistIds: string[] }>('/api/Customers/AddCustomerAssist'),
  ),
  getCustomerPickList: query<Choice<CustomerRow>, Paging & CustomerSearch>('/api/Customers/GetCustomersChoiceList'),
  getCustomersSelectList: query<Choice<CustomerRow>, Paging & CustomerSearch>('/api/Customers/GetCustomersSelectList'),
  getCustomerAccount: list<{ account?: string; mobile?: string }, { ids: string[] }>(
    '/api/Customers/GetCustomerNameByIds',
  ),
  getCustomerConsume: post<{ records?: ConsumeStat[] }, WithId & { type: 1 | 2 }>('/api/Customers/GetConsumeStats'),
  getCustomerConsumeRecord: query<PageData<ConsumeRecord>, Paging & WithId>('/api/OrderStats/GetConsumeRecords'),
  getCustomerConsignRecord: query<PageData<ConsignRecord>, Paging & WithId>('/api/ProductStats/GetConsignRecords'),
  getCommonCustomers: query<Choice<BuyerRow>, Paging & Omit<CustomerSearch, 'name'> & { keyWords?: string }>(
    '/api/Customers/GetCommonCustomers',
  ),

  getCustomerFollowList: post<CustomerFollowSummary, WithId>('/api/CustomerFollow/GetCustomerFollowList'),
  getCustomerFollowDetail: post<CustomerFollow, WithId>('/api/CustomerFollow/GetFollowIdDetails'),
  updateCustomerFollow: edits('customer', post<unknown, SavedFollow>('/api/CustomerFollow/SaveCustomerFollowinfo')),
  addCustomerFollow: creates('customer', post<unknown, SavedFollow>('/api/CustomerFollow/AddCustomerFollowinfo'), {
    what: '跟进',
    look: ({ customerId }) => openPage('pages/customer/detail/detail', { id: customerId, tab: 4 }),
  }),
  removeCustomerFollow: changes('customer', post<unknown, WithId>('/api/CustomerFollow/DeleFollowById')),
}

/** Hundreds of customers may have the same name, but few of one day. */
async function sameCustomers(sent: SentCustomer, since: number): Promise<Alike<NewCustomer>[]> {
  const [keyWords, code] = [sent.name.trim(), sent.codeName]
  const words = { keyWords, type: LogType.customer }
  const select = { createMinTime: dayOf(since), customerSource: [], customerTag: [], maintainer: [], assist: [] }
  const { list } = await search(() => customerService.getCustomerList({ pageIndex: 1, pageSize: 20, ...words, select }))
  const found = list
    .filter(({ name, codeName }) => name.trim() === keyWords && codeName === code)
    .map(({ id, customerGrade, usePoints: points, createTime: time }) => ({
      answer: { customerCode: id, customerGrade, points },
      time,
    }))
  return seesOwn(sent) ? found : [...found, unseen]
}
/** Whether the user sees a customer whom he has created. */
const seesOwn = ({ customerType, maintainer }: SentCustomer) =>
  session.may('sale_customer_all') ||
  session.may(customerType === 2 ? 'sale_customer_peer' : 'sale_customer_direct') ||
  (session.may('sale_customer_oneself') && maintainer === session.ids().userId)
