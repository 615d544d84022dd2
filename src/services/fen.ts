import type { FenAdRegInfo } from '@/models/fen'
import { post } from '@/utils/request/operation'

export const fenService = {
  addFenAdRegInfo: post<unknown, FenAdRegInfo>('/api/Shop/AddFenAdRegInfo'),
  getFenAdRegIsPrompt: () => post('/api/Shop/GetFenAdRegIsPrompt')(),
  getFenIsAdReged: () => post('/api/Shop/GetFenIsAdReged')(),
  getFenProductInfos: post('/api/Fen/GetFenProductInfos'),
}
