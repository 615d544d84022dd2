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

/** Found customers, and those chosen lately. */
type CustomerChoice = PageData<CustomerRow> & { common: CustomerRow[] }
interface Known {
  id: string
}

export const customerService = {
  getCustomerTagList: post<PageData<CustomerTag>>('/api/CustomerTag/GetTagList'),
  addCustomerTag: post<string, Omit<CustomerTag, 'id'>>('/api/CustomerTag/AddTaginfo'),
  updateCustomerTag: post<unknown, CustomerTag>('/api/CustomerTag/SaveTaginfo'),
  removeCustomerTag: post<unknown, Known>('/api/CustomerTag/DelTaginfoById'),
  getCustomerTagDetail: post<CustomerTag, Known>('/api/CustomerTag/GetTagnfoDetails'),

  getFollowTypeList: post<PageData<CustomerFollowType>>('/api/CustomerFollowType/GetFollowTypeList'),
  addFollowType: post<string, Omit<CustomerFollowType, 'id'>>('/api/CustomerFollowType/AddFollowTypeinfo'),
  updateFollowType: post<unknown, CustomerFollowType>('/api/CustomerFollowType/SaveFollowTypeinfo'),
  removeFollowType: post<unknown, Known>('/api/CustomerFollowType/DelFollowTypeById'),
  getFollowTypeDetail: post<CustomerFollowType, Known>('/api/CustomerFollowType/GetFollowTypeinfoDetails'),

  getCustomerSourceList: post<PageData<CustomerSource>>('/api/CustomerSource/GetSourceList'),
  addCustomerSource: post<string, Omit<CustomerSource, 'id'>>('/api/CustomerSource/AddSourceinfo'),
  updateCustomerSource: post<unknown, CustomerSource>('/api/CustomerSource/SaveSourceinfo'),
  removeCustomerSource: post<unknown, Known>('/api/CustomerSource/DelSourceinfoById'),
  getCustomerSourceDetail: post<CustomerSource, Known>('/api/CustomerSource/GetSourceDetails'),

  getCustomerAnalysisSetting: () => post<CustomerAnalysisSetting[]>('/api/CustomerAnalyse/FindAnalyse')(),
  updateCustomerAnalysisSetting: post<unknown, Omit<CustomerAnalysisSetting, 'analyseType'>[]>(
    '/api/CustomerAnalyse/SaveAnalyseinfo',
  ),
  getCustomerInfoSetting: () => post<CustomerFieldSetting[]>('/api/Merchant/GetConfigListById')(),
  updateCustomerInfoSetting: post<unknown, { id: string; sort: number }[]>('/api/Merchant/SaveConfigInfoById'),
  getCustomerEditSetting: () => post<CustomerFieldConfig[]>('/api/Merchant/GetCheckedConfigList')(),

  getCustomerList: post<PageData<CustomerListRow>>('/api/Customers/GetCustomersListById'),
  getCustomerListSummary: post<CustomerListSummary>('/api/Customers/GetCustomersDataSummary'),
  addCustomer: post<NewCustomer, Customers>('/api/Customers/AddCustomerInfo'),
  updateCustomer: post<unknown, Customers>('/api/Customers/SaveCustomerInfo'),
  getCustomerEditDetail: post<CustomerEditView, Known>('/api/Customers/GetCustomerInfo'),
  getCustomerBaseInfo: post<CustomerBaseInfo, Known>('/api/Customers/GetCustomerBase'),
  getCustomerCardInfo: post<CustomerCard, Known>('/api/Customers/GetCustomerDetails'),
  getCustomerPortrayal: post<CustomerPortrait, Known>('/api/Customers/GetCustomerLikeness'),
  getCustomerPreference: post<CustomerPreference, Known>('/api/Customers/GetConsumePreference'),
  getCustomerConsignPreference: post<CustomerPreference, Known>('/api/Customers/GetConsignPreference'),
  getCustomerOperateRecord: post<CustomerOperateEntry[], Known>('/api/Customers/GetOperatingRecord'),
  changeCustomerStatus: post<unknown, Known & { customerStatus: number }>('/api/Customers/SaveCustomersStatusInfo'),
  removeCustomer: post<unknown, Known>('/api/Customers/DelCustomersinfoById'),
  updateCustomerLabel: post<unknown, Known & { tagIds: string[] }>('/api/Customers/AddCustomerTag'),
  updateCustomerAssists: post<unknown, Known & { assistIds: string[] }>('/api/Customers/AddCustomerAssist'),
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
  updateCustomerFollow: post<unknown, CustomerFollow>('/api/CustomerFollow/SaveCustomerFollowinfo'),
  addCustomerFollow: post<unknown, CustomerFollow>('/api/CustomerFollow/AddCustomerFollowinfo'),
  removeCustomerFollow: post<unknown, Known>('/api/CustomerFollow/DeleFollowById'),
}
