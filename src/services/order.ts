import type { Cancellation } from '@/models/after-sale'
import type { OptionGroups } from '@/models/collection'
import type { AccountType, SettlementAccount, SettlementAccountDetail, SettlementAccountForm } from '@/models/finance'
import { hasAmount } from '@/models/hidden'
import type { ChangeHistory, ChangeRecord } from '@/models/operate-log'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { ShipmentInfo } from '@/models/logistics'
import type { SaleOrderListQuery } from '@/models/order/list'
import type {
  Gift,
  GiftForm,
  GiftLogEntry,
  GiftQuery,
  SaleOrder,
  SaleOrderListRow,
  SaleOrderListStats,
  SellAmountStats,
} from '@/models/order/record'
import type { SaleChannelGroup, SaleChannelInfo } from '@/models/order/sale-channel'
import {
  type BookedOrder,
  type BookedOrderListRow,
  type BookedOrderStatistics,
  type ChangedBooking,
  type EditedBooking,
  type NewBooking,
  type ReserveQuery,
  ReservationState,
} from '@/models/reservation'
import type {
  ConsignmentSettlement,
  NewSettlement,
  SettleGoodsQuery,
  SettleGoodsRow,
  SettlementForm,
  SettlementOrderRow,
  SettlementPendingRow,
  SettlementQuery,
  SettlementStats,
} from '@/models/settlement'
import type {
  DepositMatch,
  DepositMatchFigures,
  DepositMatchPayload,
  DepositMatchRow,
  EditedMatch,
  MatchQuery,
} from '@/models/sourcing'
import { openPage } from '@/shell'
import { dayOf } from '@/utils/day'
import { list, post, query } from '@/utils/request/operation'
import { session } from '@/utils/request/session'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { type Alike, creates, firstOf, search, unseen } from './creates'

interface NewOrder {
  id: string
  showCode: string
}

export const orderService = {
  // Sales
  addOrder: creates('sale', post<{ order: NewOrder }, SaleOrderPayload>('/api/Order/AddOrderInfoNew'), {
    what: '销售单',
    look: ({ sellTime }) => openPage('pages/sell/list/list', { defaultQuery: { sellTimeRange: [sellTime, sellTime] } }),
    alike: sameSales,
  }),
  getOrderNewList: query<PageData<SaleOrderListRow>, Paging & SaleOrderListQuery>('/api/Order/GetOrderDataList'),
  getOrderNewSummary: query<SaleOrderListStats, Paging & SaleOrderListQuery>('/api/Order/GetOrderListStats'),
  getOrderSellAmountSummaryNew: query<SellAmountStats, SaleOrderListQuery>('/api/Order/GetSellAmountStats'),
  /** By id or by number. */
  getOrderDetail: post<SaleOrder, WithId>('/api/Order/GetOrderDetail'),
  updateOrder: edits('sale', post<unknown, SaleOrderPayload>('/api/Order/SaveOrderInfoNew')),
  cancelOrder: changes('sale', post<unknown, WithId & Cancellation>('/api/Order/CancelOrder')),
  saveOrderShipment: changes(
    'sale',
    post<unknown, WithId & { shipmentStatus: 1; shipment: ShipmentInfo }>('/api/Order/SaveOrderShipmentInfo'),
  ),
  getOrderRecord: query<PageData<ChangeRecord>, Paging & WithId>('/api/Order/GetOperatingRecord'),
  getPointsDetail: post('/api/Order/GetPointsDetails'),
  /** Answers the address of the document. */
  createPDF: post<string, WithId & { orderId: string }>('/api/OrderPrint/CreateOrderPDF', { takesLong: true }),

  // Reservations
  getReserveList: query<PageData<BookedOrderListRow>, Paging & ReserveQuery>('/api/BookedOrder/GetBookedOrdersList'),
  getBookedOrderStatistics: query<BookedOrderStatistics, Partial<Paging> & ReserveQuery>(
    '/api/BookedOrder/GetBookedOrderStatistics',
  ),
  getReserveDetail: post<BookedOrder, WithId>('/api/BookedOrder/GetBookedOrderDetails'),
  getOrderInfo: post<EditedBooking, WithId>('/api/BookedOrder/GetBookedOrderInfo'),
  cancelBookedOrder: changes('reservation', post<unknown, WithId & Cancellation>('/api/BookedOrder/CancelBookedOrder')),
  serverOrder: creates('reservation', post<NewOrder, NewBooking>('/api/BookedOrder/AddBookedOrder'), {
    what: '预订单',
    look: () => openPage('pages/reserve/list'),
    alike: sameReservations,
  }),
  serverEditOrder: edits('reservation', post<unknown, ChangedBooking>('/api/BookedOrder/SaveBookedOrder')),
  recordReserve: post<ChangeHistory, WithId>('/api/BookedOrder/GetOperatingRecord'),

  // Deposit sourcing
  getFindGoodList: query<PageData<DepositMatchRow> & DepositMatchFigures, Paging & MatchQuery>(
    '/api/DepositMatch/GetDepositMatchList',
  ),
  getFindGoodDetail: post<DepositMatch, WithId>('/api/DepositMatch/GetDepositMatchDetails'),
  serverFindGood: creates('sourcing', post<NewOrder, DepositMatchPayload>('/api/DepositMatch/AddDepositMatch'), {
    what: '找货单',
    look: () => openPage('pages/find-goods/list/list'),
  }),
  updateFindGood: edits('sourcing', post<unknown, DepositMatchPayload>('/api/DepositMatch/SaveDepositMatch')),
  /** A sourcing order, despite the operation's name. */
  getBookedOrderInfo: post<EditedMatch, WithId>('/api/DepositMatch/GetDepositMatchInfo'),
  againFindGood: changes('sourcing', post<unknown, WithId>('/api/DepositMatch/AgainMatch')),
  soughtFindGood: changes('sourcing', post<unknown, WithId & { productId: string }>('/api/DepositMatch/FindProduct')),
  cancelFindGood: changes('sourcing', post<unknown, WithId & Cancellation>('/api/DepositMatch/CancelMatch')),
  findGoodRecord: post<ChangeHistory, WithId>('/api/DepositMatch/GetOperatingRecord'),

  // Consignment settlement
  getSettlementOrderDataList: query<PageData<SettlementPendingRow | SettlementOrderRow>, Paging & SettlementQuery>(
    '/api/ConsignmentSettlement/GetSettlementOrderDataList',
  ),
  getSettlementSelectList: query<PageData<SettleGoodsRow>, Paging & SettleGoodsQuery>(
    '/api/ConsignmentSettlement/GetSettlementProductInfos',
  ),
  getSettlementOrderStats: query<SettlementStats, Paging & SettlementQuery>(
    '/api/ConsignmentSettlement/GetSettlementOrderStats',
  ),
  getSettleDetail: post<ConsignmentSettlement, WithId>('/api/ConsignmentSettlement/GetSettlementOrderDetails'),
  addSettleOrder: creates('settlement', post<unknown, NewSettlement>('/api/ConsignmentSettlement/AddSettlementOrder'), {
    what: '结款单',
    look: ({ settlementDate: day }) => openPage('pages/settle/list', { defaultQuery: { sellTimeRange: [day, day] } }),
  }),
  updateSettleOrder: edits(
    'settlement',
    post<unknown, WithId & SettlementForm>('/api/ConsignmentSettlement/SaveSettlementOrder'),
  ),
  /** Removes items from a settlement, whose ids are in `detailsId`. */
  cancelSettleOrder: changes(
    'settlement',
    post<unknown, WithId & { cancelMemo: string; detailsId: string[] }>(
      '/api/ConsignmentSettlement/CancelSettlementOrder',
    ),
  ),
  loadRecord: post<ChangeHistory, WithId & { pageIndex: -1 }>('/api/ConsignmentSettlement/GetOperatingRecord'),

  // Gifts
  getGiftList: query<PageData<Gift>, Paging & GiftQuery>('/api/Gift/GetGiftList'),
  addGift: creates('gift', post<unknown, GiftForm>('/api/Gift/AddGiftInfo'), {
    what: '赠品',
    look: () => openPage('pages/gift/gift-manager'),
  }),
  updateStock: changes('gift', post<unknown, WithId & { count: number | string }>('/api/Gift/SaveGiftCountInfo')),
  EnableGift: changes('gift', post<unknown, WithId & { status: 1 | 2 }>('/api/Gift/EnableGift')),
  deleteGift: removes('gift', post<unknown, WithId>('/api/Gift/DelGiftById')),
  getGiftInfo: post<Gift, WithId>('/api/Gift/GetGiftDetails'),
  editGift: edits('gift', post<unknown, WithId & GiftForm>('/api/Gift/SaveGiftInfo')),
  getGiftLog: post<GiftLogEntry[], WithId & { pageIndex: -1 }>('/api/Gift/GetGiftLogs'),

  // Sale channels
  getSaleChannelList: list<SaleChannelGroup, { name?: string }>('/api/SaleChannel/GetSaleChannelList'),
  addSaleChannel: changes('saleChannel', post<unknown, SaleChannelInfo>('/api/SaleChannel/AddSaleChannelInfo')),
  updateSaleChannel: edits(
    'saleChannel',
    post<unknown, WithId & SaleChannelInfo>('/api/SaleChannel/SaveSaleChannelInfo'),
  ),
  removeSaleChannel: removes('saleChannel', post<unknown, WithId>('/api/SaleChannel/DelSaleChannelInfo')),
  getSaleChannelDetail: post<SaleChannelInfo, WithId>('/api/SaleChannel/GetSaleChannelDetails'),
  getSaleChannelPickerList: () => post<OptionGroups>('/api/SaleChannel/GetSaleChannelSelect')(),

  // Settlement accounts
  addAccountType: changes('accountType', post<unknown, Omit<AccountType, 'id'>>('/api/AccountType/AddAccountTypeInfo')),
  updateAccountType: edits('accountType', post<unknown, AccountType>('/api/AccountType/SaveAccountTypeInfo')),
  getAccountTypeDetail: post<Partial<Pick<AccountType, 'name'>>, WithId>('/api/AccountType/GetAccountTypeDetails'),
  removeAccountType: removes('accountType', post<unknown, WithId>('/api/AccountType/DelAccountTypeById')),
  getAccountTypeList: query<PageData<AccountType>, Paging & { name: string }>('/api/AccountType/GetAccountTypeList'),
  addSettlementAccount: creates(
    'account',
    post<unknown, SettlementAccountForm>('/api/SettlementAccount/AddSettlementAccountInfo'),
    {
      what: '结算账户',
      look: ({ name }) => openPage('pages/settlement-account/list/list', { defaultQuery: { name } }),
    },
  ),
  updateSettlementAccount: edits(
    'account',
    post<unknown, SettlementAccountForm>('/api/SettlementAccount/SaveSettlementAccountInfo'),
  ),
  /** Freezes or unfreezes an account, although the path says "Del". */
  freezeSettlementAccount: changes(
    'account',
    post<unknown, WithId & { status: 1 | 2 }>('/api/SettlementAccount/DelSettlementAccountById'),
  ),
  getSettlementAccountDetail: post<SettlementAccountDetail, WithId>(
    '/api/SettlementAccount/GetSettlementAccountDetails',
  ),
  /** The page of accounts searches by `name`, the picker by `keyWords`. */
  getSettlementAccountList: query<PageData<SettlementAccount>, Paging & { name?: string; keyWords?: string }>(
    '/api/SettlementAccount/GetSettlementAccountList',
  ),
  getSettlementAccountPicker: () => post<OptionGroups>('/api/Receivables/GetSettlementSelect')(),
  getQrSettlementAccounts: () =>
    list<NonNullable<OptionGroups['list']>[number]>('/api/Receivables/GetQrSettlementAccounts')(),

  // Not used by any page: newer operations have replaced them
  getOrderList: post('/api/Order/GetOrdersList'),
  getOrderProfitSummary: post('/api/Order/GetProfit'),
  getOrderSellAmountSummary: post('/api/Order/GetSellAmount'),
  getSettleLsit: post('/api/ConsignmentSettlement/GetSettlementOrderList'),
  loadProductListByProvider: post('/api/ConsignmentSettlement/GetProductListByProvider'),
}

/** Whose orders to look for: passing customers share a record. */
const peopleOf = ({ customerId = '', mainSellerId }: { customerId?: string; mainSellerId?: string }) => ({
  customerId: [customerId],
  mainSellerId: mainSellerId ? [mainSellerId] : [],
})

async function sameSales(sent: SaleOrderPayload): Promise<Alike<{ order: NewOrder }>[]> {
  const select = { ...peopleOf(sent), sellTimeRange: { startTime: sent.sellTime, endTime: sent.sellTime } }
  const { list } = await search(() => orderService.getOrderNewList({ pageIndex: 1, pageSize: 20, select }))
  const totals = [sent.dealAmount, sent.receivables] // with and without the deposit
  const same = list.filter(({ realAmount }) => totals.some((total) => hasAmount(realAmount, total)))
  const found = await Promise.all(
    same.map(async ({ orderId: id }) => {
      const [{ showCode }, { list: history }] = await Promise.all([
        search(() => orderService.getOrderDetail({ id })),
        search(() => orderService.getOrderRecord({ id, pageIndex: 1, pageSize: 20 })),
      ])
      return { answer: { order: { id, showCode } }, time: firstOf(history)?.operateTime }
    }),
  )
  return session.may('sale_order') ? found : [...found, unseen]
}

async function sameReservations(sent: NewBooking, since: number): Promise<Alike<NewOrder>[]> {
  const shortcut = { orderStatus: ReservationState.OPEN }
  const select = { ...peopleOf(sent), sellTimeRange: { startTime: dayOf(since) } }
  const { list } = await search(() => orderService.getReserveList({ pageIndex: 1, pageSize: 20, shortcut, select }))
  const same = list.filter((row) => hasAmount(row.depositAmount, sent.depositAmount))
  return Promise.all(
    same.map(async ({ id, createTime: time }) => {
      const { showCode } = await search(() => orderService.getReserveDetail({ id }))
      return { answer: { id, showCode }, time }
    }),
  )
}
