/*
 * Runs the user store, `renewRights` and `signOut` against a sandbox server, with mocks at the
 * edges: toasts, push, web views and relaunch. `firstStart` empties the device and makes fresh
 * stores before each test, while `startAgain` replaces the stores alone, as a restart of the app
 * would. `sandbox.fail` spoils chosen requests, so the tests can check what the store and the
 * phone hold when answers are missing, late or meant for a former user.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { GlobalEvents } from '@/configs/events'
import { forgetWebLogins } from '@/device/open-web-views'
import { storage } from '@/device/storage'
import * as shell from '@/shell'
import { tabBar } from '@/shell/tab-bar'
import { session } from '@/utils/request/session'
import { showToast } from '@/utils/toast'
import { forgetPushMessages } from '@/device/push'
import { getPushClientId } from '@/device/push-client'
import { renewRights } from './rights'
import { signOut } from './sign-out'
import { firstStart, signIn, startAgain } from './testing'
import { useUserStore } from './user'

vi.mock('@/device/open-web-views', () => ({ forgetWebLogins: vi.fn() }))
vi.mock('@/device/push', () => ({ forgetPushMessages: vi.fn(async () => {}) }))
// Gives undefined unless a test says otherwise, so `validDeviceId` stops before it registers the
// phone.
vi.mock('@/device/push-client', () => ({ getPushClientId: vi.fn() }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn() }))
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), relaunch: vi.fn() }))

let sandbox: Awaited<ReturnType<typeof firstStart>>
beforeEach(async () => {
  vi.clearAllMocks()
  // The store sets the visibility of tab 1 as soon as it is created, so the tabs are laid out
  // before `firstStart` creates it.
  tabBar.tabs = [{}, {}, {}] as typeof tabBar.tabs
  sandbox = await firstStart()
})
afterEach(() => vi.unstubAllGlobals())

const loadAll = () => {
  const user = useUserStore()
  return Promise.all([
    user.getUserInfo(),
    user.getUserPermission(),
    user.getUserShops(),
    user.getUserFeatures(),
    user.getUserAllFeatures(),
    user.getUserDistribution(),
    user.getProductFlowConfigInfo(),
    user.initialB2bState(),
  ])
}
/**
 * The store's watcher runs after a change of the rights, not during it, so without `nextTick` the
 * former state would be read.
 */
const reportTab = async () => {
  await nextTick()
  return !tabBar.tabs[1]!.hidden
}

test('what a sign-in loads is there at the next start, also without a connection', async () => {
  await signIn()
  expect((await loadAll()).map((answer) => answer?.code)).toEqual(Array(8).fill(200))
  // Asks for the store anew at each call, so it also reads the one that `startAgain` has made.
  // `warehousingProcess` is left out, because its load is given no copy to restore.
  const summary = () => {
    const { userInfo, permission, userShops, showUserShop, userFeatures, allFeatures, distribution, b2bState } =
      useUserStore()
    return { userInfo, permission, userShops, showUserShop, userFeatures, allFeatures, distribution, b2bState }
  }
  const before = summary()
  expect(before).toMatchObject({
    userInfo: { userName: '林婉清' },
    showUserShop: true,
    userFeatures: expect.arrayContaining([expect.objectContaining({ id: 'sale_bill' })]),
  })
  expect(await reportTab()).toBe(true)

  startAgain()
  expect(await reportTab()).toBe(false)
  // One dropped answer for each of the eight loads. A load takes its copies before it asks, so the
  // state comes back although the loads resolve with undefined.
  await sandbox.fail({ drop: true, times: 8 })
  expect(await loadAll()).toEqual(Array(8).fill(undefined))
  expect(summary()).toEqual(before)
  expect(await reportTab()).toBe(true)
})

test('no features chosen, no channel bound and no flow set are nothing, not a failure; no profile is one', async () => {
  await signIn()
  const user = useUserStore()
  for (const path of [
    'GetCommonModuleList',
    'GetHomeModuleList',
    'GetShopBind',
    'GetProductFlowConfigInfo',
    'GetMyInfo',
  ])
    await sandbox.fail({ path, code: 200 })
  const answers = await Promise.all([
    user.getUserFeatures(),
    user.getUserAllFeatures(),
    user.getUserDistribution(),
    user.getProductFlowConfigInfo(),
    user.getUserInfo(),
  ])
  // `loadWithCopy` turns a 200 without data into undefined. `getUserDistribution` avoids that by
  // putting `{ kwai: 2 }` in place of missing data; a missing profile has no such substitute.
  expect(answers.map((answer) => answer?.code)).toEqual([200, 200, 200, 200, undefined])
  expect([user.userFeatures, user.allFeatures, user.distribution]).toEqual([[], [], { kwai: 2 }])
})

test('a right that was taken away hides the report tab; all rights asked for are needed', async () => {
  await signIn()
  await useUserStore().getUserPermission()
  await signIn('sales')
  await useUserStore().getUserPermission()
  expect(await reportTab()).toBe(false)
  const { hasPermission } = useUserStore()
  // Without codes the result is true, because `every` holds for an empty list.
  expect([hasPermission(), hasPermission('sale_bill'), hasPermission('sale_bill', 'statement_sales_daily')]).toEqual([
    true,
    true,
    false,
  ])
})

test('a changed role holds once the rights are asked for again, without a word where that fails', async () => {
  await signIn()
  // Saved before the second sign-in, so that the role can be edited as the boss while the store
  // belongs to the sales user.
  const { token } = useUserStore().user
  const asBoss = async (path: string, body: object) =>
    (
      await sandbox.fetch(`http://localhost/api/Role/${path}`, {
        method: 'POST',
        body: JSON.stringify(body),
        headers: { Authorization: `Bearer ${token}`, 'In-Short': 'yes' },
      })
    ).json()
  await signIn('sales')
  await loadAll()
  const {
    hasPermission,
    permission: {
      role: { id },
    },
  } = useUserStore()
  const offered = () =>
    useUserStore()
      .allFeatures.flatMap(({ list }) => list)
      .some((feature) => feature.id === 'products_add')
  const {
    data: { name, ...role },
  } = await asBoss('GetRoleDetailsNew', { roleId: id })
  // `JSON.stringify` leaves out fields that are undefined, so `powerList` is not sent.
  await asBoss('SaveRoleInfoNew', {
    ...role,
    roleId: id,
    roleName: name,
    powerList: undefined,
    basePowerList: [...role.basePowerList, { moduleCode: 'products_add' }],
  })
  expect([hasPermission('products_add'), offered()]).toEqual([false, false])

  const refreshed = vi.fn()
  const stop = shell.bus.on(GlobalEvents.REFRESH_EVENT, refreshed)
  await sandbox.fail({ path: 'GetPowerInfoByUser', drop: true })
  await renewRights()
  // The dropped request was the one before. Had this call asked as well, the new right would be
  // there already and the next check would fail.
  await renewRights(60_000) // they have just been asked for
  expect([hasPermission('products_add'), vi.mocked(showToast).mock.calls]).toEqual([false, []])
  expect(refreshed).not.toHaveBeenCalled()
  // Now the answer differs from the rights held, so the features and shops are loaded too. Nobody
  // awaits those loads, hence the wait at the end.
  await renewRights()
  stop()
  expect(hasPermission('products_add')).toBe(true)
  expect(refreshed.mock.calls[0]![0]).toEqual(expect.arrayContaining(['goodPage', 'salePage']))
  await vi.waitFor(() => expect(offered()).toBe(true))
})

describe('a session', () => {
  test("shows nothing of the one before, unless it is the same user's", async () => {
    await signIn()
    const user = useUserStore()
    await user.getUserShops()
    const shops = user.userShops
    user.logout()
    // The first sign-in has already called this mock: nobody was signed in before, which counts as
    // a different user.
    vi.mocked(forgetWebLogins).mockClear()
    await signIn()
    expect(user.userShops).toEqual(shops)
    expect(forgetWebLogins).not.toHaveBeenCalled()
    user.logout()
    await signIn('sales')
    expect([user.userShops, await storage.getStorage('VNX_USER_SHOP')]).toEqual([[], undefined])
    expect(forgetWebLogins).toHaveBeenCalled()

    user.logout()
    await signIn() // the home page's data doesn't come, so the former user signs in again
    await user.getUserShops()
    await session.uploadToken()
    await storage.setStorage('VNX_CHAT_TOKEN', 'a-token')
    // No sign-out comes first: `refreshToken` ends the former session itself, which makes the boss
    // `lastUser`, and the different id then deletes the copies.
    await signIn('sales')
    expect(user.userShops).toEqual([])
    for (const key of ['VNX_QINIU_TOKEN', 'VNX_CHAT_TOKEN']) expect(await storage.getStorage(key)).toBeUndefined()
  })

  test.each([
    ['refuses', { code: 500, msg: '令牌无效' }, 500, [[{ message: '令牌无效' }]]],
    ['does not answer', { drop: true }, 0, [[{ message: '网络不佳，请稍后重试' }]]],
  ])('does not begin when the server %s', async (_, fault, code, toasts) => {
    await sandbox.fail({ path: 'GetToken', ...fault })
    expect((await signIn()).code).toBe(code)
    expect(vi.mocked(showToast).mock.calls).toEqual(toasts)
    expect([useUserStore().user.token, await storage.getStorage('VNX_USER_INFO')]).toEqual(['', undefined])
  })

  test('keeps its number when its token is renewed', async () => {
    await signIn()
    const user = useUserStore()
    const {
      sessionNumber,
      user: { token },
    } = user
    // Without a sign-in token the session's own `reToken` is used and the number stays, so answers
    // under way still count.
    expect((await user.refreshToken()).code).toBe(200)
    expect(user.sessionNumber).toBe(sessionNumber)
    expect(user.user.token).not.toBe(token)
  })

  test.each([
    ['a sign-out', signOut],
    ['another sign-in', () => signIn('peer')],
  ])('that has ended by %s leaves no answer behind', async (_, end) => {
    await signIn()
    const ask = sandbox.fetch.getMockImplementation()!
    let arrive = () => {}
    const line = new Promise<void>((done) => (arrive = done))
    // Asks at once, but holds the answer back until `arrive` is called.
    const askSlowly: typeof ask = async (...call) => (await Promise.all([ask(...call), line]))[0]
    // Just the two loads are slowed; a sign-in within `end` gets its answers without delay.
    sandbox.fetch.mockImplementationOnce(askSlowly).mockImplementationOnce(askSlowly)
    const loads = [useUserStore().getUserInfo(), useUserStore().getUserPermission()]
    // Both requests have to be out before the session ends, because a load that notices the end
    // earlier does not ask.
    await vi.waitFor(() => expect(sandbox.fetch.mock.lastCall?.[0]).toContain('GetPowerInfoByUser'))
    await end()
    arrive()
    expect(await Promise.all(loads)).toEqual([undefined, undefined])
    expect([useUserStore().userInfo.userId, useUserStore().permission.powerList]).toEqual(['', []])
    expect([await storage.getStorage('VNX_USER'), await storage.getStorage('VNX_USER_PERMISSION')]).toEqual([
      undefined,
      undefined,
    ])
  })
})

test('a phone gets the push messages of whoever is signed in, and of nobody else', async () => {
  vi.spyOn(console, 'info').mockReturnValueOnce().mockReturnValueOnce()
  vi.mocked(getPushClientId).mockResolvedValue('phone-1')
  const registrations = () =>
    sandbox.fetch.mock.calls.filter(([url]) => url.includes('UpdateUserClientId')).map(([, call]) => call!)
  await signIn()
  const user = useUserStore()
  await user.getUserInfo()
  await vi.waitFor(() => expect(user.userInfo.deviceId).toBe('phone-1'))
  await user.getUserInfo() // the server knows it by now
  // `keepProfile` puts back the id of this phone, so the sign-out below stops the messages to
  // phone-1, not to phone-2.
  user.setUserInfo({ ...user.userInfo, deviceId: 'phone-2' }) // loaded again, after he has opened the app on another phone
  const { token } = user.user
  // Fakes the pauses between the tries; `setImmediate` stays real, so the loop below can let
  // pending answers through.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await sandbox.fail({ path: 'UpdateUserClientId', drop: true, times: 2 })
  await signOut() // where there is no reception for a while
  expect(forgetPushMessages).toHaveBeenCalledOnce()
  // One registration and three tries to end it, two of them dropped: 1 + 3 = 4. A turn of the loop
  // passes one pause of 3000 ms.
  while (registrations().length < 4) {
    await vi.advanceTimersByTimeAsync(3000)
    await new Promise(setImmediate)
  }
  vi.useRealTimers()
  const [on, ...off] = registrations()
  expect([on!, ...off].map(({ body }) => body)).toEqual([
    '{"clientId":"phone-1","action":1}',
    ...Array(3).fill('{"clientId":"phone-1","action":0}'),
  ])
  for (const { headers } of off) expect(new Headers(headers).get('Authorization')).toBe(`Bearer ${token}`)

  vi.mocked(getPushClientId).mockResolvedValue('') // a phone without push messages
  await signIn()
  await useUserStore().getUserInfo()
  await signOut()
  // Nothing was registered this time, so the profile has no `deviceId`, sign-out sends no request
  // and the count stays at 4.
  expect(registrations()).toHaveLength(4)
})

test('signing out forgets the user and keeps the other copies', async () => {
  await signIn()
  await loadAll()
  await signOut()
  expect(shell.relaunch).toHaveBeenCalledWith('pages/login/index', {}, 'slide-in-bottom')
  const user = useUserStore()
  expect([user.user.token, user.userInfo.userName, user.showUserShop]).toEqual(['', '', true])
  const left = await Promise.all(
    ['VNX_USER', 'VNX_USER_INFO', 'VNX_USER_PERMISSION', 'VNX_USER_SHOP', 'VNX_USER_FEATURE'].map((key) =>
      storage.getStorage(key),
    ),
  )
  // Session, profile and rights are gone. Shops and features wait for the same user; the sign-in
  // of another one deletes them.
  expect(left.map(Boolean)).toEqual([false, false, false, true, true])
})
