import { AfterSaleKind } from '@/models/after-sale'
import { isOffShelf } from '@/models/good/states'
import { bySF } from '@/models/logistics'
import { isStillSold } from '@/models/order/states'
import { maxDeduction, pointsFor, ruleOfSales } from '@/models/points'
import { day } from '../utils/time.ts'
import { isWaiting } from '../store/deposits.ts'
import type { Good } from '../store/goods.ts'
import { type Collection, payByCode, pointsOf } from '../store/money.ts'
import type { Order } from '../store/orders.ts'
import { collectionsOf, openPayments, payDocument } from '../store/payments.ts'
import { waitingItems } from '../store/settlements.ts'
import type { Desk } from './shop.ts'

const prices = [1000, 900, 333.33, 50]
const code = { money: (amount: number) => Math.round(amount * 100) / 100 }
const add = (...amounts: number[]) => code.money(amounts.reduce((sum, amount) => sum + amount, 0))

/** Ways to pay an amount: whole, in parts, not at all and too much; in cash, by a code or with the wallet. */
function payment({ merchant, one }: Desk, due: number) {
  const [till, scanner] = merchant.accounts.map(({ id: accountId }) => (amount: number) => ({
    accountId,
    amount: String(amount),
    colType: accountId === merchant.accounts[0]!.id ? 1 : 2,
  })) as [(amount: number) => object, (amount: number) => object]
  const half = code.money(due / 2)
  const [accounts, walletAmount] = one<[object[], number]>([
    [[till(due)], 0],
    [[], 0],
    [[till(half)], 0],
    [[scanner(due)], 0],
    [[], Math.min(due, 300)],
    [[till(half), scanner(add(due, -half))], 0],
    [[till(half)], Math.min(add(due, -half), 300)],
    [[till(process.env.EXACT ? due : add(due, 100))], 0],
  ])
  return { accounts: due > 0 ? accounts : [], walletAmount: due > 0 ? walletAmount : 0, imgList: [] }
}
/** A saved collection with a payment more, a payment less, or another part from the wallet. */
function collectionAnew(desk: Desk, { accounts, walletAmount }: Collection, due: number) {
  const more = payment(desk, due)
  return desk.one([
    { ...more, accounts: [...accounts, ...more.accounts], walletAmount: Number(walletAmount) },
    { ...more, accounts: accounts.slice(1), walletAmount: Number(walletAmount) },
    { ...more, accounts },
  ])
}

const stock = ({ merchant }: Desk) => merchant.goods.filter((good) => !good.deleteTime && !isOffShelf(good))
const pieces = ({ number }: Desk, { productCount }: Good) => productCount - number(Math.max(productCount - 1, 0))
const who = ({ merchant, one }: Desk) => one(merchant.customers).customerId
const shipment = { ...bySF(), expressNo: 'SF1', tailNumber: '0001' }
const where = ({ merchant }: Desk) => ({ shopId: merchant.shops[0]!.shopId, saleChannel2Id: '101', memo: '' })
/** Whether money that is paid back goes into the customer's wallet, or to his account. */
const way = ({ one }: Desk) => one([{ isDeposit: 1 }, { isDeposit: 2, account: 'a', customerAccount: 'a' }])

function reservation(desk: Desk, goods: { id: string; count: number }[]) {
  const [depositPrice, estimatePrice] = [desk.one([200, 0, 133.33]), 1000]
  const count = goods.reduce((sum, good) => sum + good.count, 0)
  return {
    ...where(desk),
    products: goods.map(({ id, count }) => ({ id, count, depositPrice, estimatePrice, sellPrice: 1000 })),
    estimateAmount: estimatePrice * count,
    depositAmount: code.money(depositPrice * count),
  }
}
const wish = (desk: Desk) => ({
  ...where(desk),
  id: '',
  budgetAmount: '1000',
  depositAmount: desk.one([200, 0]),
  matchCycle: '30',
  requirements: '',
  imgUrlList: [],
  productInfo: { name: '包', brand: { id: '1' }, category: { id: '1' }, newOrold: { id: '1' } },
})

/** The form of a sale with these goods, with its sums. */
function sale(
  desk: Desk,
  customerId: string,
  goods: { id: string; count: number; depositPrice?: string }[],
  more: object = {},
) {
  const dealPrice = desk.one(prices)
  const count = goods.reduce((sum, good) => sum + good.count, 0)
  const [deal, deposit] = [
    code.money(dealPrice * count),
    add(...goods.map((good) => Number(good.depositPrice ?? 0) * good.count)),
  ]
  const rule = ruleOfSales(desk.merchant.pointRule)
  const most = maxDeduction(rule, pointsOf(desk.merchant, customerId), String(deal), String(deposit))
  const pointDeductAmount = desk.one([0, most])
  const receivables = add(deal, -deposit, -pointDeductAmount)
  return {
    ...where(desk),
    customerId,
    products: goods.map(({ id, count }) => ({ id, count: String(count), dealPrice: String(dealPrice) })),
    dealAmount: String(deal),
    depositAmount: String(deposit),
    pointDeductAmount,
    usePoint: pointsFor(String(pointDeductAmount), rule),
    receivables: String(receivables),
    receivablesInfo: payment(desk, receivables),
    shipmentStatus: desk.one([1, 2]),
    ...more,
  }
}
const kept = ({ lines, cases }: Order) => [...lines, ...cases.flatMap(({ outgoing }) => outgoing)].filter(isStillSold)
const afterSale = (desk: Desk, order: Order) => ({
  orderId: order.id,
  sponsorTime: day(),
  memo: '',
  shipmentStatus: desk.one([1, 2]),
  products: [],
  ...way(desk),
})
const service = (desk: Desk) => {
  const [cost, income] = desk.one([
    ['', ''],
    ['80', ''],
    ['', '120'],
  ])
  return {
    money: {
      hasCost: cost ? 1 : 2,
      hasIncome: income ? 1 : 2,
      account: 'a',
      receivablesInfo: income ? payment(desk, Number(income)) : undefined,
    },
    values: { cost, income },
  }
}

type Step = (desk: Desk) => unknown
/** Everything that a shop does, by area. Steps choose from what there is, also what the servers then refuse. */
export const areas: Record<string, Record<string, Step>> = {
  goods: {
    'take an item into stock': (desk) =>
      desk.ask('Product/AddProductInfo', {
        name: `${desk.merchant.name}包${desk.merchant.goods.length + 1}`,
        productCount: '1',
        status: desk.one([3, 1, 2]),
        wareHouseId: desk.one(desk.merchant.warehouses).warehouseId,
        productSource: desk.one(['2', '3']),
        productProvider: who(desk),
        buyerId: desk.merchant.employees[0]!.userId,
        costPrice: '500',
        sellPrice: '1000',
        peerPrice: '800',
      }),
    'change a price': (desk) =>
      desk.ask('Product/SavePriceInfo', [
        { id: desk.latest(stock(desk)).id, priceType: desk.one([1, 2]), price: '600', remark: '' },
      ]),
    'put goods on the shelf or take them off': (desk) =>
      desk.ask('Product/SaveStatusInfo', { ids: desk.some(stock(desk)).map(({ id }) => id), status: desk.one([3, 1]) }),
    'move an item in its form': (desk) =>
      desk.ask('Product/SaveProductInfo', {
        id: desk.latest(stock(desk)).id,
        updateTime: Date.now(),
        wareHouseId: desk.latest(desk.merchant.warehouses).warehouseId,
      }),
    'delete an item': (desk) => desk.ask('Product/DeleteProductInfo', { id: desk.latest(stock(desk)).id }),
    'restore an item': (desk) =>
      desk.ask('Product/RestoreProductInfo', {
        id: desk.latest(desk.merchant.goods.filter(({ deleteTime }) => deleteTime)).id,
      }),
  },
  reservations: {
    'reserve goods': (desk) => {
      const goods = desk.some(stock(desk)).map((good) => ({ id: good.id, count: pieces(desk, good) }))
      const form = reservation(desk, goods)
      desk.ask('BookedOrder/AddBookedOrder', {
        ...form,
        customerId: who(desk),
        receiptInfo: payment(desk, form.depositAmount),
      })
    },
    'change a reservation': (desk) => {
      const deposit = desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'booked'))
      const goods = deposit.lines.filter(isWaiting)
      const form = reservation(
        desk,
        goods.map(({ good, count }) => ({ id: good.id, count: desk.one([count, count + 1, 1]) })),
      )
      desk.ask('BookedOrder/SaveBookedOrder', {
        ...form,
        id: deposit.id,
        customer: { id: desk.one([deposit.customerId, who(desk)]) },
        receiptInfo: collectionAnew(desk, deposit.collection, form.depositAmount),
      })
    },
    'cancel a reservation': (desk) =>
      desk.ask('BookedOrder/CancelBookedOrder', {
        id: desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'booked')).id,
        cancelMemo: '',
        ...way(desk),
      }),
  },
  sourcing: {
    'source an item': (desk) => {
      const form = wish(desk)
      desk.ask('DepositMatch/AddDepositMatch', {
        ...form,
        customerId: who(desk),
        receiptInfo: payment(desk, form.depositAmount),
      })
    },
    'change a sourcing order': (desk) => {
      const deposit = desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'matched'))
      const form = wish(desk)
      desk.ask('DepositMatch/SaveDepositMatch', {
        ...form,
        id: deposit.id,
        customerId: desk.one([deposit.customerId, who(desk)]),
        receiptInfo: collectionAnew(desk, deposit.collection, form.depositAmount),
      })
    },
    'find the sourced item': (desk) =>
      desk.ask('DepositMatch/FindProduct', {
        id: desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'matched')).id,
        productId: desk.latest(stock(desk)).id,
      }),
    'source again': (desk) =>
      desk.ask('DepositMatch/AgainMatch', {
        id: desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'matched')).id,
      }),
    'cancel a sourcing order': (desk) =>
      desk.ask('DepositMatch/CancelMatch', {
        id: desk.latest(desk.merchant.deposits.filter(({ kind }) => kind === 'matched')).id,
        cancelMemo: '',
        cancelReason: 1,
        ...way(desk),
      }),
  },
  sales: {
    'sell goods': (desk) => {
      const goods = desk.some(stock(desk)).map((good) => ({ id: good.id, count: pieces(desk, good) }))
      desk.ask('Order/AddOrderInfoNew', sale(desk, who(desk), goods))
    },
    'sell reserved or sourced goods': (desk) => {
      const deposit = desk.latest(desk.merchant.deposits.filter(({ lines }) => lines.some(isWaiting)))
      const goods = desk.some(deposit.lines.filter(isWaiting)).map(({ good, count, depositPrice }) => ({
        id: good.id,
        count: count - desk.number(count - 1),
        depositPrice,
      }))
      const form = sale(desk, desk.one([deposit.customerId, who(desk)]), goods, {
        [deposit.kind === 'booked' ? 'bookedOrderId' : 'depositMatchId']: deposit.id,
      })
      desk.ask('Order/AddOrderInfoNew', form)
    },
    'change a sale': (desk) => {
      const order = desk.latest(desk.merchant.orders)
      const lines = order.lines.filter(isStillSold)
      const dealPrice = desk.one([Number(lines[0]?.dealPrice ?? 0), ...prices])
      const deal = lines.map(({ count }) => dealPrice * count)
      const deposit = lines.map(({ depositPrice, count }) => Number(depositPrice) * count)
      const receivables = add(...deal, -add(...deposit), -order.pointDeductAmount)
      desk.ask('Order/SaveOrderInfoNew', {
        ...where(desk),
        id: order.id,
        customerId: desk.one([order.customerId, who(desk)]),
        products: lines.map(({ good, count }) => ({ id: good.id, count: String(count), dealPrice: String(dealPrice) })),
        receivables: String(receivables),
        receivablesInfo: collectionAnew(desk, order.collection, receivables),
      })
    },
    'cancel a sale': (desk) =>
      desk.ask('Order/CancelOrder', { id: desk.latest(desk.merchant.orders).id, cancelMemo: '', ...way(desk) }),
    'send a sale': (desk) =>
      desk.ask('Order/SaveOrderShipmentInfo', { id: desk.latest(desk.merchant.orders).id, shipment }),

    'change what was collected': (desk) => {
      const [vnxBusType, documents] = desk.one([
        ['order', desk.merchant.orders] as const,
        ['bookedorder', desk.merchant.deposits.filter(({ kind }) => kind === 'booked')] as const,
        ['depositmatch', desk.merchant.deposits.filter(({ kind }) => kind === 'matched')] as const,
      ])
      const { id: orderCode, collection } = desk.latest<{ id: string; collection: Collection }>(documents)
      desk.ask('Receivables/ModifyReceivablesInfo', {
        ...collectionAnew(desk, collection, desk.one([100, 1000])),
        vnxBusType,
        orderCode,
      })
    },
    'a customer pays a code': (desk) => {
      const codes = collectionsOf(desk.merchant).flatMap(({ accounts }) =>
        accounts.filter(({ colType }) => colType === 2),
      )
      const { settlementAccountNo } = desk.latest(codes)
      desk.sent.push(`pay ${settlementAccountNo}`)
      payByCode(collectionsOf(desk.merchant), settlementAccountNo)
    },
    'void a code': (desk) => {
      const codes = collectionsOf(desk.merchant).flatMap(({ accounts }) =>
        accounts.filter(({ colType }) => colType === 2),
      )
      desk.ask('ReceivableManage/CloseQrOrder', { vnxRecAccountNo: desk.latest(codes).settlementAccountNo })
    },
    'pay out what is owed': (desk) => {
      const payment = desk.latest(openPayments(desk.merchant))
      desk.sent.push(`pay out ${payment.showCode}`)
      payDocument(desk.context, payment)
    },

    'take goods back': (desk) => {
      const order = desk.latest(desk.merchant.orders)
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...afterSale(desk, order),
        afterSalesType: AfterSaleKind.RETURN,
        returnProducts: desk.some(kept(order)).map(({ good, count }) => ({ id: good.id, count: String(count) })),
      })
    },
    'exchange goods': (desk) => {
      const order = desk.latest(desk.merchant.orders)
      const back = desk.some(kept(order)).map(({ good, count }) => ({ id: good.id, count: String(count) }))
      const out = desk.latest(stock(desk))
      const [count, dealPrice] = [pieces(desk, out), desk.one([...prices, 2000])]
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...afterSale(desk, order),
        afterSalesType: AfterSaleKind.EXCHANGE,
        returnProducts: back,
        products: [{ id: out.id, count: String(count), dealPrice: String(dealPrice) }],
        receivablesInfo: payment(desk, desk.one([100, 1000])),
      })
    },
    'refund a part': (desk) => {
      const order = desk.latest(desk.merchant.orders)
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...afterSale(desk, order),
        afterSalesType: AfterSaleKind.REFUND,
        returnProducts: order.lines
          .filter(isStillSold)
          .map(({ good, count }) => ({ id: good.id, count: String(count) })),
        refund: desk.one(['100', '33.33', '900']),
      })
    },
    'change an after-sale': (desk) => {
      const { id, kind, payment: paid, collection } = desk.latest(desk.merchant.afterSales)
      desk.ask('AfterSales/SaveAfterSalesInfo', {
        id,
        sponsorTime: day(),
        memo: '',
        ...(kind === AfterSaleKind.REFUND && { afterSalesAmount: desk.one([-50, -200]) }),
        ...(paid && { customerAccount: 'b' }),
        ...(collection && { receivablesInfo: collectionAnew(desk, collection, 100) }),
      })
    },
    'receive what comes back': (desk) =>
      desk.ask('AfterSales/SaveOrderShipmentInfo', { id: desk.latest(desk.merchant.afterSales).id, shipment }),
    'tick a parcel, or undo that': (desk) => {
      const { id, done } = desk.latest(desk.merchant.parcels)
      desk.ask('Logistics/SaveLogisticsStatus', { id, status: done ? 2 : 1 })
    },

    'settle with a consignor': (desk) => {
      const { good, order, count } = desk.latest(waitingItems(desk.merchant))
      desk.ask('ConsignmentSettlement/AddSettlementOrder', {
        customerId: good.productProvider,
        settlementDate: day(),
        customerAccount: 'a',
        memo: '',
        products: [{ id: good.id, orderNo: order.id, saleType: 1, count: String(count) }],
        settlementAmount: Number(good.costPrice) * count,
      })
    },
    'cancel a settlement': (desk) => {
      const { id, lines } = desk.latest(desk.merchant.settlements)
      desk.ask('ConsignmentSettlement/CancelSettlementOrder', {
        id,
        detailsId: lines.map(({ line }) => line.good.id),
        cancelMemo: '',
      })
    },
  },
  transfers: {
    'send goods to another warehouse': (desk) =>
      desk.ask('StockTransfer/AddTransferInfo', {
        warehouseId: desk.latest(desk.merchant.warehouses).warehouseId,
        memo: '',
        inTransitStatus: 2,
        products: desk.some(stock(desk)).map((good) => ({ id: good.id, count: String(pieces(desk, good)) })),
      }),
    'take a transfer in': (desk) =>
      desk.ask('StockTransfer/ConfirmTransfer', {
        id: desk.latest(desk.merchant.transfers).id,
        type: desk.one([2, 1]),
      }),
    'move a transfer back': (desk) => {
      const { id, lines } = desk.latest(desk.merchant.transfers)
      const products = lines.map(({ itemId, count }) => ({ id: itemId, count: String(count) }))
      desk.ask('StockTransfer/AddBacktrackInfo', { id, inTransitStatus: 2, products })
    },
    'note the courier of goods in transit': (desk) =>
      desk.ask('ProductLogistics/AddLogisticsInfo', {
        productId: desk.latest(stock(desk)).id,
        deliveryType: 2,
        tailNumber: '',
        imgUrl: '',
        video: '',
        remark: '',
      }),
    'receive goods in transit': (desk) =>
      desk.ask('Logistics/SaveProductDelivery', { id: desk.latest(desk.merchant.parcels).id, type: desk.one([2, 1]) }),
  },
  loans: {
    'lend goods to the other merchant': (desk) =>
      desk.ask('PeerAllocation/AddAllocation', {
        priceType: 3,
        imgType: 3,
        hasOldProductShowCode: 1,
        remark: '',
        products: desk.some(stock(desk)).map(({ id }) => id),
      }),
    'take lent goods in': (desk) => {
      const batch = desk.latest(desk.world.allocations.filter(({ sender }) => sender !== desk.merchant))
      if (!batch.receiver) desk.ask('PeerAllocation/ExtractAllocation', { code: batch.code })
      desk.ask('PeerAllocation/SetStorage', {
        id: batch.id,
        provider: who(desk),
        payAccount: '',
        warehouse: desk.one(desk.merchant.warehouses).warehouseId,
        tag: [],
        priceType: 2,
        source: desk.one(['4', '5']),
        remark: '',
        storageStatus: 1,
      })
    },
    'delete a loan': (desk) =>
      desk.ask('PeerAllocation/DelAllocationById', {
        id: desk.latest(desk.world.allocations.filter(({ sender }) => sender === desk.merchant)).id,
      }),
  },
  'purchase returns': {
    'return goods to their provider': (desk) => {
      const good = desk.latest(desk.merchant.goods)
      desk.ask('PurchaseReturn/AddPurchaseReturn', {
        customerId: good.productProvider,
        returnTime: day(),
        reason: 4,
        memo: '',
        products: [{ id: good.id, count: String(pieces(desk, good)) }],
        shipmentStatus: desk.one([1, 2]),
        shipment,
      })
    },
    'send goods to their provider': (desk) =>
      desk.ask('PurchaseReturn/SaveShipmentInfo', { id: desk.latest(desk.merchant.purchaseReturns).id, shipment }),
  },
  counts: {
    'begin a count': (desk) =>
      desk.ask('StockCheck/AddCheckPlanInfo', {
        warehouseId: [desk.one(desk.merchant.warehouses).warehouseId],
        lockStatus: desk.one([1, 2]),
      }),
    'count an item': (desk) =>
      desk.ask('StockCheck/SaveCheckInfoById', {
        id: desk.latest(desk.merchant.countPlans).id,
        productId: desk.latest(desk.merchant.goods).id,
        quantity: desk.one([1, 0]),
        remark: '',
      }),
    'end a count': (desk) => desk.ask('StockCheck/SaveCheckPlanInfo', { id: desk.latest(desk.merchant.countPlans).id }),
    'delete a count': (desk) =>
      desk.ask('StockCheck/DelCheckPlanById', { id: desk.latest(desk.merchant.countPlans).id }),
  },
  appraisals: {
    'begin an appraisal': (desk) => {
      const { money, values } = service(desk)
      const type = desk.one(['Interior', 'External'])
      desk.ask(`Appraisal/Add${type}Appraisal`, {
        ...money,
        status: desk.one([2, 1]),
        serverType: 1,
        startTime: day(),
        cycle: '3',
        customer: type === 'External' ? who(desk) : undefined,
        isTransfer: 1,
        products: [
          {
            ...values,
            ...(type === 'Interior' && { id: desk.latest(stock(desk)).id }),
            warehouseId: desk.latest(desk.merchant.warehouses).warehouseId,
            appraisalStatus: 1,
          },
        ],
      })
    },
    'finish an appraisal': (desk) => {
      const order = desk.latest(desk.merchant.services.filter(({ kind }) => kind === 'appraisal'))
      const { money, values } = service(desk)
      desk.ask(`Appraisal/Save${order.type === 1 ? 'Interior' : 'External'}Appraisal`, {
        ...money,
        id: order.id,
        status: 1,
        products: order.items.map(({ id }) => ({ ...values, id, appraisalStatus: 1 })),
      })
    },
    'cancel an appraisal': (desk) =>
      desk.ask('Appraisal/CancelAppraisal', {
        id: desk.latest(desk.merchant.services.filter(({ kind }) => kind === 'appraisal')).id,
        reason: 1,
      }),
  },
  maintenance: {
    'begin maintenance': (desk) => {
      const { money, values } = service(desk)
      const type = desk.one(['Inner', 'Outer'])
      desk.ask(`Maintain/Add${type}Maintain`, {
        ...money,
        serverType: 1,
        startTime: day(),
        cycle: '3',
        customerId: type === 'Outer' ? who(desk) : '',
        isTransfer: 1,
        remark: '',
        products: [
          {
            ...values,
            ...(type === 'Inner' && { id: desk.latest(stock(desk)).id }),
            wareHouseId: desk.latest(desk.merchant.warehouses).warehouseId,
            projectId: [desk.merchant.entries.maintainProjects[0]!.id],
            imgList: [],
          },
        ],
      })
    },
    'finish maintenance': (desk) => {
      const order = desk.latest(desk.merchant.services.filter(({ kind }) => kind === 'maintenance'))
      const { money, values } = service(desk)
      const maintainerIds = [desk.merchant.employees[0]!.userId]
      desk.ask('Maintain/SaveInnerMaintain', {
        ...money,
        id: order.id,
        status: 1,
        products: order.items.map(({ id, projects }) => ({
          ...values,
          id,
          projects: projects.map((project) => ({ id: project.id, maintainerIds })),
        })),
      })
    },
    'cancel maintenance': (desk) =>
      desk.ask('Maintain/CancelMaintain', {
        id: desk.latest(desk.merchant.services.filter(({ kind }) => kind === 'maintenance')).id,
        reason: 1,
      }),
  },
  'daily book': {
    'note an income or an expense': (desk) => {
      const type = desk.one(desk.merchant.dailyTypes)
      desk.ask('DailyExpense/AddExpenseInfo', {
        ieType: type.kind,
        typeId: type.id,
        shopId: desk.merchant.shops[0]!.shopId,
        date: day(),
        amount: '100',
        account: 'a',
        ...(type.kind === 2 && { receivablesInfo: { ...payment(desk, 100), walletAmount: 0 } }),
      })
    },
    'delete an income or an expense': (desk) =>
      desk.ask('DailyExpense/DelExpenseInfo', { id: desk.latest(desk.merchant.dailyEntries).id }),
  },
}
export const steps: Record<string, Step> = Object.assign({}, ...Object.values(areas))
