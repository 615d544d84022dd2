import { beforeAll, expect, it } from 'vitest'
import type { B2BProduct } from '@/models/b2b'
import { SuperTargetId } from '@/models/chat'
import { pickUp } from '@/models/logistics'
import { RoleMenus } from '@/models/role'
import { operations as afterSales } from './areas/after-sale'
import { operations as b2b } from './areas/b2b'
import { operations as chat } from './areas/chat'
import { operations as picking } from './areas/customer/picking'
import { operations as customerForm } from './areas/customer/record'
import { operations as wallet } from './areas/customer/wallet'
import { operations as gathering } from './areas/gathering'
import { operations as logistics } from './areas/logistics'
import { joined } from './areas/operations'
import { operations as selling } from './areas/order'
import { operations as statement } from './areas/statement'
import { password } from './constants/sign-in'
import { powersOf } from './seed/roles'
import { seededWorld } from './seed/world'
import type { Refusal } from './store/context'
import { depositsSum, isWaiting, stateOf } from './store/deposits'
import { roleOf } from './store/organisation'
import { offerToPeers } from './store/goods'
import { isCancelled } from './store/orders'
import { seesCustomer } from './store/rights'
import { sell } from './store/sales'
import { activeLines, isPaid } from './store/settlements'
import { isArrived, visibleTransfers } from './store/transfers'
import { type Ask, openSandbox } from './testing'
import { stamp } from './utils/time'

const world = seededWorld()
const [merchant] = world.merchants as [(typeof world.merchants)[0]]
const { customers, orders, parcels, deposits, purchaseReturns, settlements } = merchant
const reachable = new Set(
  customers.filter(({ mobile, account }) => mobile && account).map(({ customerId }) => customerId),
)

/** She may open everything and sees all goods, customers and documents, but nothing about them that is sensitive. */
const powers = powersOf(
  new Set([
    ...RoleMenus.flatMap(({ children }) => children.map(({ id }) => id)),
    'products_manage_select_all_warehouse',
    'sale_customer_all',
    'business_order_view_all',
  ]),
)
const signIn = openSandbox()
let boss: Ask
let colleague: Ask
let sales: Ask
beforeAll(async () => {
  ;[boss, sales] = [await signIn('boss'), await signIn('sales')]
  const [{ deptId }] = merchant.departments as [(typeof merchant.departments)[0]]
  await boss('Role/AddRoleInfoNew', { ...powers, roleName: '见习', deptId })
  const { roleId } = (await boss('Department/GetDeptInfoByUser', { deptId })).data.roleList.at(-1)
  const subordinates = { userIdList: [], deptIdList: [] }
  const user = {
    userName: '沈小满',
    userLogin: 'manman',
    userPwd: password,
    deptLeader: 2,
    deptId,
    roleId,
    subordinates,
  }
  await boss('ShopUser/AddUserInfo', user)
  colleague = await signIn('manman')
})

const parcel = parcels.find(({ shipment, customerId }) => shipment && reachable.has(customerId))!
const [booking, match] = (['booked', 'matched'] as const).map((kind) =>
  deposits.find((one) => one.kind === kind && one.lines.length)!,
)
const sent = world.allocations.find(({ sender }) => sender === merchant)!
const stored = world.allocations.find((one) => one.receiver === merchant && one.stored)!
const refund = merchant.afterSales.find(({ kind }) => kind === 3)!
const report = { shopId: merchant.shops.map(({ shopId }) => shopId), date: orders.at(-1)!.time.slice(0, 10) }
const source = 'productInfo.source.name'

it.each<[operation: string, body: object, ...hidden: string[]]>([
  ['Logistics/GetLogisticsDetails', { id: parcel.id }, 'receiveInfo.customer.mobile'],
  ['Logistics/GetTrackList', { id: parcel.shipment!.id }, 'customer.mobile'],
  ['Customers/GetCustomerNameByIds', { ids: [...reachable] }, '0.mobile', '0.account'],
  ['PeerAllocation/GetAllocationList', { type: 1 }, 'list.0.price'],
  ['PeerAllocation/GetAllocationInfo', { id: sent.id }, 'list.0.price', 'totalAmount'],
  ['PeerAllocation/GetReceiveInfo', { id: stored.id }, 'list.0.price', 'list.0.costShowPrice', 'amount'],
  ['BookedOrder/GetBookedOrderDetails', { id: booking!.id }, `details.0.products.0.${source}`],
  ['DepositMatch/GetDepositMatchDetails', { id: match!.id }, `details.0.products.0.${source}`],
  ['Order/GetOrderDetail', { id: orders[0]!.id }, `products.0.${source}`, 'realAmount'],
  ['Product/GetProductInfo', { id: stored.lines[0]!.received!.id }, 'payAccount', 'costPrice'],
  ['PeerAllocation/GetSetStorageInfo', { id: stored.id }, 'payAccount'],
  [
    'PurchaseReturn/GetPurchaseReturnDetails',
    { id: purchaseReturns[0]!.id },
    'returnAmount',
    'receivablesInfo.receivable',
  ],
  [
    'ConsignmentSettlement/GetSettlementOrderDetails',
    { id: settlements[0]!.id },
    'settlementAmount',
    'payInfo',
    'customerAccount',
  ],
  ['ConsignmentSettlement/GetOperatingRecord', { id: settlements[1]!.id }, 'list.0.contents.0.content'],
  ['AfterSales/GetAfterSalesDetail', { id: refund.id }, 'customer.account', 'receiptInfo.remark'],
  ['AfterSales/GetOperatingRecord', { id: refund.id }, 'list.0.contents.0.content'],
  ['OperateLog/GetOperateList', { type: { children: ['201'] } }, 'list.0.contents.2.content'],
  ['BossStatement/GetDailyData', {}, 'cost', 'sales', 'yesterdaySales', 'profit'],
  ['BossStatement/GetSaleCondition', report, 'sales', 'yesterdaySales', 'profit', 'profitRate'],
  ['BossStatement/GetSaleChannel', report, '0.sales', '0.children.0.sales', '0.children.0.profit'],
  ['BossStatement/GetCustomerType', report, '0.sales', '0.profit'],
  ['BossStatement/GetPopularSku', report, '0.profitRate'],
  ['BossStatement/GetSellerRank', report, '0.sales', '0.profit', '0.profitRate'],
  ['BossStatement/GetBuyerRank', report, '0.profit', '0.feedbackRate'],
])('%s hides what is sensitive', async (operation, body, ...hidden) => {
  const read = async (ask: Ask) => {
    const { data } = await ask(operation, body)
    return hidden.map((path) => path.split('.').reduce((value, key) => value?.[key], data) ?? '***')
  }
  expect(await read(boss)).not.toContain('***')
  expect(await read(colleague)).toEqual(hidden.map(() => '***'))
})

it.each<[operation: string, body?: object, who?: () => Ask]>([
  ['PeerAllocation/GetAllocationInfo', { id: sent.id }],
  ['PeerAllocation/GetSetStorageInfo', { id: stored.id }],
  ['PeerAllocation/GetAllotMerchantList', { type: 1 }],
  ['ProductAccessory/AddProductAccessoryInfo', { name: '防尘袋 2' }],
  ['OtherCostType/AddOtherCostTypeInfo', { name: '打蜡' }],
  ['Product/GetRecycledList'],
  ['Shop/AddFenAdRegInfo', { shopName: '壹藏名品', mobile: '13800000000' }],
  [
    'PeerAllocation/AddAllocation',
    { priceType: 1, products: [merchant.goods.find(({ status }) => status === 3)!.id] },
    () => colleague,
  ],
  ['Order/SaveOrderInfoNew', { id: orders[0]!.id }, () => colleague],
  ['DepositMatch/SaveDepositMatch', { id: match!.id }, () => colleague],
])('%s asks for its right', async (operation, body, who = () => sales) => {
  expect((await who()(operation, body)).code).toBe(100401)
})

it.each<[who: string, operation: string, body: object]>([
  ['xukai', 'PurchasingChannels/AddPurchasingChannels', { name: '海外代购', status: 1 }],
  ['xukai', 'Customers/GetCustomerNameByIds', { ids: [customers[0]!.customerId] }],
  ['tangli', 'CustomerWallet/GetBalance', { customerId: customers[0]!.customerId }],
])('lets %s do her work: %s', async (who, operation, body) => {
  const { code, data } = await (await signIn(who))(operation, body)
  expect([code, data]).toEqual([200, expect.anything()])
})

const waiting = deposits.find((one) => one.kind === 'matched' && one.lines.some(isWaiting))!
const reserved = deposits.findLast((one) => one.kind === 'booked' && stateOf(one) === 1)!
const undelivered = orders.findLast((one) => !one.parcel.done && !isCancelled(one))!
const appraised = merchant.services.find((one) => one.kind === 'appraisal' && one.state === 'running')!
const unsent = purchaseReturns.find((one) => !one.parcel.done)!
const unpaid = settlements.find((one) => !isPaid(one) && activeLines(one).length)!
it.each<[who: string, operation: string, body: object]>([
  ['fengyu', 'ConsignmentSettlement/SaveSettlementOrder', { id: unpaid.id, settlementDate: unpaid.day }],
  ['fengyu', 'ConsignmentSettlement/CancelSettlementOrder', { id: unpaid.id, detailsId: [] }],
  ['xukai', 'PurchaseReturn/SavePurchaseReturnInfo', { id: unsent.id, returnTime: unsent.day, receivablesInfo: {} }],
  ['xukai', 'PurchaseReturn/SaveShipmentInfo', { id: unsent.id, shipment: pickUp() }],
  ['tangli', 'BookedOrder/SaveBookedOrder', { id: reserved.id }],
  ['tangli', 'BookedOrder/CancelBookedOrder', { id: reserved.id }],
  ['tangli', 'DepositMatch/SaveDepositMatch', { id: waiting.id }],
  ['tangli', 'DepositMatch/FindProduct', { id: waiting.id, productId: waiting.lines[0]!.good.id }],
  ['tangli', 'DepositMatch/AgainMatch', { id: waiting.id }],
  ['tangli', 'DepositMatch/CancelMatch', { id: waiting.id, cancelReason: 1 }],
])('lets %s, who lacks its function, see the document, but refuses %s', async (who, operation, body) => {
  const ask = await signIn(who)
  const [area] = operation.split('/')
  const details = { ConsignmentSettlement: 'GetSettlementOrderDetails', PurchaseReturn: 'GetPurchaseReturnDetails' }
  const read = { ...details, BookedOrder: 'GetBookedOrderDetails', DepositMatch: 'GetDepositMatchDetails' }[area!]
  expect(await ask(`${area}/${read}`, body)).toMatchObject({ code: 200 })
  expect(await ask(operation, body)).toMatchObject({ code: 100401 })
})

it('refuses to send goods back to their provider over the parcel, too', async () => {
  const ask = await signIn('xukai')
  const sent = await ask('Logistics/SaveLogisticsStatus', { id: unsent.parcel.id, status: 1 })
  expect(sent).toMatchObject({ code: 100401 })
})

it('names what was settled for an item only to who settles', async () => {
  const costs = async (who: string) => {
    const { data } = await (await signIn(who))('ConsignmentSettlement/GetSettlementOrderDetails', { id: unpaid.id })
    return data.details[0].products[0].costShowPrice
  }
  expect([await costs('sales'), await costs('xukai')]).toEqual([expect.any(Number), null])
})

it.each<[who: string, operation: string, body: object]>([
  ['qianlei', 'PurchaseReturn/SavePurchaseReturnInfo', { id: unsent.id, returnTime: unsent.day, receivablesInfo: {} }],
  ['qianlei', 'PurchaseReturn/SaveShipmentInfo', { id: unsent.id, shipment: pickUp() }],
  ['tangli', 'ConsignmentSettlement/SaveSettlementOrder', { id: unpaid.id, settlementDate: unpaid.day }],
  [
    'tangli',
    'ConsignmentSettlement/CancelSettlementOrder',
    { id: unpaid.id, detailsId: activeLines(unpaid).map(({ line }) => line.good.id) },
  ],
  ['sales', 'DepositMatch/AgainMatch', { id: waiting.id }],
  ['sales', 'DepositMatch/FindProduct', { id: waiting.id, productId: waiting.lines[0]!.good.id }],
  ['sales', 'DepositMatch/CancelMatch', { id: waiting.id, cancelReason: 1 }],
  ['sales', 'BookedOrder/CancelBookedOrder', { id: reserved.id }],
  ['manman', 'Order/CancelOrder', { id: undelivered.id, isDeposit: 1 }],
  ['manman', 'DailyExpense/DelExpenseInfo', { id: merchant.dailyEntries.at(-1)!.id }],
  ['manman', 'Appraisal/CancelAppraisal', { id: appraised.id, reason: 1 }],
])('lets %s, who may see the document, do this: %s', async (who, operation, body) => {
  expect(await (await signIn(who))(operation, body)).toMatchObject({ code: 200 })
})

it.each<[cancel: string, document: { id: string } | undefined, history: string]>([
  ['Order/CancelOrder', orders.find((one) => !one.parcel.done && !isCancelled(one)), 'Order'],
  ['BookedOrder/CancelBookedOrder', deposits.find((one) => one.kind === 'booked' && stateOf(one) === 1), 'BookedOrder'],
  ['DepositMatch/CancelMatch', deposits.find((one) => one.kind === 'matched' && stateOf(one) === 1), 'DepositMatch'],
])('%s tells in the history to which account it was, but not everybody', async (cancel, document, history) => {
  const account = '招商银行 6214'
  expect(await boss(cancel, { id: document!.id, isDeposit: 2, account, cancelReason: 1 })).toMatchObject({ code: 200 })
  const contentOf = async (ask: Ask) => {
    const [{ contents }] = (await ask(`${history}/GetOperatingRecord`, { id: document!.id })).data.list
    return contents.find(({ label }: { label: string }) => label === '客户收款账户').content
  }
  expect([await contentOf(boss), await contentOf(colleague)]).toEqual([account, '***'])
})

/** An employee who gets these rights instead of those of her role. */
function employeeWith(login: string, rights: string) {
  const user = merchant.employees.find(({ userLogin }) => userLogin === login)!
  roleOf({ merchant, user }).powers = powersOf(new Set(rights.split(' ')))
  return { world, merchant, user, token: '' }
}

const functions = ['sale_bill', 'sale_order', 'sale_aftermarket', 'sale_logistics']
const [cancelled, sold] = [orders.find(isCancelled)!, orders.find(({ cases }) => cases.length)!]
const returned = merchant.afterSales.find((one) => one.parcel)!
it.each<[operation: string, body: object, ...allowed: string[]]>([
  ['Order/SaveOrderInfoNew', { id: cancelled.id }, 'sale_bill', 'sale_order'],
  ['Order/CancelOrder', { id: cancelled.id }, 'sale_bill', 'sale_order'],
  ['Order/SaveOrderShipmentInfo', { id: cancelled.id }, 'sale_bill', 'sale_order', 'sale_logistics'],
  ['Logistics/SaveLogisticsStatus', { id: sold.parcel.id, status: 2 }, 'sale_bill', 'sale_order', 'sale_logistics'],
  ['AfterSales/SaveOrderShipmentInfo', { id: returned.id }, 'sale_aftermarket', 'sale_logistics'],
  [
    'Logistics/SaveLogisticsStatus',
    { id: returned.parcel!.id, status: returned.parcel!.done ? 2 : 1 },
    'sale_aftermarket',
    'sale_logistics',
  ],
])('%s is left to who has a function for it, whoever else sees the document', (operation, body, ...allowed) => {
  const isAllowed = (right: string) => {
    const others = 'products_identify_manage business_order_view_all business_order_edit_all'
    try {
      operations[`/api/${operation}`]!(body as never, employeeWith('fengyu', `${right} ${others}`))
    } catch (refusal) {
      return (refusal as Refusal).code !== 100401
    }
    return true
  }
  expect(functions.filter(isAllowed)).toEqual(allowed)
})

it('shows what is on its way to a warehouse to who sees only that one', () => {
  const transfer = merchant.transfers.find((one) => !isArrived(one))!
  const keeper = employeeWith('qianlei', 'products_stocktransfer products_manage_select_specify_warehouse')
  const seesIn = (wanted: string) => {
    for (const place of merchant.warehouses) {
      place.deptIds.clear()
      place.userIds = new Set(place.warehouseId === wanted ? [keeper.user.userId] : [])
    }
    return visibleTransfers(keeper).includes(transfer)
  }
  const passed = [transfer.to.id, ...transfer.lines.map(({ from }) => from.id)]
  expect(passed.map(seesIn)).toEqual(passed.map(() => true))
  expect(seesIn(merchant.warehouses.find(({ warehouseId }) => !passed.includes(warehouseId))!.warehouseId)).toBe(false)
})

it.each([
  ['peer', 2],
  ['direct', 1],
])('shows who may see %s customers no others', (range, type) => {
  const seen = customers.filter(seesCustomer(employeeWith('fengyu', `sale_customer sale_customer_${range}`)))
  expect([...new Set(seen.map(({ customerType }) => customerType))]).toEqual([type])
})

it.each([
  ['products_add', 'Select'],
  ['products_identify_manage', 'Select'],
  ['products_maintain_manage', 'Select'],
  ['products_allocate', 'Select'],
  ['products_purchasereturn', 'Choice'],
] as const)('lets who has %s and manages no customers choose any in his form', (right, kind) => {
  const offered = (rights: string) =>
    picking[`/api/Customers/GetCustomers${kind}List`]!({} as never, employeeWith('fengyu', rights))
  expect(offered(right)).toEqual(offered('sale_customer_all'))
  expect(offered(`${right} sale_customer_oneself`)).toMatchObject({ total: 0 })
})

it('shows a bookkeeper who manages no customers their wallets and accounts, and nothing else about them', () => {
  const keeper = employeeWith('fengyu', 'finance_payment')
  const { customerId, name, account } = customers.find(({ customerId }) => reachable.has(customerId))!
  expect(wallet['/api/CustomerWallet/GetBalance']!({ customerId }, keeper)).toMatchObject({ freezeAmount: 0 })
  expect(picking['/api/Customers/GetCustomerNameByIds']!({ ids: [customerId] }, keeper)).toEqual([
    { id: customerId, name, account },
  ])
  expect(() => customerForm['/api/Customers/GetCustomerInfo']!({ id: customerId }, keeper)).toThrow('客户不存在')
})

it('lets who sends parcels, but manages no documents, send those of all sales', () => {
  const { id } = orders.find(({ parcel }) => parcel.done)!.parcel
  const seen = (rights: string) => () =>
    logistics['/api/Logistics/GetLogisticsDetails']!({ id }, employeeWith('fengyu', rights))
  const clerk = 'sale_logistics products_manage_select_all_warehouse'
  expect(seen(clerk)()).toMatchObject({ id })
  expect(seen(`${clerk} business_order_view_oneself`)).toThrow('暂无该项数据查看权限')
})

it.each(['sale_bill', 'sale_booked', 'sale_match'])('lets who has only %s create her buyer, and see him', (right) => {
  const seller = employeeWith('fengyu', right)
  const [{ shopId }, { id: customerSource }] = [merchant.shops[0]!, merchant.entries.customerSources[0]!]
  const create = (createWay: number) =>
    customerForm['/api/Customers/AddCustomerInfo']!(
      { name: '新客', codeName: right, shopId, customerSource, createWay } as never,
      seller,
    )
  expect(() => create(1)).toThrow('暂无该项数据查看权限')
  const { customerCode } = create(3) as { customerCode: string }
  expect(seesCustomer(seller)(customers.find(({ customerId }) => customerId === customerCode)!)).toBe(true)
})

it('shows who may only bill the payment codes of her own sales', () => {
  const seller = employeeWith('fengyu', 'sale_bill')
  const [own, other] = orders as [(typeof orders)[0], (typeof orders)[0]]
  own.creatorId = seller.user.userId
  const codesOf = ({ id }: typeof own) =>
    gathering['/api/ReceivableManage/GetColQrCodeUrls']!({ vnxBusType: 'order', vnxOrderCode: id } as never, seller)
  expect(codesOf(own)).toEqual(expect.any(Array))
  expect(() => codesOf(other)).toThrow('暂无该项数据查看权限')
})

it("lets a seller bill her reservation for a colleague's customer", () => {
  const seller = employeeWith('fengyu', 'sale_bill sale_customer_oneself business_order_view_oneself')
  const deposit = deposits.find(({ kind, lines }) => kind === 'booked' && lines.length && lines.every(isWaiting))!
  const products = deposit.lines.map(({ good, count }) => ({ id: good.id, dealPrice: '90000', count: String(count) }))
  const deal = deposit.lines.reduce((sum, { count }) => sum + 90000 * count, 0)
  const bill = () =>
    sell(seller, {
      customerId: deposit.customerId,
      shopId: deposit.shopId,
      saleChannel2Id: deposit.channelId,
      bookedOrderId: deposit.id,
      shipmentStatus: 2,
      products,
      dealAmount: String(deal),
      depositAmount: depositsSum(deposit).toFixed(),
      receivables: depositsSum(deposit).times(-1).plus(deal).toFixed(),
    })
  deposit.mainSellerId = undefined
  expect(bill).toThrow('暂无该项数据查看权限')
  deposit.mainSellerId = seller.user.userId
  expect(bill().customerId).toBe(deposit.customerId)
})

it('counts on the home of an employee what came back to her, not to others', () => {
  const [{ order, lines }] = merchant.afterSales as [(typeof merchant.afterSales)[0]]
  merchant.afterSales = [{ ...merchant.afterSales[0]!, kind: 1, day: stamp().slice(0, 10) }]
  for (const role of merchant.roles)
    if (role.name === '销售') role.powers = powersOf(new Set(['business_order_view_oneself']))
  const [own, other] = merchant.employees.filter(({ userLogin }) => ['sales', 'sunjia'].includes(userLogin))
  Object.assign(order, { creatorId: own!.userId, mainSellerId: own!.userId, subSellerIds: [] })
  const refunds = [own!, other!].map((user) =>
    statement['/api/BossStatement/GetDailyData']!({} as never, { world, merchant, user, token: '' }),
  )
  expect(refunds).toMatchObject([{ refund: lines[0]!.line.count }, { refund: 0 }])
})

const operations = joined(b2b, chat, selling, afterSales, logistics)
it.each<[operation: string, query: object]>([
  ['HistoryMessage/Query', { targetId: SuperTargetId, keyWord: '' }],
  ['HistoryMessage/QueryHistoryMessageImage', { targetId: SuperTargetId, keyWords: '', includeDays: 30 }],
  ['HistoryMessage/MessageOverview', { messageId: world.chat.messages[0]!.uid, rank: 20 }],
  ['User/QueryUserList', {}],
  ['User/GetUserInfoInDb', {}],
  ['User/GetUserInfo', { userId: world.merchants[1]!.employees[0]!.userId }],
  ['User/GetOtherMerchantMemberInGroupList', { userId: world.merchants[1]!.employees[0]!.userId }],
])("shows nothing of the dealers' group to who has lost the right to it: %s", (operation, query) => {
  const read = (rights: string) => () =>
    operations[`/IM/api/${operation}`]!(query as never, employeeWith('fengyu', rights))
  expect(read('peer_group')).not.toThrow()
  expect(read('products_manage')).toThrow('暂无该项数据查看权限')
})

it.each([
  ['AultraGroup/AddUltralGroupUserBanned', '不可禁言自己'],
  ['AultraGroup/DelUltralGroupUserBanned', '不可解除自己的禁言'],
  ['User/CloseShop', '不可禁言自己的店铺'],
  ['User/ReOpenShop', '不可解除自己店铺的禁言'],
])("lets a manager of the dealers' group mute others, and lift that, but not himself: %s", (operation, refusal) => {
  const manager = { world, merchant, user: merchant.employees[0]!, token: '' }
  const change = (userId: string, shopMerchantCode: string) => () =>
    operations[`/IM/api/${operation}`]!({ userIds: [userId], period: 30, shopMerchantCode } as never, manager)
  expect(change(merchant.employees[1]!.userId, world.merchants[1]!.merchantId)).not.toThrow()
  expect(change(manager.user.userId, merchant.merchantId)).toThrow(refusal)
})

it.each(['Img', ''])("%sSearchProductList hides the merchant's own prices for peers, and only those", (kind) => {
  const own = merchant.goods.find((good) => good.status === 3 && Number(good.peerPrice) > 100)!
  offerToPeers(own, true)
  const query = { page_index: 1, page_size: 500, imgUrl: own.imgUrlList[0]!.url }
  const pricesFor = (rights: string) => {
    const search = operations[`/api/B2BProducts/${kind}SearchProductList`]!
    const { list } = search(query as never, employeeWith('fengyu', rights)) as { list: B2BProduct[] }
    const isOwn = ({ productId }: B2BProduct) => merchant.goods.some(({ id }) => id === productId)
    return [true, false].map((own) => new Set(list.filter((row) => isOwn(row) === own).map((row) => row.peerPrice)))
  }
  const [known, others] = pricesFor('products_manage_peerprice')
  expect([...known!]).toContain(Number(own.peerPrice))
  expect(others!.size).toBeGreaterThan(0)
  expect(pricesFor('products_manage')).toEqual([new Set(['***']), others])
})
