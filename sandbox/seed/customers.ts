import { AdjustType, PointUseType, ScoreType } from '@/models/customer/ledger'
import { type Customer, blankCustomer, noteCustomer, spendOutside } from '../store/customers.ts'
import { noteLevel, notePointRule } from '../store/member-rules.ts'
import type { Merchant } from '../store/merchant.ts'
import { type Employee, shopsOf } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { day, daysAgo } from '../utils/time.ts'
import { dice } from './random.ts'

const names =
  '王雅琪 李思敏 张婉 刘子涵 陈嘉怡 杨舒 赵梦洁 黄可欣 周以宁 吴佳霖 徐若曦 孙艺 胡静怡 朱珊珊 高语桐 林安琪 何雨菲 郭美玲 马晓晨 罗希 梁诗韵 宋知夏 郑凯文 谢宛如 韩冰 唐伟明 冯丽娜 于浩然 董倩 萧雅文 程煜 曹颖 袁立 邓晓晴 许曼 傅恒 沈佩君 曾俊杰 彭雪 吕岚'.split(
    ' ',
  )
const traders = '名品汇贸易 云仓奢品 港岛二手名店 瑞丰寄卖行 巴黎街区买手店 环球名表行 锦瑟珠宝 优藏商行'.split(' ')
const men = /凯文|韩冰|伟明|浩然|程煜|袁立|傅恒|俊杰/
const remarks = ['喜欢金扣，不收有明显划痕的包', '只在周末到店', '', '', '送礼居多，需要精美包装', '']

/** Creates customers: first private ones, then peers. */
export function newCustomers(
  world: World,
  merchant: Merchant,
  staff: Employee[],
  own = names,
  others = traders,
): Customer[] {
  const { pick, whole } = dice('customers')
  const { customerSources, customerTags } = merchant.entries
  const shops = merchant.shops.map(({ shopId }) => shopId)
  return [...own, ...others].map((name, index) => {
    const isTrader = index >= own.length
    const shopId = pick(shops)
    const keeper =
      pick(staff.filter((user) => shopsOf({ merchant, user }).some((shop) => shop.shopId === shopId))) ?? staff[0]!
    const customer: Customer = {
      ...blankCustomer(),
      customerId: world.newId('customer'),
      name,
      codeName: String(index + 1).padStart(4, '0'),
      shopId,
      mobile: `137${whole(10_000_000, 99_999_999)}`,
      customerType: isTrader ? 2 : 1,
      sex: isTrader || men.test(name) ? 1 : 2,
      account: index % 3 ? `招商银行 6214 8312 ${String(1000 + index * 37)} ${name}` : '',
      wechat: index % 4 ? '' : `wx_${1000 + index * 7}`,
      maintainer: keeper.userId,
      customerSource: pick(customerSources).id,
      tagList: customerTags.filter((_, at) => !isTrader && (index + at) % 5 === 0).map(({ id }) => id),
      remark: isTrader ? '' : remarks[index % remarks.length]!,
      intentionId: isTrader ? [2, 3] : index % 3 ? [1] : [],
      intentionContent: index % 5 ? '' : '想要一只黑色中号口盖包，预算六万以内',
      choosable:
        index % 6
          ? []
          : [
              { key: 'birthday', value: `199${index % 10}-0${(index % 9) + 1}-12` },
              { key: 'favourites', value: ['8020', '8022'] },
            ],
      creator: keeper.userName,
      createTime: daysAgo(90 + index, 11, index),
    }
    noteCustomer(customer, { user: keeper }, '新增客户', `${name}(${customer.codeName})`, customer.createTime)
    return customer
  })
}

/** Gives customers levels and follow-ups, of which some are due today. */
export function seedCustomers(world: World, merchant: Merchant, staff: Employee[]) {
  const { pick, whole } = dice('follow-ups')
  const levels = [
    ['普通会员', '1'],
    ['银卡会员', '30000'],
    ['金卡会员', '80000'],
    ['黑金会员', '200000'],
  ] as const
  merchant.levels = levels.map(([name, minAmount]) => ({ id: world.newId('level'), name, minAmount, gradeRatio: 75 }))
  const owner = { merchant, user: merchant.employees[0]! }
  for (const level of merchant.levels) noteLevel(owner, '新增会员等级', level, daysAgo(90, 10))
  notePointRule(owner, daysAgo(90, 10))
  const { followTypes } = merchant.entries
  const said = [
    '新到的 25 号金棕手袋已发图，客户说周末来看',
    '提醒腕表保养到期，约了下周到店',
    '寄卖的项链已上架，告知预计售价',
    '生日问候，送了赠品券',
  ]
  merchant.customers.forEach((customer, index) => {
    if (index % 3) return
    for (let count = whole(1, 4); count > 0; count--) {
      const days = whole(1, 12) * count
      const reminder = count === 1 && index % 2 === 0
      const { userName: operator } = pick(staff)
      customer.follows.unshift({
        id: world.newId('follow'),
        customerId: customer.customerId,
        followDate: daysAgo(days).slice(0, 10),
        followTypeId: pick(followTypes).id,
        followContent: pick(said),
        imgList: count === 2 ? ['/storage/goods/flap-black-gold/0.jpg'] : [],
        followStatus: reminder ? 1 : 2,
        remindDate: reminder ? day(Date.now() + (index % 4) * 86_400_000) : '',
        operator,
        time: daysAgo(days, 15),
      })
    }
  })
  const [regular] = merchant.customers
  spendOutside(
    regular!,
    owner,
    {
      type: 1,
      amount: '12800',
      remark: '商场快闪活动购买腕表',
      files: ['/storage/goods/flap-black-gold/0.jpg', '/storage/goods/present-green-gold/0.jpg'],
    },
    daysAgo(40, 15, 30),
  )
  spendOutside(regular!, owner, { type: 2, amount: '800', remark: '活动返现', files: [] }, daysAgo(12, 16, 5))
}

/** Adds an entry of each kind to a customer's points. */
export function seedPoints(world: World, merchant: Merchant, customer: Customer) {
  const { customerId } = customer
  customer.lumeaBindStatus = true
  const order = merchant.orders[0]!
  const known = { customerId, operator: merchant.employees[0]!.userName }
  Object.values(ScoreType).forEach((cause, at) => {
    const amount = [
      ScoreType.CancelSell,
      ScoreType.Return,
      ScoreType.SendBack,
      ScoreType.MpRecharge,
      ScoreType.Over,
    ].some((one) => one === cause)
      ? -20
      : 300
    const gift = cause === ScoreType.Send && {
      gift: { useType: PointUseType[0]!.id, validDays: 90 },
      remark: '周年庆赠送',
      imgList: ['/storage/goods/present-green-gold/0.jpg'],
    }
    const document =
      cause === ScoreType.Sell
        ? { id: order.id, showCode: order.showCode }
        : { id: String(9000 + at), showCode: `DJ${9000 + at}` }
    merchant.points.push({
      id: world.newId('entry'),
      ...known,
      amount: String(amount),
      cause,
      time: daysAgo(30 - at, 14),
      ...(cause === ScoreType.Deduct ? { remark: '补登线下积分' } : !gift && { document }),
      ...gift,
    })
  })
}

/** Gives customers a first balance of money and points. */
export function openAccounts(world: World, merchant: Merchant) {
  merchant.customers.forEach(({ customerId }, at) => {
    const known = (amount: number, cause: number, remark: string) => ({
      id: world.newId('entry'),
      customerId,
      amount: String(amount),
      cause,
      remark,
      time: daysAgo(90, 12),
      operator: merchant.employees[0]!.userName,
    })
    if (at % 4) merchant.points.push(known((at % 7) * 800, ScoreType.Deduct, '期初积分'))
    if (at % 3 === 0) merchant.wallet.push(known(((at % 5) + 1) * 1000, AdjustType.deduct, '期初余额'))
    if (at === 3)
      merchant.wallet.push({
        ...known(1800, AdjustType.settle, ''),
        document: { id: '9100', showCode: 'JK9100' },
        unconfirmed: true,
      })
  })
}
