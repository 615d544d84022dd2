/*
 * Browser tests of signing in by SMS code or password, from the login page to HOME. Each starts on
 * a new phone kept in the shared `phone`, which the helpers read when called; one test replaces it
 * with a second page. Many break or delay a single operation through `failing` or a route of their
 * own, check what the user is told, and then sign in again to show that nothing of the failed
 * attempt stands in the way.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { accounts, password, smsCode } from '../../sandbox/constants/sign-in'
import { atTop, reads } from '../hands'
import { openPhone } from '../phone'

const HOME = 'pages/tab-pages/home/index'
/**
 * The cast only tells the compiler that the first three accounts exist; nothing checks it at run
 * time, so their order in `accounts` matters.
 */
const [boss, sales, frozen] = accounts as Required<[(typeof accounts)[0], (typeof accounts)[0], (typeof accounts)[0]]>

let phone: Page
const button = (name: string) => phone.getByRole('button', { name, exact: true })
const agree = () => phone.getByRole('checkbox').tap()

async function typePassword(name: string, secret = password) {
  await phone.getByRole('tab', { name: '密码登录' }).tap()
  await phone.getByPlaceholder('账号').fill(name)
  await phone.getByPlaceholder('密码').fill(secret)
}
/** Lets one operation fail on this phone. */
const failing = (operation: string, answer?: object) =>
  phone.route(`**/${operation}`, (route) =>
    answer ? route.fulfill({ json: answer }) : route.abort('internetdisconnected'),
  )

beforeEach(async () => {
  phone = await openPhone()
  await button('登录').waitFor()
})

test('a stranger signs in by SMS code, agreeing on the way', async () => {
  await phone.getByPlaceholder('手机号').fill(boss.mobile)
  await button('获取验证码').tap()
  await phone.getByRole('button', { name: /^\d+s后重试$/ }).waitFor()
  await phone.getByPlaceholder('验证码').fill(smsCode)
  await button('登录').tap()
  // Refusing must leave the box unticked and the user on the page. The second attempt is therefore
  // asked again, and agreeing there signs in with the code already typed.
  await button('拒绝').tap()
  await atTop(phone, 'pages/login/index')
  expect(await phone.getByRole('checkbox').isChecked()).toBe(false)
  await button('登录').tap()
  await button('同意并继续').tap()
  await atTop(phone, HOME)
  await phone.getByRole('button', { name: '报表' }).waitFor()
})

test('by password; reports are not for everybody', async () => {
  await typePassword(sales.name)
  await phone.getByPlaceholder('账号').press('Space') // many keyboards put a blank behind a word
  await agree()
  let sent = 0
  // Counts requests: endsWith gives true or false, which Number turns into 1 or 0.
  phone.on('request', (request) => void (sent += Number(request.url().endsWith('/Login/Login'))))
  // Both clicks happen in one go inside the page, before any answer can arrive, yet only one login
  // may be sent.
  await button('登录').evaluate((login: HTMLElement) => (login.click(), login.click()))
  await atTop(phone, HOME)
  expect(sent).toBe(1)
  expect(await phone.getByRole('button', { name: '报表' }).isVisible()).toBe(false)
  await phone.reload()
  await atTop(phone, HOME)
})

test('the iPhone page leads to the same place, without a countdown behind the other tab', async () => {
  await phone.evaluate(() => (location.hash = '#/pages/nvue-login/index'))
  await atTop(phone, 'pages/nvue-login/index')
  await phone.getByPlaceholder('手机号').fill(boss.mobile)
  await button('获取验证码').tap()
  await phone.getByRole('button', { name: /^\d+s后重试$/ }).waitFor()
  await phone.getByRole('tab', { name: '密码登录' }).tap()
  await phone.getByRole('tab', { name: '验证码登录' }).tap()
  // During a countdown the button has a name such as 59s后重试, which the exact name doesn't match.
  // Finding it here shows that switching tabs has ended the countdown.
  await button('获取验证码').waitFor()
  expect(await phone.getByPlaceholder('手机号').inputValue()).toBe(boss.mobile)
  await phone.getByPlaceholder('验证码').fill(smsCode)
  await phone.getByText('勾选即代表您同意').tap({ position: { x: 40, y: 8 } })
  await phone.getByPlaceholder('验证码').press('Enter')
  await atTop(phone, HOME)
})

// Each row holds a title, a preparation and the text to be shown. The preparations are functions
// because `phone` is set only by beforeEach, long after the table has been built.
test.for([
  ['a wrong password', () => typePassword(boss.name, 'wrong'), '账号或密码错误'],
  ['a frozen account', () => typePassword(frozen.name), '账号已被冻结，请联系管理员'],
  ['no network', async () => (await typePassword(boss.name), await failing('Login/Login')), '网络'],
  [
    'a session that is refused',
    async () => (await typePassword(boss.name), await failing('Login/GetToken', { code: 500, msg: '登录已失效' })),
    '登录已失效',
  ],
  [
    'an empty profile',
    async () => (await typePassword(boss.name), await failing('GetMyInfo', { code: 200, msg: '' })),
    '已登录，但数据未能加载，请重试',
  ],
] as const)('%s is told, and can be tried again', async ([, prepare, message]) => {
  await prepare()
  await agree()
  await reads(phone, message, () => button('登录').tap())
  // Takes the prepared fault away; otherwise the second attempt would meet it again.
  await phone.unrouteAll()
  await typePassword(boss.name)
  await button('登录').tap()
  await atTop(phone, HOME)
})

test("when the shop's data fails to load the user stays, but is signed in at the next start", async () => {
  await typePassword(boss.name)
  await agree()
  await failing('GetPowerInfoByUser', { code: 500, msg: '权限加载失败' })
  await reads(phone, '权限加载失败', () => button('登录').tap())
  // While the page is still busy the login page is on top anyway, so checking earlier would prove
  // nothing.
  await phone.locator('[aria-busy]').waitFor({ state: 'detached' })
  await atTop(phone, 'pages/login/index')
  // A new page in the same context shares its storage and cookies, so it acts as the next start of
  // the same browser, where nobody types a login.
  phone = await phone.context().newPage()
  await phone.goto('')
  await atTop(phone, HOME)
})

test('calls that poor reception swallows are made again', async () => {
  await typePassword(boss.name)
  await agree()
  // The first two requests of each operation are aborted and the third gets through, so one tap
  // has to be enough for three tries.
  for (const operation of ['GetPowerInfoByUser', 'GetShopList'])
    await phone.route(`**/${operation}`, (route) => route.abort(), { times: 2 })
  await button('登录').tap()
  await atTop(phone, HOME)
})

test.for(['Login/GetToken', 'GetShopList'])(
  'an SMS code is needed only once, also if %s fails after it',
  async (operation) => {
    await phone.getByPlaceholder('手机号').fill(boss.mobile)
    await button('获取验证码').tap()
    await phone.getByRole('button', { name: /^\d+s后重试$/ }).waitFor()
    await phone.getByPlaceholder('验证码').fill(smsCode)
    await agree()
    await failing(operation)
    // One pattern serves both rows, as the message depends on the operation that fails.
    await reads(phone, /网络不佳|未能加载/, () => button('登录').tap())
    await phone.locator('[aria-busy]').waitFor({ state: 'detached' })
    // The form isn't filled in again after this: the second tap has to succeed without asking for
    // another code.
    await phone.unrouteAll()
    await button('登录').tap()
    await atTop(phone, HOME)
  },
)

test.for(['Login/Login', 'Login/GetToken', 'GetShopList'])(
  'whoever takes the phone over while %s hangs, and types his own login, is not signed in as the former',
  async (operation) => {
    // The executor of a Promise runs at once, so `answer` is already the real resolver when the
    // route is set up. The empty function only satisfies the compiler.
    let answer = () => {}
    const late = new Promise<void>((done) => (answer = done))
    // Holds back just the first request until answer() is called; the same operation in the second
    // login goes straight through.
    await phone.route(`**/${operation}`, async (route) => (await late, route.continue()), { times: 1 })
    await typePassword(boss.name)
    await agree()
    // The next user starts typing only once the former login is known to hang in this operation.
    await Promise.all([phone.waitForRequest(`**/${operation}`), button('登录').tap()])
    await typePassword(sales.name)
    // Waiting begins before the answer is released, so it can't be missed. The former user's
    // answer has thus arrived before the second login starts.
    const answered = phone.waitForResponse(`**/${operation}`)
    answer()
    await answered
    await button('登录').tap()
    await atTop(phone, HOME)
    await phone.getByText('周敏').first().waitFor()
  },
)

test('codes are sent to numbers of the chosen country only', async () => {
  const asked: unknown[] = []
  phone.on('request', (request) => request.url().endsWith('SendMsg') && asked.push(request.postDataJSON()))
  await phone.getByPlaceholder('手机号').fill('090-1234-5678')
  await reads(phone, '请输入正确的手机号', () => button('获取验证码').tap())
  await button('区号 +86').tap()
  await phone.getByRole('option', { name: '+0081 日本' }).tap()
  await reads(phone, '该手机号未绑定账号', () => button('获取验证码').tap())
  await button('获取验证码').waitFor()
  // A single entry also proves that the first try, with +86 still chosen, was refused without
  // sending anything.
  expect(asked).toEqual([{ mobile: '090-1234-5678', areaCode: '0081', type: 1 }])
})
