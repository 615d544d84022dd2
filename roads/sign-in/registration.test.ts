/*
 * Browser tests of registering a shop and of applying to join, checked by the request bodies as
 * well as by the texts on screen. beforeEach puts a new page into the shared `phone` and waits for
 * the login button; the helpers read that variable on each call, so they act on the page of the
 * current test. fillIn goes through the registration form up to 开始使用, and its callers take over at
 * 同意并继续.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { accounts, smsCode } from '../../sandbox/constants/sign-in'
import { atTop, reads } from '../hands'
import { openPhone, pageOnTop, pass } from '../phone'

let phone: Page
/**
 * Without `exact` Playwright matches parts of names, so a short name could find several buttons
 * and fail.
 */
const button = (name: string) => pageOnTop(phone).getByRole('button', { name, exact: true })
const row = (label: string) => pageOnTop(phone).getByRole('group', { name: label }).getByRole('textbox')

beforeEach(async () => {
  phone = await openPhone()
  await button('登录').waitFor()
})

async function openForm() {
  await button('注册').tap()
  await atTop(phone, 'pages/register/index')
}
async function fillIn(mobile: string) {
  await openForm()
  await row('手机号').fill(mobile)
  await button('获取验证码').tap()
  await pageOnTop(phone)
    .getByRole('button', { name: /^\d+s后重试$/ })
    .waitFor()
  await row('验证码').fill(smsCode)
  await button('请选择门店类型').tap()
  await phone.getByRole('option', { name: '工作室' }).tap()
  await row('店铺名称').fill('拾光中古')
  await button('请选择店铺所在城市').tap()
  // The regions have to be there before the picker is confirmed; the first test aborts their first
  // request, so they come late. Nothing is picked by hand: confirming the picker as it stands
  // gives 北京市, 北京市, 东城区.
  await phone.getByText('东城区').waitFor()
  await button('确认').tap()
  await phone.getByPlaceholder('具体地址').fill('安福路 322 号')
  await button('开始使用').tap()
}

test('a stranger registers a shop and signs in with its number', async () => {
  await phone.route('**/GetRegionList', (route) => route.abort(), { times: 1 }) // the regions are loaded again later
  await fillIn('13712345678')
  // The wait for the request starts together with the tap, as a request sent before anybody waits
  // would be missed.
  const [sent] = await Promise.all([
    phone.waitForRequest('**/AddRecruitmentInfo'),
    reads(phone, '注册成功', () => button('同意并继续').tap()),
  ])
  expect(sent.postDataJSON()).toEqual({
    mobile: '13712345678',
    verificationCode: smsCode,
    invitationCode: '',
    shopType: '10001003',
    shopName: '拾光中古',
    address: '安福路 322 号',
    province: '110000',
    city: '110100',
    area: '110101',
    provinceCn: '北京市',
    cityCn: '北京市',
    areaCn: '东城区',
  })
  await atTop(phone, 'pages/login/index')
  await phone.getByPlaceholder('手机号').fill('13712345678')
  await button('获取验证码').tap()
  await phone.getByPlaceholder('验证码').fill(smsCode)
  await phone.getByRole('checkbox').tap()
  await button('登录').tap()
  await atTop(phone, 'pages/tab-pages/home/index')
})

test('after a success only the form itself closes', async () => {
  // Answered right here, so this registration never reaches the server.
  await phone.route('**/AddRecruitmentInfo', (route) => route.fulfill({ json: { code: 200, msg: '', data: null } }))
  await fillIn('13712345679')
  // Runs inside the page and looks once per frame, so the click on 返回 follows the message closely.
  // It is started before the tap that brings the message about.
  const left = phone.evaluate(async () => {
    while (!document.body.innerText.includes('注册成功')) await new Promise(requestAnimationFrame)
    document.querySelector<HTMLElement>('.page.on-top [aria-label="返回"]')!.click() // before the form closes by itself
  })
  await Promise.all([left, button('同意并继续').tap()])
  // The form is opened a second time while the first one's own closing may still be due. If that
  // closing went back blindly, it would take this new form away, which the last line would notice.
  await openForm()
  await phone.getByText('注册成功').waitFor({ state: 'hidden' })
  await pass(phone, 1200)
  await atTop(phone, 'pages/register/index')
})

test('what is missing or wrong is told before anything is sent', async () => {
  const sent: string[] = []
  phone.on('request', (request) => sent.push(request.url().split('/').at(-1)!))
  await openForm()
  await Promise.all([phone.getByRole('status').getByText('请输入手机号').waitFor(), button('获取验证码').tap()])
  await row('手机号').fill(accounts[0]!.mobile)
  await button('获取验证码').tap()
  await phone.getByText('此手机号已绑定Vornex账号').waitFor()
  await button('知道了').tap()
  await row('手机号').fill('1380000')
  await row('邀请码').fill('ABC-123')
  await button('开始使用').tap()
  expect(await phone.getByRole('alert').allTextContents()).toEqual([
    '请输入正确的手机号，支持中国及日本地区',
    '请输入验证码',
    '请输入正确的邀请码',
    '请选择门店类型',
    '请输入店铺名称',
    '请选择店铺地址',
    '请输入店铺地址',
  ])
  expect(sent).not.toContain('AddRecruitmentInfo')
})

test('an application is sent once agreed to, and leads back past its form', async () => {
  await phone.evaluate(() => (location.hash = '#/pages/apply-in/index'))
  await reads(phone, '请阅读并同意Vornex协议', () => button('提交入驻申请').tap())
  expect(await phone.getByRole('alert').count()).toBe(0)
  await phone.getByRole('checkbox').tap()
  await phone.getByPlaceholder('请输入名称').fill('拾光中古')
  await row('您的姓名').fill('沈知夏')
  await row('手机号码').fill('090-1234-5678')
  // Measured once, so that `tap` can hit the same spot again without a locator's wait for the
  // button to be ready.
  const { x, y, width, height } = (await button('提交入驻申请').boundingBox())!
  const tap = () => phone.touchscreen.tap(x + width / 2, y + height / 2)
  const sent: unknown[] = []
  await phone.route('**/AddApplicationInfo', async (route) => {
    // push returns the new length, so only the first request sets off another tap. A second
    // request would be recorded as well, and the comparison with a single entry would fail.
    if (sent.push(route.request().postDataJSON()) === 1) await tap() // once more, before the answer has come
    await route.continue()
  })
  await tap()
  await button('返回登录页').tap()
  await atTop(phone, 'pages/login/index')
  expect(sent).toEqual([{ shopname: '拾光中古', userName: '沈知夏', mobile: '090-1234-5678', invitationCode: '' }])
})
