import type { Cancellation } from '@/models/after-sale'
import type { OptionGroups } from '@/models/collection'
import type { AccountType, SettlementAccount, SettlementAccountDetail, SettlementAccountForm } from '@/models/finance'
import type { ChangeRecord } from '@/models/operate-log'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { ShipmentInfo } from '@/models/logistics'
import type {
  Gift,
  GiftForm,
  GiftLogEntry,
  SaleOrder,
  SaleOrderListRow,
  SaleOrderListStats,
  SellAmountStats,
} from '@/models/order/record'
import type { SaleChannelGroup, SaleChannelInfo } from '@/models/order/sale-channel'
import type {
  BookedOrder,
  BookedOrderListRow,
  BookedOrderStatistics,
  ChangedBooking,
  EditedBooking,
  NewBooking,
} from '@/models/reservation'
import type {
  ConsignmentSettlement,
  NewSettlement,
  SettleGoodsRow,
  SettlementForm,
  SettlementOrderRow,
  SettlementPendingRow,
  SettlementStats,
} from '@/models/settlement'
import type {
  DepositMatch,
  DepositMatchFigures,
  DepositMatchPayload,
  DepositMatchRow,
  EditedMatch,
} from '@/models/sourcing'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

interface One {
  id: string
}
interface NewOrder {
  id: string
  showCode: string
}

export const orderService = {
  // Sales
  addOrder: post<{ order: NewOrder }, SaleOrderPayload>('/api/Order/AddOrderInfoNew'),
  getOrderList: post('/api/Order/GetOrdersList'),
  getOrderNewList: post<PageData<SaleOrderListRow>>('/api/Order/GetOrderDataList'),
  getOrderNewSummary: post<SaleOrderListStats>('/api/Order/GetOrderListStats'),
  getOrderProfitSummary: post('/api/Order/GetProfit'),
  getOrderSellAmountSummary: post('/api/Order/GetSellAmount'),
  getOrderSellAmountSummaryNew: post<SellAmountStats>('/api/Order/GetSellAmountStats'),
  /** By its id or by its number. */
  getOrderDetail: post<SaleOrder, One>('/api/Order/GetOrderDetail'),
  updateOrder: post<unknown, SaleOrderPayload>('/api/Order/SaveOrderInfoNew'),
  cancelOrder: post<unknown, One & Cancellation>('/api/Order/CancelOrder'),
  saveOrderShipment: post<unknown, One & { shipmentStatus: 1; shipment: ShipmentInfo }>(
    '/api/Order/SaveOrderShipmentInfo',
  ),
  getOrderRecord: post<PageData<ChangeRecord>>('/api/Order/GetOperatingRecord'),
  getPointsDetail: post('/api/Order/GetPointsDetails'),
  /** The address of the document. */
  createPDF: post<string, One & { orderId: string }>('/api/OrderPrint/CreateOrderPDF'),

  // Reservations
  getReserveList: post<PageData<BookedOrderListRow>>('/api/BookedOrder/GetBookedOrdersList'),
  getBookedOrderStatistics: post<BookedOrderStatistics>('/api/BookedOrder/GetBookedOrderStatistics'),
  getReserveDetail: post<BookedOrder, One>('/api/BookedOrder/GetBookedOrderDetails'),
  getOrderInfo: post<EditedBooking, One>('/api/BookedOrder/GetBookedOrderInfo'),
  cancelBookedOrder: post<unknown, One & Cancellation>('/api/BookedOrder/CancelBookedOrder'),
  serverOrder: post<NewOrder, NewBooking>('/api/BookedOrder/AddBookedOrder'),
  serverEditOrder: post<unknown, ChangedBooking>('/api/BookedOrder/SaveBookedOrder'),
  recordReserve: post<PageData<ChangeRecord>>('/api/BookedOrder/GetOperatingRecord'),

  // Deposit sourcing
  getFindGoodList: post<PageData<DepositMatchRow> & DepositMatchFigures>('/api/DepositMatch/GetDepositMatchList'),
  getFindGoodDetail: post<DepositMatch, One>('/api/DepositMatch/GetDepositMatchDetails'),
  serverFindGood: post<NewOrder, DepositMatchPayload>('/api/DepositMatch/AddDepositMatch'),
  updateFindGood: post<unknown, DepositMatchPayload>('/api/DepositMatch/SaveDepositMatch'),
  /** A search, whatever the name says. */
  getBookedOrderInfo: post<EditedMatch, One>('/api/DepositMatch/GetDepositMatchInfo'),
  againFindGood: post<unknown, One>('/api/DepositMatch/AgainMatch'),
  soughtFindGood: post<unknown, One & { productId: string }>('/api/DepositMatch/FindProduct'),
  cancelFindGood: post<unknown, One & Cancellation>('/api/DepositMatch/CancelMatch'),
  findGoodRecord: post<PageData<ChangeRecord>>('/api/DepositMatch/GetOperatingRecord'),

  // Consignment settlement
  getSettleLsit: post('/api/ConsignmentSettlement/GetSettlementOrderList'),
  getSettlementOrderDataList: post<PageData<SettlementPendingRow | SettlementOrderRow>>(
    '/api/ConsignmentSettlement/GetSettlementOrderDataList',
  ),
  getSettlementSelectList: post<PageData<SettleGoodsRow>>('/api/ConsignmentSettlement/GetSettlementProductInfos'),
  getSettlementOrderStats: post<SettlementStats>('/api/ConsignmentSettlement/GetSettlementOrderStats'),
  getSettleDetail: post<ConsignmentSettlement, One>('/api/ConsignmentSettlement/GetSettlementOrderDetails'),
  addSettleOrder: post<unknown, NewSettlement>('/api/ConsignmentSettlement/AddSettlementOrder'),
  updateSettleOrder: post<unknown, One & SettlementForm>('/api/ConsignmentSettlement/SaveSettlementOrder'),
  /** Whose settlement is cancelled, in the order in which they were chosen. */
  cancelSettleOrder: post<unknown, One & { cancelMemo: string; detailsId: string[] }>(
    '/api/ConsignmentSettlement/CancelSettlementOrder',
  ),
  loadProductListByProvider: post('/api/ConsignmentSettlement/GetProductListByProvider'),
  loadRecord: post<PageData<ChangeRecord>>('/api/ConsignmentSettlement/GetOperatingRecord'),

  // Gifts
  getGiftList: post<PageData<Gift>>('/api/Gift/GetGiftList'),
  addGift: post<unknown, GiftForm>('/api/Gift/AddGiftInfo'),
  updateStock: post<unknown, One & { count: number | string }>('/api/Gift/SaveGiftCountInfo'),
  EnableGift: post<unknown, One & { status: number }>('/api/Gift/EnableGift'),
  deleteGift: post<unknown, One>('/api/Gift/DelGiftById'),
  getGiftInfo: post<Gift, One>('/api/Gift/GetGiftDetails'),
  editGift: post<unknown, One & GiftForm>('/api/Gift/SaveGiftInfo'),
  getGiftLog: post<GiftLogEntry[], One & { pageIndex: -1 }>('/api/Gift/GetGiftLogs'),

  // Sale channels
  getSaleChannelList: post<SaleChannelGroup[], { name?: string }>('/api/SaleChannel/GetSaleChannelList'),
  addSaleChannel: post<unknown, SaleChannelInfo>('/api/SaleChannel/AddSaleChannelInfo'),
  updateSaleChannel: post<unknown, One & SaleChannelInfo>('/api/SaleChannel/SaveSaleChannelInfo'),
  removeSaleChannel: post<unknown, One>('/api/SaleChannel/DelSaleChannelInfo'),
  getSaleChannelDetail: post<SaleChannelInfo, One>('/api/SaleChannel/GetSaleChannelDetails'),
  getSaleChannelPickerList: () => post<OptionGroups>('/api/SaleChannel/GetSaleChannelSelect')(),

  // Settlement accounts
  addAccountType: post<unknown, Omit<AccountType, 'id'>>('/api/AccountType/AddAccountTypeInfo'),
  updateAccountType: post<unknown, AccountType>('/api/AccountType/SaveAccountTypeInfo'),
  getAccountTypeDetail: post<AccountType, One>('/api/AccountType/GetAccountTypeDetails'),
  removeAccountType: post<unknown, One>('/api/AccountType/DelAccountTypeById'),
  getAccountTypeList: post<PageData<AccountType>>('/api/AccountType/GetAccountTypeList'),
  addSettlementAccount: post<unknown, SettlementAccountForm>('/api/SettlementAccount/AddSettlementAccountInfo'),
  updateSettlementAccount: post<unknown, SettlementAccountForm>('/api/SettlementAccount/SaveSettlementAccountInfo'),
  /** Freezes and unfreezes, whatever the path says. */
  freezeSettlementAccount: post<unknown, One & { status: 1 | 2 }>('/api/SettlementAccount/DelSettlementAccountById'),
  getSettlementAccountDetail: post<SettlementAccountDetail, One>('/api/SettlementAccount/GetSettlementAccountDetails'),
  getSettlementAccountList: post<PageData<SettlementAccount>>('/api/SettlementAccount/GetSettlementAccountList'),
  getSettlementAccountPicker: () => post<OptionGroups>('/api/Receivables/GetSettlementSelect')(),
  getQrSettlementAccounts: () => post<OptionGroups['list']>('/api/Receivables/GetQrSettlementAccounts')(),
}
