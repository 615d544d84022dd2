import type { CustomersGrade } from '@/models/customer/level'
import { createOnce } from '@/saving/create-once'
import { customerOperateService } from '@/services/customer-operate'
import { compare } from '@/utils/money'

/** Adds a member level, once. */
export const createLevel = createOnce<Omit<CustomersGrade, 'id' | 'customerCount'>, unknown>({
  kind: 'level',
  tell: ({ name }) => `会员等级「${name.trim()}」`,
  send: (level) => customerOperateService.addGradeInfo(level),
  async *find({ name, minAmount }, ask) {
    const { list } = await ask(() => customerOperateService.getGradeInfoList({ pageIndex: -1, pageSize: 100 }))
    for (const found of list)
      if (found.name.trim() === name.trim() && compare(found.minAmount, minAmount) === 0)
        yield { found, id: found.id, maker: undefined, time: undefined }
  },
})
