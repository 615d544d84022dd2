import type { SettleGoodsRow } from '@/models/settlement'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const orderService = {
  // Sales
  addOrder: post('/api/Order/AddOrderInfoNew'),
  getOrderList: post('/api/Order/GetOrdersList'),
  getOrderNewList: post('/api/Order/GetOrderDataList'),
  getOrderNewSummary: post('/api/Order/GetOrderListStats'),
  getOrderProfitSummary: post('/api/Order/GetProfit'),
  getOrderSellAmountSummary: post('/api/Order/GetSellAmount'),
  getOrderSellAmountSummaryNew: post('/api/Order/GetSellAmountStats'),
  getOrderDetail: post('/api/Order/GetOrderDetail'),
  updateOrder: post('/api/Order/SaveOrderInfoNew'),
  cancelOrder: post('/api/Order/CancelOrder'),
  saveOrderShipment: post('/api/Order/SaveOrderShipmentInfo'),
  getOrderRecord: post('/api/Order/GetOperatingRecord'),
  getPointsDetail: post('/api/Order/GetPointsDetails'),
  createPDF: post('/api/OrderPrint/CreateOrderPDF'),

  // Reservations
  getReserveList: post('/api/BookedOrder/GetBookedOrdersList'),
  getBookedOrderStatistics: post('/api/BookedOrder/GetBookedOrderStatistics'),
  getReserveDetail: post('/api/BookedOrder/GetBookedOrderDetails'),
  getOrderInfo: post('/api/BookedOrder/GetBookedOrderInfo'),
  cancelBookedOrder: post('/api/BookedOrder/CancelBookedOrder'),
  serverOrder: post('/api/BookedOrder/AddBookedOrder'),
  serverEditOrder: post('/api/BookedOrder/SaveBookedOrder'),
  recordReserve: post('/api/BookedOrder/GetOperatingRecord'),

  // Deposit sourcing
  getFindGoodList: post('/api/DepositMatch/GetDepositMatchList'),
  getFindGoodDetail: post('/api/DepositMatch/GetDepositMatchDetails'),
  serverFindGood: post('/api/DepositMatch/AddDepositMatch'),
  updateFindGood: post('/api/DepositMatch/SaveDepositMatch'),
  getBookedOrderInfo: post('/api/DepositMatch/GetDepositMatchInfo'),
  againFindGood: post('/api/DepositMatch/AgainMatch'),
  soughtFindGood: post('/api/DepositMatch/FindProduct'),
  cancelFindGood: post('/api/DepositMatch/CancelMatch'),
  findGoodRecord: post('/api/DepositMatch/GetOperatingRecord'),

  // Consignment settlement
  getSettleLsit: post('/api/ConsignmentSettlement/GetSettlementOrderList'),
  getSettlementOrderDataList: post('/api/ConsignmentSettlement/GetSettlementOrderDataList'),
  getSettlementSelectList: post<PageData<SettleGoodsRow>>('/api/ConsignmentSettlement/GetSettlementProductInfos'),
  getSettlementOrderStats: post('/api/ConsignmentSettlement/GetSettlementOrderStats'),
  getSettleDetail: post('/api/ConsignmentSettlement/GetSettlementOrderDetails'),
  addSettleOrder: post('/api/ConsignmentSettlement/AddSettlementOrder'),
  updateSettleOrder: post('/api/ConsignmentSettlement/SaveSettlementOrder'),
  cancelSettleOrder: post('/api/ConsignmentSettlement/CancelSettlementOrder'),
  loadProductListByProvider: post('/api/ConsignmentSettlement/GetProductListByProvider'),
  loadRecord: post('/api/ConsignmentSettlement/GetOperatingRecord'),

  // Gifts
  getGiftList: post('/api/Gift/GetGiftList'),
  addGift: post('/api/Gift/AddGiftInfo'),
  updateStock: post('/api/Gift/SaveGiftCountInfo'),
  EnableGift: post('/api/Gift/EnableGift'),
  deleteGift: post('/api/Gift/DelGiftById'),
  getGiftInfo: post('/api/Gift/GetGiftDetails'),
  editGift: post('/api/Gift/SaveGiftInfo'),
  getGiftLog: post('/api/Gift/GetGiftLogs'),

  // Sale channels
  getSaleChannelList: post('/api/SaleChannel/GetSaleChannelList'),
  addSaleChannel: post('/api/SaleChannel/AddSaleChannelInfo'),
  updateSaleChannel: post('/api/SaleChannel/SaveSaleChannelInfo'),
  removeSaleChannel: post('/api/SaleChannel/DelSaleChannelInfo'),
  getSaleChannelDetail: post('/api/SaleChannel/GetSaleChannelDetails'),
  getSaleChannelPickerList: () => post('/api/SaleChannel/GetSaleChannelSelect')(),

  // Settlement accounts
  addAccountType: post('/api/AccountType/AddAccountTypeInfo'),
  updateAccountType: post('/api/AccountType/SaveAccountTypeInfo'),
  getAccountTypeDetail: post('/api/AccountType/GetAccountTypeDetails'),
  removeAccountType: post('/api/AccountType/DelAccountTypeById'),
  getAccountTypeList: post('/api/AccountType/GetAccountTypeList'),
  addSettlementAccount: post('/api/SettlementAccount/AddSettlementAccountInfo'),
  updateSettlementAccount: post('/api/SettlementAccount/SaveSettlementAccountInfo'),
  /** Freezes and unfreezes, whatever the path says. */
  freezeSettlementAccount: post('/api/SettlementAccount/DelSettlementAccountById'),
  getSettlementAccountDetail: post('/api/SettlementAccount/GetSettlementAccountDetails'),
  getSettlementAccountList: post('/api/SettlementAccount/GetSettlementAccountList'),
  getSettlementAccountPicker: () => post('/api/Receivables/GetSettlementSelect')(),
  getQrSettlementAccounts: () => post('/api/Receivables/GetQrSettlementAccounts')(),
}
