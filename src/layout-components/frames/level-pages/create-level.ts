import type { CustomersGrade } from '@/models/customer/level'
import { createNamed } from '@/saving/named-records'
import { customerOperateService } from '@/services/customer-operate'
import { compare } from '@/utils/money'

/** Adds a member level, once. */
export const createLevel = createNamed({
  kind: 'level',
  what: '会员等级',
  nameOf: ({ name }: Omit<CustomersGrade, 'id' | 'customerCount'>) => name,
  send: (level) => customerOperateService.addGradeInfo(level),
  async search({ minAmount }, ask) {
    const { list } = await ask(() => customerOperateService.getGradeInfoList({ pageIndex: -1, pageSize: 100 }))
    return list.filter((level) => compare(level.minAmount, minAmount) === 0)
  },
})
