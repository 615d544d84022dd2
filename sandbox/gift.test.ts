import { beforeEach, expect, it } from 'vitest'
import { type Ask, openSandbox } from './testing'

let ask: Ask
beforeEach(async () => {
  ask = await openSandbox()()
})
const gifts = async (status: number) => (await ask('Gift/GetGiftList', { pageIndex: -1, status })).data.list

/** A bag given away with `count` of the first gift. */
async function sale(count: number, more: object = {}) {
  const {
    data: {
      list: [good],
    },
  } = await ask('Product/GetProductDataList', {
    select: { status: [3], isDeposit: 2, checkStatusType: 2, isFilterOutDd: 1, isFilterOutFen: 1, isFilterOutXy: 1 },
  })
  const [shop] = (await ask('Shop/GetShopList')).data.list
  const [{ id }] = await gifts(1)
  return {
    customerId: '110002',
    shopId: shop.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '100', count: '1' }],
    dealAmount: '100',
    depositAmount: '0',
    receivables: '100',
    gifts: [{ id, count }],
    ...more,
  }
}

it('takes a gift out with a sale, puts it back when that is cancelled, and logs both', async () => {
  const [gift] = await gifts(1)
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale(2))
  expect((await ask('Gift/GetGiftDetails', { id: gift.id })).data).toMatchObject({ count: gift.count - 2, useCount: 2 })
  await ask('Order/CancelOrder', { id: order.id, isDeposit: 1, cancelMemo: '' })
  expect((await ask('Gift/GetGiftDetails', { id: gift.id })).data).toMatchObject({ count: gift.count, useCount: 0 })
  const { data: log } = await ask('Gift/GetGiftLogs', { pageIndex: -1, id: gift.id })
  expect(log.map(({ recordTitle }: { recordTitle: string }) => recordTitle)).toEqual([
    '取消订单退回',
    '销售赠出',
    '新增赠品',
  ])
})

it.each([
  [0, '数量有误'],
  [1.5, '参数有误'],
  [9999, '库存不足'],
])('refuses a sale with %d pieces of a gift', async (count, message) => {
  const before = await gifts(1)
  expect((await ask('Order/AddOrderInfoNew', await sale(count))).msg).toContain(message)
  expect(await gifts(1)).toEqual(before)
})

it('gives away no gift that was stopped, and keeps the name of a deleted one in its orders only', async () => {
  const [gift] = await gifts(1)
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale(1))
  const further = await sale(1)
  await ask('Gift/EnableGift', { id: gift.id, status: 2 })
  expect((await ask('Order/AddOrderInfoNew', further)).msg).toBe('赠品已停用')
  await ask('Gift/DelGiftById', { id: gift.id })
  expect((await gifts(1)).map(({ id }: { id: string }) => id)).not.toContain(gift.id)
  expect((await ask('Order/GetOrderDetail', { id: order.id })).data.gifts).toMatchObject([
    { name: gift.name, count: 1 },
  ])
})

it('offers no stopped sale channel, and deletes none with orders', async () => {
  const offered = async () =>
    (await ask('SaleChannel/GetSaleChannelSelect')).data.list.flatMap(({ option }: { option: { id: string }[] }) =>
      option.map(({ id }) => id),
    )
  await ask('SaleChannel/AddSaleChannelInfo', { name: '商场快闪', parentId: '1', status: 1 })
  const [{ option: added }] = (await ask('SaleChannel/GetSaleChannelList', { name: '商场快闪' })).data
  const id = added[0].saleChannelId
  expect(await offered()).toContain(id)
  await ask('SaleChannel/SaveSaleChannelInfo', { id, name: '商场快闪', parentId: '2', status: 2 })
  expect(await offered()).not.toContain(id)
  expect((await ask('SaleChannel/GetSaleChannelDetails', { id })).data).toEqual({
    name: '商场快闪',
    parentId: '2',
    status: 2,
  })

  await ask('Order/AddOrderInfoNew', await sale(1, { saleChannel2Id: id }))
  expect(await ask('SaleChannel/DelSaleChannelInfo', { id })).toMatchObject({
    code: 500,
    msg: '该途径下有关联订单，不可删除',
  })
})
