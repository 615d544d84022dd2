import { names } from './names'

/** What the app keeps on the device, by key. */
export const StorageTypes = /* @__PURE__ */ names(
  // The session and the user's rights: removed when the user signs out.
  'VNX_USER_INFO',
  'VNX_USER',
  'VNX_USER_PERMISSION',
  'LOGIN_CHECK_UPDATE_STATE',
  // The latest answers of the server.
  'VNX_USER_SHOP',
  'VNX_ORIGIN_SHOP',
  'VNX_USER_FEATURE',
  'VNX_USER_ALL_FEATURE',
  'VNX_USER_DISTRIBUTION',
  'VNX_REGIONS',
  'VNX_DIC',
  'VNX_BACKGROUND_URL',
  'VNX_CATEGORY',
  'VNX_QINIU_TOKEN',
  'VNX_B2B_DICTIONARY',
  'VNX_B2B_STATE',
  'VNX_WAREHOUSING_PROCESS',
  'VNX_HOME_BANNER',
  'VNX_HELP_CENTER',
  // The settings and marks of this phone.
  'VNX_DEVICE_ID',
  'VNX_ENV',
  'VNX_B2B_VIEW_TYPE',
  'VNX_SPLASH_SCREEN',
  'VNX_DYNAMIC_WIDGET',
  'VNX_IGNORE_VERSION',
  'VNX_ERROR_STORE',
  'VNX_ATTEMPTS',
  'VNX_DROPPED_DRAFTS',
  // Chat.
  'VNX_CHAT_TOKEN',
  'VNX_CONVERSATION_USERS',
  'VNX_CONVERSATION_LATEST',
  'VNX_CONVERSATION_SELF',
  'VNX_CONVERSATION_WARING',
  'VNX_TOP_RECORD_USER',
  'VNX_READ_NOTICE',
  'VNX_CHAT_NOTICE_PREVIEW',
  'VNX_CHAT_OPEN_TIME',
  'VNX_CHAT_POSTER_STATE',
  // Reserved names: nothing is kept under them.
  'VNX_CUSTOMER_LABEL_TIP',
  'VNX_TOTAL_FEATURE',
  'VNX_ANDROID_PRINTS_RECORD',
  'VNX_CHAT_DETAIL_RECORD',
)

/** The data of a user that the phone keeps: read at the start of the app, and deleted when somebody else signs in. */
export const userCopies = [
  'VNX_USER',
  'VNX_USER_PERMISSION',
  'VNX_USER_SHOP',
  'VNX_ORIGIN_SHOP',
  'VNX_USER_FEATURE',
  'VNX_USER_ALL_FEATURE',
  'VNX_USER_DISTRIBUTION',
  'VNX_B2B_STATE',
  'VNX_WAREHOUSING_PROCESS',
] as const satisfies (keyof typeof StorageTypes)[]

/** What connects the phone to the chat as this user. */
export const chatCopies = [
  'VNX_CHAT_TOKEN',
  'VNX_CONVERSATION_LATEST',
  'VNX_CONVERSATION_SELF',
] as const satisfies (keyof typeof StorageTypes)[]

/** The key that is set once the user has closed the tip with this name. */
export const hiddenTipKey = (tip: string) => `VNX_HIDDEN_${tip}`
/** The items that a user was taking into stock, by his id and the kind of stock-in. */
export const unfinishedGoodKey = (userId: string, kind: number) => `${UNFINISHED_GOOD}${userId}_${kind}`
const UNFINISHED_GOOD = 'VNX_UNFINISHED_GOODS_'
/** Whether a user would enter something again, or send it twice, if the phone lost this value. */
export const mustSurvive = (key: string) => key === StorageTypes.VNX_ATTEMPTS || key.startsWith(UNFINISHED_GOOD)
/** The Bluetooth label printer that was connected last: its address and name. */
export const PRINT_DEVICE_KEY = 'VNX_PRINT_DEVICE'
