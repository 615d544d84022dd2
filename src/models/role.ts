/*
 * Holds the tables of rights that a role can be given, and the functions that turn a saved role
 * into a set of codes, change that set and turn it back. A saved role passes through codesOf, one
 * toggleRight for each tick and then collectRolePowers, which also needs the saved role to keep
 * codes that the tables don't offer. A new role starts with defaultRights instead. Which rights
 * are offered depends on the `lumea` flag, so one role needs the same flag in all these calls.
 * Nothing is shared but the constant tables.
 */
import type { PermissionCode } from './rights'

// The rights for roles: base functions open features, sensitive rights decide what their users see and change.

interface Entry {
  /**
   * Typed with the known codes, so a misspelt one in the tables doesn't compile. The codes of a
   * saved role are plain strings, since it may hold codes that the tables don't list.
   */
  id: PermissionCode
  name: string
}
interface RoleMenuGroup {
  id: number
  name: string
  children: Entry[]
  /** Offered only to merchants with this right. */ permission?: PermissionCode
}

/**
 * The order matters beyond the menu: collectRolePowers writes the granted functions in this order,
 * whatever the order of the ticks. No code may also stand in a group of `Sensitives`, because
 * toggleRight would then treat the function as an option of that group.
 */
export const RoleMenus: RoleMenuGroup[] = [
  {
    id: 1,
    name: '商品',
    children: [
      { id: 'products_add', name: '商品入库' },
      { id: 'products_manage', name: '商品管理' },
      { id: 'products_purchasereturn', name: '采购退货' },
      { id: 'products_stockcheck', name: '库存盘点' },
      { id: 'products_identify_manage', name: '鉴定管理' },
      { id: 'products_maintain_manage', name: '养护管理' },
      { id: 'products_allocate', name: '同行调拨' },
      { id: 'products_tag', name: '标签管理' },
      { id: 'products_stocktransfer', name: '批量移库' },
    ],
  },
  {
    id: 2,
    name: '销售',
    children: [
      { id: 'sale_bill', name: '销售开单' },
      { id: 'sale_order', name: '订单管理' },
      { id: 'sale_booked', name: '预订管理' },
      { id: 'sale_match', name: '定金找货' },
      { id: 'sale_aftermarket', name: '售后管理' },
      { id: 'sale_settlement', name: '寄卖结款' },
      { id: 'sale_gift', name: '赠品管理' },
      { id: 'sale_logistics', name: '物流管理' },
    ],
  },
  {
    id: 3,
    name: '分销',
    children: [
      { id: 'peer_group', name: '同行群聊' },
      { id: 'other_b2b', name: 'VornexB2B' },
      { id: 'sale_applets', name: '店铺小程序' },
      { id: 'distribution_douyin', name: '抖音分销' },
      { id: 'distribution_feiyu', name: '妃鱼分销' },
      { id: 'distribution_95fen', name: '95分分销' },
      { id: 'distribution_kuaishou', name: '快手分销' },
      { id: 'distribution_xianyu', name: '闲鱼分销' },
    ],
  },
  {
    id: 4,
    name: '客户',
    children: [
      { id: 'sale_customer', name: '客户管理' },
      { id: 'sysconfig_member', name: '会员运营规则' },
    ],
  },
  {
    id: 5,
    name: '财务',
    children: [
      { id: 'finance_payment', name: '收付款管理' },
      { id: 'finance_account', name: '结算账户' },
      { id: 'sale_daily_payments', name: '日常收支' },
    ],
  },
  {
    id: 6,
    name: '门店',
    children: [
      { id: 'sysconfig_shop', name: '门店管理' },
      { id: 'sysconfig_organization', name: '角色员工' },
      { id: 'sysconfig_warehouse', name: '仓库管理' },
      { id: 'sysconfig_set', name: '系统设置' },
      { id: 'products_public_price', name: '公价查询' },
      { id: 'products_market_price', name: '行情查询' },
      { id: 'backstage', name: '电脑后台' },
      { id: 'backstage_operatelog', name: '历史记录' },
    ],
  },
  { id: 7, name: '数据', children: [{ id: 'statement_sales_daily', name: '销售日报' }] },
  {
    id: 8,
    name: '其他',
    permission: 'lumea_power',
    children: [
      { id: 'quality_manage', name: '质检管理' },
      { id: 'customer_wxapp_power', name: '小程序管理' },
    ],
  },
]

export interface SensitiveOption extends Entry {
  /** What the choice means. */
  tip?: string
  /** Granted to a new role. */
  defaultChecked?: boolean
}
/**
 * A single choice can be empty while the right above it is missing. A new role may not see costs,
 * for example, so it has no option of `costPrice` either.
 */
export interface SensitiveGroup {
  /**
   * Unique only within a section: `viewRange` and `edit` occur in three of them. Code that looks
   * for a group has to know its section as well.
   */
  id: string
  name: string
  /** One option is always chosen; otherwise any number can be. */
  single?: boolean
  /**
   * In a single choice the first option also gives the whole group its id in toChoices, so a new
   * first option changes that id.
   */
  actions: SensitiveOption[]
}
/**
 * These are also the keys of `specialPowerList` in a saved role, so renaming one here would lose
 * the rights saved under the old key.
 */
export type SectionKey = 'product' | 'customer' | 'business' | 'lumea'
interface SensitiveSection {
  name: string
  /**
   * The functions here don't filter by it: changeLumeaPermissions returns the section with either
   * flag, so its codes count as options in collectRolePowers for every merchant.
   */
  permission?: PermissionCode
  actions: SensitiveGroup[]
}

/**
 * Some places are relied on by name or position. toggleRight looks for the groups `costPrice` and
 * `order`, and tipOf for `viewRange` of the business section. changeLumeaPermissions replaces the
 * first action of the customers' `operate` group, whichever it is, so the adjustment of points has
 * to stay first there.
 */
export const Sensitives: Record<SectionKey, SensitiveSection> = {
  product: {
    name: '商品',
    actions: [
      {
        id: 'permission',
        name: '敏感信息查看范围',
        actions: [
          { id: 'products_manage_costprice', name: '成本价' },
          { id: 'products_manage_sellprice', name: '销售价' },
          { id: 'products_manage_peerprice', name: '同行价' },
          { id: 'products_manage_liveprice', name: '直播价' },
          { id: 'products_manage_otherprice', name: '其他价格' },
          { id: 'products_manage_customers_visible_products', name: '来源方客户' },
          { id: 'products_manage_products_source', name: '商品来源' },
          { id: 'products_manage_businessstatus', name: '业务状态' },
          { id: 'products_manage_operating_record', name: '操作记录' },
        ],
      },
      {
        id: 'operate',
        name: '敏感操作',
        actions: [
          { id: 'products_manage_lock', name: '商品信息解锁' },
          { id: 'products_manage_editimg', name: '管理商品对外分享图' },
          { id: 'products_manage_delete', name: '商品删除' },
        ],
      },
      {
        id: 'viewRange',
        name: '查看商品范围',
        single: true,
        actions: [
          { id: 'products_manage_select_all_warehouse', name: '全部', tip: '可查看全部商品' },
          {
            id: 'products_manage_select_specify_warehouse',
            name: '指定仓',
            tip: '查看指定仓库内的商品，仓库在创建员工时配置',
          },
          {
            id: 'products_manage_select_oneself_warehouse',
            name: '自己相关',
            tip: '查看自己入库或者买手为自己的商品',
            defaultChecked: true,
          },
        ],
      },
      {
        id: 'costPrice',
        name: '查看成本价范围',
        single: true,
        actions: [
          { id: 'products_manage_costprice_visible_products', name: '全部可见商品', tip: '查看全部可见商品的成本价' },
          { id: 'products_manage_costprice_oneself', name: '自己相关', tip: '查看自己入库商品的成本价' },
        ],
      },
      {
        id: 'edit',
        name: '编辑商品范围',
        single: true,
        actions: [
          {
            id: 'products_manage_edit_visible',
            name: '可查看商品',
            tip: '能修改全部可见商品信息，具体信息受到敏感信息查看范围影响',
          },
          {
            id: 'products_manage_edit_oneself',
            name: '自己相关',
            tip: '只能修改自己相关的商品信息，具体信息受到敏感信息查看范围影响',
            defaultChecked: true,
          },
        ],
      },
    ],
  },
  customer: {
    name: '客户',
    actions: [
      {
        id: 'range',
        name: '敏感信息查看范围',
        single: true,
        actions: [
          { id: 'sale_customer_all_info', name: '全部信息', tip: '能够查看客户手机号、微信号等全部信息' },
          {
            id: 'sale_customer_base_info',
            name: '基础信息',
            tip: '查看客户姓名、性别、类型、维护人、协助人、来源',
            defaultChecked: true,
          },
        ],
      },
      {
        id: 'operate',
        name: '敏感操作',
        actions: [
          { id: 'sysconfig_member_set_point_balance', name: '调整客户积分' },
          { id: 'sysconfig_member_set_wallet_balance', name: '调整客户钱包余额' },
        ],
      },
      {
        id: 'viewRange',
        name: '查看客户范围',
        single: true,
        actions: [
          { id: 'sale_customer_all', name: '全部', tip: '可查看全部客户' },
          { id: 'sale_customer_peer', name: '同行', tip: '可查看全部类型为同行的客户信息' },
          { id: 'sale_customer_direct', name: '直客', tip: '可查看全部类型为直客的客户信息' },
          { id: 'sale_customer_oneself', name: '自己相关', tip: '查看自己维护或协助的客户', defaultChecked: true },
        ],
      },
      {
        id: 'edit',
        name: '编辑客户范围',
        single: true,
        actions: [
          { id: 'sale_customer_edit_visible', name: '可见客户', tip: '可修改全部可见客户的信息' },
          {
            id: 'sale_customer_edit_oneself',
            name: '自己相关',
            tip: '可修改自己维护或协助的客户信息',
            defaultChecked: true,
          },
        ],
      },
    ],
  },
  business: {
    name: '业务',
    actions: [
      {
        id: 'order',
        name: '订单敏感信息查看范围',
        actions: [
          { id: 'business_order_deal', name: '成交价', defaultChecked: true },
          { id: 'business_order_profit', name: '利润', defaultChecked: true },
        ],
      },
      {
        id: 'other',
        name: '其他单据敏感操作',
        actions: [
          { id: 'products_identify_manage_complete', name: '完成鉴定单', defaultChecked: true },
          { id: 'products_maintain_manage_complete', name: '完成养护单', defaultChecked: true },
          { id: 'back_export', name: '后台数据导出', defaultChecked: true },
        ],
      },
      {
        id: 'viewRange',
        name: '查看单据范围',
        single: true,
        actions: [
          { id: 'business_order_view_all', name: '全部', tip: '可查看全部单据，包括如下业务：' },
          {
            id: 'business_order_view_oneself',
            name: '自己相关',
            tip: '查看自己创建或业务员为自己的单据，包括如下业务：',
            defaultChecked: true,
          },
        ],
      },
      {
        id: 'edit',
        name: '修改单据范围',
        single: true,
        actions: [
          { id: 'business_order_edit_all', name: '全部单据', tip: '可修改全部单据信息' },
          { id: 'business_order_edit_oneself', name: '自己相关', tip: '可修改自己相关单据信息', defaultChecked: true },
        ],
      },
    ],
  },
  lumea: {
    name: '其他特殊权限',
    permission: 'lumea_power',
    actions: [
      {
        id: 'special',
        name: '商品特殊权限',
        actions: [
          { id: 'products_tag_power', name: '指定可见标签组' },
          { id: 'products_businesstime_power', name: '不可见商品时间' },
        ],
      },
    ],
  },
}
/** Merchants with the newer points send points to customers instead of adjusting them. */
export const lumeaCustomerSendScore: SensitiveOption = {
  id: 'sale_customer_give_points',
  name: '赠送客户积分',
  defaultChecked: true,
}
/**
 * This right is saved twice, as a base function and as a sensitive right of the goods, though the
 * form has one tick for it. It stands in no menu, so collectRolePowers has to handle it apart from
 * the other base functions.
 */
const deleteGoods = 'products_manage_delete'

/** What a role grants, as the server keeps it. */
export interface RolePowers {
  basePowerList: { moduleCode: string }[]
  /**
   * A saved role may lack sections, which codesOf reads as empty. collectRolePowers always writes
   * all of them.
   */
  specialPowerList: Partial<Record<SectionKey, { actionCode: string }[]>>
}
/** The codes that a role grants. Each code stands for one right. */
export type Granted = ReadonlySet<string>

/** The base functions that can be granted. */
export const getCheckRoleMenus = (lumea: boolean) => RoleMenus.filter(({ permission }) => !permission || lumea)
/** The sensitive rights that can be granted. */
export const changeLumeaPermissions = (lumea: boolean): typeof Sensitives =>
  lumea
    ? {
        ...Sensitives,
        customer: {
          ...Sensitives.customer,
          actions: Sensitives.customer.actions.map((group) =>
            group.id === 'operate' ? { ...group, actions: [lumeaCustomerSendScore, ...group.actions.slice(1)] } : group,
          ),
        },
      }
    : Sensitives

/**
 * Object.keys gives plain strings, hence the cast. codesOf and collectRolePowers both go through
 * this list, so a section added to the table is read and saved without further changes.
 */
const sections = Object.keys(Sensitives) as SectionKey[]
const optionsOf = (section: SensitiveSection) => section.actions.flatMap(({ actions }) => actions)
const functionsOf = (menus: RoleMenuGroup[]) => menus.flatMap(({ children }) => children.map(({ id }) => id))

/** The rights of a new role: all features, but few sensitive rights. */
export const defaultRights = (lumea: boolean): Set<string> =>
  new Set([
    ...functionsOf(getCheckRoleMenus(lumea)),
    ...Object.values(changeLumeaPermissions(lumea))
      .flatMap(optionsOf)
      .filter(({ defaultChecked }) => defaultChecked)
      .map(({ id }) => id),
  ])

/** The codes of a saved role. */
export const codesOf = ({ basePowerList, specialPowerList }: Partial<RolePowers>): Set<string> =>
  new Set([
    ...(basePowerList ?? []).map(({ moduleCode }) => moduleCode),
    ...sections.flatMap((section) => specialPowerList?.[section] ?? []).map(({ actionCode }) => actionCode),
  ])

/** A role as it is saved. Rights that were granted before and aren't offered here stay. */
export function collectRolePowers(granted: Granted, lumea: boolean, before?: Partial<RolePowers>): RolePowers {
  // Decides between two fates of a base function. What is offered is saved only if it is granted;
  // what isn't offered is taken over from `before`. `quality_manage` in a saved role thus stays
  // without lumea even if `granted` lacks it, but with lumea it goes once its tick is gone.
  const offeredCodes = functionsOf(getCheckRoleMenus(lumea))
  const offered = changeLumeaPermissions(lumea)
  // Depends on the tick alone. The filter below leaves this code out, or else a withdrawn right
  // would return from `before` and a granted one would stand in the list twice.
  const goodsDeletion = granted.has(deleteGoods) ? [{ moduleCode: deleteGoods }] : []
  // Compares with `some` because `includes` on a list of known codes wouldn't accept a plain
  // string. Without `before`, as for a new role, nothing is kept.
  const kept = (before?.basePowerList ?? []).filter(
    ({ moduleCode }) => moduleCode !== deleteGoods && !offeredCodes.some((code) => code === moduleCode),
  )
  // Builds new entries with nothing but the code, so other fields that the saved entries may carry
  // are not sent back.
  return {
    basePowerList: [
      ...offeredCodes.filter((code) => granted.has(code)).map((moduleCode) => ({ moduleCode })),
      ...kept.map(({ moduleCode }) => ({ moduleCode })),
      ...goodsDeletion,
    ],
    specialPowerList: Object.fromEntries(
      sections.map((key) => {
        // Widened to strings so that `includes` below accepts saved codes that this program may
        // not know.
        const options = optionsOf(offered[key]).map(({ id }) => id as string)
        // Kept whether or not they are in `granted`, since the user had no tick for them. With
        // lumea a saved `sysconfig_member_set_point_balance` is such a code: it stays, and
        // `sale_customer_give_points` is not added in its place.
        const others = (before?.specialPowerList?.[key] ?? [])
          .map(({ actionCode }) => actionCode)
          .filter((code) => !options.includes(code))
        // The two parts can't overlap, because `others` has no code of `options`. Granted options
        // come first, in the order of the table.
        return [key, [...options.filter((code) => granted.has(code)), ...others].map((actionCode) => ({ actionCode }))]
      }),
    ) as Record<SectionKey, { actionCode: string }[]>,
  }
}

/**
 * The order here is the order of the names in the tip. The list also decides in toggleRight
 * whether a role has any business rights: they come with the first of these codes and go with the
 * last.
 */
const businesses: [PermissionCode, string][] = [
  ['sale_booked', '预订'],
  ['sale_order', '销售'],
  ['sale_aftermarket', '售后'],
  ['sale_match', '找货'],
  ['products_maintain_manage', '养护'],
  ['products_identify_manage', '鉴定'],
  ['sale_daily_payments', '日常收支'],
]
/** The kinds of documents that a role works with. */
export const businessesOf = (granted: Granted) =>
  businesses.filter(([code]) => granted.has(code)).map(([, name]) => name)
/** The explanation of a group's chosen option; for the range of documents with their kinds. */
export function tipOf(section: SectionKey, { id, actions }: SensitiveGroup, granted: Granted) {
  // Empty if no option of the group is granted or the granted one has no tip, as in the groups
  // with several ticks.
  const tip = actions.find((option) => option.tip && granted.has(option.id))?.tip ?? ''
  // The section is checked too, because goods and customers have a group `viewRange` of their own,
  // whose tips don't end in a list. With `sale_order` and `sale_daily_payments` granted, the
  // second line reads 销售/日常收支.
  return tip && section === 'business' && id === 'viewRange' ? `${tip}\n${businessesOf(granted).join('/')}` : tip
}

/**
 * Looks through the sensitive rights only. A base function or an unknown code has no group, so
 * toggleRight treats it as a simple tick and toChoices gives it its own code as id and an empty
 * name.
 */
const groupOf = (code: string, lumea: boolean) =>
  Object.values(changeLumeaPermissions(lumea))
    .flatMap(({ actions }) => actions)
    .find(({ actions }) => actions.some(({ id }) => id === code))
/**
 * The granted rights as values of a form. A single choice is one value, so that changes from two phones never grant two
 * options of it.
 */
export const toChoices = (granted: Granted, lumea: boolean) =>
  [...granted].map((code) => {
    const group = groupOf(code, lumea)
    // All options of a single choice get the same id, so another option is a change of one entry
    // instead of one entry less and one more. `sale_customer_peer` becomes `choice
    // sale_customer_all` with the right `sale_customer_peer`. The ids are unique as long as at
    // most one option of such a group is granted, which toggleRight sees to.
    return {
      id: group?.single ? `choice ${group.actions[0]!.id}` : code,
      name: group?.name,
      right: { id: code, name: group?.actions.find(({ id }) => id === code)?.name ?? '' },
    }
  })
/**
 * Gives an empty list for groups without a default. That is so for `costPrice`, which is why
 * toggleRight names the option for it itself.
 */
const firstOptions = (groups: SensitiveGroup[]) =>
  groups
    .flatMap(({ actions }) => actions)
    .filter(({ defaultChecked }) => defaultChecked)
    .map(({ id }) => id)

/** Grants a right, or removes it. In a single choice it replaces the others. Rights that depend on it are reset. */
export function toggleRight(granted: Granted, code: string, lumea: boolean): Set<string> {
  // Works on a copy: `granted` is compared with the outcome further down, and callers may go on
  // using it.
  const next = new Set(granted)
  const group = groupOf(code, lumea)
  // A tick on the chosen option removes and adds it again, so a single choice can't be emptied
  // this way. Leaving early is possible because no option of a single choice has rights that
  // depend on it.
  if (group?.single) {
    for (const { id } of group.actions) next.delete(id)
    return next.add(code)
  }
  // Set.delete tells whether the code was there, so a granted code is removed and a missing one
  // added. From here on `next.has(code)` says whether the tick is now set.
  if (!next.delete(code)) next.add(code)
  // Clears all options of the groups before it adds the first ones, so earlier choices don't
  // survive and a single choice never gets a second option. With an empty list it only takes away.
  const renew = (groups: SensitiveGroup[], first: string[]) => {
    for (const { id } of groups.flatMap(({ actions }) => actions)) next.delete(id)
    for (const id of first) next.add(id)
  }
  const { product, customer, business } = changeLumeaPermissions(lumea)
  // Reaches all customer groups, the sensitive operations included. Taking away `sale_customer`
  // thus also removes `sysconfig_member_set_wallet_balance`, and granting it again brings back
  // only the defaults.
  if (code === 'sale_customer') renew(customer.actions, next.has(code) ? firstOptions(customer.actions) : [])
  if (code === 'products_manage_costprice')
    renew(
      product.actions.filter(({ id }) => id === 'costPrice'),
      next.has(code) ? ['products_manage_costprice_oneself'] : [],
    )
  // Taken from the codes before the tick. A second kind of documents leaves the chosen ranges
  // alone: a role with `sale_booked` and `business_order_view_all` keeps that range when
  // `sale_match` is added.
  const had = businessesOf(granted).length > 0
  // If the state has changed, `had` also tells the direction: true means that the last kind has
  // just gone, false that the first has come.
  if (had !== businessesOf(next).length > 0) renew(business.actions, had ? [] : firstOptions(business.actions))
  else if (code === 'sale_order') {
    // Reached only while the role has another kind of documents before and after the tick. As the
    // first or last kind, `sale_order` is covered above, where the amounts are renewed with all
    // other business groups.
    const orders = business.actions.filter(({ id }) => id === 'order')
    renew(orders, next.has(code) ? firstOptions(orders) : [])
  }
  return next
}
