/*
 * Runs the sandbox app through direct app.request calls and checks what a client would see of
 * sign-in, tokens, shop data, uploads, pictures and planned failures. Most calls go through send,
 * which returns the raw response, or ask, which also parses it as JSON; signIn builds on ask to
 * get the tokens that later calls hand back. Refusals by the API are read from the code in the
 * JSON body, while the HTTP status is checked only for the refused upload and the planned 502.
 * Posts to /sandbox paths change how the app behaves, so they come before the calls they affect.
 */
import sharp from 'sharp'
import { beforeEach, expect, it, vi } from 'vitest'
import type { UploadToken } from '@/models/upload'
import type { ApiResponse } from '@/utils/request/types'
import { createSandbox } from './app'
import { catalogue } from './constants/catalogue'
import { accounts, password, smsCode } from './constants/sign-in'
import { drawGoods, pictureAddresses } from './pictures/goods-picture'
import { day } from './utils/time'

let app: ReturnType<typeof createSandbox>
// Later tests sign in as boss with the original password although one test changes it, so they
// depend on each app starting with its own data.
beforeEach(() => {
  app = createSandbox({ isStrict: false })
})

/**
 * No content type is set, so the body goes out as plain text and the app has to parse it as JSON
 * regardless. Without a token the Authorization header is still sent, holding just the scheme.
 */
const send = (path: string, body: object = {}, token = '') =>
  app.request(path, { method: 'POST', body: JSON.stringify(body), headers: { Authorization: `Bearer ${token}` } })
// The tests look into answers of every shape.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
const ask = async (path: string, body?: object, token?: string): Promise<ApiResponse<any>> =>
  (await send(path, body, token)).json()
/**
 * Login's data is passed on whole as the body of GetToken, which answers with token, reToken and
 * timeSpan. This works only for accounts that still have the shared password.
 */
const signIn = async (userName: string) => {
  const { data } = await ask('/api/Login/Login', { userName, password })
  return (await ask('/api/Login/GetToken', data)).data
}

// An unknown name and a wrong password must give the same message, so the answer does not reveal
// which names exist.
it.each([
  ['boss', 'wrong', '账号或密码错误'],
  ['nobody', password, '账号或密码错误'],
  ['frozen', password, '账号已被冻结，请联系管理员'],
])('refuses to sign in %s with the password "%s"', async (userName, password, msg) => {
  expect(await ask('/api/Login/Login', { userName, password })).toEqual({ code: 500, msg, data: null })
})

it('signs in with a code that was sent, once', async () => {
  // The cast only tells the compiler that a first account exists. That account has to be boss, as
  // the user name is checked below.
  const [{ mobile }] = accounts as [(typeof accounts)[number]]
  const request = { mobile, verificationCode: smsCode }
  // The code is the right one, but it is refused until SendMsg has been called for this number.
  expect((await ask('/api/Login/MobileLogin', request)).msg).toBe('验证码错误或已失效')
  await ask('/api/Open/SendMsg', { mobile, areaCode: '86', type: 1 })
  const { data } = await ask('/api/Login/MobileLogin', request)
  expect((await ask('/api/Login/GetToken', data)).data.username).toBe('boss')
  expect((await ask('/api/Login/MobileLogin', request)).code).toBe(500)
})

it('gives a new shop a till and a warehouse of today', async () => {
  const mobile = '13712345678'
  await ask('/api/Open/SendMsg', { mobile, areaCode: '86', type: 5 })
  await ask('/api/ShopSettled/AddRecruitmentInfo', {
    mobile,
    verificationCode: smsCode,
    shopName: '拾光中古',
    address: '安福路 322 号',
  })
  const { token } = await signIn(mobile)
  const { common } = (await ask('/api/Receivables/GetSettlementSelect', {}, token)).data
  // toMatchObject also compares array lengths, so a second common account would fail here.
  expect(common).toMatchObject([{ name: '收银台', parentName: '现金' }])
  expect((await ask('/api/AccountType/GetAccountTypeList', { pageIndex: 1, pageSize: 20 }, token)).data.total).toBe(4)
  const { list } = (await ask('/api/Warehouse/GetWarehouseList', { pageIndex: 1, pageSize: 20 }, token)).data
  expect(list).toMatchObject([{ name: '拾光中古仓', createTime: expect.stringContaining(day()) }])
})

it('ends a token in time and renews it by the refresh token only', async () => {
  await send('/sandbox/settings', { tokenSeconds: 60 })
  const { token, reToken, timeSpan } = await signIn('boss')
  expect((await ask('/api/PersonalCenter/GetMyInfo', {}, token)).data.userName).toBe('林婉清')
  // timeSpan is the expiry in seconds and the clock takes milliseconds, hence the factor:
  // 1700000000 becomes 1700000000000. The clock stands exactly at the expiry, so the token must
  // already be refused at that second.
  vi.useFakeTimers({ now: timeSpan * 1000 })
  try {
    expect((await ask('/api/PersonalCenter/GetMyInfo', {}, token)).code).toBe(401)
    expect((await ask('/api/Login/GetToken', { reToken: token })).code).toBe(401)
    const renewed = await ask('/api/Login/GetToken', { reToken })
    expect((await ask('/api/PersonalCenter/GetMyInfo', {}, renewed.data.token)).code).toBe(200)
  } finally {
    // Runs even when an expectation fails; otherwise the following tests would keep the fake
    // clock.
    vi.useRealTimers()
  }
})

it('signs out other phones when the password changes', async () => {
  const [here, elsewhere] = [await signIn('boss'), await signIn('boss')]
  await ask('/api/PersonalCenter/UpdateMyPwd', { pwd: password, newPwd: 'b654321' }, here.token)
  expect((await ask('/api/PersonalCenter/GetMyInfo', {}, here.token)).code).toBe(200)
  // A session ended by a password change answers 1401, unlike the 401 of an expired token.
  expect((await ask('/api/PersonalCenter/GetMyInfo', {}, elsewhere.token)).code).toBe(1401)
  expect((await ask('/api/Login/GetToken', { reToken: here.reToken })).code).toBe(200)
})

it('hides from a salesperson what the owner sees', async () => {
  const today = async (name: string) =>
    (await ask('/api/BossStatement/GetDailyData', {}, (await signIn(name)).token)).data
  expect(await today('sales')).toMatchObject({ cost: '***', profit: '***' })
  // One figure, a slash and one unit character: "12.5/万" passes, "***" does not.
  expect((await today('boss')).profit).toMatch(/^[\d.]+\/[万元]$/)
})

it('keeps the merchants apart', async () => {
  const { token } = await signIn('peer')
  await ask('/api/Shop/SaveMerchantInfo', { name: '新名字' }, token)
  // Shows that the change was stored; without it, a save that did nothing would also pass the
  // check on boss.
  expect((await ask('/api/PersonalCenter/GetMyInfo', {}, token)).data.merchantName).toBe('新名字')
  expect((await ask('/api/PersonalCenter/GetMyInfo', {}, (await signIn('boss')).token)).data.merchantName).toBe(
    '壹藏名品',
  )
})

it('takes an upload with a token and serves it in the size asked for', async () => {
  const { token, host } = ((await (await app.request('/api/Open/GetQNToken')).json()) as ApiResponse<UploadToken>).data!
  const picture = await sharp({ create: { width: 400, height: 200, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  // The parameter hides the outer token, so the same helper can also try an empty one.
  const upload = (token: string) => {
    const body = new FormData()
    body.append('file', new File([new Uint8Array(picture)], 'photo.png', { type: 'image/png' }))
    body.append('token', token)
    body.append('key', 'some-key')
    return app.request('/storage/upload', { method: 'POST', body })
  }
  expect((await upload('')).status).toBe(401)
  const { key } = (await (await upload(token)).json()) as { key: string }
  const size = async (wish: string) => {
    const { width, height } = await sharp(await (await app.request(`${host}/${key}${wish}`)).arrayBuffer()).metadata()
    return [width, height]
  }
  expect(await size('')).toEqual([400, 200])
  // Width alone keeps the proportions: 200 × 100 / 400 = 50.
  expect(await size('?imageView2/0/w/100')).toEqual([100, 50])
  // This mode fills the whole square; keeping the proportions would give 60 by 30.
  expect(await size('?imageView2/1/w/60/h/60')).toEqual([60, 60])
})

it('has a picture of all goods', async () => {
  // Collects the looks without a picture, so a failure names them.
  expect(catalogue.map(({ look }) => look).filter((look) => !drawGoods(look, 0))).toEqual([])
  const picture = await app.request(pictureAddresses(catalogue[0]!.look)[0]!)
  expect((await sharp(await picture.arrayBuffer()).metadata()).format).toBe('jpeg')
})

it('fails as told, then answers again', async () => {
  await send('/sandbox/next', { path: 'SendMsg', code: 500, msg: '短信发送失败', times: 2 })
  // Has no path, so it hits the next API call, whichever that is. The failure planned for SendMsg
  // stays in place meanwhile.
  await send('/sandbox/next', { status: 502 })
  expect((await send('/api/Login/Login')).status).toBe(502)
  const code = { mobile: '13800000001', type: 1 }
  // The elements are awaited one after another, so the first two calls use up both planned
  // failures and the third succeeds.
  expect(
    [
      await ask('/api/Open/SendMsg', code),
      await ask('/api/Open/SendMsg', code),
      await ask('/api/Open/SendMsg', code),
    ].map(({ msg }) => msg),
  ).toEqual(['短信发送失败', '短信发送失败', 'ok'])
  await send('/sandbox/next', { broken: true })
  await expect(ask('/api/Login/Login')).rejects.toThrow(SyntaxError)
  // Here the request itself rejects, so send is enough; the broken answer above fails only once
  // ask parses it.
  await send('/sandbox/next', { drop: true })
  await expect(send('/api/Login/Login')).rejects.toThrow('Failed to fetch')
})

it('refuses an operation that it lacks, and remembers it', async () => {
  expect(await ask('/api/Moon/Land')).toEqual({ code: 404, msg: '沙盒没有这个操作：/api/Moon/Land', data: null })
  expect(await (await app.request('/sandbox/unknown')).json()).toEqual(['/api/Moon/Land'])
  await send('/sandbox/reset')
  expect(await (await app.request('/sandbox/unknown')).json()).toEqual([])
})

it('offers to pay for an item that was just bought', async () => {
  const { token } = await signIn('boss')
  const { data } = await ask(
    '/api/Product/AddProductInfo',
    {
      ...{ name: '包', brandId: '1', productCategoryId: '10002', wareHouseId: '170001', sellPrice: '900', status: 3 },
      ...{ productSource: '2', productProvider: '110001', costPrice: '700' },
    },
    token,
  )
  expect(data).toMatchObject({ id: expect.any(String) })
  // The quotes around the id keep a longer id that merely contains it from matching.
  const isOffered = async () => (await (await app.request('/sandbox')).text()).includes(`"id":"${data.id}"`)
  expect(await isOffered()).toBe(true)
  await send('/sandbox/pay-out', { id: data.id })
  expect(await isOffered()).toBe(false)
  expect((await ask('/api/Product/GetProductDetails', { id: data.id }, token)).data.costPaymentStatus).toBe(2)
})
