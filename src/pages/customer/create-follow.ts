import type { SavedFollow } from '@/models/customer/record'
import { inBrief } from '@/models/named'
import { createOnce } from '@/saving/create-once'
import { customerService } from '@/services/customer'

const toldFollow = ({ followContent, followDate }: Pick<SavedFollow, 'followContent' | 'followDate'>) =>
  `${inBrief(followContent)}，${followDate.slice(0, 10)}`

/** Writes down a follow-up of a customer, once. */
export const createFollow = createOnce<SavedFollow, unknown>({
  kind: 'follow-up',
  owner: 'customerId',
  tell: (sent) => `跟进（${toldFollow(sent)}）`,
  send: (follow) => customerService.addCustomerFollow(follow),
  async *find(sent, ask) {
    const { datas = [] } = await ask(() => customerService.getCustomerFollowList({ id: sent.customerId }))
    for (const found of datas) {
      if (!found.followDate.startsWith(sent.followDate)) continue
      const news = found.followContent === sent.followContent ? undefined : `后改为${toldFollow(found)}`
      yield { found, id: found.id, maker: found.customerFollowPeople, time: undefined, news }
    }
  },
})
