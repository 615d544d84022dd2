/*
 * Hires a stock clerk and a bookkeeper whose roles give them no right to manage customers, and
 * lets them do work that involves customers all the same. The clerk takes in an item from a
 * customer and sends a parcel; the bookkeeper collects an order partly from the customer's
 * balance. The boss's phone comes first, since both employees are created through it and share its
 * setup.
 */
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { OrderState } from '@/models/order/states'
import { password } from '../sandbox/constants/sign-in'
import { powersOf } from '../sandbox/seed/roles'
import { seededWorld } from '../sandbox/seed/world'
import { dueOf } from '../sandbox/store/orders'
import { walletOf } from '../sandbox/store/money'
import { agree, enterReceipt, open, saved, showsAt, takeIn, tapAt } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const { customers, orders, warehouses, departments } = merchant
/**
 * The cast tells the type checker that there is a first department; at run time nothing changes.
 */
const [{ deptId }] = departments as [(typeof departments)[0]]

/** Gives a role with these rights to a new employee, and opens his phone. */
async function hire(boss: Page, name: string, rights: string) {
  // rights is a list separated by single blanks. The role has to exist before the user, who is
  // stored with its id.
  const ask = await askAs(boss)
  await ask('Role/AddRoleInfoNew', { ...powersOf(new Set(rights.split(' '))), roleName: name, deptId })
  // The new role is taken to be the last in its department, so nothing else may add one in
  // between.
  const { roleId } = (await ask('Department/GetDeptInfoByUser', { deptId })).roleList.at(-1)
  const user = { userName: name, userLogin: name, userPwd: password, deptId, roleId, deptLeader: 2 }
  await ask('ShopUser/AddUserInfo', { ...user, subordinates: { userIdList: [], deptIdList: [] }, visibleWarehouse: [] })
  return openSignedIn(name, '', { sharing: boss })
}

test('a stock clerk and a bookkeeper who manage no customers take in, send and collect all the same', async () => {
  const boss = await openSignedIn('boss')
  const clerk = await hire(
    boss,
    'clerk',
    'products_add products_manage sale_logistics products_manage_costprice products_manage_costprice_oneself products_manage_sellprice products_manage_select_all_warehouse',
  )
  await open(clerk, 'good/edit/edit')
  // The provider is a customer, so the clerk must be able to choose one without the right to
  // manage them.
  await takeIn(clerk, {
    name: 'Chanel 方胖子 手提包',
    condition: 2,
    source: '客户回收',
    provider: customers[0]!.name,
    warehouse: warehouses[0]!.name,
    cost: 6000,
    price: 9000,
  })
  const parcel = orders.find(({ parcel }) => !parcel.done)!.parcel
  await open(clerk, 'logistics/detail/detail', { id: parcel.id })
  await tapAt(clerk, 'logistics/detail/detail', '发货')
  await saved(clerk, 'SaveLogisticsStatus', () => agree(clerk))

  // The order must not be cancelled, sent or paid in part, and its customer needs a balance of at
  // least 1000, as that much is taken from it below.
  const unpaid = orders.find(
    ({ customerId, collection, parcel, state }) =>
      state !== OrderState.CANCELLED &&
      !parcel.done &&
      !collection.accounts.length &&
      walletOf(merchant, customerId).gte(1000),
  )!
  const due = dueOf(unpaid)
  const keeper = await hire(
    boss,
    'keeper',
    'sale_order finance_payment business_order_deal business_order_view_all business_order_edit_all',
  )
  const form = 'picker-pages/collection-detail-edit'
  await open(keeper, 'sell/detail/detail', { id: unpaid.id })
  await tapAt(keeper, 'sell/detail/detail', '实收金额')
  await tapAt(keeper, 'amount-detail/amount-new-detail', '编辑收款')
  await pageOnTop(keeper, form).getByRole('switch').tap()
  await pageOnTop(keeper, form).getByPlaceholder('请输入').first().fill('1000')
  // Cash covers the rest: with 5000 due, 1000 comes from the balance and 4000 is entered here.
  // Together they give the full sum expected at the end.
  await enterReceipt(keeper, '现金-收银台', due.minus(1000).toFixed())
  await saved(keeper, 'ModifyReceivablesInfo', () => tapAt(keeper, form, '保存'))
  await showsAt(keeper, 'sell/detail/detail', `实收金额¥${due.toFixed()}已收`)
})
