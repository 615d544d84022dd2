/*
 * Takes records that the other seeds have made and fills in fields that are often empty, so it has
 * to run after them. Records are found by a property or by their place in a list, and most finds
 * end in `!`: if a seed stops making such a record, this throws instead of skipping it. Values are
 * written straight into the stored objects, without the functions of the store. Some texts keep
 * what is there, while pictures are replaced.
 */
import type { QualityCheck } from '@/models/authenticate'
import { dictionaries, materials } from '../constants/dictionaries.ts'
import { qualityChecks } from '../constants/quality-checks.ts'
import { goodsOf, isFree } from '../store/goods.ts'
import type { EntryKind } from '../store/entries.ts'
import type { Merchant } from '../store/merchant.ts'
import { day, daysAgo } from '../utils/time.ts'
import { isPaid } from '../store/settlements.ts'
import type { World } from '../store/world.ts'

const picture = '/storage/goods/flap-black-gold/0.jpg'
const weChatCode = '/storage/codes/lin-wanqing.png'

/** Entries of the small dictionaries that the shop no longer uses: a form that doesn't read this would bring them back. */
const stopped: Partial<Record<EntryKind, string>> = {
  accessories: '木盒',
  costTypes: '海外关税',
  customerTags: '团购群',
  customerSources: '报纸广告',
  followTypes: '短信通知',
  appraisalOrganizations: '老城典当行',
  maintainOrganizations: '街口修鞋铺',
  maintainProjects: '镀金翻新',
  purchasingChannels: '展会',
}

/** Gives some records of each kind all the values that may be missing, so that tests see if an edit loses one. */
export function addOptionalValues(world: World, merchant: Merchant) {
  const {
    accounts,
    afterSales,
    b2b,
    customers,
    dailyEntries,
    dailyTypes,
    departments,
    deposits,
    employees,
    entries,
    gifts,
    labelTemplates,
    orders,
    parcels,
    roles,
    saleChannels,
    services,
    settlements,
    shops,
    tagGroups,
    transfers,
    warehouses,
  } = merchant
  // The second and the fourth employee. The order of the staff list decides who they are.
  const [, seller, , manager] = employees.map(({ userId }) => userId) as [string, string, string, string]

  // A free good that has tags already, so the tags needn't be set below.
  const good = goodsOf(merchant).find((one) => isFree(one) && one.tagList.length)!
  Object.assign(good, {
    shopGoodNo: 'JA-1001',
    payAccount: '招商银行 6214 8312 1000',
    priceList: [{ key: '751', value: good.peerPrice }],
    choosable: [
      { key: '701', value: 'Z' },
      { key: '704', value: '7041' },
    ],
    clockList: [{ key: '721', value: '36' }],
    size: dictionaries.find(({ value }) => value === 'ProductSize')!.option![1]!.id,
    dimension: '25 x 18 x 8',
    material: [materials[0]!.materialId],
    materialDescription: '内里小牛皮',
    color: '黑色',
    identifierIds: [manager],
    maintainerIds: [manager],
    articleContent: '成色很好，随时可以看',
    memo: '底角有轻微磨损',
    showimgUrlList: good.imgUrlList.slice(-1), // all of it, from afar
    isExternalShow: 1,
    productType: 1,
  })

  // `choosable` is filled for some customers only, and the last of them is taken. It gets the same
  // extras as the first customer, and then a WeChat name, a remark and a tag of its own.
  const trader = customers.findLast(({ choosable }) => choosable.length)!
  for (const customer of [customers[0]!, trader])
    Object.assign(customer, {
      account: '招商银行 6214 8312 2000',
      customerLogo: picture,
      imgUrlList: [picture],
      intentionId: [1],
      assistIds: [seller],
    })
  Object.assign(trader, { wechat: 'wx_2000', remark: '月底结款', tagList: [entries.customerTags[1]!.id] })
  // The reminder is three days ahead of the start, so it is still to come when the data is fresh.
  Object.assign(customers[0]!.follows[0]!, { imgList: [picture], remindDate: day(Date.now() + 3 * 86_400_000) })
  Object.assign(shops[0]!, { shopLogo: picture, managerCode: manager })
  employees.find(({ leads }) => leads)!.userLogo = picture
  // He sees the goods of his own warehouses only, and the business of chosen people.
  const limited = employees.findLast(({ leads }) => leads)!
  // `leads` is replaced as a whole, so people and departments that he led before are gone.
  Object.assign(limited, { leads: { userIds: [seller], deptIds: [roles.at(-1)!.deptId] }, remark: '周一休息' })
  // The change is made to the role, so it holds for everyone who has it. The copy has to come
  // before the change, or other roles that share the same powers object would change too.
  const limits = roles.find(({ id }) => id === limited.roleId)!
  limits.powers = structuredClone(limits.powers) // rights are known by the object
  limits.powers.specialPowerList.product!.find(
    ({ actionCode }) => actionCode === 'products_manage_select_all_warehouse',
  )!.actionCode = 'products_manage_select_specify_warehouse'
  // These two are the warehouses that the narrower right above leaves him.
  for (const warehouse of warehouses.slice(1, 3)) warehouse.userIds.add(limited.userId)
  Object.assign(departments.at(-1)!, { remark: '报销请在每月 25 日前' })
  roles.at(-1)!.remark = '不接待客户'
  Object.assign(warehouses.at(-1)!, {
    shopId: shops[1]!.shopId,
    remark: '租约已到期',
    deptIds: new Set([departments.at(-1)!.deptId]),
  })
  Object.assign(labelTemplates.at(-1)!, { showCodeMode: 2, printerType: '2', sizeChartId: '973' })
  saleChannels[1]!.children.push({ id: '203', name: '淘宝直播', status: 2 })
  dailyTypes.push({ id: world.newId('entry'), kind: 2, name: '包装回收', status: 2 })
  roles.at(-1)!.tagGroup = [tagGroups[0]!.id]
  Object.assign(b2b.linkmen[0]!, { oRCode: weChatCode, weChat: 'yicang-jingan' })
  employees[0]!.chat!.wechatQrCodeUrl = weChatCode
  gifts[0]!.memo = '满一万送'
  Object.assign(
    accounts.find(({ name }) => name.startsWith('招商银行'))!,
    {
      accountNumber: '6225 8801 2345 6789',
      accountHolder: '林婉清',
      bankDeposit: '静安支行',
      remark: '只收货款',
    },
  )
  for (const entry of dailyEntries.slice(-3))
    Object.assign(entry, { imgList: [picture], remark: '有小票', shopId: shops[1]!.shopId })
  // One of the three entries above moves to the day before yesterday, so they aren't all of their
  // first day.
  dailyEntries.at(-3)!.day = daysAgo(2).slice(0, 10)
  // The second seller is the manager, or the seller if the manager made the sale himself, so
  // nobody assists himself.
  for (const order of [...orders.slice(-3), ...deposits])
    Object.assign(order, { subSellerIds: [order.mainSellerId === manager ? seller : manager], memo: '周末来取' })
  // Nor are they of the shop and the channel that a form proposes.
  for (const deposit of [deposits[0]!, deposits.find(({ kind, lines }) => kind === 'matched' && !lines.length)!])
    Object.assign(deposit, { shopId: shops[1]!.shopId, channelId: saleChannels[0]!.children[1]!.id })
  // Fills empty memos only; one that a seed has written stays.
  for (const one of afterSales) one.memo ||= '客户已确认'
  // Not every record has a collection, and those without one are skipped.
  for (const { collection } of [...orders, ...deposits, ...services]) if (collection) collection.imgList = [picture]
  for (const { kind, items } of services)
    for (const item of items) {
      // Remark and accessories are read first, so that what the services were seeded with is kept.
      // An item without them gets defaults.
      const { accessory, remark } = item
      Object.assign(item, {
        pictures: [picture],
        after: [picture],
        remark: remark || '边油有磨损',
        accessory: accessory.length ? accessory : ['1'],
      })
      // Just items that a customer brought have these fields. The last accessory is still one in
      // use here, because the stopped one is added at the end of the list further down. If that
      // came first, this would pick the stopped one.
      if (item.brought && kind === 'appraisal')
        Object.assign(item.brought, {
          attachment: [entries.accessories.at(-1)!.id],
          channelId: entries.purchasingChannels[1]!.id,
        })
    }
  // The first good with a quality report gets one flaw, made of the first check and its second
  // option. Id and name are taken from the check, so they always fit the list.
  const { quality } = merchant.goods.find((one) => one.quality)!
  const [{ id: dictCode, name, options }] = qualityChecks as [QualityCheck]
  Object.assign(quality!, {
    flaws: [{ dictCode, name, value: options[1]!.value }],
    remark: '轻微使用痕迹',
    inspectorId: manager,
    time: quality!.updateTime,
  })
  // Hands the last waiting maintenance to an outside workshop: the organization belongs to
  // `serverType` 2.
  Object.assign(
    services.findLast(({ kind, state }) => kind === 'maintenance' && state === 'waiting')!,
    {
      serverType: 2,
      organizationId: entries.maintainOrganizations[1]!.id,
    },
  )
  Object.assign(
    settlements.find((one) => !isPaid(one))!,
    { memo: '等客户确认账号', operatorId: manager },
  )
  // Both lists have entries without a shipment, and just shipments of mode 2 are changed.
  for (const { shipment } of [...parcels, ...transfers])
    if (shipment?.mode === 2) Object.assign(shipment, { imgUrl: picture, videoUrl: '', memo: '放前台' })
  for (const { otherCosts } of merchant.goods)
    for (const cost of otherCosts.filter(({ type }) => type === 1))
      Object.assign(cost, { remark: '月结', imgList: [picture] })

  // Added at the end of the lists, after the code above has picked its entries by position.
  for (const [kind, name] of Object.entries(stopped) as [EntryKind, string][])
    entries[kind].push({ id: world.newId('entry'), name, status: 2 })
  // Comes after the stopped entries, so that those two organizations get an account as well.
  for (const kind of ['appraisalOrganizations', 'maintainOrganizations'] as const)
    for (const entry of entries[kind]) entry.account = '工商银行 6222 0212 9000'
}
