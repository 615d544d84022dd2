import { dictionaries, materials } from '../constants/dictionaries.ts'
import { goodsOf, isFree } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'

const picture = '/storage/goods/flap-black-gold/0.jpg'

/** Gives some records of each kind all the values that may be missing, so that tests see if an edit loses one. */
export function addOptionalValues(merchant: Merchant) {
  const {
    accounts,
    b2b,
    customers,
    dailyEntries,
    deposits,
    employees,
    entries,
    gifts,
    orders,
    parcels,
    roles,
    services,
    shops,
    tagGroups,
    transfers,
  } = merchant
  const [, seller, , manager] = employees.map(({ userId }) => userId) as [string, string, string, string]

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
    showimgUrlList: [{ url: picture, type: 1 }],
    isExternalShow: 1,
  })

  Object.assign(customers[0]!, {
    account: '招商银行 6214 8312 2000',
    customerLogo: picture,
    imgUrlList: [picture],
    intentionId: [1],
    assistIds: [seller],
  })
  Object.assign(shops[0]!, { shopLogo: picture, managerCode: manager })
  employees.find(({ leads }) => leads)!.userLogo = picture
  employees.findLast(({ leads }) => leads)!.leads = { userIds: [seller], deptIds: [roles.at(-1)!.deptId] }
  roles.at(-1)!.tagGroup = [tagGroups[0]!.id]
  Object.assign(b2b.linkmen[0]!, { oRCode: picture, weChat: 'yicang-jingan' })
  employees[0]!.chat!.wechatQrCodeUrl = picture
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
  for (const kind of ['appraisalOrganizations', 'maintainOrganizations'] as const)
    for (const entry of entries[kind]) entry.account = '工商银行 6222 0212 9000'

  for (const entry of dailyEntries.slice(-3)) Object.assign(entry, { imgList: [picture], remark: '有小票' })
  for (const order of [...orders.slice(-3), ...deposits])
    Object.assign(order, { subSellerIds: [manager], memo: '周末来取' })
  for (const { collection } of [...orders, ...deposits, ...services]) if (collection) collection.imgList = [picture]
  for (const { kind, items } of services)
    for (const item of items) {
      const { accessory, remark } = item
      Object.assign(item, {
        pictures: [picture],
        after: [picture],
        remark: remark || '边油有磨损',
        accessory: accessory.length ? accessory : ['1'],
      })
      if (item.brought && kind === 'appraisal') item.brought.attachment = [entries.accessories.at(-1)!.id]
    }
  for (const { shipment } of [...parcels, ...transfers])
    if (shipment?.mode === 2) Object.assign(shipment, { imgUrl: picture, videoUrl: '', memo: '放前台' })
  for (const { otherCosts } of merchant.goods)
    for (const cost of otherCosts.filter(({ type }) => type === 1))
      Object.assign(cost, { remark: '月结', imgList: [picture] })
}
