import type { SavedFollow } from '@/models/customer/record'
import { createOnce } from '@/saving/old-create-once'
import { customerService } from '@/services/customer'

/** Writes down a follow-up of a customer, once: a lost one is recognised by its day and content. */
export const createFollow = createOnce({
  kind: 'follow-up',
  subject: ({ customerId, followDate }: SavedFollow) => [customerId, followDate],
  send: (follow) => customerService.addCustomerFollow(follow),
  async *find({ customerId, followDate, followContent }, ask) {
    const { datas = [] } = await ask(customerService.getCustomerFollowList({ id: customerId }))
    for (const found of datas)
      if (found.followDate.startsWith(followDate) && found.followContent === followContent)
        yield { found, id: found.id, maker: found.customerFollowPeople, time: undefined }
  },
  question: () => ({
    title: '跟进可能已保存',
    message: '上次提交没有收到结果，该客户已有日期和内容相同的跟进记录，是同一条吗？',
    cancelText: '不是，继续保存',
    confirmText: '是同一条',
  }),
})
