import type { LinkmanInfo } from '@/models/b2b'
import type { FenAdRegInfo } from '@/models/fen'
import type { OverdueSetting } from '@/models/good/overdue'
import type { LabelTemplateForm, OrderTemplate } from '@/models/print'
import type { CustomersGrade } from '@/models/customer/level'
import type { ChangeRecord } from '@/models/operate-log'
import type { PointRuleNew } from '@/models/points'
import type { AppraisalTransferSetting } from '@/models/authenticate'
import type { MaintainTransferSetting } from '@/models/maintain'
import type { Distribution } from '@/models/user'
import { seed } from '../seed/merchants.ts'
import type { SaleChannel } from '../seed/sale-channels.ts'
import type { Customer } from './customers.ts'
import type { EntryKind, Entry } from './entries.ts'
import type { GoodFormSettings } from './good-form.ts'
import type { StoredGift } from './gifts.ts'
import { Chat } from './chat.ts'
import type { Good } from './goods.ts'
import type { OperateRecord } from './records.ts'
import type { Deposit } from './deposits.ts'
import type { Account, AccountGroup, Entry as MoneyEntry } from './money.ts'
import type { Order } from './orders.ts'
import type { Parcel } from './parcels.ts'
import type { AfterSale } from './after-sales.ts'
import type { Settlement } from './settlements.ts'
import type { DailyEntry, DailyType } from './daily.ts'
import type { Transfer } from './transfers.ts'
import type { CountPlan } from './counts.ts'
import type { PurchaseReturn } from './purchase-returns.ts'
import type { Allocation } from './allocations.ts'
import type { Department, Employee, Role, Warehouse } from './organisation.ts'
import { noChecks } from './price-checks.ts'
import { Printer } from './printer.ts'
import type { ServiceOrder } from './services.ts'
import type { TagChange, TagGoodsMove, TagGroup } from './tags.ts'

export interface Shop {
  shopId: string
  shopName: string
  shopLogo: string
  shopType: string
  mobile: string
  province: string
  city: string
  area: string
  address: string
}
export interface Merchant {
  merchantId: string
  name: string
  /** The merchant's number on the marketplace. */
  shareId: number
  /** The client firm for which the app looks different. */
  isLumea: boolean
  shops: Shop[]
  departments: Department[]
  roles: Role[]
  employees: Employee[]
  warehouses: Warehouse[]
  goods: Good[]
  orders: Order[]
  records: OperateRecord[]
  customers: Customer[]
  levels: (CustomersGrade & { id: string; minAmount: string })[]
  levelValidDays: number
  levelLog: ChangeRecord[]
  /** Ids of the fields that are asked of customers, in their order. */
  customerFields: string[]
  /** Days by `CustomerAnalysisType`. */
  analysis: Record<number, number>
  entries: Record<EntryKind, Entry[]>
  labelTemplates: LabelTemplateForm[]
  orderTemplates: OrderTemplate[]
  accountGroups: AccountGroup[]
  accounts: Account[]
  wallet: MoneyEntry[]
  points: MoneyEntry[]
  pointRule: Required<PointRuleNew>
  pointRuleLog: ChangeRecord[]
  deposits: Deposit[]
  afterSales: AfterSale[]
  settlements: Settlement[]
  dailyEntries: DailyEntry[]
  dailyTypes: DailyType[]
  parcels: Parcel[]
  transfers: Transfer[]
  countPlans: CountPlan[]
  purchaseReturns: PurchaseReturn[]
  /** When codes were entered that nobody has. */
  wrongCodes: number[]
  gifts: StoredGift[]
  saleChannels: SaleChannel[]
  services: ServiceOrder[]
  appraisalMoves: AppraisalTransferSetting
  maintainMoves: MaintainTransferSetting
  tagGroups: TagGroup[]
  tagChanges: TagChange[]
  tagMoves: TagGoodsMove[]
  goodForm: GoodFormSettings
  overdue: Required<OverdueSetting>
  channels: Distribution
  /** Whom the 95分 channel may call; nobody until the shop signs up. */
  fenContact?: FenAdRegInfo
  b2b: { syncInformation: 1 | 2; defaultUpload: 1 | 2; linkmen: (LinkmanInfo & { id: string })[] }
  /** 1: goods may be taken in while they are still in transit. */
  transitStockIn: 0 | 1
}

/** Each kind of record counts its own ids, so that more of one kind moves no other. A new kind comes last. */
const kinds = [
  'good',
  'customer',
  'employee',
  'merchant',
  'shop',
  'department',
  'role',
  'warehouse',
  'entry',
  'cost',
  'event',
  'result',
  'sale',
  'template',
  'collection',
  'shipment',
  'gift',
  'channel',
  'level',
  'follow',
  'deposit',
  'parcel',
  'transfer',
  'allocation',
  'fetchCode',
  'after-sale',
  'settlement',
  'daily',
  'count',
  'purchase-return',
  'tag-group',
  'service',
  'brought',
  'quality',
  'linkman',
] as const

/** Everything that the servers remember. A new one is a fresh, always equal start. */
export class World {
  merchants: Merchant[] = []
  /** Goods that merchants give to each other. */
  allocations: Allocation[] = []
  /** What people look up with the official-price and the market service. */
  priceChecks = noChecks()
  chat = new Chat()
  /** Codes sent by SMS, by purpose and number. */
  smsCodes = new Map<string, string>()
  /** Uploaded files by their key. */
  objects = new Map<string, { type: string; bytes: Uint8Array }>()
  /** What lists have found, by their `resultId`, and for whom. */
  results = new Map<string, { userId: string; found: Good[] }>()
  /** The printers around, and what came out of them. */
  printer = new Printer()
  /** How long a session's token lives. */
  tokenSeconds = 7200
  #lastIds: Partial<Record<(typeof kinds)[number], number>> = {}

  constructor() {
    seed(this)
  }
  /** Keeps what a list has found for somebody, and names it. */
  keep({ userId }: Employee, found: Good[], resultId = this.newId('result')) {
    this.results.set(resultId, { userId, found })
    if (this.results.size > 50) this.results.delete(this.results.keys().next().value!)
    return resultId
  }
  newId(kind: (typeof kinds)[number]) {
    const count = (this.#lastIds[kind] = (this.#lastIds[kind] ?? 0) + 1)
    return `${10 + kinds.indexOf(kind)}${String(count).padStart(4, '0')}`
  }
  findUser(test: (user: Employee) => boolean) {
    for (const merchant of this.merchants) {
      const user = merchant.employees.find(test)
      if (user) return { merchant, user }
    }
    return undefined
  }
}
