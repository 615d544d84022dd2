import type { FenAdRegInfo } from '@/models/fen'
import type { Operations } from '../operations.ts'

export const operations: Operations = {
  '/api/Shop/GetFenIsAdReged': (_: object, { merchant }) => ({ isReged: !!merchant.fenContact }),
  '/api/Shop/AddFenAdRegInfo': (contact: FenAdRegInfo, { merchant }) => {
    merchant.fenContact = contact
  },
}
