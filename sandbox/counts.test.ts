/*
 * Tests how warehouses are counted and how bought goods go back to their provider, calling the
 * store functions directly instead of sending requests. Each test gets a freshly seeded world and
 * a context for the first employee of the first merchant, so it may change goods, roles and
 * warehouses freely. A count is begun, given results and then ended or removed; the tests follow
 * it through the lines of the plan and through `documents.count`, the link from a good to its
 * current count. The last test does the same for returns and the money claimed with them.
 */
import { beforeEach, expect, it } from 'vitest'
import { pickUp } from '@/models/logistics'
import { operations as counting } from './areas/count'
import type { Context } from './store/context'
import {
  beginCount,
  endCount,
  figuresOf,
  placeOf,
  removeCount,
  saveCounts,
  visibleLines,
  visiblePlans,
} from './store/counts'
import { type Good, goodsOf, isFree, isHeld, takeOut } from './store/goods'
import { payFor } from './store/payments'
import { changeReturn, refundStateOf, returnGoods } from './store/purchase-returns'
import { relocate } from './store/transfers'
import { powersOf } from './seed/roles'
import { seededWorld } from './seed/world'

let boss: Context
let goods: Good[]
let warehouseId: string
beforeEach(() => {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  boss = { world, merchant, user: merchant.employees[0]!, token: '' }
  warehouseId = merchant.warehouses[0]!.warehouseId
  // The list is made once per test and holds the goods themselves, so an item that a test moves or
  // sells stays in it and shows its new state.
  goods = goodsOf(merchant).filter((good) => good.wareHouseId === warehouseId && isFree(good))
})
/**
 * A function, because `boss` is set only before each test.
 */
const room = () => boss.merchant.warehouses.find(({ name }) => name === '直播间仓')!.warehouseId
/**
 * Gives each item the same quantity. The text form allows an empty entry, which `saveCounts` has
 * to refuse.
 */
const find = (quantity: number | string, ...found: Good[]) =>
  found.map(({ id: productId }) => ({ productId, quantity }))

it('counts a warehouse once at a time, books what is missing and sets all free', () => {
  // Noted before the count, to show at the end that its result doesn't change the stock.
  const stock = goods.map(({ productCount }) => productCount)
  const plan = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 1 })
  expect(() => beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })).toThrow('正在盘点中')
  expect(new Set(goods.map(({ documents }) => documents.count))).toEqual(new Set([plan]))

  const elsewhere = goodsOf(boss.merchant).find((good) => good.wareHouseId !== warehouseId && isFree(good))!
  // Two found of a single piece give one extra, none found of another gives one missing, and the
  // item from elsewhere counts as expected: 2 + 0 + 1 = 3 found.
  saveCounts(boss, plan.id, [...find(2, goods[0]!), ...find(0, goods[1]!), ...find(1, elsewhere)])
  // One wrong entry refuses the whole batch: the valid result for `goods[2]` before it must not be
  // kept either.
  expect(() => saveCounts(boss, plan.id, [...find(1, goods[2]!), ...find('', goods[3]!)])).toThrow('盘点数量有误')
  expect(plan.lines.find(({ good }) => good === goods[2])!.found).toBeUndefined()
  expect(figuresOf(plan.lines)).toMatchObject({ actualQuantity: 3, extraQuantity: 1, missingQuantity: 1 })

  endCount(boss, plan.id)
  // The end turns all lines without a result into missing ones. Before it, only the item counted
  // with 0 was missing.
  const { quantity, actualQuantity, extraQuantity, missingQuantity, remainingQuantity } = figuresOf(plan.lines)
  expect(quantity).toBe(actualQuantity - extraQuantity + missingQuantity)
  expect(remainingQuantity).toBe(missingQuantity - 1) // one was looked for and not found
  // The item counted with 0 has a result as well, so three lines are listed, not two.
  const counted = counting['/api/StockCheck/GetCheckList']!({ id: plan.id, status: 1, pageIndex: -1 } as never, boss)
  expect(counted).toMatchObject({ total: 3 })
  expect(goods.map((good) => [isHeld(good), good.productCount, good.events[0]!.businessId])).toEqual(
    stock.map((pieces) => [false, pieces, plan.id]),
  )
  expect(() => saveCounts(boss, plan.id, find(1, goods[0]!))).toThrow('已结束')
})

it('expects an item where it belongs, also when another count has found it elsewhere', () => {
  const [strayed] = goods
  const other = goodsOf(boss.merchant).find((good) => isFree(good) && good.wareHouseId !== warehouseId)!
  const first = beginCount(boss, { warehouseId: [other.wareHouseId], lockStatus: 1 })
  saveCounts(boss, first.id, find(1, strayed!))
  const second = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 1 })
  expect(second.lines.some(({ good }) => good === strayed)).toBe(true)
  // Ending the first count must free only goods that still belong to it; this item has passed to
  // the second.
  endCount(boss, first.id)
  expect(strayed!.documents.count).toBe(second)
})

it('expects an item where it lies, also when it was counted elsewhere before it came', () => {
  const [moved] = goods
  const first = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })
  saveCounts(boss, first.id, find(1, moved!))
  // Moved after it was counted, so its line in the first count keeps the old place, while the
  // second count expects it in the new one.
  relocate(boss, moved!, room())
  expect(placeOf(first.lines.find(({ good }) => good === moved)!)).toBe(warehouseId)
  const second = beginCount(boss, { warehouseId: [room()], lockStatus: 2 })
  expect(second.lines).toMatchObject([{ quantity: 1 }])
  endCount(boss, first.id)
  expect(moved!.documents.count).toBe(second)
})

it('marks an item that was moved away during the count, but is found all the same', () => {
  const [moved] = goods
  const plan = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })
  relocate(boss, moved!, room())
  // Saved after the move, the reverse of the test above: the item no longer lies in the counted
  // warehouse, so its line is marked as outside.
  saveCounts(boss, plan.id, find(1, moved!))
  expect(plan.lines.find(({ good }) => good === moved)).toMatchObject({ found: 1, outside: true })
})

it('misses nothing of an item that should lie elsewhere, also after it was counted by mistake', () => {
  const stray = goodsOf(boss.merchant).find((good) => isFree(good) && good.wareHouseId !== warehouseId)!
  // With three pieces, finding one would show two missing if the item's own stock were expected
  // here.
  stray.productCount = 3
  const plan = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })
  const { quantity } = figuresOf(plan.lines)
  // The 0 corrects the 1 saved before it, so the expected quantity rises by one and then falls
  // back to where it was.
  for (const found of [1, 0]) {
    saveCounts(boss, plan.id, find(found, stray))
    expect(figuresOf(plan.lines)).toMatchObject({ quantity: quantity + found, missingQuantity: 0, extraQuantity: 0 })
  }
})

it.each<[string, (good: Good) => void]>([
  ['was sold', (good) => takeOut(good)],
  ['was moved away', (good) => relocate(boss, good, room())],
])('keeps a right result right when a remark is added to it after the item %s', (_, leave) => {
  const [gone] = goods
  const plan = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })
  saveCounts(boss, plan.id, find(1, gone!))
  leave(gone!)
  // Saves the same quantity again once the item has left. The line has to keep the place and the
  // expected piece from the first saving, or the result would turn into an extra one.
  saveCounts(boss, plan.id, [{ ...find(1, gone!)[0]!, remark: '搭扣松动' }])
  expect(figuresOf(plan.lines)).toMatchObject({ actualQuantity: 1, extraQuantity: 0, missingQuantity: 0 })
  expect(placeOf(plan.lines.find(({ good }) => good === gone)!)).toBe(warehouseId)
})

it('keeps a count from who sees none of its warehouses, and its end and the other goods from who sees only some', () => {
  const { merchant } = boss
  const counter = merchant.employees.find(({ userLogin }) => userLogin === 'qianlei')!
  const rights = new Set(['products_stockcheck', 'products_manage_select_specify_warehouse'])
  merchant.roles.find(({ id }) => id === counter.roleId)!.powers = powersOf(rights)
  const other = merchant.warehouses.find((one) => one.warehouseId !== warehouseId)!
  // Leaves `other` as the only warehouse assigned to the counter.
  for (const place of merchant.warehouses) {
    place.deptIds.clear()
    place.userIds = new Set(place === other ? [counter.userId] : [])
  }
  const limited = { ...boss, user: counter }
  const foreign = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 2 })
  expect(visiblePlans(limited)).not.toContain(foreign)
  for (const act of [endCount, removeCount]) expect(() => act(limited, foreign.id)).toThrow('查看权限')
  // The warehouse has to be free again, as the shared count below includes it and a warehouse can
  // be in only one open count.
  removeCount(boss, foreign.id)

  const shared = beginCount(boss, { warehouseId: [warehouseId, other.warehouseId], lockStatus: 2 })
  expect(visiblePlans(limited)).toContain(shared)
  expect(new Set(visibleLines(limited, shared).map(({ good }) => good.wareHouseId))).toEqual(
    new Set([other.warehouseId]),
  )
  saveCounts(limited, shared.id, find(1, shared.lines.find(({ good }) => good.wareHouseId === other.warehouseId)!.good))
  // With the code for missing rights the client would say nothing of the warehouse.
  const refusal = { code: 500, message: expect.stringContaining('不在您可查看的范围内') }
  // Seeing a part is enough to save results there, but ending or removing affects all lines and
  // needs sight of every warehouse in the count.
  for (const act of [endCount, removeCount])
    expect(() => act(limited, shared.id)).toThrow(expect.objectContaining(refusal))
  expect(shared.done).toBe(false)
})

it('gives up a count without a trace on the goods', () => {
  const plan = beginCount(boss, { warehouseId: [warehouseId], lockStatus: 1 })
  removeCount(boss, plan.id)
  expect(goods.some(isHeld)).toBe(false)
})

it('returns goods of one provider, whole or not at all, and claims what he was paid', () => {
  const [one] = goods
  // Includes `one` itself, so returning `own` returns that item too.
  const own = goods.filter(({ productProvider }) => productProvider === one!.productProvider)
  const other = goods.find(({ productProvider }) => productProvider !== one!.productProvider)!
  const given = (...products: Good[]) => ({
    customerId: one!.productProvider,
    returnTime: '2026-12-24',
    reason: 1,
    memo: '',
    products: products.map(({ id }) => ({ id, count: '1' })),
    shipmentStatus: 1,
    shipment: pickUp(),
  })
  expect(() => returnGoods(boss, given(one!, other))).toThrow(`「${other.name}」不属于该来源方`)
  // The valid item stands first in the refused return, so its unchanged stock shows that nothing
  // was taken out before the refusal.
  expect(one!.productCount).toBe(1)

  // Only this item is paid, so the amount due is its cost alone, however many goods go back with
  // it.
  payFor(boss, one!)
  const returned = returnGoods(boss, given(...own))
  expect([one!.status, returned.due, refundStateOf(returned), returned.parcel.done]).toEqual([
    4,
    one!.costPrice,
    1,
    true,
  ])
  expect(() => returnGoods(boss, given(one!))).toThrow('已退给来源方')

  payFor(boss, other)
  const refund = { accountId: boss.merchant.accounts[0]!.id, amount: other.costPrice, colType: 1 as const }
  const refunded = returnGoods(boss, {
    ...given(other),
    customerId: other.productProvider,
    shipmentStatus: 2,
    receivablesInfo: { accounts: [refund] },
  })
  // The refund was recorded with the return, so a change that leaves it out is refused.
  expect(() => changeReturn(boss, { id: refunded.id, receivablesInfo: {} } as never)).toThrow('已收款')
})
