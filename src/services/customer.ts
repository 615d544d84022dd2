import type { CustomerFollowType, CustomerRow, CustomerSource, CustomerTag } from '@/models/customer'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

/** Found customers, and those chosen lately. */
type CustomerChoice = PageData<CustomerRow> & { common: CustomerRow[] }

export const customerService = {
  getCustomerTagList: post<PageData<CustomerTag>>('/api/CustomerTag/GetTagList'),
  addCustomerTag: post('/api/CustomerTag/AddTaginfo'),
  updateCustomerTag: post('/api/CustomerTag/SaveTaginfo'),
  removeCustomerTag: post('/api/CustomerTag/DelTaginfoById'),
  getCustomerTagDetail: post('/api/CustomerTag/GetTagnfoDetails'),

  getFollowTypeList: post<PageData<CustomerFollowType>>('/api/CustomerFollowType/GetFollowTypeList'),
  addFollowType: post('/api/CustomerFollowType/AddFollowTypeinfo'),
  updateFollowType: post('/api/CustomerFollowType/SaveFollowTypeinfo'),
  removeFollowType: post('/api/CustomerFollowType/DelFollowTypeById'),
  getFollowTypeDetail: post('/api/CustomerFollowType/GetFollowTypeinfoDetails'),

  getCustomerSourceList: post<PageData<CustomerSource>>('/api/CustomerSource/GetSourceList'),
  addCustomerSource: post('/api/CustomerSource/AddSourceinfo'),
  updateCustomerSource: post('/api/CustomerSource/SaveSourceinfo'),
  removeCustomerSource: post('/api/CustomerSource/DelSourceinfoById'),
  getCustomerSourceDetail: post('/api/CustomerSource/GetSourceDetails'),

  getCustomerAnalysisSetting: () => post('/api/CustomerAnalyse/FindAnalyse')(),
  updateCustomerAnalysisSetting: post('/api/CustomerAnalyse/SaveAnalyseinfo'),
  getCustomerInfoSetting: () => post('/api/Merchant/GetConfigListById')(),
  updateCustomerInfoSetting: post('/api/Merchant/SaveConfigInfoById'),
  getCustomerEditSetting: () => post('/api/Merchant/GetCheckedConfigList')(),

  getCustomerList: post('/api/Customers/GetCustomersListById'),
  getCustomerListSummary: post('/api/Customers/GetCustomersDataSummary'),
  addCustomer: post('/api/Customers/AddCustomerInfo'),
  updateCustomer: post('/api/Customers/SaveCustomerInfo'),
  getCustomerEditDetail: post('/api/Customers/GetCustomerInfo'),
  getCustomerBaseInfo: post('/api/Customers/GetCustomerBase'),
  getCustomerCardInfo: post('/api/Customers/GetCustomerDetails'),
  getCustomerPortrayal: post('/api/Customers/GetCustomerLikeness'),
  getCustomerPreference: post('/api/Customers/GetConsumePreference'),
  getCustomerConsignPreference: post('/api/Customers/GetConsignPreference'),
  getCustomerOperateRecord: post('/api/Customers/GetOperatingRecord'),
  changeCustomerStatus: post('/api/Customers/SaveCustomersStatusInfo'),
  removeCustomer: post('/api/Customers/DelCustomersinfoById'),
  updateCustomerLabel: post('/api/Customers/AddCustomerTag'),
  updateCustomerAssists: post('/api/Customers/AddCustomerAssist'),
  getCustomerPickList: post<CustomerChoice>('/api/Customers/GetCustomersChoiceList'),
  getCustomersSelectList: post<CustomerChoice>('/api/Customers/GetCustomersSelectList'),
  getCustomerAccount: post<{ account?: string; mobile?: string }[], { ids: string[] }>('/api/Customers/GetCustomerNameByIds'),
  getCustomerConsume: post('/api/Customers/GetConsumeStats'),
  getCustomerConsumeRecord: post('/api/OrderStats/GetConsumeRecords'),
  getCustomerConsignRecord: post('/api/ProductStats/GetConsignRecords'),
  getCommonCustomers: post<CustomerChoice>('/api/Customers/GetCommonCustomers'),

  getCustomerFollowList: post('/api/CustomerFollow/GetCustomerFollowList'),
  getCustomerFollowDetail: post('/api/CustomerFollow/GetFollowIdDetails'),
  updateCustomerFollow: post('/api/CustomerFollow/SaveCustomerFollowinfo'),
  addCustomerFollow: post('/api/CustomerFollow/AddCustomerFollowinfo'),
  removeCustomerFollow: post('/api/CustomerFollow/DeleFollowById'),
}
