/*
 * Changes goods that the merchants already have rather than creating new ones, so the stores must
 * be filled before. The order counts: the general attributes are written first, by position in the
 * list, and then the first three of `shown` get a video, other pictures or a new identity on top.
 * Contacts are added last and depend on nothing above.
 */
import { isOnShelf } from '@/models/good/states'
import { pictureAddresses } from '../pictures/goods-picture.ts'
import { type Good, isHeld } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import type { World } from '../store/world.ts'

const years = ['2018', '2020', '2021', '2023']

/** Completes the merchants' offers on the marketplace, with attributes, pictures, a video and contacts. */
export function seedMarketplace(world: World, [own, peer, jeweller]: [Merchant, Merchant, Merchant], shown: Good[]) {
  for (const good of own.goods.filter((one) => isOnShelf(one) && !isHeld(one)).slice(6, 9)) good.isB2BSync = 1
  // Values follow from the position alone, so they are the same on each start. Position 4 gives
  // '10002005', type 1, '7021', the year '2018' and 'E1099' (1047 + 4 * 13). The position starts
  // at 0 again for the second list, and a good in both lists keeps the values of the second pass.
  const tell = (good: Good, at: number) =>
    Object.assign(good, {
      productNewOrOld: String(10002001 + (at % 7)),
      productType: at % 3 ? 1 : 2,
      dimension: '',
      choosable: [
        { key: '702', value: `702${at % 3}` },
        { key: '703', value: years[at % 4]! },
        { key: '701', value: `${'ABCDEF'[at % 6]}${1047 + at * 13}` },
      ],
    })
  shown.forEach(tell)
  peer.goods.filter(({ isB2BSync }) => isB2BSync === 1).forEach(tell)

  const [filmed, photographed, scarf] = shown as [Good, Good, Good]
  // The video has the name of the picture's folder: '/storage/goods/abc/0.jpg' leads to
  // 'abc.webm'. A first picture outside a goods folder would throw here.
  const [, look] = /goods\/([^/]+)/.exec(filmed.imgUrlList[0]!.url)!
  filmed.imgUrlList = [...filmed.imgUrlList, { url: `/storage/videos/${look}.webm`, type: 3 }]
  photographed.imgUrlList = (['bangle-white-gold', 'bangle-white-rose', 'bangle-white-steel'] as const)
    .flatMap(pictureAddresses)
    .map((url) => ({ url, type: 1 }))
  // Runs after `tell`, so the attributes from there stay and just the fields below are replaced.
  Object.assign(scarf, {
    name: 'Hermès 真丝方巾 90 橙色',
    brandId: peer.goods[0]!.brandId,
    productCategoryId: '10011',
    parentCategoryId: '2',
    peerPrice: '1800',
    sellPrice: '2280',
    costPrice: '1500',
    imgUrlList: [{ url: '/storage/goods/scarf-orange-gold/0.jpg', type: 1 }],
    sku: { id: '', name: '', type: 1, imgUrl: '' },
  })

  const add = ({ b2b }: Merchant, name: string, tel: string, weChat: string, duty: string, code = '') =>
    void b2b.linkmen.push({
      id: world.newId('linkman'),
      name,
      tel,
      weChat,
      duty,
      oRCode: code && `/storage/codes/${code}.png`,
    })
  add(peer, '许曼', '13900000011', 'zhenxuan-bags', '负责箱包', 'zhenxuan-bags')
  add(peer, '邓越', '13900000012', '', '负责中古款', 'dengyue')
  for (const [at, duty] of ['负责腕表', '负责钻饰', '负责售后', '夜间联系'].entries())
    add(jeweller, ['罗安', '白露', '方晴', '江野'][at]!, `1390000002${at + 1}`, `cg-${at + 1}`, duty)
}
