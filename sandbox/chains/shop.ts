import { AdjustType, ScoreType } from '@/models/customer/ledger'
import type { Operations } from '../areas/operations.ts'
import { joined } from '../areas/operations.ts'
import { checkNumbers } from '../contract.ts'
import { powersOf, roles } from '../seed/roles.ts'
import { type Context, refuse } from '../store/context.ts'
import { blankCustomer } from '../store/customers.ts'
import { stockIn } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { newMerchant } from '../store/new-merchant.ts'
import { newEmployee } from '../store/organisation.ts'
import { World } from '../store/world.ts'
import { forge } from './forgeries.ts'

const operations = joined(
  ...Object.values(import.meta.glob<{ operations?: Operations }>('../areas/**/*.ts', { eager: true })).map(
    ({ operations = {} }) => operations,
  ),
)

/** Two merchants with so few goods and customers that their documents soon meet. */
export function openWorld() {
  const world = new World()
  for (const name of ['甲', '乙']) openMerchant(world, name)
  return world
}
const openingBalance = 1000

function openMerchant(world: World, name: string) {
  const shops = ['一店', '二店'].map((shopName) => ({ shopName: name + shopName, address: '' }))
  const merchant = newMerchant(world, name, shops, {
    userLogin: name,
    userName: `${name}老板`,
    mobile: '',
    password: '',
  })
  const [owner, till] = [merchant.employees[0]!, merchant.accounts[0]!]
  addAssistant(world, merchant, `${name}店员`)
  merchant.accounts.push({ ...till, id: world.newId('entry'), name: '收款码', code: true })
  for (const kind of [1, 2] as const)
    merchant.dailyTypes.push({ id: world.newId('entry'), kind, name: `分类${kind}`, status: 1 })
  for (const [at, surname] of ['赵', '钱', '孙'].entries()) {
    const customerId = world.newId('customer')
    const customer = { customerId, name: name + surname, codeName: surname, customerType: at === 2 ? 2 : 1 }
    merchant.customers.push({ ...blankCustomer(), ...customer, maintainer: owner.userId } as Merchant['customers'][0])
    const opening = { customerId, amount: String(openingBalance), time: '', operator: '' }
    merchant.wallet.push({ ...opening, id: world.newId('entry'), cause: AdjustType.deduct })
    merchant.points.push({ ...opening, id: world.newId('entry'), cause: ScoreType.Deduct })
  }
  for (const [at, pieces] of [3, 2, 1, 1].entries())
    stockIn(
      { world, merchant, user: owner },
      {
        name: `${name}包${at + 1}`,
        wareHouseId: merchant.warehouses[at % 2]!.warehouseId,
        productSource: at % 2 ? '3' : '2',
        productProvider: merchant.customers[at % 3]!.customerId,
        buyerId: owner.userId,
        costPrice: '500',
        sellPrice: '1000',
        peerPrice: '800',
      },
      3,
      undefined,
      pieces,
    )
  return merchant
}

/** Adds somebody who does everything, but sees only his own documents and the goods of one warehouse. */
function addAssistant(world: World, merchant: Merchant, userName: string) {
  const rights = [...roles.店长!].filter((code) => !/_(view_all|select_all_warehouse)$/.test(code))
  const powers = powersOf(
    new Set([...rights, 'business_order_view_oneself', 'products_manage_select_specify_warehouse']),
  )
  const role = { id: world.newId('role'), name: '店员', deptId: merchant.departments[0]!.deptId, remark: '', powers }
  merchant.roles.push({ ...role, tagGroup: [] })
  const assistant = newEmployee(world, { userName, userLogin: userName, mobile: '', password: '', roleId: role.id })
  merchant.employees.push(assistant)
  merchant.warehouses[0]!.userIds.add(assistant.userId)
}

/** What a step works with: a merchant whose owner asks the servers, and the choices that the step makes. */
export class Desk {
  readonly merchant: Merchant
  /** The requests so far. */
  sent: string[] = []
  /** Above 0 it chooses a value of the first request that has one to forge. */
  forging = 0
  /** What was forged. */
  forged?: string
  #at = 0
  constructor(
    readonly world: World,
    readonly who: number,
    readonly choices: readonly number[] = [],
    /** Who asks instead of the owner. */
    readonly user = world.merchants[who]!.employees[0]!,
  ) {
    this.merchant = world.merchants[who]!
  }
  get context(): Context {
    return { world: this.world, merchant: this.merchant, user: this.user, token: '' }
  }
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  ask = (path: string, body: object = {}): any => {
    const request = structuredClone(body)
    if (this.forging && !this.forged)
      this.forged = forge(request, this.forging, this.world.merchants[1 - this.who]!.employees[0]!.userId)
    this.sent.push(`${path} ${JSON.stringify(request)}`)
    const operation = operations[`/api/${path}`] ?? operations[`/Api/${path}`]
    if (!operation) throw new Error(`No operation ${path}`)
    checkNumbers(`/api/${path}`, request)
    return operation(request as never, this.context)
  }
  /** A number from 0 to `most`. Without choices, as in the shortest chains, it is 0. */
  number = (most: number) => (this.choices[this.#at++] ?? 0) % (most + 1)
  /** One of these. */
  one = <Item>(items: readonly Item[]): Item =>
    items.length ? items[this.number(items.length - 1)]! : refuse('There is nothing to choose from')
  /** One of these records, often the latest. */
  latest = <Item>(items: readonly Item[]): Item => this.one(this.number(1) ? items.toReversed() : items.slice(-1))
  /** One or two of these records. */
  some = <Item>(items: readonly Item[]): Item[] => [
    ...new Set([this.latest(items), ...(this.number(2) === 2 ? [this.latest(items)] : [])]),
  ]
}
