import type { CustomersGrade } from '@/models/customer/level'
import { allRows } from '@/saving/all-rows'
import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import { customerOperateService } from '@/services/customer-operate'

/** Adds a member level, once: a lost one is recognised by its name. */
export const createLevel = createOnce({
  kind: 'level',
  subject: ({ name }: Omit<CustomersGrade, 'id' | 'customerCount'>) => name.trim(),
  send: (level) => customerOperateService.addGradeInfo(level),
  async *find({ name }) {
    for await (const level of allRows(customerOperateService.getGradeInfoList))
      if (level.name === name.trim()) yield* ofUnknownOrigin([level])
  },
  question: sameName('会员等级'),
})
