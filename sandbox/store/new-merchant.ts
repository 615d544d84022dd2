import { collectRolePowers } from '@/models/role'
import { sheetAddress } from '../pictures/receipt.ts'
import { firstCustomerFields } from './customer-fields.ts'
import { type Entry, type EntryKind, firstEntries } from './entries.ts'
import { firstGoodForm } from './good-form.ts'
import { labelTemplates } from './label-templates.ts'
import type { Merchant, Shop } from './merchant.ts'
import { type Employee, newEmployee, newWarehouse } from './organisation.ts'
import { saleChannels } from './sale-channels.ts'
import type { World } from './world.ts'

type NewShop = Pick<Shop, 'shopName' | 'address'> & Partial<Shop>

/** The first values of everything that a merchant can change. */
const firstSettings = (world: World) => ({
  saleChannels: saleChannels(),
  pointRule: {
    useScore: 1,
    getScore: 1,
    useRule: { use: 100, deduct: 10, limit: 10 },
    getRules: [{ expense: 100, get: 1, pointOrderTypes: [1, 2, 3] }],
    pointValidDays: 365,
  },
  levelValidDays: 365,
  customerFields: [...firstCustomerFields],
  analysis: { 1: 90, 2: 30, 3: 90, 4: 30, 5: 14, 6: 14 },
  entries: Object.fromEntries(
    Object.entries(firstEntries).map(([name, texts]) => [
      name,
      texts.split(' ').map((text): Entry => ({ id: world.newId('entry'), name: text, status: 1 })),
    ]),
  ) as Record<EntryKind, Entry[]>,
  appraisalMoves: {},
  maintainMoves: {},
  labelTemplates: structuredClone(labelTemplates),
  orderTemplates: [
    { id: '950', name: '标准销售单', templateStatus: 1 as const, logo: '', footer: '' },
    {
      id: '951',
      name: '礼盒销售单',
      templateStatus: 1 as const,
      logo: '/storage/goods/flap-black-gold/0.jpg',
      footer: '七日内凭此单可免费保养一次。',
      preview: sheetAddress('七日内凭此单可免费保养一次。'),
    },
    {
      id: '952',
      name: '周年庆销售单',
      templateStatus: 2 as const,
      logo: '/storage/goods/flap-black-gold/0.jpg',
      footer: '周年庆期间购买，九折保养。',
      preview: sheetAddress('周年庆期间购买，九折保养。'),
    },
  ],
  goodForm: firstGoodForm(),
  overdue: {
    overDueStandard: 3,
    list: [90, 120, 60, 45, 30, 60].map((overdueDay, type) => ({
      id: String(770 + type),
      overdueType: String(type),
      overdueDay,
    })),
  },
  channels: { kwai: 2 as const },
  transitStockIn: 0 as const,
})

const nothingYet = () => ({
  departments: [],
  roles: [],
  employees: [],
  warehouses: [],
  goods: [],
  orders: [],
  records: [],
  customers: [],
  accountGroups: [],
  accounts: [],
  wallet: [],
  points: [],
  pointRuleLog: [],
  levels: [],
  levelLog: [],
  deposits: [],
  parcels: [],
  transfers: [],
  countPlans: [],
  purchaseReturns: [],
  afterSales: [],
  settlements: [],
  dailyEntries: [],
  dailyTypes: [],
  services: [],
  gifts: [],
  tagGroups: [],
  tagChanges: [],
  tagMoves: [],
  wrongCodes: [],
})

/** The kinds of accounts. The first account is the till. */
const accountKinds = ['现金', '微信', '支付宝', '银行卡']

/** Creates a merchant with an owner and shops, as after a registration. */
export function newMerchant(
  world: World,
  name: string,
  shops: NewShop[],
  owner: Pick<Employee, 'userName' | 'userLogin' | 'mobile' | 'password'>,
  isLumea = false,
): Merchant {
  const { userName, mobile } = owner
  const merchant: Merchant = {
    ...nothingYet(),
    ...firstSettings(world),
    merchantId: world.newId('merchant'),
    shareId: 60 + world.merchants.length,
    name,
    isLumea,
    shops: shops.map((shop) => ({
      shopId: world.newId('shop'),
      shopLogo: '',
      managerCode: '',
      shopType: '10001001',
      mobile,
      province: '310000',
      city: '310100',
      area: '310106',
      ...shop,
    })),
    b2b: {
      syncInformation: 1,
      defaultUpload: 1,
      linkmen: [{ id: world.newId('linkman'), name: userName, tel: mobile, weChat: '', duty: '店主', oRCode: '' }],
    },
  }
  merchant.accountGroups = accountKinds.map((name) => ({ id: world.newId('entry'), name }))
  merchant.accounts.push({
    id: world.newId('entry'),
    groupId: merchant.accountGroups[0]!.id,
    name: '收银台',
    status: 1,
    code: false,
  })
  const headOffice = world.newId('department')
  merchant.departments.push({ deptId: headOffice, deptName: '总部', parentId: '', deptType: 2, remark: '' })
  for (const { shopId, shopName: deptName } of merchant.shops) {
    const deptId = world.newId('department')
    merchant.departments.push({ deptId, deptName, parentId: headOffice, deptType: 1, shopId, remark: '' })
    merchant.warehouses.push(newWarehouse(world, `${deptName}仓`, shopId, userName))
  }
  const roleId = world.newId('role')
  merchant.roles.push({
    id: roleId,
    name: '超级管理员',
    deptId: headOffice,
    remark: '拥有全部权限',
    powers: collectRolePowers(new Set(), false),
    tagGroup: [],
  })
  merchant.employees.push(newEmployee(world, { ...owner, roleId }))
  world.merchants.push(merchant)
  return merchant
}
