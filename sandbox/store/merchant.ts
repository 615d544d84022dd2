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
import type { AfterSale } from './after-sales.ts'
import type { CountPlan } from './counts.ts'
import type { Customer } from './customers.ts'
import type { DailyEntry, DailyType } from './daily.ts'
import type { Deposit } from './deposits.ts'
import type { EntryKind, Entry } from './entries.ts'
import type { StoredGift } from './gifts.ts'
import type { GoodFormSettings } from './good-form.ts'
import type { Good } from './goods.ts'
import type { Account, AccountGroup, Entry as MoneyEntry } from './money.ts'
import type { Order } from './orders.ts'
import type { Department, Employee, Role, Warehouse } from './organisation.ts'
import type { Parcel } from './parcels.ts'
import type { PurchaseReturn } from './purchase-returns.ts'
import type { OperateRecord } from './records.ts'
import type { SaleChannel } from './sale-channels.ts'
import type { ServiceOrder } from './services.ts'
import type { Settlement } from './settlements.ts'
import type { TagChange, TagGoodsMove, TagGroup } from './tags.ts'
import type { Transfer } from './transfers.ts'

export interface Shop {
  shopId: string
  shopName: string
  shopLogo: string
  /** The number of its manager, which no form shows. */
  managerCode: string
  shopType: string
  mobile: string
  province: string
  city: string
  area: string
  address: string
}
/** A merchant with all of its records. `newMerchant` creates one. */
export interface Merchant {
  merchantId: string
  name: string
  /** The merchant's number on the marketplace. */
  shareId: number
  /** A merchant with the newer points and pages of its own. */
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
  /** The ids of the fields in the form for customers, in their order. */
  customerFields: string[]
  /** The number of days for each `CustomerAnalysisType`. */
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
  /** When somebody has entered a wrong code for a peer's batch. */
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
  /** The contact for the 95分 channel; undefined until the shop has signed up. */
  fenContact?: FenAdRegInfo
  b2b: { syncInformation: 1 | 2; defaultUpload: 1 | 2; linkmen: (LinkmanInfo & { id: string })[] }
  /** 1: goods can be taken into stock while they are in transit. */
  transitStockIn: 0 | 1
}
