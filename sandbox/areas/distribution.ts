/*
 * Keeps the merchant's registration contact and reports him as registered as soon as one is
 * stored.
 */
import type { FenAdRegInfo } from '@/models/distribution'
import type { Operations } from '../operations.ts'

export const distribution: Operations = {
  '/api/Shop/GetFenIsAdReged': (_: object, { merchant }) => ({ isReged: !!merchant.fenContact }),
  '/api/Shop/AddFenAdRegInfo': (contact: FenAdRegInfo, { merchant }) => {
    merchant.fenContact = contact
  },
}
