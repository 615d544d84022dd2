import type { World } from '../store/world.ts'
import { dice } from './random.ts'

const names = '王雅琪 李思敏 张婉 刘子涵 陈嘉怡 杨舒 赵梦洁 黄可欣 周以宁 吴佳霖 徐若曦 孙艺 胡静怡 朱珊珊 高语桐 林安琪 何雨菲 郭美玲 马晓晨 罗希 梁诗韵 宋知夏 郑凯文 谢宛如 韩冰 唐伟明 冯丽娜 于浩然 董倩 萧雅文 程煜 曹颖 袁立 邓晓晴 许曼 傅恒 沈佩君 曾俊杰 彭雪 吕岚'.split(' ')
const traders = '名品汇贸易 云仓奢品 港岛二手名店 瑞丰寄卖行 巴黎街区买手店 环球名表行 锦瑟珠宝 优藏商行'.split(' ')

export interface Customer {
  customerId: string; name: string; codeName: string; logo: string; shopId: string; mobile: string
  /** `CustomerType`: 1 buys for herself, 2 trades. */
  customerType: 1 | 2
  customerGrade: string
  /** Where money for the customer goes. */
  account: string
}

export function newCustomers(world: World, shopIds: string[]): Customer[] {
  const { pick, whole } = dice('customers')
  return [...names, ...traders].map((name, index) => ({
    customerId: world.newId('customer'), name, codeName: String(index + 1).padStart(4, '0'), logo: '', shopId: pick(shopIds), mobile: `137${whole(10_000_000, 99_999_999)}`,
    customerType: index < names.length ? 1 : 2, customerGrade: pick(['普通会员', '普通会员', '银卡会员', '金卡会员']),
    account: index % 3 ? `招商银行 6214 8312 ${String(1000 + index * 37)} ${name}` : '',
  }))
}
