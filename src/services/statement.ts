import type { DailyData } from '@/models/home'
import type {
  BuyerRankRow,
  PopularSkuRow,
  SaleCondition,
  SellerRankRow,
  StatementQuery,
  StatementRow,
} from '@/models/statement'
import { list, post } from '@/utils/request/operation'

export const statementService = {
  getSaleCondition: post<SaleCondition, StatementQuery>('/api/BossStatement/GetSaleCondition'),
  getCustomerType: list<StatementRow, StatementQuery>('/api/BossStatement/GetCustomerType'),
  getSaleChannel: list<StatementRow, StatementQuery>('/api/BossStatement/GetSaleChannel'),
  getPopularSku: list<PopularSkuRow, StatementQuery>('/api/BossStatement/GetPopularSku'),
  getSellerRank: list<SellerRankRow, StatementQuery>('/api/BossStatement/GetSellerRank'),
  getBuyerRank: list<BuyerRankRow, StatementQuery>('/api/BossStatement/GetBuyerRank'),
  getTodayData: () => post<DailyData>('/api/BossStatement/GetDailyData')({}),
}
