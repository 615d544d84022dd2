/*
 * Changes the merchant's dictionaries in place: one function adds or updates an entry, the other
 * takes one out once no customer, order or item refers to it. Both pick the list by its kind and
 * finish their checks before they touch it, so a refusal leaves it as it was. This relies on
 * refuse throwing instead of returning.
 */
import { refuse } from './context.ts'
import { hasCustomers } from './customers.ts'
import { goodsOf } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { usesEntry } from './services.ts'
import type { World } from './world.ts'

/** An entry of one of the merchant's small dictionaries; status 1 is enabled, 2 disabled. */
export interface Entry {
  id: string
  name: string
  status: 1 | 2
  /** Where money for it goes. */ account?: string
}
export type EntryKind =
  | 'accessories'
  | 'goodTags'
  | 'costTypes'
  | 'customerTags'
  | 'customerSources'
  | 'followTypes'
  | 'appraisalOrganizations'
  | 'maintainOrganizations'
  | 'maintainProjects'
  | 'purchasingChannels'

/**
 * A new kind must get its names here too, or the Record type fails to compile.
 */
export const firstEntries: Record<EntryKind, string> = {
  accessories: '防尘袋 盒子 购物袋 身份卡 说明书 保卡 发票 肩带 钥匙锁头 替换表节 证书 丝带',
  goodTags: '新到 直播专场 橱窗陈列 镇店之宝 节日礼物 特价 待拍照',
  costTypes: '清洗费 快递费 鉴定费 配件费 税费',
  customerTags: 'VIP 老客户 爱马仕爱好者 手表藏家 直播粉丝 朋友介绍 价格敏感',
  customerSources: '门店自然到访 朋友介绍 小红书 抖音直播 微信群 大众点评',
  followTypes: '电话回访 微信沟通 到店接待 售后关怀 新品推荐',
  appraisalOrganizations: '明鉴奢侈品鉴定 雅诺鉴定中心',
  maintainOrganizations: '匠心皮具护理 精时钟表维修',
  maintainProjects: '皮面清洁 五金抛光 皮面补色 内衬清洗 更换电池 表带保养',
  purchasingChannels: '专柜 代购 二手店 拍卖 礼物',
}

export function saveEntry(world: World, { entries }: Merchant, name: EntryKind, entry: Partial<Entry>) {
  const list = entries[name]
  // An update that changes just the status has to send the name as well, since this check runs for
  // updates too.
  if (!entry.name?.trim()) refuse('请输入名称')
  // An entry may keep its own name; for a new one without an id, each entry of that name counts as
  // another.
  if (list.some((other) => other.name === entry.name && other.id !== entry.id)) refuse('名称已存在')
  const known = list.find(({ id }) => id === entry.id)
  if (entry.id && !known) refuse('该记录已被删除')
  // Fields that are missing from the input keep their values, and references to the entry stay
  // valid.
  if (known) return Object.assign(known, entry)
  // A new entry starts enabled, whatever status was sent.
  const added: Entry = { id: world.newId('entry'), name: entry.name!, status: 1, account: entry.account }
  list.unshift(added)
  return added
}
/**
 * The checks for use look at the id alone, not at the kind, so ids must differ between the
 * dictionaries as well.
 */
export function removeEntry(merchant: Merchant, name: EntryKind, id: string) {
  if (hasCustomers(merchant, id)) refuse('已有关联客户，不可删除')
  if (usesEntry(merchant, id)) refuse('已有关联订单，不可删除')
  if (goodsOf(merchant).some(({ annexList }) => annexList.includes(id))) refuse('已有关联商品，不可删除')
  const { entries } = merchant
  const at = entries[name].findIndex((entry) => entry.id === id)
  // Without this check, splice(-1, 1) would remove the last entry of the list.
  if (at < 0) refuse('该记录已被删除')
  entries[name].splice(at, 1)
}
