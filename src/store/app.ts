/*
 * Keeps the phone's properties and the server's option lists in one store. Each list is a kept
 * value with a storage key of its own, and its loader hands the service's answer to that value's
 * `keep`. The phone's properties have no loader: they start with defaults and change through the
 * setters. The upload token is also kept, but its age is checked at each request for it, and
 * callers at the same time wait for the same promise.
 */
import { computed, ref } from 'vue'
import { getVnxEnv } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import type { B2bDictionary } from '@/models/b2b'
import type { CategoryNode, DictionaryEntry, Region } from '@/models/dictionary'
import type { UploadToken } from '@/models/upload'
import { serverNow } from '@/utils/clock'
import { transferDicToSoure } from '@/utils/dictionary'
import { defineStore } from './define'
import { loadWithCopy, kept } from './kept'

/** In ms: an upload may take this long before the server checks its token. */
const RENEW_BEFORE = 50_000

/** Data that doesn't depend on the user: the phone, and the server's option lists. */
export const useAppStore = defineStore(() => {
  // Empty until `setPlatform` is called; until then `getLoginPath` names the ordinary login page,
  // also on an iPhone.
  const platform = ref('')
  const deviceType = ref('phone')
  const deviceUUid = ref('')
  const window = ref({ width: 0, height: 0 })
  const safeAreaInsets = ref({ left: 0, top: 0, bottom: 0, right: 0 })

  const regions = kept<Region[]>(StorageTypes.VNX_REGIONS, [])
  const initialRegions = loadWithCopy([regions], ({ commonService }) => commonService.getRegions(), regions.keep)

  const category = kept<CategoryNode[]>(StorageTypes.VNX_CATEGORY, [])
  // The list is converted before it is kept, so the value holds the converted form. An answer
  // without a list counts as an empty one.
  const initialCategory = loadWithCopy(
    [category],
    ({ commonService }) => commonService.getCategoryList(),
    ({ list = [] }) => category.keep(transferDicToSoure(list)),
  )

  const dictionary = kept<DictionaryEntry[]>(StorageTypes.VNX_DIC, [])
  /** The address of the web back office. */
  const backgroundUrl = kept(StorageTypes.VNX_BACKGROUND_URL, '')
  // One answer fills two values, so both are named here and both are kept below.
  const initialDictionary = loadWithCopy(
    [dictionary, backgroundUrl],
    ({ commonService }) => commonService.getSysDic(),
    ({ dictList = [], url = '' }) => {
      dictionary.keep(dictList)
      backgroundUrl.keep(url)
    },
  )

  // All lists exist from the start, so a reader can ask for the length of one before anything has
  // loaded.
  const b2bDictionary = kept<B2bDictionary>(StorageTypes.VNX_B2B_DICTIONARY, {
    attachments: [],
    category: [],
    models: [],
    useBrands: [],
    conditionType: [],
    imgBrands: [],
    source: [],
  })
  const initB2bDictionary = loadWithCopy(
    [b2bDictionary],
    ({ b2bService }) => b2bService.getB2bDictionary(),
    b2bDictionary.keep,
  )

  const qiniu = kept<UploadToken>(StorageTypes.VNX_QINIU_TOKEN, { token: '', host: '', lastdate: 0 })
  // Names no value to restore, because `refreshQiniuToken` does that itself before it decides
  // whether to ask the server.
  const renewQiniuToken = loadWithCopy([], ({ commonService }) => commonService.getQiniuToken(), qiniu.keep)
  async function refreshQiniuToken() {
    if (!qiniu.value.token) await qiniu.restore(() => false)
    // `lastdate` is in seconds, the clock in milliseconds. A `lastdate` of 1000 gives 1000000 -
    // 50000 = 950000, so the token is renewed from 950001 on. A token just restored from the
    // device passes the same check.
    if (!qiniu.value.token || qiniu.value.lastdate * 1000 - RENEW_BEFORE < serverNow()) await renewQiniuToken()
  }
  // The refresh under way, if there is one. It is cleared after a failure too; otherwise later
  // uploads would get the old promise and never check the token again.
  let refreshing: Promise<void> | undefined
  /** Makes sure that the upload token is valid. Pictures that are uploaded together share one request. */
  const getQiniuToken = () => (refreshing ??= refreshQiniuToken().finally(() => (refreshing = undefined)))

  return {
    env: computed(getVnxEnv),
    platform,
    deviceType,
    deviceUUid,
    window,
    safeAreaInsets,
    regions,
    category,
    dictionary,
    backgroundUrl,
    b2bDictionary,
    qiniu,
    initialRegions,
    initialCategory,
    initialDictionary,
    initB2bDictionary,
    getQiniuToken,
    /** The next upload asks for a new token. */
    forgetQiniuToken: qiniu.forget,

    getPlatform: computed(() => platform.value),
    getWindow: computed(() => window.value),
    getSafeAreaInsets: computed(() => safeAreaInsets.value),
    getLoginPath: computed(() => (platform.value === 'ios' ? 'pages/nvue-login/index' : 'pages/login/index')),
    getRegions: computed(() => regions.value),
    getCategory: computed(() => category.value),
    getDics: computed(() => dictionary.value),
    /** The common brands, which are offered besides the full list. */
    getPriorityBrand: computed(() => dictionary.value.find(({ value }) => value === 'CommonCategory')?.option ?? []),

    setPlatform: (name: string) => void (platform.value = name),
    setDeviceType: (type: string) => void (deviceType.value = type),
    setDeviceUUid: (id: string) => void (deviceUUid.value = id),
    setWindow: (size: typeof window.value) => void (window.value = size),
    setSafeAreaInsets: (insets: typeof safeAreaInsets.value) => void (safeAreaInsets.value = insets),
  }
})
