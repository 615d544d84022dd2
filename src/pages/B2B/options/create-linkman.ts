import type { LinkmanInfo } from '@/models/b2b'
import { createNamed } from '@/saving/named-records'
import { b2bService } from '@/services/b2b'

/** Adds a contact for peers, once. */
export const createLinkman = createNamed({
  kind: 'linkman',
  what: '联系人',
  nameOf: ({ name }: LinkmanInfo) => name,
  send: (linkman) => b2bService.addLinkmanInfo(linkman),
  async search({ tel }, ask) {
    const { list = [] } = await ask(b2bService.getB2BSetting)
    return list.filter((linkman) => linkman.tel === tel).map(({ id, name = '' }) => ({ id, name }))
  },
})
