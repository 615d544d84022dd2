/*
 * Defines the catalogue of log entry types and writes two kinds of history. addRecord appends an
 * entry to merchant.records, the log of the whole merchant, while noteChange puts one at the front
 * of a log that its caller passes, such as that of a single order. Both turn a plain object of
 * labels and texts into rows and add the user's name as 操作人. An entry refers to its type by the
 * key in recordTypes, so names, modules and groups stay in that table and aren't copied into the
 * entries. Rows that name goods come from inLog.
 */
import type { PriceKey } from '@/models/good/price'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'

/** The types of entries in the operation log, with the module and the group by which they are filtered. */
export const recordTypes = {
  stockIn: { id: '101', name: '商品入库', module: 1, groupId: '1', group: '库存变动' },
  deleteGood: { id: '102', name: '删除商品', module: 1, groupId: '1', group: '库存变动' },
  restoreGood: { id: '103', name: '恢复商品', module: 1, groupId: '1', group: '库存变动' },
  changePrice: { id: '171', name: '修改价格', module: 1, groupId: '17', group: '商品价格' },
  addTransfer: { id: '111', name: '批量移库', module: 1, groupId: '11', group: '批量移库' },
  arriveTransfer: { id: '112', name: '移库到货', module: 1, groupId: '11', group: '批量移库' },
  returnTransfer: { id: '113', name: '移回原库', module: 1, groupId: '11', group: '批量移库' },
  sendAllocation: { id: '121', name: '发出调拨', module: 1, groupId: '12', group: '同行调拨' },
  deleteAllocation: { id: '122', name: '删除调拨', module: 1, groupId: '12', group: '同行调拨' },
  fetchAllocation: { id: '123', name: '提取调拨', module: 1, groupId: '12', group: '同行调拨' },
  renewAllocation: { id: '124', name: '更新取件码', module: 1, groupId: '12', group: '同行调拨' },
  addCount: { id: '131', name: '新增盘点', module: 1, groupId: '13', group: '库存盘点' },
  count: { id: '132', name: '盘点商品', module: 1, groupId: '13', group: '库存盘点' },
  endCount: { id: '133', name: '结束盘点', module: 1, groupId: '13', group: '库存盘点' },
  deleteCount: { id: '134', name: '删除盘点', module: 1, groupId: '13', group: '库存盘点' },
  addPurchaseReturn: { id: '141', name: '新增采购退货', module: 1, groupId: '14', group: '采购退货' },
  changePurchaseReturn: { id: '142', name: '编辑采购退货', module: 1, groupId: '14', group: '采购退货' },
  addAppraisal: { id: '151', name: '新增鉴定', module: 1, groupId: '15', group: '鉴定' },
  changeAppraisal: { id: '152', name: '编辑鉴定', module: 1, groupId: '15', group: '鉴定' },
  cancelAppraisal: { id: '153', name: '取消鉴定', module: 1, groupId: '15', group: '鉴定' },
  addMaintenance: { id: '161', name: '新增养护', module: 1, groupId: '16', group: '养护' },
  changeMaintenance: { id: '162', name: '编辑养护', module: 1, groupId: '16', group: '养护' },
  cancelMaintenance: { id: '163', name: '取消养护', module: 1, groupId: '16', group: '养护' },
  sale: { id: '201', name: '销售开单', module: 2, groupId: '2', group: '销售订单' },
  changeSale: { id: '202', name: '编辑订单', module: 2, groupId: '2', group: '销售订单' },
  cancelSale: { id: '203', name: '取消订单', module: 2, groupId: '2', group: '销售订单' },
  addBooking: { id: '211', name: '新增预订单', module: 2, groupId: '21', group: '预订单' },
  changeBooking: { id: '212', name: '编辑预订单', module: 2, groupId: '21', group: '预订单' },
  cancelBooking: { id: '213', name: '取消预订单', module: 2, groupId: '21', group: '预订单' },
  addMatch: { id: '221', name: '新增找货单', module: 2, groupId: '22', group: '定金找货' },
  changeMatch: { id: '222', name: '编辑找货单', module: 2, groupId: '22', group: '定金找货' },
  cancelMatch: { id: '223', name: '取消找货单', module: 2, groupId: '22', group: '定金找货' },
  addAfterSale: { id: '241', name: '新增售后', module: 2, groupId: '24', group: '售后' },
  changeAfterSale: { id: '242', name: '编辑售后', module: 2, groupId: '24', group: '售后' },
  addSettlement: { id: '251', name: '新增结款', module: 2, groupId: '25', group: '寄卖结款' },
  changeSettlement: { id: '252', name: '修改结款', module: 2, groupId: '25', group: '寄卖结款' },
  cancelSettlement: { id: '253', name: '取消结款', module: 2, groupId: '25', group: '寄卖结款' },
  daily: { id: '551', name: '日常收支', module: 5, groupId: '55', group: '财务' },
  account: { id: '552', name: '结算账户', module: 5, groupId: '55', group: '财务' },
  parcel: { id: '231', name: '发货收货', module: 2, groupId: '23', group: '物流' },
  addCustomer: { id: '301', name: '新增客户', module: 3, groupId: '3', group: '客户' },
  changeCustomer: { id: '302', name: '编辑客户', module: 3, groupId: '3', group: '客户' },
  deleteCustomer: { id: '303', name: '删除客户', module: 3, groupId: '3', group: '客户' },
  merchant: { id: '501', name: '修改商户名称', module: 5, groupId: '5', group: '系统设置' },
  shop: { id: '502', name: '修改门店信息', module: 5, groupId: '5', group: '系统设置' },
  addWarehouse: { id: '541', name: '新增仓库', module: 5, groupId: '54', group: '仓库' },
  changeWarehouse: { id: '542', name: '修改仓库', module: 5, groupId: '54', group: '仓库' },
  deleteWarehouse: { id: '543', name: '删除仓库', module: 5, groupId: '54', group: '仓库' },
  addDepartment: { id: '511', name: '新增部门', module: 5, groupId: '51', group: '部门' },
  changeDepartment: { id: '512', name: '修改部门', module: 5, groupId: '51', group: '部门' },
  deleteDepartment: { id: '513', name: '删除部门', module: 5, groupId: '51', group: '部门' },
  addEmployee: { id: '521', name: '新增员工', module: 5, groupId: '52', group: '员工' },
  changeEmployee: { id: '522', name: '修改员工', module: 5, groupId: '52', group: '员工' },
  freezeEmployee: { id: '523', name: '冻结员工', module: 5, groupId: '52', group: '员工' },
  unfreezeEmployee: { id: '524', name: '解冻员工', module: 5, groupId: '52', group: '员工' },
  deleteEmployee: { id: '525', name: '删除员工', module: 5, groupId: '52', group: '员工' },
  addRole: { id: '531', name: '新增角色', module: 5, groupId: '53', group: '角色' },
  changeRole: { id: '532', name: '修改角色', module: 5, groupId: '53', group: '角色' },
  deleteRole: { id: '533', name: '删除角色', module: 5, groupId: '53', group: '角色' },
}
/**
 * One entry of the merchant's log. The texts in contents are fixed when the entry is written: a
 * user or an item that is renamed afterwards still appears there under the old name.
 */
export interface OperateRecord {
  type: keyof typeof recordTypes
  /**
   * Kept beside the name in contents, so that two users with the same name can be told apart.
   */
  operatorId: string
  /**
   * The moment of stamp(), unless the caller passes a time. A sale passes the one it was entered
   * at, so that its entry here and its histories agree.
   */
  operateTime: string
  /**
   * Rows in the order in which the caller named them, with 操作人 at the end.
   */
  contents: { label: string; content: string }[]
  /** The price that the entry contains, which not everybody may see. */
  price?: { good: Good; key: PriceKey | 'otherPrice' }
}

/** Goods as the log names them. It is searched by their numbers. */
export const inLog = (goods: Good[]) => ({
  商品: goods.map(({ name }) => name).join('、'),
  商品编号: goods.map(({ showCode }) => showCode).join('、'),
})
/**
 * Appends, so the latest entry is the last one, the reverse of noteChange. As price comes after
 * operateTime, a caller with a price but no time of its own passes undefined for the time and gets
 * the default.
 */
export function addRecord(
  merchant: Merchant,
  type: OperateRecord['type'],
  user: Employee,
  contents: Record<string, string>,
  operateTime = stamp(),
  price?: OperateRecord['price'],
) {
  // 操作人 is set after the spread, so it wins over a row of that name from the caller. Empty texts
  // stay: { 成交价: '' } still gives a row here, whereas noteChange drops it.
  const rows = Object.entries({ ...contents, 操作人: user.userName }).map(([label, content]) => ({ label, content }))
  // price refers to the item itself and to a kind of price, not to an amount. It is the same pair
  // that seesPrice takes to decide whether a user may see that price.
  merchant.records.push({ type, operatorId: user.userId, operateTime, contents: rows, price })
}

/** Adds an entry to a record's own history, the latest first. What has no value is left out, such as a missing waybill. */
export function noteChange(
  log: ChangeRecord[],
  { user }: { user: Employee },
  operateTitle: string,
  contents: Record<string, string> = {},
  operateTime = stamp(),
) {
  // Built from a copy, so the caller's object doesn't get the additional row.
  const rows = Object.entries({ ...contents, 操作人: user.userName }).map(([label, content]) => ({ label, content }))
  // Changes the caller's array in place, so the record that owns the log has the entry at once.
  // The filter drops empty texts: { 快递单号: '' } leaves only the row 操作人. The text '0' isn't empty
  // and stays.
  log.unshift({ operateTitle, operateTime, contents: rows.filter(({ content }) => content) })
}
