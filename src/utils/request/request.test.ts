/*
 * Sends requests through `get`, `post` and the side services into a sandbox server, and checks
 * what goes out, what the caller gets and what the user is told. A hand-made session holds the
 * signed-in user in `user`, which `signIn`, `refresh` and `end` change; toasts, dialogs and
 * relaunches are mocks whose calls are counted. Each test starts signed in with an empty record of
 * calls; those about failures order them with `sandbox.fail` before they ask.
 */
import 'fake-indexeddb/auto'
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { VnxEnv, setCurrentEnv } from '@/configs'
import { storage } from '@/device/storage'
import { system } from '@/device/system'
import type { UserSession } from '@/models/user'
import { openForAnswer, relaunch } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { setShell } from '@/shell/navigation'
import { password } from '../../../sandbox/constants/sign-in'
import { showToast } from '../toast'
import type { RequestErrorLog } from './error-log'
import { get, post } from './operation'
import { writing } from './concern'
import { inSteps, quietly } from './request'
import { setSession } from './session'
import { b2bDictionary, officialPrice } from './side-services'
import { useSandbox } from './testing'
import { refreshToken } from './token'

vi.mock('@/shell', async (original) => ({ ...(await original<object>()), relaunch: vi.fn(), openForAnswer: vi.fn() }))
vi.mock('../toast', () => ({ showToast: vi.fn() }))

let sandbox: ReturnType<typeof useSandbox>
let user: Partial<UserSession> = {}
let number = 0
const end = vi.fn(() => {
  user = {}
  number++
})
const renewRights = vi.fn()

const myInfo = post<{ userName: string }>('/api/PersonalCenter/GetMyInfo')
const login = post<{ reToken: string }>('/api/Login/Login', { interceptor: false })
/**
 * Takes two steps: the login gives a `reToken`, which is then exchanged for the token and its end
 * of validity.
 */
const signIn = async (userName = 'boss') =>
  (user = (await refreshToken((await login({ userName, password })).data!)).data!)
const toasts = () => vi.mocked(showToast).mock.calls.map(([{ message }]) => message)
const calls = () => sandbox.fetch.mock.calls.map(([url]) => url.replace(/.*\//, ''))
/** Opens pages, the lowest first. */
const open = (...stack: object[]) => setShell({ top: () => stack.at(-1), leave, state: { stack } } as never)
const leave = vi.fn()
/**
 * A transparent page doesn't cover the one beneath, so the user still sees that.
 */
const dialog = { route: { transparent: true } }
const headersOf = (call: number) => new Headers(sandbox.fetch.mock.calls.at(call)![1]!.headers)

// The sandbox and the session have to stand before `signIn`, which sends requests itself; those
// are cleared at the end, so that `calls()` starts empty. `clearAllMocks` forgets calls but keeps
// what `end` does.
beforeEach(async () => {
  vi.clearAllMocks()
  sandbox = useSandbox()
  setSession({
    number: () => number,
    token: () => user.token ?? '',
    expiresAt: () => user.timeSpan ?? 0,
    async refresh() {
      // A rejected renewal becomes code 0, while an answer keeps its own code; `user` changes only
      // with code 200.
      const answer = await refreshToken({ reToken: user.reToken! }).catch(() => undefined)
      if (answer?.code === 200) user = answer.data!
      return answer ?? { code: 0 }
    },
    renewRights,
    end,
    signInPage: () => 'pages/login/index',
    ids: () => ({ userId: user.userId ?? '', merchantId: '' }),
    userName: () => '',
    may: () => true,
    uploadToken: vi.fn(),
  })
  await signIn()
  sandbox.fetch.mockClear()
})
afterEach(() => vi.unstubAllGlobals())

describe('an expiring token', () => {
  // 40 seconds is under the limit of 50 at which tokens are renewed, so the token of this sign-in
  // is due at once. The sandbox then goes back to two hours, or the renewed token would be due
  // again, too.
  beforeEach(async () => {
    await sandbox.settings({ tokenSeconds: 40 })
    await signIn()
    await sandbox.settings({ tokenSeconds: 7200 })
    sandbox.fetch.mockClear()
  })

  test('is renewed once for ten calls, which then go out in their order with the new token', async () => {
    const old = user.token
    const pages = Array.from({ length: 10 }, (_, page) => myInfo({ page }))
    await login({ userName: 'boss', password: 'wrong' }) // needs no token and does not wait
    expect((await Promise.all(pages)).map(({ code }) => code)).toEqual(Array(10).fill(200))
    // `Login` stands before the ten because it passed them while they were waiting for the
    // renewal.
    expect(calls()).toEqual(['GetToken', 'Login', ...Array(10).fill('GetMyInfo')])
    expect(sandbox.fetch.mock.calls.slice(2).map(([, init]) => JSON.parse(init!.body as string).page)).toEqual([
      0, 1, 2, 3, 4, 5, 6, 7, 8, 9,
    ])
    expect(user.token).not.toBe(old)
    expect(headersOf(-1).get('Authorization')).toBe(`Bearer ${user.token}`)
  })

  test.each([{ code: 500, msg: '令牌无效' }, { status: 401 }])(
    'that the server refuses to renew (%o) ends the session, once, and the waiting calls',
    async (refusal) => {
      await sandbox.fail({ path: 'GetToken', ...refusal })
      const results = await Promise.allSettled([myInfo(), myInfo(), myInfo()])
      expect(results.map(({ status }) => status)).toEqual(Array(3).fill('rejected'))
      expect(calls()).toEqual(['GetToken'])
      expect(end).toHaveBeenCalledOnce()
      expect(relaunch).toHaveBeenCalledExactlyOnceWith('pages/login/index', {}, 'slide-in-bottom')
      expect(toasts()).toEqual(['登录已失效，请重新登录'])
    },
  )

  test.each([
    ['no answer', { drop: true }, '网络不佳，请稍后重试'],
    ["a gateway's error page", { status: 502 }, '网络错误，请稍后重试'],
    ['a page that is no envelope', { broken: true }, '网络错误，请稍后重试'],
  ])('with %s keeps the session, and the next call tries again', async (_, fault, toast) => {
    await sandbox.fail({ path: 'GetToken', ...fault })
    const results = await Promise.allSettled([myInfo(), myInfo()])
    // Both calls hang on the same renewal and fail with it, hence a single toast.
    expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
    expect(toasts()).toEqual([toast])
    expect(end).not.toHaveBeenCalled()
    expect((await myInfo()).data?.userName).toBe('林婉清')
  })

  test('is not brought back when the user signs out meanwhile', async () => {
    const call = myInfo()
    // This runs before the new token can arrive. The late answer must neither restore the user nor
    // let the waiting call go out.
    end()
    await expect(call).rejects.toThrow()
    expect([user.token, calls(), toasts()]).toEqual([undefined, ['GetToken'], []])
  })
})

describe('a phone whose clock is slow', () => {
  // It takes a token for good that the server doesn't take any more.
  beforeEach(async () => {
    await sandbox.settings({ tokenSeconds: -1 })
    await signIn()
    // `timeSpan` is in seconds. The phone counts on two more hours, though the sandbox gave out a
    // token that had already expired.
    user.timeSpan = Math.floor(Date.now() / 1000) + 7200
    await sandbox.settings({ tokenSeconds: 7200 })
    sandbox.fetch.mockClear()
  })

  test('gets one new token for the calls that were refused, which are sent again', async () => {
    expect((await Promise.all([myInfo(), myInfo()])).map(({ code }) => code)).toEqual([200, 200])
    expect(calls().filter((call) => call === 'GetToken')).toHaveLength(1)
    expect([toasts(), end.mock.calls]).toEqual([[], []])
  })

  test('is led to the sign-in where the new token is refused, too', async () => {
    // Both the first try and the one after the renewal are refused. Another renewal could go round
    // in a circle, so the session ends instead.
    await sandbox.fail({ path: 'GetMyInfo', status: 401, times: 2 })
    await expect(myInfo()).rejects.toThrow()
    expect(calls()).toEqual(['GetMyInfo', 'GetToken', 'GetMyInfo'])
    expect(end).toHaveBeenCalledOnce()
    expect(toasts()).toEqual(['登录已失效，请重新登录'])
  })
})

test('a token is renewed when less than 50 seconds are left', async () => {
  // 52 and not 50, because rounding down takes off up to a second and the call needs some time,
  // too. The 49 further down is under the limit and renews first.
  user.timeSpan = Math.floor(Date.now() / 1000) + 52
  await myInfo()
  user.timeSpan = Math.floor(Date.now() / 1000) + 49
  await myInfo()
  expect(calls()).toEqual(['GetMyInfo', 'GetToken', 'GetMyInfo'])
})

describe('answers', () => {
  test.each([
    ['refused with a message', { code: 500, msg: '库存不足' }, 500, '库存不足'],
    ['refused without one', { code: 500 }, 500, '网络错误，请稍后重试'],
    ['left to the page', { code: 10001, msg: '商品已被修改' }, 10001, undefined],
  ])('%s: resolves and tells the user what the page does not', async (_, fault, code, toast) => {
    // The same fault comes twice: the first call may tell the user, the second has `ignoreError`
    // and must not, so one toast at most is left.
    await sandbox.fail(fault)
    expect((await myInfo()).code).toBe(code)
    await sandbox.fail(fault)
    await post('/api/PersonalCenter/GetMyInfo', { ignoreError: true })()
    expect(toasts()).toEqual(toast ? [toast] : [])
  })

  test.each([
    ['an HTTP error', { status: 503 }, 503, '网络错误，请稍后重试'],
    ["a gateway's page in place of an answer", { broken: true }, 200, '网络错误，请稍后重试'],
    ['no connection', { drop: true }, -1, '网络不佳，请稍后重试'],
  ])('%s: rejects, tells the user and is logged', async (_, fault, statusCode, toast) => {
    await storage.removeStorage('VNX_ERROR_STORE')
    await sandbox.fail(fault)
    await expect(myInfo()).rejects.toMatchObject({ statusCode })
    expect(toasts()).toEqual([toast])
    // The entry is written to the storage in its own time, so it may come after the rejection.
    await vi.waitFor(async () =>
      expect((await storage.getStorage<RequestErrorLog>('VNX_ERROR_STORE'))?.list).toMatchObject([
        { statusCode, url: '/api/PersonalCenter/GetMyInfo' },
      ]),
    )
  })

  test.each([
    ['is given up after half a minute', {}, {}, 30_000],
    ['has more time if it takes the server long', { takesLong: true }, {}, 120_000],
    ['has more time if hundreds of records are sent', {}, { ids: Array(600).fill('ABC-000000000001') }, 120_000],
  ])('a request that is swallowed %s', async (_, options, data, limit) => {
    // Only the functions for timeouts are faked, and before the request begins, so that its timer
    // is a fake one.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    // Never answers; it rejects only when the request's own signal aborts, with the signal's
    // reason, as a real `fetch` does.
    sandbox.fetch.mockImplementationOnce(
      (_, init) =>
        new Promise((_, reject) => init!.signal!.addEventListener('abort', () => reject(init!.signal!.reason))),
    )
    const failed = vi.fn()
    post('/api/PersonalCenter/GetMyInfo', options)(data).catch(failed)
    await vi.advanceTimersByTimeAsync(limit - 1)
    expect(failed).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(failed).toHaveBeenCalledOnce()
    expect(toasts()).toEqual(['请求超时，请稍后重试'])
  })

  test('a changed password signs out once; later answers change and say nothing', async () => {
    // Faults are used up in order: two calls get 1401, the third loses its connection after 50 ms
    // and the fourth is answered late.
    await sandbox.fail({ code: 1401, msg: '账号或密码已被修改', times: 2 })
    await sandbox.fail({ drop: true, delay: 50 })
    await sandbox.fail({ delay: 50 })
    const results = await Promise.allSettled([myInfo(), myInfo(), myInfo(), myInfo()])
    // Only the answer that ended the session still resolves. The second, with the same code, and
    // the two late ones find the session over and reject.
    expect(results.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'rejected', 'rejected'])
    expect(end).toHaveBeenCalledOnce()
    expect(relaunch).toHaveBeenCalledOnce()
    expect(toasts()).toEqual(['你的账号或密码已被修改，请重新登录'])
  })

  test('a missing right is told once at a time, and the rights are asked for; confirming it leaves the page that asked', async () => {
    const asker = { route: {} }
    open(asker)
    let answer = (_: unknown) => {}
    // The dialog stays open until `answer` is called, so the second call meets it open.
    vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockReturnValueOnce(
      new Promise((resolve) => (answer = resolve)),
    )
    await sandbox.fail({ code: 100401, times: 3 })
    const first = myInfo()
    open(asker, dialog)
    await first
    await myInfo()
    answer('confirm')
    await vi.waitFor(() => expect(leave.mock.calls.map(([page]) => page)).toEqual([asker]))
    expect(openForAnswer).toHaveBeenCalledOnce()

    vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValueOnce(undefined) // left by the back key
    await myInfo()
    expect(openForAnswer).toHaveBeenCalledTimes(2)
    // Three refusals but two requests for rights: the one that met an open dialog did nothing
    // more.
    expect(renewRights).toHaveBeenCalledTimes(2)
    expect(leave).toHaveBeenCalledOnce()
  })

  test.each([{ code: 100401 }, { code: 500, msg: '客户不存在或已被删除' }, { drop: true }])(
    'says nothing if it was asked for a page that is covered: %o',
    async (fault) => {
      await sandbox.fail(fault)
      await quietly(() => myInfo()).catch(() => {})
      expect([toasts(), vi.mocked(openForAnswer).mock.calls]).toEqual([[], []])
      // The silence must not outlast `quietly`: a plain call afterwards is told again.
      await sandbox.fail({ code: 500, msg: '操作失败' })
      await myInfo()
      expect(toasts()).toEqual(['操作失败'])
    },
  )

  // A text in `saving` marks a page that is still saving; its failures are told even after the
  // user has left it.
  const [page, other, form] = [{ route: {} }, { route: {} }, { route: {}, saving: '加载中' }]
  // `from` is on top when the request begins; `to` is the stack, lowest first, when the answer
  // comes.
  test.each<[string, typeof myInfo, from: object, to: object[], isTold: boolean]>([
    ['sees below a dialog', myInfo, page, [page, dialog], true],
    ['has gone on from', myInfo, page, [page, other, dialog], false],
    ['has closed', myInfo, dialog, [page], false],
    ['has left while it saves', myInfo, form, [page], true],
    ['has changed something on', (data) => writing(() => myInfo(data)), page, [other], true],
  ])('what a page has asked that the user %s', async (_, ask, from, to, isTold) => {
    for (const fault of [{ code: 100401 }, { code: 500, msg: '客户不存在或已被删除' }, { drop: true }]) {
      vi.clearAllMocks()
      await sandbox.fail(fault)
      open(from)
      const answer = ask()
      open(...to)
      await answer.catch(() => {})
      expect(vi.mocked(showToast).mock.calls.length + vi.mocked(openForAnswer).mock.calls.length).toBe(isTold ? 1 : 0)
    }
  })

  test('the later steps of a load belong to the page on which it has begun', async () => {
    open(page)
    // Takes down the page that is on top now. The second step begins with `other` on top, yet its
    // failure still belongs to `page`, which the user has left.
    const step = inSteps()
    await step(() => myInfo())
    open(other)
    await sandbox.fail({ drop: true })
    await step(() => myInfo()).catch(() => {})
    expect(toasts()).toEqual([])
  })
})

describe('what is sent', () => {
  test('the query of a GET, without what is missing', async () => {
    // The text has characters with a meaning in a query, which must come back unchanged. Zero is a
    // value and is sent; a list goes as JSON.
    await get('/api/Open/GetQNToken')({ text: 'a&b=1 +%', list: [1, 2], zero: 0, nothing: undefined, none: null })
    const { searchParams } = new URL(sandbox.fetch.mock.lastCall![0])
    expect(Object.fromEntries(searchParams)).toEqual({ text: 'a&b=1 +%', list: '[1,2]', zero: '0' })
    expect(sandbox.fetch.mock.lastCall![1]!.body).toBeUndefined()
  })

  test('a device that no header could carry, and that no caller replaces', async () => {
    // Two Chinese characters and a line break become three question marks, one each, and `15`
    // stays.
    Object.assign(system, {
      deviceId: 'id-1',
      model: '小米\n15',
      manufacturer: 'Xiaomi',
      systemName: 'Android',
      systemVersion: '15',
    })
    // The name differs from `DeviceInfo` only in case, and header names ignore case: the app's own
    // value has to win.
    await post('/api/PersonalCenter/GetMyInfo', { header: { deviceinfo: 'mine', extra: '1' } })()
    expect(headersOf(-1).get('DeviceInfo')).toBe(
      'DeviceId=id-1;DeviceModel=???15;Manufacturer=Xiaomi;NetworkType=0;SystemName=Android;SystemVersion=15;',
    )
    expect(headersOf(-1).get('extra')).toBe('1')
  })
})

describe('side services', () => {
  test('official prices succeed with code 0 and know who asks', async () => {
    const codes = []
    for (const answer of [
      { code: 0, msg: 'ok' },
      { code: 200, msg: '没有数据' },
      { code: 1, msg: '稍后再试' },
    ]) {
      await sandbox.fail(answer)
      codes.push((await officialPrice.get('/api/Home/RankBrandList')()).code)
    }
    // Code 0 means success there and is turned into 200, so a 200 that is a failure becomes 0; the
    // 1 stays.
    expect(codes).toEqual([200, 0, 1]) // as every caller tests it
    expect(headersOf(-1).get('new_product_user')).toBe(user.userId)
    expect(toasts()).toEqual(['没有数据', '稍后再试'])
  })

  test("the dictionary never sees the user's token, and follows the environment", async () => {
    setCurrentEnv(VnxEnv.stressTest)
    expect((await b2bDictionary.post('/api/Product/getDictionaryList')()).code).toBe(200)
    setCurrentEnv(VnxEnv.production)
    expect(sandbox.fetch.mock.lastCall![0]).toBe('http://localhost/dictionary/api/Product/getDictionaryList')
    // A user is signed in, and still no token follows.
    expect(headersOf(-1).get('Authorization')).toBe('Bearer')
    expect(headersOf(-1).get('DeviceInfo')).toContain('SystemName=')
  })
})
