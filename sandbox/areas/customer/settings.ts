/*
 * Reads and saves two settings of the merchant: the days for the kinds of customer analysis and
 * the chosen customer fields. Both saves need the same right and check the whole input before they
 * replace the stored value.
 */
import { CustomerAnalysisType, analysisError } from '@/models/customer/record'
import { refuse } from '../../store/context.ts'
import { allFields } from '../../store/customer-fields.ts'
import { need } from '../../store/rights.ts'
import type { Operations } from '../operations.ts'

const kinds = Object.values(CustomerAnalysisType)

export const operations: Operations = {
  '/api/CustomerAnalyse/FindAnalyse': (_, { merchant }) =>
    kinds.map((analyseType) => ({
      id: String(760 + analyseType),
      analyseType,
      analyseDay: merchant.analysis[analyseType]!,
    })),
  // The client sends the numbers in the order of their kinds.
  '/api/CustomerAnalyse/SaveAnalyseinfo': (given, context) => {
    need(context, 'sysconfig_set')
    // A missing item becomes NaN and is left for analysisError to judge.
    const days = kinds.map((_, at) => Number(given[at]?.analyseDay))
    const mistake = analysisError(days)
    if (mistake) refuse(mistake)
    context.merchant.analysis = Object.fromEntries(kinds.map((kind, at) => [kind, days[at]!]))
  },
  '/api/Merchant/GetConfigListById': (_, { merchant }) => allFields(merchant.customerFields),
  '/api/Merchant/SaveConfigInfoById': (given, context) => {
    need(context, 'sysconfig_set')
    const known = allFields([])
    if (!given.every(({ id }) => known.some((field) => field.id === id))) refuse('字段不存在')
    // The order is stored as the order of the ids: a with sort 2 and b with sort 1 give [b, a].
    context.merchant.customerFields = given.toSorted((one, other) => one.sort - other.sort).map(({ id }) => id)
  },
}
