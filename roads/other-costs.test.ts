/*
 * Enters a cost for a good, corrects it and deletes it, and compares the total on the good's page
 * after entering and after deleting. The pages for the good, the cost and its type lie on one
 * another, so most steps name the page they mean by the end of its path. A second test lets the
 * list of types fail once.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { reads, tapAt } from './hands'
import { openSignedIn, pageOnTop } from './phone'

test('a cost is entered with a type of its own, corrected and deleted, and counts at once', async () => {
  // Without other costs the total starts at costPrice, so whole(0) must hold again at the end.
  const good = seededWorld().merchants[0]!.goods.find(
    ({ deleteTime, otherCosts }) => !deleteTime && !otherCosts.length,
  )!
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${good.id}`)
  const sent: Record<string, unknown>[] = []
  phone.on('request', (request) => /OtherCostInfo$/.test(request.url()) && sent.push(request.postDataJSON()))
  // With a costPrice of 100, whole(12.5) waits for exactly 112.5. Number() makes sure that the two
  // are added and not joined as text.
  const whole = (more: number) =>
    pageOnTop(phone, 'detail/detail')
      .locator('.detail-price')
      .getByText(String(Number(good.costPrice) + more), { exact: true })
      .waitFor()

  await tapAt(phone, 'detail/detail', '综合成本')
  await tapAt(phone, 'detail/detail', '新增其他成本')
  const amount = pageOnTop(phone, 'other-cost/edit').getByPlaceholder('0.00')
  await amount.fill('0')
  await reads(phone, '收支金额不可为0', () => tapAt(phone, 'other-cost/edit', '保存'))
  await amount.fill('12.5')
  await reads(phone, '请选择分类', () => tapAt(phone, 'other-cost/edit', '保存'))
  // The page itself has refused both attempts: nothing was sent.
  expect(sent).toEqual([])

  await tapAt(phone, 'other-cost/edit', '新增')
  await pageOnTop(phone, 'other-cost/type/edit').getByRole('textbox').fill('包装费')
  await tapAt(phone, 'other-cost/type/edit', '保存')
  await pageOnTop(phone, 'other-cost/edit').getByRole('button', { name: '包装费', pressed: true }).waitFor()
  await pageOnTop(phone, 'other-cost/type/edit').waitFor({ state: 'detached' })
  await pageOnTop(phone, 'other-cost/edit').getByText('保存', { exact: true }).dblclick()
  await pageOnTop(phone, 'other-cost/edit').waitFor({ state: 'detached' })
  // toMatchObject also compares the length of the array, so the double click must have sent a
  // single request.
  expect(sent).toMatchObject([{ productId: good.id, amount: '12.5' }])
  await whole(12.5)

  await pageOnTop(phone, 'detail/detail').getByRole('button', { name: '未付 ¥12.5' }).tap()
  await tapAt(phone, 'other-cost/detail', '修改')
  await amount.fill('20')
  await tapAt(phone, 'other-cost/edit', '保存')
  await pageOnTop(phone, 'other-cost/edit').waitFor({ state: 'detached' })
  await pageOnTop(phone, 'other-cost/detail').getByText('-¥20').waitFor()
  await tapAt(phone, 'other-cost/detail', '删除')
  await phone.getByText('是否确认删除该其他成本？').waitFor()
  await phone.getByText('确认', { exact: true }).last().tap()
  await pageOnTop(phone, 'other-cost/detail').waitFor({ state: 'detached' })
  await whole(0)
})

test('a cost whose types did not come can not be saved, only asked for again', async () => {
  const phone = await openSignedIn('boss', 'pages/good/other-cost/edit?productId=1')
  // With times: 1 the first request fails and the next one gets through. The page has already
  // loaded once before the route was set, hence the reload.
  await phone.route('**/GetOtherCostTypeList', (route) => route.abort(), { times: 1 })
  await phone.reload()
  await phone.getByText('重新加载').waitFor()
  expect(await phone.getByText('保存', { exact: true }).count()).toBe(0)
  await phone.getByText('重新加载').tap()
  await phone.getByText('保存', { exact: true }).waitFor()
})
