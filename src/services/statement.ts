import { post } from '@/utils/request/operation'

export const statementService = {
  getSaleCondition: post('/api/BossStatement/GetSaleCondition'),
  getCustomerType: post('/api/BossStatement/GetCustomerType'),
  getSaleChannel: post('/api/BossStatement/GetSaleChannel'),
  getPopularSku: post('/api/BossStatement/GetPopularSku'),
  getSellerRank: post('/api/BossStatement/GetSellerRank'),
  getBuyerRank: post('/api/BossStatement/GetBuyerRank'),
  getTodayData: post('/api/BossStatement/GetDailyData'),
}
