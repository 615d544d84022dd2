import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { password, smsCode } from '../../sandbox/constants/sign-in'
import { atTop, choosePictures, reads, saved } from '../hands'
import { openSignedIn, pageOnTop } from '../phone'

const button = (phone: Page, name: string) => phone.getByRole('button', { name, exact: true })

test('a user changes the photo, the number and the password, and signs out', async () => {
  const phone = await openSignedIn('hexin', 'pages/tab-pages/mine/index')
  await phone.getByRole('button', { name: '账号与安全' }).tap()
  const row = (title: string) => pageOnTop(phone).locator('.vnx-ceil', { hasText: title })

  await row('头像').tap()
  const photo = () => row('头像').locator('img').getAttribute('src')
  const before = await photo()
  await choosePictures(phone, 'public/static/images/head/default-head-shop.png', () =>
    phone.getByText('从手机相册选择').tap(),
  )
  await expect.poll(photo).not.toBe(before)

  await row('手机号').tap()
  await phone.getByPlaceholder('请输入新手机号').fill('138 0000 9999') // as the keyboard offers the phone's own
  await reads(phone, '验证码已发送', () => button(phone, '获取验证码').tap())
  await phone.getByPlaceholder('请输入验证码').fill('000000')
  await reads(phone, '验证码错误或已失效', () => button(phone, '确认').tap())
  await phone.getByPlaceholder('请输入验证码').fill(smsCode)
  await reads(phone, '操作成功', () => button(phone, '确认').tap())
  await row('13800009999').waitFor()
  await atTop(phone, 'pages/account/index')

  await button(phone, '修改密码').tap()
  for (const [field, text] of [
    ['请输入旧密码', password],
    ['请输入新密码', 'Changed1'],
    ['请输入再次确认新密码', 'Changed1'],
  ] as const)
    await phone.getByPlaceholder(field, { exact: true }).fill(text)
  await saved(phone, 'UpdateMyPwd', () => button(phone, '确认').tap())
  await phone.reload()
  await row('13800009999').waitFor()

  await button(phone, '退出登录').tap()
  await button(phone, '确认').tap()
  await atTop(phone, 'pages/login/index')
})

test('the mine tab offers what the rights of the moment allow', async () => {
  const phone = await openSignedIn('chenhao', 'pages/tab-pages/mine/index')
  const offered = () => pageOnTop(phone).locator('nav').allInnerTexts()
  await expect.poll(offered).toEqual(['仓库管理', '电脑网址\n检查更新\n更新日志\n关于我们'])
  await phone.route('**/GetPowerInfoByUser', async (route) => {
    const answer = await (await route.fetch()).json()
    answer.data.powerList = ['sysconfig_set']
    await route.fulfill({ json: answer })
  })
  await phone.getByText('关于我们').tap()
  await phone.getByText('版本号').waitFor()
  await phone.getByRole('button', { name: '返回' }).tap()
  await expect.poll(offered).toEqual(['系统设置\n电脑网址\n检查更新\n更新日志\n关于我们'])
  expect(await phone.locator('.tab-bar button').allInnerTexts()).toEqual(['首页', '我的'])
})
