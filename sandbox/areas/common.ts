/*
 * Answers requests that many screens share: dictionaries, categories, materials, brands, search
 * history, banners and the like. Most handlers return constants as they are; brands are filtered
 * and grouped first, and the search history is read from user.searches, which holds one list per
 * log type. The second map, open, has the handlers that work without a signed-in user.
 */
import { version } from '@/configs/version'
import { LogType } from '@/models/search'
import { brands } from '../constants/brands.ts'
import { categories, dictionaries, materials } from '../constants/dictionaries.ts'
import { regions } from '../constants/regions.ts'
import { uploadToken } from '../store/tokens.ts'
import { grouped } from '../utils/grouped.ts'
import { type OpenOperations, type Operations, paged } from './operations.ts'

type Brand = (typeof brands)[number]
/**
 * The word must already be in lower case, since only the brand's side is converted here. An empty
 * word matches every brand. All fields of a brand are searched, so each must be a text.
 */
const matchesBrand = (brand: Brand, word: string) =>
  Object.values(brand).some((text) => text.toLowerCase().includes(word))
/**
 * Compared exactly with nameEn, accents included.
 */
const chosenLately = ['Chanel', 'Hermès', 'Rolex', 'Louis Vuitton']

export const operations: Operations = {
  '/api/Sys/GetSysConfigInfo': () => ({ dictList: dictionaries, url: '/embed/office' }),
  '/api/Common/GetCategorySelect': () => ({
    list: categories,
    common: categories.slice(0, 3).flatMap(({ option }) => option!.slice(0, 2)),
  }),
  '/api/Common/GetMaterialList': () => materials,

  '/api/Common/GetBrandIndexList': ({ name = '' }) => {
    // Grouped by the first character of the English name, so nameEn must not be empty.
    const sections = grouped(
      brands.filter((brand) => matchesBrand(brand, name.trim().toLowerCase())),
      ({ nameEn }) => nameEn[0]!,
    )
    // The common brands ignore the name filter and stay the same while someone searches.
    return {
      list: sections.map(([index, children]) => ({ index, children })),
      common: brands.filter(({ nameEn }) => chosenLately.includes(nameEn)),
    }
  },

  '/api/UserSearchLog/GetSearchLogByType': ({ logType, dataSize = 10 }, { user }) =>
    (user.searches[logType] ?? []).slice(0, dataSize).map((keyWord) => ({ keyWord })),
  '/api/UserSearchLog/GetUserSearchLog': ({ dataSize }, { user }) => {
    // The id joins type and position, so type 3 at position 0 gives "30". It shifts when the list
    // changes and can't serve as a lasting key.
    const wordsOf = (logType: number) =>
      (user.searches[logType] ?? [])
        .slice(0, dataSize)
        .map((logKeyWord, at) => ({ logId: `${logType}${at}`, logKeyWord }))
    return {
      deptLogs: wordsOf(LogType.department),
      roleLogs: wordsOf(LogType.role),
      userLogs: wordsOf(LogType.employee),
    }
  },
  '/api/UserSearchLog/DelUserSearchLog': ({ logType }, { user }) => {
    // Removes the whole list of this type. Readers fall back to an empty list when the key is
    // absent.
    delete user.searches[logType]
  },

  '/api/Banner/GetHomeBannerList': () => [
    { id: '1', url: '/storage/banners/market.jpg', jumpUrl: '/pages/B2B/index' },
    { id: '2', url: '/storage/banners/price.jpg', jumpUrl: '/pages/official-price/index' },
  ],
  '/api/Banner/GetHelpCenterList': () =>
    [
      '如何快速完成商品入库？',
      '销售开单如何拆分收款？',
      '寄卖商品怎么结款？',
      '如何连接标签打印机？',
      '怎样给员工设置查看权限？',
      '盘点时发现差异怎么办？',
    ].map((name, index) => ({ id: String(index + 1), name, url: `/embed/help/${index + 1}` })),
  '/api/Shop/GetShareQRCode': (_, { merchant }) => ({
    postersUrl: `/storage/codes/shop-${merchant.merchantId}.png`,
  }),
}

/** The installed version counts as the newest, so there is never an update. */
const newest = `${version.name}-${version.code}`

/**
 * The added Record tells the type checker that GetAppVersion is present, so code that uses this
 * map can name it directly.
 */
export const open: OpenOperations & Record<'GET /api/Open/GetAppVersion', unknown> = {
  // Needed before signing in, for the registration of a merchant.
  '/api/Region/GetRegionList': () => regions,
  'GET /api/Open/GetQNToken': uploadToken,
  'GET /api/Open/GetAppVersion': () => ({
    version: newest,
    minVersion: newest,
    updateWay: 2,
    url: '',
    popupContent: '',
  }),
  '/api/Open/GetAppVersionList': (query) => paged([], query),
}
