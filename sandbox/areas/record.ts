import { recordTypes } from '../store/records.ts'
import { need } from '../store/rights.ts'
import { grouped } from '../utils/grouped.ts'
import { paged, type Operations, type Paging } from './operations.ts'

interface Query extends Paging {
  keyWords?: string
  module?: number
  operator?: string[]
  type?: { parentTypeId?: string[]; children?: string[] }
  operateTime?: { startTime?: string; endTime?: string }
}

export const operations: Operations = {
  '/api/OperateLog/GetOperateTypeList': ({ module }: { module: number }) => {
    const groups = grouped(
      Object.values(recordTypes).filter((type) => type.module === module),
      ({ groupId }) => groupId,
    )
    return groups.map(([id, types]) => ({
      id,
      name: types[0]!.group,
      children: types.map(({ id, name }) => ({ id, name })),
    }))
  },

  '/api/OperateLog/GetOperateList': (
    {
      keyWords = '',
      module,
      operator = [],
      type = {},
      operateTime: { startTime = '', endTime = '9999' } = {},
      ...paging
    }: Query,
    context,
  ) => {
    need(context, 'backstage_operatelog')
    const types = [...(type.parentTypeId ?? []), ...(type.children ?? [])]
    const found = context.merchant.records.filter((entry) => {
      const { id, groupId, module: ownModule } = recordTypes[entry.type]
      return (
        (!module || module === ownModule) &&
        (!types.length || types.includes(id) || types.includes(groupId)) &&
        (!operator.length || operator.includes(entry.operatorId)) &&
        entry.operateTime.slice(0, 10) >= startTime &&
        entry.operateTime.slice(0, 10) <= endTime &&
        entry.contents.some(({ content }) => content.includes(keyWords))
      )
    })
    const latestFirst = found.reverse().sort((one, other) => other.operateTime.localeCompare(one.operateTime))
    const { list, total } = paged(latestFirst, paging)
    return {
      total,
      list: list.map(({ type, operateTime, contents }) => ({ title: recordTypes[type].name, operateTime, contents })),
    }
  },
}
