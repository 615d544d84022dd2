import { type CustomerFollow, type CustomerOperateEntry, type Customers, emptyCustomer } from '@/models/customer/record'
import type { NewOtherConsumption, OtherConsumption } from '@/models/customer/ledger'
import { isInUse } from '@/models/in-use'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import type { Merchant } from './merchant.ts'
import { addRecord, noteChange } from './records.ts'
import { changesCustomer, check, seesCustomer } from './rights.ts'

export interface Follow extends Required<Omit<CustomerFollow, 'followTypeName' | 'remindDate'>> {
  remindDate: string
  operator: string
  time: string
}

/** A customer with the values of his form. */
export interface Customer extends Required<Omit<Customers, 'id'>> {
  customerId: string
  /** 1 active, 2 frozen. */
  status: 1 | 2
  createTime: string
  creator: string
  assistIds: string[]
  /** Whether he uses the shop's mini-program. */
  lumeaBindStatus: boolean
  follows: Follow[]
  /** His purchases at other shops. */
  outside: OtherConsumption[]
  outsideLog: ChangeRecord[]
  log: CustomerOperateEntry[]
}

export const blankCustomer = (): Omit<Customer, 'customerId'> => ({
  ...emptyCustomer(),
  maintainer: '',
  shopId: '',
  customerSource: '',
  tagList: [],
  choosable: [],
  createWay: 1,
  status: 1,
  createTime: stamp(),
  creator: '',
  assistIds: [],
  lumeaBindStatus: false,
  follows: [],
  outside: [],
  outsideLog: [],
  log: [],
})

// All operations find customers with these functions, so that nobody learns anything about customers whom he may not
// see.

export const customersOf = (asker: Asker) => asker.merchant.customers.filter(seesCustomer(asker))
export function findCustomer(asker: Asker, id: string, sees = seesCustomer) {
  const customer = asker.merchant.customers.find(({ customerId }) => customerId === id)
  return customer && sees(asker)(customer) ? customer : refuse('客户不存在或已被删除')
}
/** All customers by id, for lists with thousands of documents. */
export const customersById = ({ customers }: Merchant) =>
  new Map(customers.map((customer) => [customer.customerId, customer]))
/**
 * A customer for new business; frozen ones are refused. `known` is the customer of a reservation that is being sold: who
 * may sell it needn't see the customer's own page.
 */
export function activeCustomer(asker: Asker, id: string, known?: string) {
  if (!id) refuse('请选择客户')
  const customer =
    (id === known && asker.merchant.customers.find(({ customerId }) => customerId === id)) || findCustomer(asker, id)
  return isInUse(customer) ? customer : refuse(`客户「${customer.name}」已冻结，无法关联新业务`)
}

/** A customer whom the user may change. */
export function changeableCustomer(asker: Asker, id: string) {
  const customer = findCustomer(asker, id)
  check(changesCustomer(asker)(customer))
  return customer
}

/** Adds an entry to the customer's history, the latest first. */
export function noteCustomer(
  { log }: Customer,
  { user }: Pick<Asker, 'user'>,
  typeName: string,
  content: string,
  operationTime = stamp(),
) {
  log.unshift({ typeName, operationTime, operator: user.userName, content })
}

/** Adds a purchase at another shop, which the staff enters by hand. */
export function spendOutside(
  customer: Customer,
  context: Pick<Asker, 'user'>,
  { type, amount, remark, files }: Omit<NewOtherConsumption, 'customerId'>,
  operatorDate = stamp(),
) {
  if (!(Number(amount) >= 0)) refuse('请输入调整金额')
  if (!remark) refuse('请输入调整备注')
  customer.outside.unshift({
    type,
    amount: Number(amount),
    remark,
    files: files.map((url) => ({ url })),
    operatorDate,
    operator: context.user.userName,
  })
  const change = `${type === 1 ? '增加' : '减少'}${Number(amount)}元`
  noteChange(customer.outsideLog, context, '新增系统外消费', { 调整金额: change, 调整备注: remark }, operatorDate)
  noteCustomer(customer, context, '新增系统外消费', `${change}，${remark}`, operatorDate)
}

/** Creates a customer or changes one. Missing values, also those of the merchant's own fields, stay unchanged. */
export function saveCustomer(context: Context, given: Partial<Customers>) {
  const { world, merchant, user } = context
  const known = given.id ? changeableCustomer(context, given.id) : undefined
  const { id: _, createWay = 1, choosable = [], ...values } = given
  const next = {
    ...(known ?? {
      ...blankCustomer(),
      createWay,
      creator: user.userName,
      maintainer: user.userId,
    }),
    ...values,
  }
  if (!next.name.trim()) refuse('请输入名称')
  if (!next.codeName) refuse('请输入客户编号')
  if (!merchant.shops.some(({ shopId }) => shopId === next.shopId)) refuse('请选择所属门店')
  if (!merchant.entries.customerSources.some(({ id }) => id === next.customerSource)) refuse('请选择客户来源')
  if (
    merchant.customers.some((other) => other !== known && other.name === next.name && other.codeName === next.codeName)
  )
    refuse(`客户「${next.name}(${next.codeName})」已存在`)
  next.choosable = [...next.choosable.filter(({ key }) => !choosable.some((field) => field.key === key)), ...choosable]
  addRecord(merchant, known ? 'changeCustomer' : 'addCustomer', user, { 客户: `${next.name}(${next.codeName})` })
  if (known) {
    noteCustomer(Object.assign(known, next), context, '编辑客户', `${next.name}(${next.codeName})`)
    return known
  }
  const customer: Customer = { ...next, customerId: world.newId('customer') }
  merchant.customers.unshift(customer)
  noteCustomer(customer, context, '新增客户', `${next.name}(${next.codeName})`)
  return customer
}

export const hasCustomers = ({ customers }: Merchant, entryId: string) =>
  customers.some(
    ({ tagList, customerSource, follows }) =>
      tagList.includes(entryId) ||
      customerSource === entryId ||
      follows.some(({ followTypeId }) => followTypeId === entryId),
  )
