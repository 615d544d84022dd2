/*
 * Plays a shop that answers the poster: it closes the dialog by going back and by a tap low on the
 * screen, then tries a malformed number and a well-formed one. `open` starts each of these rounds,
 * while a listener set before the first tap gathers the bodies of the sign-up requests in `sent`.
 */
import { expect, test } from 'vitest'
import { reads } from '../hands'
import { openSignedIn } from '../phone'

test('a shop signs up for the 95分 channel, once', async () => {
  const phone = await openSignedIn('peer', 'pages/tab-pages/home/components/apply-poster')
  const sent: unknown[] = []
  phone.on('request', (request) => request.url().endsWith('AddFenAdRegInfo') && sent.push(request.postDataJSON()))
  const dialog = phone.getByRole('alertdialog', { name: '留电咨询' })
  const still = () => phone.waitForFunction(() => !document.querySelector('.shell.busy'))
  const open = async () => {
    await still()
    await phone.getByRole('button', { name: '立即报名' }).first().tap()
    await dialog.waitFor()
    await still()
  }
  // Whichever way the dialog is closed, the poster can open it again.
  await open()
  await phone.goBack()
  await dialog.waitFor({ state: 'detached' })
  await open()
  await phone.touchscreen.tap(180, 780)
  await dialog.waitFor({ state: 'detached' })
  await open()
  await dialog.getByPlaceholder('请输入').last().fill('123')
  await reads(phone, '手机号格式错误', () => dialog.getByRole('button', { name: '立即报名' }).tap())
  await dialog.getByPlaceholder('请输入').last().fill('090-1234-5678')
  await reads(phone, '报名成功，稍后有专属顾问联系您！', () => dialog.getByRole('button', { name: '立即报名' }).tap())

  await still()
  await reads(phone, '您已提交过报名了！', () => phone.getByRole('button', { name: '立即报名' }).first().tap())
  // One entry, although the button was tapped twice more: '123' was refused before a request left,
  // and the last tap only brought the message.
  expect(sent).toEqual([{ shopName: expect.stringMatching(/./), mobile: '090-1234-5678' }])
})
