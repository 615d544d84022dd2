/*
 * Checks two rules over the joined table of operations: somebody limited to his own documents
 * learns nothing from those of others beyond a listed few answers, and an id that nobody has is
 * refused. The table is gathered from what the area files export, so a new operation is tried
 * without being named here. openShop gives a seeded shop and two callers, which turn a thrown
 * error into a value to compare. The last group shares one shop, and its final test changes who
 * made the documents, so it has to stay last.
 */
import { afterAll, describe, expect, it, vi } from 'vitest'
import { OrderType } from '@/models/service-order'
import { defaultRights } from '@/models/role'
import { type Operations, joined } from './areas/operations'
import { powersOf } from './seed/roles'
import { seededWorld } from './seed/world'
import { Refusal } from './store/context'
import { type Employee, newEmployee } from './store/organisation'

// Who may see and change his own documents only. All operations are tried, so that no new one can forget it.

const operations = joined(
  ...Object.values(import.meta.glob<{ operations?: Operations }>('./areas/**/*.ts', { eager: true })).map(
    ({ operations = {} }) => operations,
  ),
)
// Date alone is faked: it stands still, so two answers compared below cannot differ by the moment
// of asking, while promises and timers go on as usual.
vi.useFakeTimers({ toFake: ['Date'] }) // answers tell the time
afterAll(() => void vi.useRealTimers())

/** A shop with a new employee, who has all functions and sees all goods and customers, but only his own documents. */
function openShop() {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  const rights = [...defaultRights(false), 'products_manage_select_all_warehouse', 'sale_customer_all']
  merchant.roles.push({ ...merchant.roles[1]!, id: 'new', powers: powersOf(new Set(rights)) })
  const user = newEmployee(world, { userName: '新人', userLogin: 'new', password: '', mobile: '', roleId: 'new' })
  merchant.employees.push(user)
  const as =
    (user: Employee) =>
    (path: string, body: object): unknown => {
      try {
        // An operation that returns a promise is not awaited here, so its rejection passes by the
        // catch below; the test of the printed order relies on that.
        return operations[path]!(body as never, { world, merchant, user, token: '' })
      } catch (error) {
        // A refusal becomes its bare number, such as 100401, and other errors become text, so that
        // the tests can tell the two apart.
        return error instanceof Refusal ? error.code : `${error}`
      }
    }
  return { merchant, user, boss: as(merchant.employees[0]!), newcomer: as(user) }
}

/** What follows from the documents of all, for everybody who sees the goods, the customers or the accounts. */
const common = [
  'CustomersGrade/GetGradeList', // the levels of customers
  'Customers/GetCustomerDetails',
  'Customers/GetCustomerBase',
  'Customers/GetCustomersSelectList',
  'Customers/GetCommonCustomers',
  'Customers/GetCustomersChoiceList',
  'Product/GetProductDetails', // the price at which the item was sold
  'Logistics/GetLogisticsList', // with what goes back to providers
  'OperateLog/GetOperateList', // who may read it controls the others
  'ConsignmentSettlement/GetSettlementProductInfos',
  'ConsignmentSettlement/GetSettlementOrderDataList',
  'ConsignmentSettlement/GetSettlementOrderStats',
  'SettlementAccount/GetSettlementAccountList',
  'SaleChannel/GetSaleChannelSelect', // the channels that are used most
].map((path) => `/api/${path}`)

it('answers lists and figures to who has no documents as if the shop had none', () => {
  const [shop, empty] = [openShop(), openShop()]
  const { shops, orders, services } = shop.merchant
  const documents = { orders: [], deposits: [], afterSales: [], services: [], dailyEntries: [] }
  // The second shop keeps its goods and customers and loses what was recorded about them; what
  // still differs between the two answers comes from these lists.
  Object.assign(empty.merchant, { ...documents, parcels: [], records: [] })
  // The query needs values that really occur in documents: this customer has a service, and the
  // date and the good come from the last order. With others the two shops could answer alike and
  // prove nothing.
  const { customerId } = services.find((order) => order.customerId)!
  const { time, lines } = orders.at(-1)!
  const query = { type: 1, select: {}, customerId, date: time.slice(0, 10), shopId: shops.map(({ shopId }) => shopId) }
  const differs = (who: 'boss' | 'newcomer') => (path: string) =>
    [customerId, lines[0]!.good.id].some((id) => {
      const [answer, other] = [shop, empty].map((one) => JSON.stringify(one[who](path, { ...query, id })))
      return answer !== other
    })
  const asked = Object.keys(operations).filter((path) => /\/api\/\w+\/Get/i.test(path) && !path.startsWith('/IM'))
  const telling = asked.filter(differs('boss'))
  expect(telling).toEqual(expect.arrayContaining(['/api/DailyExpense/GetExpenseList', '/Api/Maintain/GetMaintainList']))
  // Guards against an empty proof: if the query drew nothing even for the boss, the newcomer would
  // pass for no reason.
  expect(telling.length).toBeGreaterThan(25)
  expect(asked.filter(differs('newcomer')).sort()).toEqual(common.sort())
})

it('refuses an id that no record has: a page that asks with a wrong one would only look empty', () => {
  const { boss } = openShop()
  const answer = (path: string, id?: string) =>
    `${JSON.stringify(boss(path, { select: {}, id }))}`.replace(/"resultId":"\d+"/, '')
  // A refusal is a bare number here, so '500' counts; an object or an error text gives NaN, which
  // is not >= 400.
  const isRefusal = (text: string) => Number(text) >= 400
  const asked = Object.keys(operations).filter((path) => /\/api\/\w+\/Get/i.test(path) && !path.startsWith('/IM'))
  const refusing = asked.filter((path) => isRefusal(answer(path, 'nobody')))
  // An operation that answers a wrong id otherwise than a missing one has read the id and found
  // nothing without saying so.
  const overlooking = asked.filter((path) => !refusing.includes(path) && answer(path, 'nobody') !== answer(path))
  expect(refusing.length).toBeGreaterThan(40)
  expect(overlooking).toEqual([])
})

describe('a document of somebody else', () => {
  // Opened while the tests are being collected, because it.each needs the requests before any test
  // runs.
  const { merchant, user, newcomer } = openShop()
  const { orders, deposits, afterSales, services, dailyEntries, orderTemplates } = merchant
  const [booking, search] = ['booked', 'matched'].map((kind) => deposits.find((one) => one.kind === kind)!)
  const [appraisal, care] = ['appraisal', 'maintenance'].map((kind) =>
    services.find((one) => one.kind === kind && one.type === OrderType.CUSTOMER)!,
  )
  const coded = orders.find(({ collection }) =>
    collection.accounts.some(({ settlementAccountNo }) => settlementAccountNo),
  )!
  const code = coded.collection.accounts.find(({ settlementAccountNo }) => settlementAccountNo)!.settlementAccountNo

  type Document = { id: string; creatorId?: string; order?: { creatorId: string } }
  const areas: [path: string, document: Document][] = [
    ['/api/Order/', orders[0]!],
    ['/api/BookedOrder/', booking!],
    ['/api/DepositMatch/', search!],
    ['/api/AfterSales/', afterSales[0]!],
    ['/api/Appraisal/', appraisal!],
    ['/Api/Maintain/', care!],
    ['/api/DailyExpense/', dailyEntries[0]!],
  ]
  /** Lists, new documents, and what is asked by the id of an item. */
  const isOther = (path: string) => /List|Stat|\/Add|CompleteFrequency|SaveOutProduct/.test(path)
  // Takes each operation of an area except those that isOther sorts out, with the id of the
  // document. What needs another id is added by hand: AddAfterSalesInfo is sorted out by '/Add'
  // and comes back with an orderId, SaveOutProduct with the id of an item.
  const requests: [path: string, document: Document, body: object][] = [
    ...areas.flatMap(([area, document]) =>
      Object.keys(operations)
        .filter((path) => path.startsWith(area) && !isOther(path))
        .map((path): [string, Document, object] => [path, document, { id: document.id }]),
    ),
    ['/api/AfterSales/AddAfterSalesInfo', orders[0]!, { orderId: orders[0]!.id }],
    ['/api/Appraisal/SaveOutProduct', appraisal!, { id: appraisal!.items[0]!.id }],
    ...['GetLogisticsDetails', 'SaveLogisticsStatus', 'SaveReceiveInfo', 'SaveProductDelivery'].map(
      (action): [string, Document, object] => [
        `/api/Logistics/${action}`,
        orders[0]!,
        { id: orders[0]!.parcel.id, status: 2 },
      ],
    ),
    ['/api/TemplatePrint/PrintAppriseOuterProductImage', appraisal!, { orderId: appraisal!.id }],
    ['/api/TemplatePrint/PrintMaintainOuterProductImage', care!, { orderId: care!.id }],
    ['/api/ReceivableManage/GetColQrCodeUrls', coded, { vnxBusType: 'order', vnxOrderCode: coded.id }],
    ['/api/Receivables/ModifyReceivablesInfo', coded, { vnxBusType: 'order', orderCode: coded.id }],
    ['/api/ReceivableManage/CloseQrOrder', coded, { vnxRecAccountNo: code }],
  ]
  it.each(requests)('is out of reach: %s', (path, _, body) => expect(newcomer(path, body)).toBe(100401))
  it('is out of reach: a printed order', async () => {
    const print = async () =>
      newcomer('/api/OrderPrint/CreateOrderPDF', { orderId: orders[0]!.id, id: orderTemplates[0]!.id })
    await expect(print()).rejects.toMatchObject({ code: 100401 })
  })
  it('is within reach once it is his own', () => {
    // Where a document belongs to an order, the creator of the order is what counts. The bare
    // bodies may still fail for other reasons afterwards; 100401 alone means out of reach.
    for (const [, document] of requests) (document.order ?? document).creatorId = user.userId
    expect(requests.filter(([path, , body]) => newcomer(path, body) === 100401)).toEqual([])
  })
})
