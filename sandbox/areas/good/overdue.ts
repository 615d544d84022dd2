/*
 * Reads and saves the merchant's rules for when goods count as overdue.
 */
import { refuse } from '../../store/context.ts'
import { need } from '../../store/rights.ts'
import type { Operations } from '../operations.ts'

export const operations: Operations = {
  '/api/ProductOverdue/GetProductOverduetails': (_, { merchant }) => merchant.overdue,
  '/api/ProductOverdue/SaveProductOverdueInfo': ({ overDueStandard, data }, context) => {
    need(context, 'sysconfig_set')
    const { overdue } = context.merchant
    // The stored rules lead: unknown ids are ignored, and 0 days is accepted. One rule without
    // days refuses everything before the merchant is changed.
    const list = overdue.list.map((rule) => ({
      ...rule,
      overdueDay: data.find(({ id }) => id === rule.id)?.overdueDay ?? refuse('请填写所有来源的天数'),
    }))
    context.merchant.overdue = { overDueStandard: overDueStandard ?? overdue.overDueStandard, list }
  },
}
