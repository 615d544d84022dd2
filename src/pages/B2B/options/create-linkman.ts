import type { LinkmanInfo } from '@/models/b2b'
import { createOnce, sameName } from '@/saving/create-once'
import { b2bService } from '@/services/b2b'

/** Adds a contact for peers, once: a lost one is recognised by name and number. */
export const createLinkman = createOnce({
  kind: 'linkman',
  subject: ({ name, tel }: LinkmanInfo) => [name, tel],
  send: (linkman) => b2bService.addLinkmanInfo(linkman),
  async find({ name, tel }, ask): Promise<unknown> {
    const { list = [] } = await ask(b2bService.getB2BSetting())
    return list.find((linkman) => linkman.name === name && linkman.tel === tel)
  },
  question: sameName('联系人'),
})
