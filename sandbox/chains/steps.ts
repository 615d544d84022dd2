/*
 * Turns the choices of a desk into what a shop does in a day, as a table of named steps. A step
 * picks records from the merchant's current documents, fills a form with the helpers of forms.ts
 * and hands it to desk.ask, while a few payments call the store directly. Picking from an empty
 * list throws a refusal, so steps don't test for that themselves. Choices are used up in the order
 * of the calls, so adding, dropping or moving a pick changes what the same choices do afterwards.
 * Nothing is kept here between steps: they meet through the world.
 */
import { AfterSaleKind } from '@/models/after-sale'
import { isInTransit, isOffShelf } from '@/models/good/states'
import { isStillSold } from '@/models/order/states'
import { type BookedProduct, type EditedBooking, BillingStatus } from '@/models/reservation'
import { add, subtract } from '@/utils/money'
import { day, dayBefore } from '../utils/time.ts'
import { isWaiting } from '../store/deposits.ts'
import type { Good } from '../store/goods.ts'
import { type Collection, payByCode } from '../store/money.ts'
import { dueOf } from '../store/orders.ts'
import { collectionsOf, openPayments, payDocument, payFor, unpaidGoods } from '../store/payments.ts'
import { waitingItems } from '../store/settlements.ts'
import {
  afterSale,
  dateOfNext,
  deposits,
  payment,
  paymentAgain,
  prices,
  reservation,
  sale,
  service,
  shipment,
  someCustomer,
  storage,
  total,
  wayBack,
  where,
  wish,
} from './forms.ts'
import type { Desk } from './shop.ts'

/**
 * The list is filtered anew at each call, so a step sees what earlier steps left. Goods in transit
 * aren't filtered out here, and the step in which they arrive picks them from this list.
 */
const stock = ({ merchant }: Desk) => merchant.goods.filter((good) => !good.deleteTime && !isOffShelf(good))
/** All pieces of an item, or some of them. */
const pieces = ({ number }: Desk, { productCount }: Good) => productCount - number(Math.max(productCount - 1, 0))
/**
 * The one or two goods are distinct, because desk.some drops a second pick of the same record.
 * Both are picked before the first count is drawn. For an item with 3 pieces a choice of 0 takes
 * all 3, and a choice of 4 takes 2, since 4 % 3 = 1 piece stays behind. At least one piece is
 * asked for, unless the item has none left.
 */
const someGoods = (desk: Desk) => desk.some(stock(desk)).map((good) => ({ id: good.id, count: pieces(desk, good) }))
/** Work can also be for what was sold, lent or deleted. */
const someItem = ({ merchant, latest }: Desk) => latest(merchant.goods).id
const someWarehouse = ({ merchant, one }: Desk) => one(merchant.warehouses).warehouseId
/**
 * Reservations and sourcing orders lie together in merchant.deposits and differ by their kind, so
 * a step for one sort has to filter. Selling reserved or sourced goods takes both sorts and reads
 * the kind itself.
 */
const reservations = ({ merchant }: Desk) => merchant.deposits.filter(({ kind }) => kind === 'booked')
const searches = ({ merchant }: Desk) => merchant.deposits.filter(({ kind }) => kind === 'matched')
const services = ({ merchant }: Desk, wanted: 'appraisal' | 'maintenance') =>
  merchant.services.filter(({ kind }) => kind === wanted)
/**
 * One collection can hold several accounts, and those with colType 2 are gathered from all of
 * them. Whether a code was paid or closed isn't looked at here, so a step may pick one that can't
 * be used any more and leave the answer to the servers.
 */
const codes = ({ merchant }: Desk) =>
  collectionsOf(merchant).flatMap(({ accounts }) => accounts.filter(({ colType }) => colType === 2))

/** Each piece becomes an item. */
const takeIn = (desk: Desk, status: number, pieces: number) =>
  desk.ask('Product/AddProductInfo', {
    name: `${desk.merchant.name}包${desk.merchant.goods.length + 1}`,
    productCount: String(pieces),
    status,
    wareHouseId: someWarehouse(desk),
    productSource: desk.one(['2', '3']),
    productProvider: someCustomer(desk),
    buyerId: desk.merchant.employees[0]!.userId,
    costPrice: '500',
    sellPrice: '1000',
    peerPrice: '800',
  })

/**
 * What a step returns carries no meaning, as ShopDay.attempt drops the result of what it runs. A
 * step is judged by the refusal it throws or by the state of the world after it.
 */
type Step = (desk: Desk) => unknown
/** Everything that a shop does, by area. Steps choose from what there is, also what the servers then refuse. */
export const areas: Record<string, Record<string, Step>> = {
  goods: {
    'take an item into stock': (desk) => takeIn(desk, desk.one([3, 1, 2]), 1),
    'change prices': (desk) => {
      const { id } = desk.latest(stock(desk))
      // This gives one change or two, both for the same item. After the picks for the item,
      // choices of 0 give price type 2 alone, because desk.some starts from the end of the list.
      // The choices 0, 0, 2, 1, 1 give type 2 and then type 1.
      const changes = desk.some([1, 2]).map((priceType) => ({ id, priceType, price: '600', remark: '' }))
      desk.ask('Product/SavePriceInfo', changes)
    },
    'put goods on the shelf, or take them off': (desk) =>
      desk.ask('Product/SaveStatusInfo', { ids: someGoods(desk).map(({ id }) => id), status: desk.one([3, 1]) }),
    'change the warehouse of an item': (desk) =>
      desk.ask('Product/SaveProductInfo', {
        id: desk.latest(stock(desk)).id,
        updateTime: Date.now(),
        wareHouseId: someWarehouse(desk),
      }),
    'delete an item': (desk) => desk.ask('Product/DeleteProductInfo', { id: desk.latest(stock(desk)).id }),
    'restore an item': (desk) =>
      desk.ask('Product/RestoreProductInfo', {
        id: desk.latest(desk.merchant.goods.filter(({ deleteTime }) => deleteTime)).id,
      }),
  },

  reservations: {
    'reserve goods': (desk) => {
      // The deposit is drawn once and holds for all the goods, while the estimate is drawn again
      // for each of them in the next statement.
      const depositPrice = desk.one(deposits)
      const goods = someGoods(desk).map((good) => ({ ...good, depositPrice, estimatePrice: desk.one([1000, 900]) }))
      // The form has to exist before the request is put together, because the payment is made out
      // for the depositAmount that the form contains.
      const form = reservation(desk, goods)
      desk.ask('BookedOrder/AddBookedOrder', {
        ...form,
        customerId: someCustomer(desk),
        receiptInfo: payment(desk, form.depositAmount),
      })
    },
    'change a reservation': (desk) => {
      const { id, customerId, collection } = desk.latest(reservations(desk))
      // The lines come from the server's own answer, as billingStatus is read from there. This
      // request also goes into desk.sent, and when the desk forges, it can be the one that is
      // forged instead of the save below.
      const { products }: EditedBooking = desk.ask('BookedOrder/GetBookedOrderInfo', { id })
      const [depositPrice, more] = [desk.one(deposits), desk.one([0, 1])]
      // A billed line goes back with its old count and deposit. The others get the new deposit and
      // perhaps one more piece: with `more` at 1, a line of 2 asks for 3, which may be more than
      // there is in stock. Prices in the answer are turned into numbers for the form.
      const goods = (products as BookedProduct[]).map(({ productInfo, billingStatus, count, ...line }) => ({
        id: productInfo.id,
        estimatePrice: Number(line.estimatePrice),
        ...(billingStatus === BillingStatus.BILLED
          ? { count, depositPrice: Number(line.depositPrice) }
          : { count: count + more, depositPrice }),
      }))
      // Saving wants the seller as an object with an id, where adding takes mainSellerId as it is.
      // It is taken out here so that the rest of the form can be spread without it.
      const { mainSellerId, ...form } = reservation(desk, goods)
      // The present customer comes first, so a choice of 0 keeps him. The other customer is drawn
      // in any case, because the list is built before one of its entries is picked.
      desk.ask('BookedOrder/SaveBookedOrder', {
        ...form,
        id,
        mainSeller: { id: mainSellerId },
        customer: { id: desk.one([customerId, someCustomer(desk)]) },
        receiptInfo: paymentAgain(desk, collection, form.depositAmount),
      })
    },
    'cancel a reservation': (desk) =>
      desk.ask('BookedOrder/CancelBookedOrder', {
        ...wayBack(desk),
        id: desk.latest(reservations(desk)).id,
        cancelMemo: '',
      }),
  },
  sourcing: {
    'source an item': (desk) => {
      const form = wish(desk)
      desk.ask('DepositMatch/AddDepositMatch', {
        ...form,
        customerId: someCustomer(desk),
        receiptInfo: payment(desk, form.depositAmount),
      })
    },
    'change a sourcing order': (desk) => {
      // The stored collection is needed later, since paymentAgain builds on what was collected
      // before, whereas a new sourcing order calls payment without one.
      const { id, customerId, collection } = desk.latest(searches(desk))
      const form = wish(desk)
      desk.ask('DepositMatch/SaveDepositMatch', {
        ...form,
        id,
        customerId: desk.one([customerId, someCustomer(desk)]),
        receiptInfo: paymentAgain(desk, collection, form.depositAmount),
      })
    },
    'find the sourced item': (desk) =>
      desk.ask('DepositMatch/FindProduct', {
        id: desk.latest(searches(desk)).id,
        productId: desk.latest(stock(desk)).id,
      }),
    'source again': (desk) => desk.ask('DepositMatch/AgainMatch', { id: desk.latest(searches(desk)).id }),
    'cancel a sourcing order': (desk) =>
      desk.ask('DepositMatch/CancelMatch', {
        ...wayBack(desk),
        id: desk.latest(searches(desk)).id,
        cancelMemo: '',
        cancelReason: 1,
      }),
  },

  sales: {
    'sell goods': (desk) => desk.ask('Order/AddOrderInfoNew', sale(desk, someCustomer(desk), someGoods(desk))),
    'sell reserved or sourced goods': (desk) => {
      // A deposit qualifies as soon as one of its lines is waiting. Its customer is used for the
      // sale as well, so no other customer is drawn here.
      const { id, kind, customerId, lines } = desk.latest(
        desk.merchant.deposits.filter((deposit) => deposit.lines.some(isWaiting)),
      )
      // Lines that no longer wait are left out, even though their deposit was picked. A line of 3
      // pieces is sold whole with a choice of 0 and with 1 piece with a choice of 2, so a part can
      // stay reserved.
      const goods = desk.some(lines.filter(isWaiting)).map(({ good, count, depositPrice }) => ({
        id: good.id,
        count: count - desk.number(count - 1),
        depositPrice,
      }))
      // The id of the deposit goes under the key that fits its kind, so that the sale names the
      // document from which the goods come.
      desk.ask('Order/AddOrderInfoNew', {
        ...sale(desk, customerId, goods),
        [kind === 'booked' ? 'bookedOrderId' : 'depositMatchId']: id,
      })
    },
    'change a sale': (desk) => {
      const order = desk.latest(desk.merchant.orders)
      const { id, customerId, lines, cases, pointDeductAmount, collection } = order
      // Undefined comes first and means that each line keeps its own price. Any other pick becomes
      // the price of all lines.
      const price = desk.one([undefined, ...prices])
      // The spread copies each line, so the new price stays out of the stored order. Writing to
      // the order itself would change the world even if the servers then refuse.
      const own = lines.filter(isStillSold).map((line) => ({ ...line, dealPrice: String(price ?? line.dealPrice) }))
      // After a return or an exchange the goods alone don't tell what is due.
      const receivables = cases.length
        ? dueOf(order).toFixed()
        : subtract(total(own, 'dealPrice'), add(total(own, 'depositPrice'), pointDeductAmount))
      // Without after-sales, the amount due is the deal prices less deposits and deducted points:
      // one piece at 1000 with a deposit of 100 and points worth 50 leaves 850. The same amount is
      // sent as receivables and as the sum to collect, so the two must be changed together.
      desk.ask('Order/SaveOrderInfoNew', {
        ...where(desk),
        id,
        customerId: desk.one([customerId, someCustomer(desk)]),
        products: own.map(({ good, count, dealPrice }) => ({ id: good.id, count: String(count), dealPrice })),
        receivables,
        receivablesInfo: paymentAgain(desk, collection, Number(receivables)),
        sellTime: desk.one([day(), dayBefore(day())]),
      })
    },
    'cancel a sale': (desk) =>
      desk.ask('Order/CancelOrder', { ...wayBack(desk), id: desk.latest(desk.merchant.orders).id, cancelMemo: '' }),
    'send a sale': (desk) =>
      desk.ask('Order/SaveOrderShipmentInfo', { id: desk.latest(desk.merchant.orders).id, shipment }),
    'send or receive a parcel, or undo that': (desk) => {
      // The request asks for the opposite of the present state: a parcel that is done gets status
      // 2, another one gets 1. Picking the same parcel again therefore undoes the step before.
      const { id, done } = desk.latest(desk.merchant.parcels)
      desk.ask('Logistics/SaveLogisticsStatus', { id, status: done ? 2 : 1 })
    },

    'change what was collected': (desk) => {
      // The sort of document is picked first and the document after that. If the picked sort has
      // none, the step is refused, even when there are documents of another sort.
      const [vnxBusType, documents] = desk.one<[string, { id: string; collection: Collection }[]]>([
        ['order', desk.merchant.orders],
        ['bookedorder', reservations(desk)],
        ['depositmatch', searches(desk)],
      ])
      const { id: orderCode, collection } = desk.latest(documents)
      // The amount is drawn without a look at what the document still needs, so it may be too
      // little or too much.
      desk.ask('Receivables/ModifyReceivablesInfo', {
        ...paymentAgain(desk, collection, desk.one([100, 1000])),
        vnxBusType,
        orderCode,
      })
    },
    'a customer pays a code': (desk) => {
      const { settlementAccountNo } = desk.latest(codes(desk))
      // Paying a code doesn't go through desk.ask, so the step notes it in desk.sent itself.
      // ShopDay.attempt takes a new picture after a refusal when something was sent; without this
      // entry a change made by a refused payment would go unnoticed. It is noted before the call
      // so that it is also told when the call throws.
      desk.sent.push(`pays ${settlementAccountNo}`)
      payByCode(collectionsOf(desk.merchant), settlementAccountNo)
    },
    'void a code': (desk) =>
      desk.ask('ReceivableManage/CloseQrOrder', { vnxRecAccountNo: desk.latest(codes(desk)).settlementAccountNo }),
    'pay out what is owed': (desk) => {
      const owed = desk.latest(openPayments(desk.merchant))
      // As with a paid code, this entry has to come before the direct call, which leaves no
      // request of its own.
      desk.sent.push(`pays out for ${owed.showCode}`)
      payDocument(desk.context, owed)
    },
    'pay for what was bought': (desk) => {
      // This uses desk.one, so choices of 0 pay for the first unpaid item in the list and not for
      // the latest.
      const good = desk.one(unpaidGoods(desk.merchant))
      desk.sent.push(`pays for ${good.showCode}`)
      payFor(desk.context, good)
    },

    'change how many points sales earn': (desk) =>
      desk.ask('CustomerPoints/SavePointsRuleDetails', {
        getScore: desk.one([1, 2]),
        useScore: 1,
        getRule: { expense: desk.one([100, 50]), get: desk.one([5, 1]) },
      }),

    'take goods back': (desk) =>
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...afterSale(desk, desk.latest(desk.merchant.orders)).form,
        afterSalesType: AfterSaleKind.RETURN,
      }),
    'exchange goods': (desk) => {
      const { form, worth } = afterSale(desk, desk.latest(desk.merchant.orders))
      // The count stays a number here, because `total` works on these goods below. It becomes text
      // when the request is built.
      const goods = someGoods(desk).map((good) => ({ ...good, dealPrice: String(desk.one([...prices, 2000])) }))
      // What is to be paid is the new goods less the worth of those that come back. One new piece
      // at 2000 against a worth of 1000 gives 1000, and when the returned goods are worth more the
      // number is negative.
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...form,
        afterSalesType: AfterSaleKind.EXCHANGE,
        products: goods.map(({ count, ...good }) => ({ ...good, count: String(count) })),
        receivablesInfo: payment(desk, Number(subtract(total(goods, 'dealPrice'), worth))),
      })
    },
    'refund a part': (desk) => {
      // The order is picked once and kept, since the form and the lines must belong to the same
      // sale. A second pick could bring another one.
      const order = desk.latest(desk.merchant.orders)
      const own = order.lines.filter(isStillSold)
      // The keys after the spread replace those of the form with the same name. All lines that are
      // still sold are named with their full count, and if there are none the request goes out
      // with an empty list.
      desk.ask('AfterSales/AddAfterSalesInfo', {
        ...afterSale(desk, order).form,
        afterSalesType: AfterSaleKind.REFUND,
        returnProducts: own.map(({ good, count }) => ({ id: good.id, count: String(count) })),
        refund: desk.one(['100', '33.33', '900']),
      })
    },
    'change an after-sale': (desk) => {
      // Spreading a condition that is false adds no key at all, so the request names an amount, an
      // account or a collection just where the after-sale has that side. A refund's new amount is
      // negative.
      const { id, kind, payment: paid, collection, change } = desk.latest(desk.merchant.afterSales)
      desk.ask('AfterSales/SaveAfterSalesInfo', {
        id,
        sponsorTime: day(),
        memo: '',
        ...(kind === AfterSaleKind.REFUND && { afterSalesAmount: desk.one([-50, -200]) }),
        ...(paid && { customerAccount: 'b' }),
        ...(collection && { receivablesInfo: paymentAgain(desk, collection, Number(change)) }),
      })
    },
    'receive what comes back': (desk) =>
      desk.ask('AfterSales/SaveOrderShipmentInfo', { id: desk.latest(desk.merchant.afterSales).id, shipment }),

    'settle with a consignor': (desk) => {
      // Customer, order and count are all taken from one waiting item, so that they fit together.
      // The amount is its cost price, stored as text, times the count: 500 for each of 2 pieces
      // makes 1000.
      const { good, order, count } = desk.latest(waitingItems(desk.merchant))
      desk.ask('ConsignmentSettlement/AddSettlementOrder', {
        customerId: good.productProvider,
        settlementDate: dateOfNext(desk.merchant.settlements),
        customerAccount: 'a',
        memo: '',
        products: [{ id: good.id, orderNo: order.id, saleType: 1, count: String(count) }],
        settlementAmount: Number(good.costPrice) * count,
      })
    },
    'cancel a settlement': (desk) => {
      // The goods of all lines are named, so the request is for the whole settlement and not for a
      // part of it.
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
        warehouseId: someWarehouse(desk),
        memo: '',
        inTransitStatus: 2,
        products: someGoods(desk).map(({ id, count }) => ({ id, count: String(count) })),
      }),
    'take a transfer in': (desk) =>
      desk.ask('StockTransfer/ConfirmTransfer', {
        id: desk.latest(desk.merchant.transfers).id,
        type: desk.one([2, 1]),
      }),
    'move a transfer back': (desk) => {
      // The lines are sent back with the counts of the transfer itself, whatever has happened to
      // the goods since then.
      const { id, lines } = desk.latest(desk.merchant.transfers)
      const products = lines.map(({ good, count }) => ({ id: good.id, count: String(count) }))
      desk.ask('StockTransfer/AddBacktrackInfo', { id, inTransitStatus: 2, products })
    },
    'buy goods that are on their way': (desk) => takeIn(desk, 2, 1 + desk.number(2)),
    'note the courier of goods in transit': (desk) =>
      desk.ask('ProductLogistics/AddLogisticsInfo', {
        productId: desk.latest(stock(desk)).id,
        deliveryType: 2,
        tailNumber: '',
        imgUrl: '',
        video: '',
        remark: '',
      }),
    'one of the goods in transit arrives': (desk) =>
      desk.ask('Product/SaveStatusInfo', {
        ids: [desk.latest(stock(desk).filter(isInTransit)).id],
        status: desk.one([3, 1]),
      }),
    'receive goods in transit': (desk) =>
      desk.ask('Logistics/SaveProductDelivery', { id: desk.latest(desk.merchant.parcels).id, type: desk.one([2, 1]) }),
  },
  'peers and providers': {
    'lend goods to the other merchant': (desk) =>
      desk.ask('PeerAllocation/AddAllocation', {
        priceType: 3,
        imgType: 3,
        hasOldProductShowCode: 1,
        remark: '',
        products: someGoods(desk).map(({ id }) => id),
      }),
    'fetch lent goods': (desk) =>
      desk.ask('PeerAllocation/ExtractAllocation', {
        code: desk.latest(desk.world.allocations.filter(({ sender }) => sender !== desk.merchant)).code,
      }),
    'take lent goods in': (desk) =>
      desk.ask(
        'PeerAllocation/SetStorage',
        storage(desk, desk.latest(desk.world.allocations.filter(({ receiver }) => receiver === desk.merchant))),
      ),
    'bill the other merchant for lent goods': (desk) => {
      // A loan counts here when it has a receiver, and goods whose loan has none are passed over.
      // One item is billed at a time, with all or some of its pieces.
      const good = desk.latest(stock(desk).filter(({ documents }) => documents.loan?.receiver))
      desk.ask('Order/AddOrderInfoNew', sale(desk, someCustomer(desk), [{ id: good.id, count: pieces(desk, good) }]))
    },
    'delete a loan': (desk) =>
      desk.ask('PeerAllocation/DelAllocationById', {
        id: desk.latest(desk.world.allocations.filter(({ sender }) => sender === desk.merchant)).id,
      }),

    'return goods to their provider': (desk) => {
      // The item is picked from all goods and not from the stock, so it may be sold or deleted
      // already. If no pieces are left, the count sent is 0.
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
      desk.ask('StockCheck/AddCheckPlanInfo', { warehouseId: [someWarehouse(desk)], lockStatus: desk.one([1, 2]) }),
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
      // Both pairs are built before one is picked, so an item is drawn for an external appraisal
      // too and the later choices stay in step. A choice of 0 gives the interior one.
      const [kind, item] = desk.one([
        ['Interior', { id: someItem(desk) }],
        ['External', {}],
      ] as const)
      // The kind is part of the path, so its spelling matters. The item is spread after the
      // values, so its id wins; an external appraisal names a customer and no stock item.
      desk.ask(`Appraisal/Add${kind}Appraisal`, {
        ...money,
        status: desk.one([2, 1]),
        serverType: 1,
        startTime: day(),
        cycle: '3',
        ...(kind === 'External' && { customer: someCustomer(desk) }),
        isTransfer: 1,
        products: [{ ...values, ...item, warehouseId: someWarehouse(desk), appraisalStatus: 1 }],
      })
    },
    'finish an appraisal': (desk) => {
      const { id, type, items } = desk.latest(services(desk, 'appraisal'))
      const { money, values } = service(desk)
      // Result and warehouse are drawn once, outside the loop over the items, so all items of the
      // appraisal share them.
      const [appraisalStatus, warehouseId] = [desk.one([1, 2]), someWarehouse(desk)]
      // The path follows the type of the stored appraisal, since nothing is drawn here to tell
      // interior from external.
      desk.ask(`Appraisal/Save${type === 1 ? 'Interior' : 'External'}Appraisal`, {
        ...money,
        id,
        status: 1,
        isTransfer: 1,
        products: items.map((item) => ({ ...values, id: item.id, appraisalStatus, warehouseId })),
      })
    },
    'cancel an appraisal': (desk) =>
      desk.ask('Appraisal/CancelAppraisal', {
        id: desk.latest(services(desk, 'appraisal')).id,
        reason: 1,
        isTransfer: 1,
        warehouseId: someWarehouse(desk),
      }),
  },
  maintenance: {
    'begin maintenance': (desk) => {
      const { money, values } = service(desk)
      const [kind, item] = desk.one([
        ['Inner', { id: someItem(desk) }],
        ['Outer', {}],
      ] as const)
      // Work on the shop's own goods sends an empty customerId, where an appraisal leaves the
      // customer out. The warehouse is spelled wareHouseId here and warehouseId when the work is
      // finished. The merchant needs at least one maintenance project, or reading its id throws an
      // error that isn't a refusal and counts as a failure.
      desk.ask(`Maintain/Add${kind}Maintain`, {
        ...money,
        serverType: 1,
        startTime: day(),
        cycle: '3',
        customerId: kind === 'Outer' ? someCustomer(desk) : '',
        isTransfer: 1,
        remark: '',
        products: [
          {
            ...values,
            ...item,
            wareHouseId: someWarehouse(desk),
            projectId: [desk.merchant.entries.maintainProjects[0]!.id],
            imgList: [],
          },
        ],
      })
    },
    'finish maintenance': (desk) => {
      const { id, items } = desk.latest(services(desk, 'maintenance'))
      const { money, values } = service(desk)
      const maintainerIds = [desk.merchant.employees[0]!.userId]
      const warehouseId = someWarehouse(desk)
      // Inner and outer maintenance are finished by the same operation, so the kind isn't read.
      // Each project of each item gets the owner as its maintainer.
      desk.ask('Maintain/SaveInnerMaintain', {
        ...money,
        id,
        status: 1,
        isTransfer: 1,
        products: items.map((item) => ({
          ...values,
          id: item.id,
          warehouseId,
          projects: item.projects.map((project) => ({ id: project.id, maintainerIds })),
        })),
      })
    },
    'cancel maintenance': (desk) =>
      desk.ask('Maintain/CancelMaintain', {
        id: desk.latest(services(desk, 'maintenance')).id,
        reason: 1,
        isTransfer: 1,
        warehouseId: someWarehouse(desk),
      }),
  },

  'daily book': {
    'note an income or an expense': (desk) => {
      const { id: typeId, kind: ieType } = desk.one(desk.merchant.dailyTypes)
      // Type 2 is sent with a collection and type 1 with a plain account. walletAmount stands
      // after the spread so that it is 0 whatever payment answers. The 100 given to payment has to
      // match the amount above it.
      desk.ask('DailyExpense/AddExpenseInfo', {
        ieType,
        typeId,
        shopId: desk.merchant.shops[0]!.shopId,
        date: day(),
        amount: '100',
        ...(ieType === 2 ? { receivablesInfo: { ...payment(desk, 100), walletAmount: 0 } } : { account: 'a' }),
      })
    },
    'delete an income or an expense': (desk) =>
      desk.ask('DailyExpense/DelExpenseInfo', { id: desk.latest(desk.merchant.dailyEntries).id }),
  },
}
/**
 * The areas are merged into a new object by the names of their steps. A name used in two areas
 * would silently keep the later step, so names must differ across the whole table.
 */
export const steps: Record<string, Step> = Object.assign({}, ...Object.values(areas))
