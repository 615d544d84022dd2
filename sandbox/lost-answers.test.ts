import { beforeEach, expect, test, vi } from 'vitest'
import { session, setSession } from '@/utils/request/session'
import { RequestFailure, readEnvelope } from '@/utils/request/transport'
import type { ApiResponse, RequestOptions } from '@/utils/request/types'
import type { ToastOptions } from '@/utils/toast'
import { Desk, openWorld } from './chains/shop'
import { steps } from './chains/steps'
import { checkSent, cutAnswer } from './contract'
import { powersOf, roles } from './seed/roles'
import type { Merchant } from './store/merchant'
import { may } from './store/rights'
import { day } from './utils/time'

// What is created while requests and answers get lost is in the book once, against the sandbox's own answers.

const phone = vi.hoisted(() => ({
  pages: [] as object[],
  stored: {} as object | undefined,
  told: [] as string[],
  /** Whether the user finds his record when he looks himself. */
  isBooked: (): boolean => false,
  request: (_: RequestOptions): Promise<unknown> => Promise.reject(new Error('No server')),
  /** Each operation for new records, with its way to look for them, if it has one. */
  creating: new Map<unknown, unknown>(),
}))
vi.mock('@/services/creates', async (load) => {
  const original = await load<typeof import('@/services/creates')>()
  const creates: typeof original.creates = (key, operation, kind) => {
    const create = original.creates(key, operation, kind)
    phone.creating.set(create, kind.alike)
    return create
  }
  return { ...original, creates }
})
vi.mock('@/shell', () => ({
  hasLeft: () => false,
  openPages: () => phone.pages,
  openPage: () => phone.told.push('去核对'),
  bus: { on() {}, emit() {} },
  showActionSheet: async ({ items }: { items: string[] }) =>
    items.indexOf(phone.isBooked() ? '已在列表中' : '没有，提交'),
}))
vi.mock('@/utils/toast', () => ({
  showToast: ({ type, message }: ToastOptions) => type === 'loading' || phone.told.push(message!),
  hideToast() {},
}))
vi.mock('@/utils/dialogs', () => ({ confirm: async () => 'confirm' }))
vi.mock('@/device/storage', () => ({
  storage: {
    getStorage: async () => phone.stored,
    async updateStorage(_: string, change: (stored?: object) => object) {
      phone.stored = change(phone.stored)
    },
  },
}))
vi.mock('@/utils/request/request', () => {
  const load = <Loading>(work: () => Loading) => work()
  return {
    request: (options: RequestOptions) => phone.request(options),
    quietly: load,
    unlessLost: load,
    writing: load,
  }
})

type Save = (form: object) => Promise<ApiResponse<object>>
const operations = Object.fromEntries(
  Object.values(import.meta.glob<Record<string, object>>(['../src/services/*.ts', '!**/*.test.ts'], { eager: true }))
    .flatMap(Object.values)
    .flatMap(Object.entries)
    .filter(([, operation]) => phone.creating.has(operation)),
) as Record<string, Save>

/** The form that a step of a shop's day sends. With another choice it may be for another kind of record. */
const sentTo =
  (step: string, choice = 0) =>
  ({ world, ask }: Desk) => {
    let form = {}
    const clerk = new Desk(world, 0, Array(20).fill(choice))
    clerk.ask = (path, sent = {}) => (path.includes('/Get') ? ask(path, sent) : (form = sent))
    steps[step]!(clerk)
    return form
  }
const soldBy = (step: string) => (desk: Desk) => ({ ...sentTo(step)(desk), mainSellerId: desk.user.userId })
const after = (step: string, toForm: (desk: Desk) => object) => (desk: Desk) => {
  steps[step]!(desk)
  return toForm(desk)
}
const customerId = ({ merchant }: Desk) => merchant.customers[0]!.customerId
const byHand = (amount: object) => (desk: Desk) => ({
  customerId: customerId(desk),
  type: 1,
  remark: '生日',
  imgList: [],
  ...amount,
})

/** Each operation for new records, with a form that it sends. */
const forms: [operation: string, form: (desk: Desk) => object][] = [
  ['addOrder', soldBy('sell goods')],
  ['addOrder', after('reserve goods', soldBy('sell reserved or sourced goods'))],
  ['serverOrder', soldBy('reserve goods')],
  ['serverFindGood', sentTo('source an item')],
  ['addAfterSale', after('sell goods', sentTo('take goods back'))],
  ['addSettleOrder', after('sell goods', sentTo('settle with a consignor'))],
  ['createPurchaseReturn', sentTo('return goods to their provider')],
  ['addAllocation', sentTo('lend goods to the other merchant')],
  ['addTransferInfo', sentTo('send goods to another warehouse')],
  ['addCheckPlanInfo', sentTo('begin a count')],
  ['addStockAppraisal', sentTo('begin an appraisal')],
  ['addExternalAppraisal', sentTo('begin an appraisal', 1)],
  ['addStockMaintain', sentTo('begin maintenance')],
  ['addExternalMaintain', sentTo('begin maintenance', 1)],
  ['addExpense', sentTo('note an income or an expense')],
  [
    'addGood',
    (desk) => ({
      ...sentTo('take an item into stock')(desk),
      stockInDate: day(),
      imgUrlList: [{ type: 1, url: '/storage/1.jpg' }],
    }),
  ],
  [
    'addGoodOtherCost',
    ({ merchant }) => ({
      productId: merchant.goods[0]!.id,
      typeId: merchant.entries.costTypes[0]!.id,
      amount: '50',
      account: '',
      date: day(),
      remark: '',
      imgList: [],
    }),
  ],
  [
    'addCustomer',
    ({ merchant, user }) => ({
      name: '李女士',
      codeName: user.userName + merchant.customers.length,
      shopId: merchant.shops[0]!.shopId,
      customerSource: merchant.entries.customerSources[0]!.id,
      customerType: 1,
    }),
  ],
  [
    'addCustomerFollow',
    (desk) => ({
      customerId: customerId(desk),
      followDate: day(),
      followContent: '生日',
      followTypeId: desk.merchant.entries.followTypes[0]!.id,
      followStatus: 2,
      imgList: [],
    }),
  ],
  ['addAdjustWalletInfo', byHand({ amount: '-100', adjustType: 1 })],
  ['addAdjustPointsInfo', byHand({ type: 2, score: '100' })],
  ['addAdjustPointsInfo', byHand({ score: '100', pointUseType: 1, pointValidDays: '30' })],
  ['addOtherConsumption', byHand({ amount: '100', files: [] })],
  ['addGift', () => ({ name: '丝带', count: '10', memo: '', imageUrl: '/storage/1.jpg' })],
  [
    'addSettlementAccount',
    ({ merchant }) => ({ typeId: merchant.accountGroups[0]!.id, name: '支付宝', accountNumber: '1' }),
  ],
]

const pass = (seconds: number) => new Promise<void>((done) => setTimeout(done, seconds * 1000))
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2027-03-01T14:05:20+08:00'), toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.setTimerTickMode('nextTimerAsync') // whatever the app waits for comes at once
  vi.stubGlobal('navigator', { onLine: true })
  return () => vi.useRealTimers()
})

const restricted = [...roles.店长!].filter((code) => !/_(all|all_warehouse)$/.test(code))
const ofOwn = new Set([...restricted, 'products_manage_select_specify_warehouse', 'sale_customer_oneself'])

/** A shop whose owner, or an assistant who doesn't see all, saves forms, while one exchange may get lost. */
function openShop({ hasSeconds = true, seesAll = true } = {}) {
  const world = openWorld()
  const { employees, roles } = world.merchants[0]!
  roles.at(-1)!.powers = powersOf(ofOwn)
  const desk = new Desk(world, 0, [], employees[seesAll ? 0 : 1])
  const { user, merchant } = desk
  const colleague = new Desk(world, 0, [], { ...user, userId: '2', userName: '陈浩' })
  merchant.employees.push(colleague.user)
  merchant.entries.costTypes.push({ id: '1', name: '快递费', status: 1 })
  const { userId, userName } = user
  setSession({
    ...session,
    ids: () => ({ userId, merchantId: '' }),
    userName: () => userName,
    may: (right) => may(desk.context, right),
  })
  Object.assign(phone, { pages: [{ route: {}, shown: true }], stored: undefined, told: [] })

  /** The answers to his own records. */
  const made: object[] = []
  async function save(
    operation: string,
    form: object,
    lost?: 'request' | 'answer',
    meanwhile?: (path: string) => void,
  ) {
    const before = made.length
    phone.isBooked = () => made.length > before
    phone.request = async ({ url, data }: RequestOptions) => {
      await pass(0.3)
      const [path, sent] = [url.replace(/^\/api\//i, ''), JSON.parse(JSON.stringify(data))]
      const isNew = data === form
      const loses = isNew ? lost : undefined
      if (isNew) lost = undefined
      else checkSent(url, sent)
      if (loses) meanwhile?.(path)
      if (loses === 'request') throw new RequestFailure(-1, '')
      const answered = JSON.parse(JSON.stringify(desk.ask(path, sent) ?? null))
      const text = JSON.stringify({ code: 200, msg: '', data: cutAnswer(url, answered) })
      const { data: entered } = readEnvelope(text)
      if (isNew) made.push(JSON.parse(JSON.stringify(entered ?? {}))) // without what is missing
      if (loses) throw new RequestFailure(-1, '')
      return readEnvelope(hasSeconds ? text : text.replace(/( \d\d:\d\d):\d\d"/g, '$1"'))
    }
    const answer = await operations[operation]!(form)
    const isMissing = phone.told.some((text) => text.includes('没有查到'))
    return isMissing && answer.code !== 200 ? operations[operation]!(form) : answer // he taps again
  }
  return { desk, colleague, made, save }
}

test('the table has all operations for new records', () => {
  expect([...new Set(forms.map(([operation]) => operation))].toSorted()).toEqual(Object.keys(operations).toSorted())
})

const isSearchable = (operation: string) => !!phone.creating.get(operations[operation])
test.each(forms)('%s makes its record once', async (operation, toForm) => {
  for (const lost of ['request', 'answer'] as const) {
    const { desk, made, save } = openShop()
    const { code, data } = await save(operation, toForm(desk), lost)
    expect({ code, made: made.length }).toEqual({ code: 200, made: 1 })
    const missing = lost === 'request' ? [expect.stringContaining('没有查到')] : []
    expect(phone.told).toEqual(isSearchable(operation) ? missing : ['去核对'])
    if (isSearchable(operation)) expect(data ?? {}).toMatchObject(made[0]!)
  }
})

test.each(forms.filter(([operation]) => isSearchable(operation)))(
  '%s makes its record once although the user and a colleague have made equal ones',
  async (operation, toForm) => {
    for (const lost of ['request', 'answer'] as const)
      for (const hasSeconds of [true, false]) {
        const { desk, colleague, made, save } = openShop({ hasSeconds })
        const fill = (who: Desk) => {
          steps['take an item into stock']!(desk) // nobody sells or reserves one twice
          return toForm(who)
        }
        await save(operation, fill(desk))
        await pass(60)
        const form = fill(desk)
        const { code, data } = await save(operation, form, lost, (path) => colleague.ask(path, fill(colleague)))
        expect({ code, made: made.length }).toEqual({ code: 200, made: 2 })
        if (hasSeconds) expect(data ?? {}).toMatchObject(made[1]!)
      }
  },
)

test.each<[string, string, (merchant: Merchant) => object]>([
  ['an item', 'addGood', ({ warehouses }) => ({ wareHouseId: warehouses[1]!.warehouseId })],
  ['a customer', 'addCustomer', ({ employees }) => ({ maintainer: employees[0]!.userId })],
])('%s that the user may not see isn’t taken for missing', async (_, operation, values) => {
  const { desk, made, save } = openShop({ seesAll: false })
  const [, toForm] = forms.find(([name]) => name === operation)!
  const { code } = await save(operation, { ...toForm(desk), ...values(desk.merchant) }, 'answer')
  expect({ code, told: phone.told, made: made.length }).toEqual({ code: 200, told: ['去核对'], made: 1 })
})
