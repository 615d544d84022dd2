import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../time.ts'
import type { Employee } from './organisation.ts'
import type { Merchant } from './world.ts'

/** What is written down, by the module and the group under which the operation log lists it. */
export const recordTypes = {
  stockIn: { id: '101', name: '商品入库', module: 1, groupId: '1', group: '库存变动' },
  sale: { id: '201', name: '销售开单', module: 2, groupId: '2', group: '销售订单' },
  merchant: { id: '501', name: '修改商户名称', module: 5, groupId: '5', group: '系统设置' },
}
export interface OperateRecord { type: keyof typeof recordTypes; operatorId: string; operateTime: string; contents: { label: string; content: string }[] }

export function addRecord(merchant: Merchant, type: OperateRecord['type'], user: Employee, contents: Record<string, string>, operateTime = stamp()) {
  const rows = Object.entries({ ...contents, 操作人: user.userName }).map(([label, content]) => ({ label, content }))
  merchant.records.push({ type, operatorId: user.userId, operateTime, contents: rows })
}

/** Writes a change into a record's own history, the latest first. */
export function noteChange(log: ChangeRecord[], { user }: { user: Employee }, operateTitle: string, contents: Record<string, string> = {}, operateTime = stamp()) {
  log.unshift({ operateTitle, operateTime, contents: Object.entries({ ...contents, 操作人: user.userName }).map(([label, content]) => ({ label, content })) })
}
