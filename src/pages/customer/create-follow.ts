import type { SavedFollow } from '@/models/customer/record'
import { inBrief } from '@/models/named'
import { type Ask, createOnce } from '@/saving/create-once'
import { whose } from '@/saving/told-records'
import { customerService } from '@/services/customer'

async function list({ customerId }: Partial<SavedFollow>, ask: Ask) {
  const { datas = [] } = await ask(() => customerService.getCustomerFollowList({ id: customerId! }))
  return datas
}
const toldFollow = ({ followContent, followDate }: Pick<SavedFollow, 'followContent' | 'followDate'>) =>
  `${inBrief(followContent)}，${followDate.slice(0, 10)}`

/** Writes down follow-ups of a customer, each once. */
export const creatingFollow = (customerId: string) =>
  createOnce<SavedFollow, unknown>({
    kind: 'follow-up',
    tell: (sent) => `${whose(sent, customerId)}跟进（${toldFollow(sent)}）`,
    send: (follow) => customerService.addCustomerFollow(follow),
    list,
    async *find(sent, ask) {
      for (const found of await list(sent, ask)) {
        if (!found.followDate.startsWith(sent.followDate)) continue
        const news = found.followContent === sent.followContent ? undefined : `后改为${toldFollow(found)}`
        yield { found, id: found.id, maker: found.customerFollowPeople, time: undefined, news }
      }
    },
  })
