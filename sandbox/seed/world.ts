/*
 * Builds the whole starting world of the sandbox by running the seeds in a fixed order. The own
 * shop comes first with staff, customers, stock and sales, then a peer that trades with it, then
 * the moves between the two, and last a marketplace with a third merchant. Each step changes the
 * merchants in place and picks goods by their position or present state, so a purchase added early
 * on changes what later steps find. The draws come from named dice passed from step to step.
 */
import { isOnShelf } from '@/models/good/states'
import { catalogue } from '../constants/catalogue.ts'
import { parentOf } from '../constants/dictionaries.ts'
import { password } from '../constants/sign-in.ts'
import type { CountPlan } from '../store/counts.ts'
import { goodsOf, isFree, moveToRecycleBin, reprice } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { newMerchant } from '../store/new-merchant.ts'
import { type Employee, newEmployee, newWarehouse, ownerOf } from '../store/organisation.ts'
import { payFor } from '../store/payments.ts'
import { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'
import { seedAfterSales } from './after-sales.ts'
import { seedChat } from './chat.ts'
import { newCustomers, seedCustomers, seedPoints } from './customers.ts'
import { seedDaily } from './daily.ts'
import { seedDeposits } from './deposits.ts'
import { seedCosts } from './costs.ts'
import { seedMarketplace } from './marketplace.ts'
import { seedAllocations, seedCounts, seedReturns, seedTransfers } from './moves.ts'
import { addOptionalValues } from './optional-values.ts'
import { staff } from './people.ts'
import { seedPriceChecks } from './price-checks.ts'
import { dice } from './random.ts'
import { powersOf, roles } from './roles.ts'
import { seedMoney, seedOrders, sellOne } from './sales.ts'
import { seedServices } from './services.ts'
import { seedSettlements } from './settlements.ts'
import { buy, rounded, withRole } from './stock.ts'
import { seedTags } from './tags.ts'

/**
 * Adds the departments, then each employee below the owner, creating a role when its department
 * doesn't have it yet. Departments come first because the staff are matched to them by name.
 */
function addStaff(world: World, merchant: Merchant) {
  const [head] = merchant.departments
  for (const deptName of ['采购部', '鉴定养护部', '财务部'])
    merchant.departments.push({
      deptId: world.newId('department'),
      deptName,
      parentId: head!.deptId,
      deptType: 2,
      remark: '',
    })
  // The first of the staff is the owner, whom `addOwnShop` has already handed to `newMerchant`.
  for (const [userLogin, userName, role, department, mobile] of staff.slice(1)) {
    const { deptId } = merchant.departments.find(({ deptName }) => deptName === department)!
    // The same role name in two departments makes two roles.
    const known = merchant.roles.find((one) => one.name === role && one.deptId === deptId)
    // `push` returns the new length, so one less is the index of the role just added.
    const { id: roleId } =
      known ??
      merchant.roles[
        merchant.roles.push({
          id: world.newId('role'),
          name: role,
          deptId,
          remark: '',
          powers: powersOf(roles[role]!),
          tagGroup: [],
        }) - 1
      ]!
    merchant.employees.push(
      newEmployee(world, {
        userLogin,
        userName,
        password,
        mobile,
        roleId,
        userStatus: userLogin === 'frozen' ? 2 : 1,
        ...(role === '店长' && { leads: 'everybody below' as const }),
      }),
    )
  }
}

/** Keeps an item out of everything else until its count begins, as the last of all. */
const countToCome = { locks: true } as CountPlan

/** The merchant whose staff signs in, with goods and the sales of the last weeks. */
function addOwnShop(world: World, stock: ReturnType<typeof dice>) {
  const [login, ownerName, , , mobile] = staff[0]!
  const own = newMerchant(
    world,
    '壹藏名品',
    [
      { shopName: '静安旗舰店', address: '南京西路 1266 号 3 楼' },
      { shopName: '徐汇门店', address: '衡山路 880 号', area: '310104' },
      { shopName: '杭州万象店', address: '富春路 701 号 L2-18', province: '330000', city: '330100', area: '330102' },
    ],
    { userLogin: login, userName: ownerName, mobile, password },
  )
  for (const warehouse of own.warehouses) warehouse.createTime = daysAgo(200, 10)
  addStaff(world, own)
  own.warehouses[1]!.deptIds.add(own.departments.at(-1)!.deptId) // an edit must not lose it
  own.channels = { dd: '7030112', kwai: 1, fen: '9500218', xianyu: '880461' }
  own.employees[0]!.searches = { 8: ['Kelly', '劳力士', '黑色'], 9: ['Classic Flap'] }

  // Customers must exist before anything is bought or sold: `buy` draws a provider from them, and
  // each sale draws its customer.
  own.customers = newCustomers(world, own, withRole(own, '销售'))
  seedMoney(world, own)

  // First the goods that were sold in the last weeks, then those in stock, so that the latest come last.
  const sold = dice('sales')
  // Counts down from 21 days ago to today, so sales are made in order of time, one to four a day.
  for (let days = 21; days >= 0; days--) {
    for (let count = sold.whole(1, 4); count > 0; count--) {
      // Bought at least three days before the day of its sale. An item sold 5 days ago with a draw
      // of 10 was bought 15 days ago.
      const good = buy(world, own, stock.pick(catalogue), days + stock.whole(3, 40), stock)
      const user = sold.pick([...withRole(own, '销售'), ...withRole(own, '店长')])
      // Sold for 94 to 100 % of the asking price, before rounding to hundreds.
      const share = 0.94 + sold.whole(0, 6) / 100
      sellOne({ world, merchant: own, user }, [good], daysAgo(days, sold.whole(10, 20), sold.whole(0, 59)), {
        price: ({ sellPrice }) => rounded(Number(sellPrice) * share),
        customerId: sold.pick(own.customers).customerId,
        channelId: sold.pick(own.saleChannels.flatMap(({ children }) => children)).id,
      })
    }
  }
  // Each was bought 20 days before it went to the recycle bin.
  for (const days of [26, 11, 3, 0])
    moveToRecycleBin(buy(world, own, stock.pick(catalogue), days + 20, stock), daysAgo(days, 15, 20))
  // The further down the catalogue, the later it was bought: the last piece arrives today, the one
  // before it 1 day ago (1.4 rounded down) and the one before that 2 days ago (2.8).
  catalogue.forEach((item, index) => buy(world, own, item, Math.floor((catalogue.length - 1 - index) * 1.4), stock))
  const [first, second, third] = goodsOf(own).filter(isOnShelf)
  payFor(ownerOf(world, own), third!, third!.stockInDate)
  seedCosts(world, own, third!)
  // Asked for again, since the steps above may have changed what is on the shelf.
  const later = goodsOf(own).filter(isOnShelf).slice(-4)
  // The first entry of a row is the channel on which the item has been sold already, the rest are
  // those it is offered on. The row without one is for the item kept for a count.
  for (const [at, [channel, ...offeredOn]] of (
    [
      [undefined, 'kwai', 'xianyu'],
      ['dd', 'dd', 'kwai'],
      ['fen', 'kwai', 'fen'],
      ['xy', 'fen', 'xianyu'],
    ] as const
  ).entries()) {
    // `addMoves` finds this item again by comparing with this very object.
    if (channel) later[at]!.soldOn.add(channel)
    else later[at]!.documents.count = countToCome
    later[at]!.offeredOn = offeredOn
  }
  // Position 0 raises the peer price by 5 %, position 1 cuts the selling price by 6 %, position 3
  // cuts the peer price and position 4 raises the selling price. A selling price of 10000 cut this
  // way becomes 9400.
  for (const [at, good] of own.goods.filter(isOnShelf).slice(4, 16).entries()) {
    reprice(
      good,
      at % 3 ? 'sellPrice' : 'peerPrice',
      rounded(Number(at % 3 ? good.sellPrice : good.peerPrice) * (at % 4 ? 0.94 : 1.05)),
      daysAgo(at, 11, 5),
    )
  }
  seedTags(own, own.employees[0]!)
  // Goes on with the dice of the sales above, so another draw there changes these orders too.
  seedOrders(world, own, sold)
  seedDeposits(world, own, first!, second!)
  seedCustomers(world, own, withRole(own, '销售'))

  // Warehouses without goods.
  for (const [name, status] of [
    ['直播间仓', 1],
    ['寄卖专柜仓', 1],
    ['浦东旧仓', 2],
  ] as const)
    own.warehouses.push({
      ...newWarehouse(world, name, own.shops[0]!.shopId, ownerName, daysAgo(200, 10)),
      status,
      ...(status === 2 && { stopUser: ownerName, stopTime: daysAgo(12, 18) }),
    })

  return own
}

/** A second merchant to trade with. */
function addPeer(world: World, own: Merchant, stock: ReturnType<typeof dice>) {
  // The peer gets no staff from `addStaff`, so its owner is named as buyer and seller throughout.
  const peer = newMerchant(
    world,
    '臻选奢品汇',
    [{ shopName: '臻选奢品汇', address: '天河路 208 号', province: '440000', city: '440100', area: '440106' }],
    { userLogin: 'peer', userName: '梁思远', mobile: '13900000001', password },
    true,
  )
  const [owner] = peer.employees
  // The own shop is among its customers by name, which is why the own shop has to be built first.
  peer.customers = newCustomers(world, peer, [owner!], ['蒋若兰', '范子墨', '钟意', '苏曼青'], ['南城腕表行', own.name])
  seedMoney(world, peer)
  // The first two customers buy the first two pieces of the catalogue, 10 and 9 days ago, from
  // stock bought 20 days ago.
  for (const [at, customer] of peer.customers.slice(0, 2).entries()) {
    const good = buy(world, peer, catalogue[at]!, 20, stock, owner)
    sellOne({ world, merchant: peer, user: owner! }, [good], daysAgo(10 - at, 15), {
      price: ({ sellPrice }) => sellPrice,
      customerId: customer.customerId,
      channelId: '101',
    })
  }
  seedCustomers(world, peer, [owner!])
  seedPoints(world, peer, peer.customers[0]!)

  return peer
}

/** Transfers, batches, returns, settlements and all else that happens to goods after they were bought. */
function addMoves(world: World, own: Merchant, peer: Merchant) {
  const travels = dice('moves')
  // Buys a run of the catalogue for one purpose, so that a step doesn't depend on which goods are
  // still free. The goods are 70 days old or more.
  const bought = (merchant: Merchant, first: number, count: number, buyer?: Employee) =>
    catalogue.slice(first, first + count).map((item, at) => {
      const good = buy(world, merchant, item, 70 + at, travels, buyer)
      const [{ warehouseId: wareHouseId, shopId }] = merchant.warehouses as [Merchant['warehouses'][0]]
      // Overrides the drawn status and warehouse. `buy` may have drawn one of the warehouses that
      // are meant to stay empty, or a status other than 3.
      return Object.assign(good, { status: 3, wareHouseId, shopId })
    })
  seedTransfers(world, own, bought(own, 6, 5))
  const [owner] = peer.employees
  const stocked = bought(peer, 12, 6, owner)
  seedTags(peer, owner!)
  // Goods go both ways between the two merchants: six free ones of the own shop here, the peer's
  // fresh purchases next.
  seedAllocations(world, own, peer, goodsOf(own).filter(isFree).slice(8, 14))
  seedAllocations(world, peer, own, stocked)

  seedAfterSales(world, own, bought(own, 14, 2))
  seedSettlements(world, own)
  seedServices(world, own)
  for (const merchant of [own, peer]) seedDaily(world, merchant)
  seedReturns(world, own, bought(own, 16, 3))
  // The item set aside in `addOwnShop` must still carry its mark here, so no step before this may
  // replace `documents.count`.
  seedCounts(world, own, [own.goods.find(({ documents }) => documents.count === countToCome)!, ...bought(own, 19, 2)])
}

/** Offers on the marketplace and a chat, with a third merchant. */
function addMarketplace(world: World, own: Merchant, peer: Merchant) {
  const offers = dice('marketplace')
  // Three of every four positions are considered, and of those only pieces under the parent
  // category '1'. The jeweller below takes from the other categories.
  for (const [at, item] of catalogue.entries())
    if (at % 4 !== 3 && parentOf(item.categoryId)!.id === '1')
      Object.assign(buy(world, peer, item, 2 + at, offers, peer.employees[0]), { isB2BSync: 1, status: 3 })
  const jeweller = newMerchant(
    world,
    '澄光腕表珠宝',
    [{ shopName: '澄光腕表珠宝', address: '太古里中路 8 号', province: '510000', city: '510100', area: '510104' }],
    { userLogin: 'jeweller', userName: '沈知行', mobile: '13900000002', password },
  )
  jeweller.customers = newCustomers(
    world,
    jeweller,
    jeweller.employees,
    ['唐念真', '柳如烟', '程嘉树'],
    [own.name, peer.name],
  )
  seedMoney(world, jeweller)
  // The second `at` counts only the pieces that passed the filter, so they were bought 1, 3, 5 and
  // more days ago without gaps.
  const shown = catalogue
    .filter(({ categoryId }, at) => at % 5 && parentOf(categoryId)!.id !== '1')
    .map((item, at) =>
      Object.assign(buy(world, jeweller, item, 1 + at * 2, offers, jeweller.employees[0]), { isB2BSync: 1, status: 3 }),
    )
  seedMarketplace(world, [own, peer, jeweller], shown)
  // Sold only after the marketplace was seeded with them. These three were bought 7, 9 and 11 days
  // ago, so a sale 2 days ago comes after each purchase.
  for (const good of shown.slice(3, 6)) {
    sellOne({ world, merchant: jeweller, user: jeweller.employees[0]! }, [good], daysAgo(2, 14), {
      price: ({ sellPrice }) => sellPrice,
      customerId: jeweller.customers[0]!.customerId,
      channelId: '101',
    })
  }
  seedChat(world, [own, peer, jeweller].map(({ employees }) => employees[0]!) as [Employee, Employee, Employee])
}

/** The sandbox's first day, which is always the same. */
export function seededWorld() {
  // Both `addOwnShop` and `addPeer` draw from this one dice, so an extra draw in the first also
  // changes the peer's goods.
  const [world, stock] = [new World(), dice('goods')]
  const own = addOwnShop(world, stock)
  const peer = addPeer(world, own, stock)
  addMoves(world, own, peer)
  addMarketplace(world, own, peer)
  seedPriceChecks(world, own)
  addOptionalValues(world, own)
  // Nobody has an item open yet. Worlds that begin at different moments take the same edits.
  for (const { goods } of world.merchants) for (const good of goods) good.changed = { time: 0, userId: '' }
  return world
}
