/*
 * Lists, adds, changes and deletes the merchant's warehouses and tells which staff see them.
 * Employees whose role sees all goods belong to every warehouse: staffOf adds them when reading,
 * and checkedWarehouse leaves them out when saving, so that the stored ids are only those of
 * people chosen one by one. Handlers that work on an existing warehouse get it from findWarehouse,
 * which also checks the right. Adding and saving share checkedWarehouse and stopFields and so keep
 * the same rules.
 */
import { isOffShelf } from '@/models/good/states'
import { isInUse } from '@/models/in-use'
import type { Warehouse as SavedWarehouse, WarehouseRow } from '@/models/warehouse'
import { type Context, refuse } from '../store/context.ts'
import { underCount } from '../store/counts.ts'
import { type Employee, type Warehouse, departmentRow, employeeRow, peopleIn, roleOf } from '../store/organisation.ts'
import { addRecord } from '../store/records.ts'
import { may, need, visibleGoods } from '../store/rights.ts'
import { isArrived } from '../store/transfers.ts'
import { byLetter } from '../utils/letters.ts'
import { stamp } from '../utils/time.ts'
import { type Operations, paged } from './operations.ts'

/**
 * Checks the right before it searches, so callers need no check of their own. An unknown id ends
 * in refuse, and callers use the result without testing it.
 */
function findWarehouse(context: Context, id?: string) {
  need(context, 'sysconfig_warehouse')
  return context.merchant.warehouses.find(({ warehouseId }) => warehouseId === id) ?? refuse('仓库不存在')
}

/** Whether an employee sees every warehouse by right, because his role sees all goods. */
const byRight = ({ merchant }: Context, user: Employee) =>
  may({ merchant, user }, 'products_manage_select_all_warehouse')
/**
 * Puts each listed employee into the context as its user, because rights and rows are worked out
 * for that user. In the result, selected is 1 for those who see the warehouse by right.
 */
const staffRows = (context: Context, users: Employee[]) =>
  users.map((user) => ({
    ...employeeRow({ merchant: context.merchant, user }),
    selected: byRight(context, user) ? 1 : 0,
  }))
/**
 * Filters the employees instead of joining two lists, so a person who is both chosen and entitled
 * by right appears once. Stored ids that no longer belong to anyone drop out.
 */
function staffOf(context: Context, { userIds, deptIds }: Warehouse) {
  const { employees, departments } = context.merchant
  return {
    users: employees.filter((user) => userIds.has(user.userId) || byRight(context, user)),
    departments: departments
      .filter(({ deptId }) => deptIds.has(deptId))
      .map((one) => departmentRow(context.merchant, one)),
  }
}

/**
 * Turns the form into the values to store. It writes nothing itself, so a refused form leaves the
 * warehouse as it was.
 */
function checkedWarehouse(
  context: Context,
  { name, shopId, remark = '', status, visibleShopIds, visibleUserList, visibleDeptList }: SavedWarehouse,
) {
  const { merchant } = context
  if (!name?.trim()) refuse('请填写仓库名称')
  // Also refuses when the merchant has no shops, because every is true for an empty list.
  if (merchant.shops.every((shop) => shop.shopId !== shopId)) refuse('请选择所属门店')
  if (!visibleShopIds?.length) refuse('请选择可见门店')
  // Leaves out those who see the warehouse by right. If their role loses that right, they lose the
  // warehouse as well, instead of keeping it through a stored id.
  const chosen = merchant.employees.filter((user) => visibleUserList.includes(user.userId) && !byRight(context, user))
  // Any status other than 1 is stored as 2, so no third value gets in. A missing list of
  // departments becomes an empty set.
  return {
    name: name.trim(),
    shopId,
    remark,
    status: status === 1 ? 1 : 2,
    userIds: new Set(chosen.map(({ userId }) => userId)),
    deptIds: new Set(visibleDeptList),
  } as const
}
/** Notes who has disabled a warehouse, and when. */
const stopFields = ({ user }: Context, before: Warehouse['status'], now: Warehouse['status']) =>
  now === before
    ? {}
    : now === 2
      ? { stopUser: user.userName, stopTime: stamp() }
      : { stopUser: undefined, stopTime: undefined }

export const operations: Operations = {
  /** The latest warehouses come first. */
  '/api/Warehouse/GetWarehouseList': ({ keyWords = '', select = {}, isCalWarehouseStock, ...page }, context) => {
    // toReversed makes a copy, so the stored order stays. Both search texts must occur in the
    // name, and a blank one matches every name. Without a status in select, all states are listed.
    const found = context.merchant.warehouses
      .toReversed()
      .filter(
        ({ name, status }) =>
          [keyWords, select.name ?? ''].every((words) => name.includes(words.trim())) &&
          (!select.status || status === select.status),
      )
    // Collected once for all rows, and only if the stock is asked for.
    const goods = isCalWarehouseStock ? visibleGoods(context).filter((good) => !isOffShelf(good)) : []
    const row = (warehouse: Warehouse): WarehouseRow => {
      const { warehouseId: id, name, status, creator: createUser, createTime, stopUser, stopTime } = warehouse
      const { users, departments } = staffOf(context, warehouse)
      // Adds up pieces, not goods: 2 and 3 pieces here and 4 elsewhere give 5. Only goods the user
      // sees are counted.
      const stock = goods.reduce(
        (sum, { wareHouseId, productCount }) => (wareHouseId === id ? sum + productCount : sum),
        0,
      )
      // If the stock isn't asked for, the field is missing rather than 0.
      return {
        id,
        name,
        status,
        createUser,
        createTime,
        stopUser,
        stopTime,
        visibleUserTotal: users.length,
        visibleDeptTotal: departments.length,
        ...(isCalWarehouseStock && { stock }),
      }
    }
    const { list, total } = paged(found, page)
    return { list: list.map(row), total }
  },
  '/api/Warehouse/GetWarehouseChoiceListV2': (_, { merchant }) => {
    // The shop has to exist; checkedWarehouse makes sure of that when a warehouse is saved.
    const rows = merchant.warehouses.map(({ warehouseId, name, shopId, status }) => ({
      warehouseId,
      name,
      status,
      shopName: merchant.shops.find((shop) => shop.shopId === shopId)!.shopName,
    }))
    // The full list is sorted by letter, while common takes the first two in stored order.
    return { list: byLetter(rows, ({ name }) => name), common: rows.slice(0, 2) }
  },

  '/api/Warehouse/GetWarehouseDetails': ({ id }, context) => {
    const { name, remark, shopId, status } = findWarehouse(context, id)
    return {
      id,
      name,
      remark,
      shopId,
      status,
      visibleShopType: 2,
      visibleShopIds: context.merchant.shops.map((shop) => shop.shopId),
    }
  },
  '/api/Warehouse/GetVisibleUserInfo': ({ id }, context) => {
    const { users, departments } = staffOf(context, findWarehouse(context, id))
    return { userList: staffRows(context, users), deptList: departments }
  },
  '/api/Warehouse/GetVisibleUserList': ({ id }, context) => {
    const { users, departments } = staffOf(context, findWarehouse(context, id))
    // defaultUserList repeats those from selectUserList who see the warehouse by right, the same
    // people that checkedWarehouse doesn't store.
    return {
      selectUserList: staffRows(context, users),
      deptList: departments,
      defaultUserList: staffRows(
        context,
        users.filter((user) => byRight(context, user)),
      ),
    }
  },
  /** A level of the organisation. A search finds the people of the level and of all below it. */
  '/api/Warehouse/GetWarehouseVisible': ({ deptId, userName = '' }, context) => {
    need(context, 'sysconfig_warehouse')
    const { merchant } = context
    // Without a deptId the level is the department that has no parent, the top of the
    // organisation.
    const level =
      merchant.departments.find((one) => (deptId ? one.deptId === deptId : !one.parentId)) ?? refuse('部门不存在')
    const words = userName.trim()
    // Without a search, only people whose role belongs to this very department remain; those
    // further down show up when their own level is opened.
    const found = peopleIn(merchant, [level.deptId]).filter((user) =>
      words ? user.userName.includes(words) : roleOf({ merchant, user }).deptId === level.deptId,
    )
    // A search returns no children, since userList already covers the levels below.
    return {
      ...departmentRow(merchant, level),
      userList: staffRows(context, found),
      children: words
        ? []
        : merchant.departments
            .filter(({ parentId }) => parentId === level.deptId)
            .map((one) => departmentRow(merchant, one)),
    }
  },

  '/api/Warehouse/AddWarehouseInfo': (form, context) => {
    need(context, 'sysconfig_warehouse')
    const values = checkedWarehouse(context, form)
    // stopFields is given 1 as the former status, so a warehouse added with status 2 notes at once
    // who stopped it and when, and one with status 1 gets neither field.
    context.merchant.warehouses.push({
      ...values,
      ...stopFields(context, 1, values.status),
      warehouseId: context.world.newId('warehouse'),
      creator: context.user.userName,
      createTime: stamp(),
    })
    addRecord(context.merchant, 'addWarehouse', context.user, { 仓库: values.name })
  },
  /** If the warehouse gets another shop, its goods do, too. */
  '/api/Warehouse/SaveWarehouseInfo': ({ id, ...form }, context) => {
    const warehouse = findWarehouse(context, id)
    const values = checkedWarehouse(context, form)
    // Has to run before the values are assigned, because it compares them with the old name and
    // status.
    addRecord(context.merchant, 'changeWarehouse', context.user, {
      仓库: warehouse.name,
      ...(values.name !== warehouse.name && { 新名称: values.name }),
      ...(values.status !== warehouse.status && { 状态: isInUse(values) ? '启用' : '停用' }),
    })
    // The arguments are evaluated before anything is assigned, so stopFields still gets the old
    // status. Going from 2 to 1 yields undefined for both stop fields, which clears them; an
    // unchanged status yields no fields and keeps them.
    Object.assign(warehouse, values, stopFields(context, warehouse.status, values.status))
    // The shop is stored on each good as well, so it has to follow the warehouse.
    for (const good of context.merchant.goods) if (good.wareHouseId === id) good.shopId = values.shopId
  },
  /** Refused if any goods belong to it, also sold or deleted ones: they may come back. */
  '/api/Warehouse/DelWarehouseInfoById': ({ id }, context) => {
    const warehouse = findWarehouse(context, id)
    const { merchant } = context
    // Searches all goods of the merchant and not just the visible ones, so goods hidden from this
    // user block the deletion, too.
    const own = merchant.goods.filter(({ wareHouseId }) => wareHouseId === id)
    // Tested first so that goods still on the shelf get their own message; whatever is left in own
    // is deleted or off the shelf.
    if (own.some((good) => !good.deleteTime && !isOffShelf(good))) refuse('该仓库下有商品，不可删除')
    if (own.length) refuse('该仓库售出或删除的商品可能退回或恢复，不可删除，可停用')
    // Only transfers still on their way to this warehouse block it; those that have arrived don't.
    if (merchant.transfers.some((transfer) => transfer.to.id === id && !isArrived(transfer)))
      refuse('有商品正在移入该仓库，不可删除')
    if (underCount(merchant).has(id)) refuse('该仓库正在盘点，不可删除')
    // Comes after all the checks, as refuse must leave the list untouched. indexOf finds the entry
    // because findWarehouse returns the stored object itself.
    merchant.warehouses.splice(merchant.warehouses.indexOf(warehouse), 1)
    addRecord(merchant, 'deleteWarehouse', context.user, { 仓库: warehouse.name })
  },
}
