import type { lineOfFen } from '@/models/order/lines'
import type { OrderCustomer } from '@/models/order/record'
import type { FenAdRegInfo } from '@/models/fen'
import { post } from '@/utils/request/operation'

export const fenService = {
  addFenAdRegInfo: post<unknown, FenAdRegInfo>('/api/Shop/AddFenAdRegInfo'),
  getFenIsAdReged: () => post<{ isReged?: boolean } | null>('/api/Shop/GetFenIsAdReged')(),
  getFenProductInfos: post<
    { customer?: OrderCustomer; fenProductInfos?: Parameters<typeof lineOfFen>[0][] },
    { productCodes: string[]; customerCode: string }
  >('/api/Fen/GetFenProductInfos'),

  // Not used by any page: newer operations have replaced them
  getFenAdRegIsPrompt: () => post('/api/Shop/GetFenAdRegIsPrompt')(),
}
