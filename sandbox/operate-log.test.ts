/*
 * Takes one good through price changes, a sale, its cancelling and its deletion in the sandbox,
 * then searches the operation log for it. The handlers leave the entries, and find reads them back
 * as pairs of title and price text, newest first. The same search runs as the boss and as a
 * colleague with fewer powers, so one set of entries is seen from both sides.
 */
import { expect, it } from 'vitest'
import { operations as goodOperations } from './areas/good/record'
import { joined } from './areas/operations'
import { operations as log } from './areas/record'
import { powersOf } from './seed/roles'
import { seededWorld } from './seed/world'
import type { Context } from './store/context'
import { goodsOf, isFree } from './store/goods'
import { roleOf } from './store/organisation'
import { cancelSale, sell } from './store/sales'

it('finds what became of an item by its own number, and hides its cost from who may not see it', () => {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  const boss: Context = { world, merchant, user: merchant.employees[0]!, token: '' }
  const good = goodsOf(merchant).find((good) => isFree(good) && !good.payment && good.productCount === 1)!
  const { id } = good
  good.shopGoodNo = 'A-0815'
  const change = (path: string, body: object) => joined(goodOperations)[`/api/Product/${path}`]!(body as never, boss)
  change('SavePriceInfo', [{ id, priceType: 2, price: '4711', remark: '' }])
  const [kind] = merchant.goodForm.prices
  // One save that changes two prices leaves two entries, with 4713 above 4712.
  change('SaveProductInfo', {
    id,
    sellPrice: '4712',
    priceList: [{ key: kind!.id, value: '4713' }],
    updateTime: Date.now(),
  })
  const order = sell(boss, {
    customerId: merchant.customers[0]!.customerId,
    shopId: merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id, dealPrice: '900', count: '1' }],
    dealAmount: '900',
    depositAmount: '0',
    receivables: '900',
  })
  cancelSale(boss, order, true)
  change('DeleteProductInfo', { id })

  const find = (module: number, user = boss.user, keyWords = 'A-0815') => {
    const { list } = log['/api/OperateLog/GetOperateList']!({ keyWords, module } as never, { ...boss, user }) as {
      list: { title: string; contents: { label: string; content: string }[] }[]
    }
    return list.map(({ title, contents }) => [title, contents.find(({ label }) => label === '价格')?.content])
  }
  const [, colleague] = merchant.employees as [Context['user'], Context['user']]
  // The cost price is not among these powers, so the entry with 4711, fourth from the top, shows
  // stars to this user.
  roleOf({ merchant, user: colleague }).powers = powersOf(
    new Set(['backstage_operatelog', 'products_manage_select_all_warehouse', 'products_manage_sellprice']),
  )
  expect(
    find(2, boss.user, 'a-0815')
      .map(([title]) => title)
      .slice(0, 2),
  ).toEqual(['取消订单', '销售开单'])
  expect(find(1)).toMatchObject([
    ['删除商品', undefined],
    ['修改价格', expect.stringMatching(/改为4713$/)],
    ['修改价格', expect.stringMatching(/^销售价.*改为4712$/)],
    ['修改价格', expect.stringMatching(/^成本价.*改为4711$/)],
    ['商品入库', undefined],
  ])
  expect(find(1, colleague)[3]).toEqual(['修改价格', '***'])
  // Searching for the hidden figure finds nothing either, since a hit would give the cost away.
  expect(find(1, colleague, '4711')).toEqual([])
})
