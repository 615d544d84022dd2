import type { DictionaryEntry, DictionaryName, ServerOption } from '@/models/dictionary'
import { brands } from './brands.ts'

const options = (names: string) => names.split(' ').map((name, index) => ({ id: String(index + 1), name }))

const sources = '未知来源 新品囤货 客户回收 客户寄卖 同行寄卖 同行回收'
  .split(' ')
  .map((name, index) => ({ id: String(index), name }))
/** The grades, each with its meaning behind the hyphen. */
const conditions = [
  ['N', '全新未使用'],
  ['S', '未使用，有存放痕迹'],
  ['SA', '几乎全新'],
  ['A', '轻微使用痕迹'],
  ['AB', '正常使用痕迹'],
  ['B', '明显使用痕迹'],
  ['BC', '多处磨损'],
].map(([grade, meaning], index) => ({ id: String(10002001 + index), name: `${grade}-${meaning}` }))
const common = [
  'Hermès',
  'Chanel',
  'Louis Vuitton',
  'Rolex',
  'Cartier',
  'Gucci',
  'Dior',
  'Van Cleef & Arpels',
  'Omega',
  'Prada',
]

const lists: Record<DictionaryName, NonNullable<DictionaryEntry['option']>> = {
  ShopType: ['实体店铺', '个人代理', '工作室', '其他'].map((name, index) => ({ id: String(10001001 + index), name })),
  ProductNewOrOld: conditions,
  OldProductNewOrOld: conditions.map(({ id, name }) => ({ id, name: name.split('-')[0]! })),
  ProductSource: sources,
  OldProductSource: sources,
  CommonCategory: common.map((name) => ({ id: brands.find(({ nameEn }) => nameEn === name)!.brandId, name })),
  ProductSize: options('mini 小号 中号 大号 加大 均码 34 36 38 40 42 44'),
  Accessory: options('防尘袋 包装盒 购买小票 身份卡 保卡 肩带 锁和钥匙 说明书 表节 鉴定证书 礼品袋'),
}
export const dictionaries = Object.entries(lists).map(([value, option]) => ({ value, option })) as DictionaryEntry[]

export const materials = [
  '小牛皮',
  '小羊皮',
  '荔枝纹牛皮',
  '帆布',
  '鳄鱼皮',
  '鸵鸟皮',
  '漆皮',
  '麂皮',
  '羊毛呢',
  '精钢',
  '18K黄金',
  '18K白金',
  '18K玫瑰金',
  '铂金',
  '陶瓷',
  '钛金属',
  '珍珠',
  '珍珠母贝',
  '孔雀石',
  '玛瑙',
].map((name, index) => ({ materialId: String(index + 1), name }))

/**
 * The client knows the ids of bags, watches and jewellery. What it can't tell closer, such as an item with an official
 * price, it files under 10001, 10025 or 10029. The categories in a text are numbered from the id before it.
 */
export const categories: ServerOption[] = (
  [
    [1, '箱包', [10009, '手提包'], [10002, '单肩包 斜挎包 水桶包 双肩包 旅行包 钱包 卡包'], [10001, '包袋']],
    [4, '腕表', [10024, '机械表'], [10026, '石英表 计时表 潜水表'], [10025, '手表']],
    [7, '珠宝', [10035, '戒指'], [10030, '项链 手镯 手链 耳饰 胸针'], [10029, '首饰']],
    [2, '配饰', [10011, '丝巾 腰带 墨镜 挂饰']],
    [3, '服装', [10015, '外套 连衣裙 针织衫']],
    [5, '鞋履', [10018, '高跟鞋 平底鞋 运动鞋']],
  ] as const
).map(([id, name, ...parts]) => ({
  id: String(id),
  name,
  option: parts.flatMap(([first, children]) =>
    children.split(' ').map((child, at) => ({ id: String(first + at), name: child })),
  ),
}))
export const parentOf = (categoryId: string) =>
  categories.find(({ option }) => option!.some(({ id }) => id === categoryId))

/** The name of an option of a dictionary. */
export const optionName = (name: DictionaryName, id: string) =>
  lists[name].find((option) => option.id === id)?.name ?? ''
