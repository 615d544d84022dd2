import { expect, test } from 'vitest'
import { atTop, reads } from '../hands'
import { kept, loseAnswer, openSignedIn } from '../phone'

test('a setting without its right explains itself, but does not open', async () => {
  const phone = await openSignedIn('sales', 'pages/setting/features/features')
  await reads(phone, '暂无权限，请联系管理员', () => phone.getByText('客户标签管理').first().tap())
  await atTop(phone, 'pages/setting/features/features')
  await phone.getByRole('button', { name: '客户标签管理说明' }).tap()
  await phone.getByRole('dialog', { name: '客户标签' }).waitFor()
})

test('the switch of the stock-in flow moves only with the server', async () => {
  const phone = await openSignedIn('peer', 'pages/setting/flow/flow')
  const flow = phone.getByRole('switch')
  const known = () => kept(phone, 'VNX_WAREHOUSING_PROCESS')
  const sent: unknown[] = []
  let refuse = true
  await phone.route('**/ModifyProductFlowConfig', (route) => {
    sent.push(route.request().postDataJSON())
    return refuse ? route.fulfill({ json: { code: 500, msg: '操作失败', data: null } }) : route.continue()
  })
  await reads(phone, '操作失败', () => flow.tap())
  expect([await flow.getAttribute('aria-checked'), await known()]).toEqual(['false', false])
  refuse = false
  for (const on of [true, false]) {
    await flow.tap()
    await expect.poll(() => flow.getAttribute('aria-checked')).toBe(String(on))
    await expect.poll(known).toBe(on)
  }
  expect(sent).toEqual([1, 1, 0].map((configSwitch) => ({ configSwitch })))
  await loseAnswer(phone, 'ModifyProductFlowConfig', () => flow.tap())
  await expect.poll(() => flow.getAttribute('aria-checked')).toBe('true')
})
