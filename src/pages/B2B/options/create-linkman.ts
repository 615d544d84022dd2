import { createOnce, sameName } from '@/hooks/create-once'
import type { LinkmanInfo } from '@/models/b2b'
import { b2bService } from '@/services/b2b'

/** Adds somebody whom peers can ask, once: his name and number tell him. */
export const createLinkman = createOnce({
  kind: 'linkman',
  subject: ({ name, tel }: LinkmanInfo) => [name, tel],
  send: (linkman) => b2bService.addLinkmanInfo(linkman),
  async find({ name, tel }, ask): Promise<unknown> {
    const { list = [] } = await ask(b2bService.getB2BSetting())
    return list.find((one) => one.name === name && one.tel === tel)
  },
  question: sameName('联系人'),
})
