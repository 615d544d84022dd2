import { expect, test } from 'vitest'
import { password } from '../../sandbox/constants/sign-in'
import { choosePictures, press, reads, row, saved, shows, tap, tapAt } from '../hands'
import { askAs, loseAnswer, openSignedIn, pageOnTop } from '../phone'
import { type Change, countSent, keepsBoth, pressTwice } from './saving'

/** Changes a field of the chat's profile in its dialog. */
const says = (label: string, text: string): Change => ({
  async make(phone) {
    await row(phone, label).locator('.picker-layout').tap()
    await pageOnTop(phone).getByPlaceholder('请输入').fill(text)
    await press(phone, '确认')
  },
  shown: (phone) => row(phone, label).getByText(text),
})
keepsBoth([
  {
    operation: 'ModifyUser',
    page: 'chat/setting/index',
    loaded: '我的微信',
    one: says('我的群昵称', '方晴'),
    other: says('负责内容', '只收中古款'),
    changes: ['userName: 方晴', 'responsible: 只收中古款'],
  },
])

test('SaveCommonModule keeps the features that each of two phones has taken away', async () => {
  const phone = await openSignedIn('boss', 'pages/feature/edit')
  const other = await openSignedIn('boss', 'pages/feature/edit', { sharing: phone })
  const gone = { products_manage: '商品管理', products_add: '商品入库' }
  const all = [phone, other]
  for (const [at, name] of Object.values(gone).entries()) await press(all[at]!, `移除${name}`)
  for (const each of all) await saved(each, 'SaveCommonModule', () => press(each, '完成'))
  const left: { id: string }[] = await (await askAs(phone))('ModuleAction/GetCommonModuleList')
  expect(left).toHaveLength(9)
  expect(left.filter(({ id }) => id in gone)).toEqual([])
})

test('UpdateMyInfo brings a new photo, but not the old name back', async () => {
  const phone = await openSignedIn('boss', 'pages/account/index')
  const ask = await askAs(phone)
  const { userName, userLogo } = await ask('PersonalCenter/GetMyInfo')
  await pageOnTop(phone).getByText(userName).first().waitFor()
  await ask('PersonalCenter/UpdateMyInfo', { userName: '方晴', userLogo })
  await tap(phone, '头像')
  await saved(phone, 'UpdateMyInfo', () =>
    choosePictures(phone, 'public/static/images/head/default-head-shop.png', () => tap(phone, '从手机相册选择')),
  )
  await shows(phone, '方晴')
  const now = await ask('PersonalCenter/GetMyInfo')
  expect([now.userName, now.userLogo === userLogo]).toEqual(['方晴', false])
})

test('who changes his password again after an answer that got lost hears which one is the old one', async () => {
  const phone = await openSignedIn('boss', 'pages/account/index')
  await press(phone, '修改密码')
  for (const [hint, text] of Object.entries({
    请输入旧密码: password,
    请输入新密码: 'Changed1',
    请输入再次确认新密码: 'Changed1',
  }))
    await phone.getByPlaceholder(hint, { exact: true }).fill(text)
  await loseAnswer(phone, 'UpdateMyPwd', () => press(phone, '确认'))
  await press(phone, '确认')
  await tapAt(phone, 'modal/confirm', '知道了')
  await phone.getByPlaceholder('请输入旧密码').fill('Changed1')
  await saved(phone, 'UpdateMyPwd', () => press(phone, '确认'))
})

test('a double tap asks for one code, and a mobile number whose answer got lost is accepted when it is sent again', async () => {
  const phone = await openSignedIn('boss', 'pages/account/index')
  const codes = countSent(phone, 'SendMsg')
  await tap(phone, '手机号')
  const drawer = pageOnTop(phone, 'drawer/drawer')
  await drawer.getByPlaceholder('请输入新手机号').fill('13711118888')
  await pressTwice(phone, '获取验证码', 'drawer/drawer')
  await drawer.getByPlaceholder('请输入验证码').fill('123456')
  await loseAnswer(phone, 'UpdateMyMobile', () => press(phone, '确认'))
  await reads(phone, '操作成功', () => press(phone, '确认'))
  expect((await (await askAs(phone))('PersonalCenter/GetMyInfo')).mobile).toBe('13711118888')
  expect(codes()).toBe(1)
})
