/*
 * Mounts a receipt and looks for its total among the rows. Without a total from the server the
 * parts are added, 100 + 50 = 150, while a hidden total stays hidden.
 */
import { expect, test } from 'vitest'
import { mountInPage, textsOf } from '@/components/testing'
import { type GivenCollection, toCollection } from '@/models/collection'
import ReceiptView from './receipt-view.vue'

test.each<[sum: string, GivenCollection]>([
  ['¥150', { walletAmount: 100, accounts: [{ amount: 50 }] }],
  ['¥***', { walletAmount: '***', totalCollectionAmount: '***' }],
])('a payment of %s says so, also if the server leaves out the total: %j', (sum, paid) => {
  mountInPage(ReceiptView, { props: { receipt: toCollection(paid), type: 2 } })
  expect(textsOf('.row')).toContain(`付款金额合计${sum}`)
})
