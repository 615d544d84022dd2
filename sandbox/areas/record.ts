/*
 * Answers the two requests of the operation log: the types to filter by, grouped, and the entries
 * themselves. The contents of an entry pass through a function made for the current user, which
 * hides values by their labels. The search uses the same function as the answer, so it matches
 * what the user gets to read. Entries are filtered, sorted with the latest first, paged and then
 * mapped.
 */
import type { PermissionCode } from '@/models/rights'
import type { Context } from '../store/context.ts'
import { type OperateRecord, recordTypes } from '../store/records.ts'
import { may, need, seesPrice } from '../store/rights.ts'
import { mentioned } from '../utils/filters.ts'
import { grouped } from '../utils/grouped.ts'
import { hideRows } from './embedded.ts'
import { paged, type Operations } from './operations.ts'

/** The rights for what entries tell about money and customers. */
const rightsFor: Record<string, PermissionCode> = {
  成交价: 'business_order_deal',
  金额: 'sale_daily_payments',
  客户收款账户: 'sale_customer_all_info',
  取件码: 'products_allocate',
}
/**
 * Gives back a function, so the user's rights are worked out once and then used for many entries.
 * Most labels depend on a general right, but a price depends on the good and the price key stored
 * with the entry; without these it isn't hidden.
 */
function contentsFor(context: Context) {
  const sees = seesPrice(context)
  const hidden = new Set(Object.keys(rightsFor).filter((label) => !may(context, rightsFor[label]!)))
  return ({ contents, price }: OperateRecord) =>
    hideRows(contents, (label) => hidden.has(label) || (label === '价格' && !!price && !sees(price.good, price.key)))
}
/**
 * The log names goods by the system's numbers, because the shop can change its own ones. So a search for these is
 * translated.
 */
const numbersOf = ({ merchant }: Context, words: string) =>
  merchant.goods.filter(({ shopGoodNo }) => words && mentioned(words, shopGoodNo)).map(({ showCode }) => showCode)

export const operations: Operations = {
  '/api/OperateLog/GetOperateTypeList': ({ module }) => {
    const groups = grouped(
      Object.values(recordTypes).filter((type) => type.module === module),
      ({ groupId }) => groupId,
    )
    // A group's name is stored with its types, so the first one supplies it.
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
    },
    context,
  ) => {
    need(context, 'backstage_operatelog')
    // Chosen groups and single types share one list. An entry fits if its own type or its group is
    // in it, so choosing a group covers its types.
    const types = [...(type.parentTypeId ?? []), ...(type.children ?? [])]
    const contentsOf = contentsFor(context)
    // One matching word is enough. If the shop's number A7 belongs to a good with the system's
    // number S12, a search for A7 finds entries that mention A7 or S12. An empty search adds no
    // numbers.
    const words = [keyWords, ...numbersOf(context, keyWords)]
    const found = context.merchant.records.filter((entry) => {
      const { id, groupId, module: ownModule } = recordTypes[entry.type]
      // Days are compared as text, and '9999' sorts after usual dates. The time has to be cut off,
      // or entries of the last day would sort after endTime and be lost. An entry without contents
      // is never found, because its contents are asked for a match even if no word was given.
      return (
        (!module || module === ownModule) &&
        (!types.length || types.includes(id) || types.includes(groupId)) &&
        (!operator.length || operator.includes(entry.operatorId)) &&
        entry.operateTime.slice(0, 10) >= startTime &&
        entry.operateTime.slice(0, 10) <= endTime &&
        contentsOf(entry).some(({ content }) => words.some((one) => mentioned(one, content)))
      )
    })
    // The filter made a new array, so reversing and sorting in place leave the merchant's records
    // alone. The sort is stable; reversing first puts the later stored of two entries with the
    // same time on top.
    const latestFirst = found.reverse().sort((one, other) => other.operateTime.localeCompare(one.operateTime))
    const { list, total } = paged(latestFirst, paging)
    return {
      total,
      list: list.map((entry) => ({
        title: recordTypes[entry.type].name,
        operateTime: entry.operateTime,
        contents: contentsOf(entry),
      })),
    }
  },
}
