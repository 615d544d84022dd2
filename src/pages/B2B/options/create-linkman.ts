import type { LinkmanInfo } from '@/models/b2b'
import { createOnce, ofUnknownOrigin, sameName } from '@/saving/old-create-once'
import { b2bService } from '@/services/b2b'

/** Adds a contact for peers, once: a lost one is recognised by name and number. */
export const createLinkman = createOnce({
  kind: 'linkman',
  subject: ({ name, tel }: LinkmanInfo) => [name, tel],
  send: (linkman) => b2bService.addLinkmanInfo(linkman),
  async *find({ name, tel }, ask) {
    const { list = [] } = await ask(b2bService.getB2BSetting())
    yield* ofUnknownOrigin(list.filter((linkman) => linkman.name === name && linkman.tel === tel))
  },
  question: sameName('联系人'),
})
