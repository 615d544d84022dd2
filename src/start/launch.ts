import { appConfig, isReviewLogin, setCurrentEnv } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { restartApp, setBadge } from '@/device/app'
import { inContainer } from '@/device/container'
import { copyValues, followSession } from '@/device/lasting-values'
import { closeLeftWebViews } from '@/device/open-web-views'
import { type PushMessage, onPushMessage } from '@/device/push'
import { getSafeAreaInsets, getWindowSize, lockPortrait } from '@/device/screen'
import { storage } from '@/device/storage'
import { readSystem } from '@/device/system'
import { databaseLost } from '@/device/transactions'
import { nextPaint } from '@/hooks/after-paint'
import { renewDay } from '@/hooks/current-day'
import type { UserInfo, UserSession } from '@/models/user'
import { refreshPages } from '@/services/changes'
import { closeLaunchScreen, openPage, openPages, preparePages, relaunch } from '@/shell'
import { useAppStore } from '@/store/app'
import { useImStore } from '@/store/im'
import { loadSharedData, sharedData } from '@/store/shared-data'
import { useUserStore } from '@/store/user'
import { session } from '@/utils/request/session'

const RESTART_AFTER = 2 * 60 * 60 * 1000
const RENEW_AFTER = 60_000
const LATER = 500
/** In ms: on a bad line the home page opens without what all pages share, and fills later. */
const PATIENCE = 10_000

const later = (ms = LATER) => new Promise((done) => setTimeout(done, ms))
const quietly = (work: Promise<unknown>) => void work.catch((error) => console.info(error))

/** Reads a value; one that can't be read counts as missing. */
const read = <T>(key: string) => storage.getStorage<T>(key).catch((error) => void console.error(error))

let launched = false
let pendingPath = ''

/** Opens the page of a tapped push message. A message that was tapped before the app started waits for that. */
async function openPushMessage({ kind, path = '' }: PushMessage) {
  if (kind === 'receive' || !path) return
  if (!launched) return void (pendingPath = path)
  const { openPushedPage } = await import('./pushed-page')
  await openPushedPage(path)
}

/** Prepares the phone. The app starts even if this fails. */
async function prepare() {
  const app = useAppStore()
  followSession()
  void databaseLost.then(async () => (await import('./reload-when-idle')).reloadWhenIdle()).catch(console.error)
  quietly(closeLeftWebViews())
  quietly(lockPortrait())
  quietly(setBadge(0))
  quietly(onPushMessage(openPushMessage))
  try {
    const system = await readSystem()
    app.setPlatform(system.platform)
    app.setDeviceType(system.deviceType)
    app.setDeviceUUid(system.deviceId)
    app.setWindow(getWindowSize())
    app.setSafeAreaInsets(getSafeAreaInsets())
  } catch (error) {
    console.error(error)
  }
}

/** Loads the shared data again, while the page already shows what the phone remembers. */
function renewSharedData() {
  const { rights, needed, others } = sharedData()
  for (const load of [...needed, ...others]) void load()
  void rights().then(() => useImStore().init()) // the rights say whether the user takes part in the chat
}

/** Installs a waiting update, after which the app starts anew. */
async function installUpdate(): Promise<boolean> {
  if (!inContainer() || !(await read(StorageTypes.VNX_DYNAMIC_WIDGET))) return false
  const { installWaitingPackage } = await import('@/utils/update/install')
  return installWaitingPackage()
}

/** What an installed app does once its first page stands, and isn't a message that it is broken. */
async function settle() {
  if (!inContainer()) return
  await nextPaint()
  if (openPages().at(-1)?.failure) return
  const [{ keepVersion }, { removeOldFiles }] = await Promise.all([
    import('@/device/app-package'),
    import('@/device/old-files'),
  ])
  await Promise.all([keepVersion(), removeOldFiles()])
}

/** Reads what the phone remembers from the last time. */
const readLastTime = () =>
  Promise.all([
    read(StorageTypes.VNX_ENV),
    read<UserSession>(StorageTypes.VNX_USER_INFO),
    read<boolean>(StorageTypes.VNX_SPLASH_SCREEN),
    read<boolean>(StorageTypes.LOGIN_CHECK_UPDATE_STATE),
    read<UserInfo>(StorageTypes.VNX_USER),
  ])

/** Reads what the phone remembers of the user before anything is drawn, so that the first page is drawn once. */
async function restoreUser() {
  await useUserStore().restoreCopies()
  // The phone remembers nothing of a user who has signed in just before this start.
  if (!useUserStore().permission.powerList.length)
    await Promise.race([loadSharedData(), later(PATIENCE)]).catch(console.error)
}

/** Opens the pages from before a reload, except for the named ones, and answers whether there were any. */
type Restore = (except: string[]) => Promise<unknown>

/** Opens the first of these that can be opened: the pages from before a reload, the home tab, the sign-in page. */
async function openFirstPage(restore: Restore) {
  const signIn = useAppStore().getLoginPath
  const opened = useUserStore().user.token // the server may just have ended the session
    ? (await restore([signIn])) || (await relaunch(appConfig.initialPage))
    : await relaunch(signIn)
  if (opened || (await relaunch(signIn))) quietly(settle())
  launched = true
}

/** Introduces the app on a phone that is new to it, and then copies what the phone remembers. */
async function finishOpening(splashSeen?: boolean) {
  if (!splashSeen) await openPage('pages/splash/splash')
  void later().then(() => {
    quietly(copyValues())
    void preparePages(['pages/modal/confirm']) // the line may be gone when something has to be asked
  })
}

/** Starts the app, up to its first page. */
export async function launch(restore: Restore) {
  try {
    const lastTime = readLastTime()
    await prepare()
    const [environment, lastSession, splashSeen, updateChecked, profile] = await lastTime
    setCurrentEnv(environment)
    if (!lastSession?.token) {
      await openFirstPage(restore)
      return await finishOpening(splashSeen)
    }

    useUserStore().setUser(lastSession)
    if (!updateChecked) quietly(storage.setStorage(StorageTypes.LOGIN_CHECK_UPDATE_STATE, true))
    if (splashSeen && (await installUpdate())) {
      await later()
      return restartApp()
    }
    await restoreUser()
    await openFirstPage(restore)
    await nextPaint()
    if (useUserStore().user.token) renewSharedData()
    await finishOpening(splashSeen)
    if (splashSeen && pendingPath) void later().then(() => openPushMessage({ kind: 'click', path: pendingPath }))
    if (!isReviewLogin(profile?.userLogin, appConfig.androidApplyAccount))
      void import('@/utils/update/check').then(({ checkUpdate }) => checkUpdate())
  } catch (error) {
    console.error('the app could not start as usual', error)
  } finally {
    launched = true
    closeLaunchScreen()
  }
}

/**
 * Renews the date, the rights and the open records when the user comes back to the app: a sale begins with the price on
 * the item's page, and who still reads "unpaid" on an order may send the money again. After a long time in the background
 * an iPhone may have dropped a part of the app, so it starts anew.
 */
export function followReturn() {
  // At midnight he may be filling in a form, of which he is told.
  setInterval(() => document.visibilityState === 'visible' && renewDay(), 5000)
  let hiddenSince = Infinity
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') return void (hiddenSince = Date.now())
    renewDay()
    const away = Date.now() - hiddenSince
    hiddenSince = Infinity
    if (away >= RESTART_AFTER && useAppStore().platform === 'ios') return restartApp()
    if (away >= RENEW_AFTER) refreshPages()
    void session.renewRights(RENEW_AFTER)
  })
}
