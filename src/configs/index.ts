import { VnxEnv, currentEnv } from './servers'

export * from './servers'

const settings = import.meta.env

export const appConfig = {
  primaryColor: '#37c2bb',
  warningColor: '#F54622',
  whiteColor: '#ffffff',
  /** Text of outlined buttons. */
  ghostColor: '#323232',
  redColor: '#F54622',
  b2bColor: '#FF5810',
  gy2Color: 'rgba(0,0,0,0.8)',
  maleColor: '#5090F2',
  femaleColor: '#FE898A',
  initialPage: 'pages/tab-pages/home/index' as const,
  defaultUserHead: '/static/images/head/default-head-female.png',
  defaultShopHead: '/static/images/head/default-head-shop.png',
  /** The logins by which the app stores review the app. Ask `isReviewLogin`. */
  applyAccount: settings.VITE_IOS_REVIEW_LOGIN ?? '',
  androidApplyAccount: settings.VITE_ANDROID_REVIEW_LOGIN ?? '',
  b2bWechatMpId: settings.VITE_B2B_MINI_PROGRAM ?? '',
  shopWechatMpId: settings.VITE_SHOP_MINI_PROGRAM ?? '',
  /** The web address of the shop's card for a WeChat without mini-programs. */
  shopWebUrl: settings.VITE_SHOP_WEB_URL ?? '',
  lumeaWechatMpId: settings.VITE_LUMEA_MINI_PROGRAM ?? '',
  lumeaWebUrl: settings.VITE_LUMEA_WEB_URL ?? '',
  /** The photo-album app of resellers (微商相册), as Android knows it. */
  wsxcPackageName: settings.VITE_ALBUM_APP ?? '',
  checkWechatMpId: settings.VITE_PRICE_MINI_PROGRAM ?? '',
  ryAppKey: settings.VITE_CHAT_TEST_KEY ?? '',
  ryAppProKey: settings.VITE_CHAT_KEY ?? '',
}

/** A review login that is not set matches nobody. */
export const isReviewLogin = (login: string | undefined, reviewLogin: string) =>
  reviewLogin !== '' && login === reviewLogin

/** The access token of the marketplace's dictionary service. */
export const DictionaryToken = settings.VITE_DICTIONARY_TOKEN ?? ''

/** The key of the messaging service. A connection keeps the one that it started with. */
export const getRyKey = () =>
  currentEnv.value === VnxEnv.production || currentEnv.value === VnxEnv.mock
    ? appConfig.ryAppProKey
    : appConfig.ryAppKey
