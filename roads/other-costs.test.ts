import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { atTop, reads } from './hands'
import { openSignedIn } from './phone'

test('a cost is entered with a type of its own, corrected and deleted, and counts at once', async () => {
  const good = seededWorld().merchants[0]!.goods.find(
    ({ deleteTime, otherCosts }) => !deleteTime && !otherCosts.length,
  )!
  const phone = await openSignedIn('boss', `pages/good/detail/detail?id=${good.id}`)
  const page = (path: string) => phone.locator(`.page[data-path="pages/good/${path}"]`)
  const tap = (path: string, text: string) => page(path).getByText(text, { exact: true }).tap()
  const sent: Record<string, unknown>[] = []
  phone.on('request', (request) => /OtherCostInfo$/.test(request.url()) && sent.push(request.postDataJSON()))
  const whole = (more: number) =>
    page('detail/detail')
      .locator('.detail-price')
      .getByText(String(Number(good.costPrice) + more), { exact: true })
      .waitFor()

  await tap('detail/detail', '综合成本')
  await tap('detail/detail', '新增其他成本')
  const amount = page('other-cost/edit').getByPlaceholder('0.00')
  await amount.fill('-5')
  await reads(phone, '收支金额不可为0', () => tap('other-cost/edit', '保存'))
  await amount.fill('12.5')
  await reads(phone, '请选择分类', () => tap('other-cost/edit', '保存'))
  expect(sent).toEqual([])

  await tap('other-cost/edit', '新增')
  await page('other-cost/type/edit').getByRole('textbox').fill('包装费')
  await tap('other-cost/type/edit', '保存')
  await page('other-cost/edit').getByRole('button', { name: '包装费', pressed: true }).waitFor()
  await page('other-cost/type/edit').waitFor({ state: 'detached' })
  await page('other-cost/edit').getByText('保存', { exact: true }).dblclick()
  await page('other-cost/edit').waitFor({ state: 'detached' })
  expect(sent).toMatchObject([{ productId: good.id, amount: '12.5' }])
  await whole(12.5)

  await page('detail/detail').getByRole('button', { name: '未付 ¥12.5' }).tap()
  await tap('other-cost/detail', '修改')
  await amount.fill('20')
  await tap('other-cost/edit', '保存')
  await page('other-cost/edit').waitFor({ state: 'detached' })
  await page('other-cost/detail').getByText('-¥20').waitFor()
  await tap('other-cost/detail', '删除')
  await phone.getByText('是否确认删除该其他成本？').waitFor()
  await phone.getByText('确认', { exact: true }).last().tap()
  await page('other-cost/detail').waitFor({ state: 'detached' })
  await whole(0)
})

test('a cost whose types did not come can not be saved, only asked for again', async () => {
  const phone = await openSignedIn('boss', 'pages/good/other-cost/edit?productId=1')
  await phone.route('**/GetOtherCostTypeList', (route) => route.abort(), { times: 1 })
  await phone.reload()
  await phone.getByText('重新加载').waitFor()
  expect(await phone.getByText('保存', { exact: true }).count()).toBe(0)
  await phone.getByText('重新加载').tap()
  await phone.getByText('保存', { exact: true }).waitFor()
})

test('a cost whose answer got lost is not booked a second time', async () => {
  const good = seededWorld().merchants[0]!.goods.find(
    ({ deleteTime, otherCosts }) => !deleteTime && !otherCosts.length,
  )!
  const phone = await openSignedIn('boss', `pages/good/other-cost/edit?productId=${good.id}`)
  let sent = 0
  await phone.route('**/AddOtherCostInfo', async (route) => {
    sent++
    await route.fetch()
    await route.abort()
  })
  await phone.getByPlaceholder('0.00').fill('12.5')
  await phone.getByRole('button', { name: '快递费' }).tap()
  const save = phone.getByText('保存', { exact: true })
  await save.tap()
  await expect.poll(() => sent).toBe(1)
  await save.tap()
  await phone.getByText('是同一笔', { exact: true }).tap()
  await atTop(phone, 'pages/tab-pages/home/index')
  expect(sent).toBe(1)
})
