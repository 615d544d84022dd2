import type { DailyData } from '@/models/home'
import type {
  BuyerRankRow,
  PopularSkuRow,
  SaleCondition,
  SellerRankRow,
  StatementQuery,
  StatementRow,
} from '@/models/statement'
import { post } from '@/utils/request/operation'

export const statementService = {
  getSaleCondition: post<SaleCondition, StatementQuery>('/api/BossStatement/GetSaleCondition'),
  getCustomerType: post<StatementRow[], StatementQuery>('/api/BossStatement/GetCustomerType'),
  getSaleChannel: post<StatementRow[], StatementQuery>('/api/BossStatement/GetSaleChannel'),
  getPopularSku: post<PopularSkuRow[], StatementQuery>('/api/BossStatement/GetPopularSku'),
  getSellerRank: post<SellerRankRow[], StatementQuery>('/api/BossStatement/GetSellerRank'),
  getBuyerRank: post<BuyerRankRow[], StatementQuery>('/api/BossStatement/GetBuyerRank'),
  getTodayData: () => post<DailyData>('/api/BossStatement/GetDailyData')({}),
}
