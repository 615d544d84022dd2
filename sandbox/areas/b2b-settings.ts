/*
 * Keeps a merchant's settings for the marketplace between merchants, together with the contacts
 * that peers see there. The operations read and change `merchant.b2b` in the context directly, and
 * those that change it first ask for the right `other_b2b`. New and edited contacts pass through
 * checkedLinkman before they are stored, and existing ones are found through findLinkman, which
 * refuses an unknown id.
 */
import type { LinkmanInfo } from '@/models/b2b'
import { type Context, refuse } from '../store/context.ts'
import { goodsOf, offerToPeers } from '../store/goods.ts'
import { need } from '../store/rights.ts'
import type { Operations } from './operations.ts'

const most = 5

const findLinkman = ({ merchant }: Context, id: string | undefined) =>
  merchant.b2b.linkmen.find((one) => one.id === id) ?? refuse('该联系人已被删除')
/**
 * Copies just these five fields, so an id or another extra key in the request can't overwrite what
 * is stored. A name or duty of only spaces is refused.
 */
function checkedLinkman({ name, tel, weChat, duty, oRCode }: LinkmanInfo): LinkmanInfo {
  if (!name?.trim() || !tel || !duty?.trim()) refuse('请填写完整的联系人信息')
  return { name, tel, weChat, duty, oRCode }
}

export const operations: Operations = {
  '/api/MiniProgramSetting/GetB2BSetting': (_, { merchant: { b2b } }) => ({
    syncInformation: b2b.syncInformation,
    defaultUpload: b2b.defaultUpload,
    list: b2b.linkmen,
  }),
  /** If the merchant leaves the marketplace, his goods are removed from it. */
  '/api/MiniProgramSetting/SaveSyncStatus': ({ syncInformation, defaultUpload }, context) => {
    need(context, 'other_b2b')
    const { merchant } = context
    Object.assign(merchant.b2b, { syncInformation, defaultUpload })
    if (syncInformation === 2) for (const good of goodsOf(merchant)) if (good.isB2BSync === 1) offerToPeers(good, false)
  },

  '/api/Linkman/GetLinkmanDetails': ({ id }, context) => {
    const { oRCode: orCode, ...linkman } = findLinkman(context, id)
    return { ...linkman, orCode }
  },
  '/api/Linkman/AddLinkmanInfo': (linkman, context) => {
    need(context, 'other_b2b')
    const { linkmen } = context.merchant.b2b
    if (linkmen.length >= most) refuse(`最多创建${most}个联系人`)
    linkmen.push({ ...checkedLinkman(linkman), id: context.world.newId('linkman') })
  },
  '/api/Linkman/SaveLinkmanInfo': ({ id, ...linkman }, context) => {
    need(context, 'other_b2b')
    Object.assign(findLinkman(context, id), checkedLinkman(linkman))
  },
  '/api/Linkman/DelLinkmanInfoById': ({ id }, context) => {
    need(context, 'other_b2b')
    const { b2b } = context.merchant
    const gone = findLinkman(context, id)
    // The contact is looked up first, so an unknown id gets the refusal for deleted contacts even
    // when just one contact is left.
    if (b2b.linkmen.length === 1) refuse('不可把全部联系人删除')
    b2b.linkmen = b2b.linkmen.filter((one) => one !== gone)
  },
}
