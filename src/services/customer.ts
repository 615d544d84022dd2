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
  CustomerRow,
  CustomerSource,
  Customers,
  CustomerTag,
  NewCustomer,
} from '@/models/customer/record'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'
import { changes, removes } from './changes'

/** Found customers, and those chosen lately. */
type CustomerChoice = PageData<CustomerRow> & { common: CustomerRow[] }
interface Known {
  id: string
}

export const customerService = {
  getCustomerTagList: post<PageData<CustomerTag>>('/api/CustomerTag/GetTagList'),
  addCustomerTag: changes('customerTag', post<string, Omit<CustomerTag, 'id'>>('/api/CustomerTag/AddTaginfo')),
  updateCustomerTag: changes('customerTag', post<unknown, CustomerTag>('/api/CustomerTag/SaveTaginfo')),
  removeCustomerTag: removes('customerTag', post<unknown, Known>('/api/CustomerTag/DelTaginfoById')),
  getCustomerTagDetail: post<CustomerTag, Known>('/api/CustomerTag/GetTagnfoDetails'),

  getFollowTypeList: post<PageData<CustomerFollowType>>('/api/CustomerFollowType/GetFollowTypeList'),
  addFollowType: changes(
    'followType',
    post<string, Omit<CustomerFollowType, 'id'>>('/api/CustomerFollowType/AddFollowTypeinfo'),
  ),
  updateFollowType: changes(
    'followType',
    post<unknown, CustomerFollowType>('/api/CustomerFollowType/SaveFollowTypeinfo'),
  ),
  removeFollowType: removes('followType', post<unknown, Known>('/api/CustomerFollowType/DelFollowTypeById')),
  getFollowTypeDetail: post<CustomerFollowType, Known>('/api/CustomerFollowType/GetFollowTypeinfoDetails'),

  getCustomerSourceList: post<PageData<CustomerSource>>('/api/CustomerSource/GetSourceList'),
  addCustomerSource: changes(
    'customerSource',
    post<string, Omit<CustomerSource, 'id'>>('/api/CustomerSource/AddSourceinfo'),
  ),
  updateCustomerSource: changes('customerSource', post<unknown, CustomerSource>('/api/CustomerSource/SaveSourceinfo')),
  removeCustomerSource: removes('customerSource', post<unknown, Known>('/api/CustomerSource/DelSourceinfoById')),
  getCustomerSourceDetail: post<CustomerSource, Known>('/api/CustomerSource/GetSourceDetails'),

  getCustomerAnalysisSetting: () => post<CustomerAnalysisSetting[]>('/api/CustomerAnalyse/FindAnalyse')(),
  updateCustomerAnalysisSetting: changes(
    'customer',
    post<unknown, Omit<CustomerAnalysisSetting, 'analyseType'>[]>('/api/CustomerAnalyse/SaveAnalyseinfo'),
  ),
  getCustomerInfoSetting: () => post<CustomerFieldSetting[]>('/api/Merchant/GetConfigListById')(),
  updateCustomerInfoSetting: post<unknown, { id: string; sort: number }[]>('/api/Merchant/SaveConfigInfoById'),
  getCustomerEditSetting: () => post<CustomerFieldConfig[]>('/api/Merchant/GetCheckedConfigList')(),

  getCustomerList: post<PageData<CustomerListRow>>('/api/Customers/GetCustomersListById'),
  getCustomerListSummary: post<CustomerListSummary>('/api/Customers/GetCustomersDataSummary'),
  addCustomer: changes('customer', post<NewCustomer, Customers>('/api/Customers/AddCustomerInfo')),
  updateCustomer: changes('customer', post<unknown, Customers>('/api/Customers/SaveCustomerInfo')),
  getCustomerEditDetail: post<CustomerEditView, Known>('/api/Customers/GetCustomerInfo'),
  getCustomerBaseInfo: post<CustomerBaseInfo, Known>('/api/Customers/GetCustomerBase'),
  getCustomerCardInfo: post<CustomerCard, Known>('/api/Customers/GetCustomerDetails'),
  getCustomerPortrayal: post<CustomerPortrait, Known>('/api/Customers/GetCustomerLikeness'),
  getCustomerPreference: post<CustomerPreference, Known>('/api/Customers/GetConsumePreference'),
  getCustomerConsignPreference: post<CustomerPreference, Known>('/api/Customers/GetConsignPreference'),
  getCustomerOperateRecord: post<CustomerOperateEntry[], Known>('/api/Customers/GetOperatingRecord'),
  changeCustomerStatus: changes(
    'customer',
    post<unknown, Known & { customerStatus: number }>('/api/Customers/SaveCustomersStatusInfo'),
  ),
  removeCustomer: removes('customer', post<unknown, Known>('/api/Customers/DelCustomersinfoById')),
  updateCustomerLabel: changes(
    'customerPage',
    post<unknown, Known & { tagIds: string[] }>('/api/Customers/AddCustomerTag'),
  ),
  updateCustomerAssists: changes(
    'customerPage',
    post<unknown, Known & { assistIds: string[] }>('/api/Customers/AddCustomerAssist'),
  ),
  getCustomerPickList: post<CustomerChoice>('/api/Customers/GetCustomersChoiceList'),
  getCustomersSelectList: post<CustomerChoice>('/api/Customers/GetCustomersSelectList'),
  getCustomerAccount: post<{ account?: string; mobile?: string }[], { ids: string[] }>(
    '/api/Customers/GetCustomerNameByIds',
  ),
  getCustomerConsume: post<{ records: ConsumeStat[] }, Known & { type: number }>('/api/Customers/GetConsumeStats'),
  getCustomerConsumeRecord: post<PageData<ConsumeRecord>>('/api/OrderStats/GetConsumeRecords'),
  getCustomerConsignRecord: post<PageData<ConsignRecord>>('/api/ProductStats/GetConsignRecords'),
  getCommonCustomers: post<CustomerChoice>('/api/Customers/GetCommonCustomers'),

  getCustomerFollowList: post<CustomerFollowSummary, Known>('/api/CustomerFollow/GetCustomerFollowList'),
  getCustomerFollowDetail: post<CustomerFollow, Known>('/api/CustomerFollow/GetFollowIdDetails'),
  updateCustomerFollow: changes(
    'customer',
    post<unknown, CustomerFollow>('/api/CustomerFollow/SaveCustomerFollowinfo'),
  ),
  addCustomerFollow: changes('customer', post<unknown, CustomerFollow>('/api/CustomerFollow/AddCustomerFollowinfo')),
  removeCustomerFollow: changes('customer', post<unknown, Known>('/api/CustomerFollow/DeleFollowById')),
}
