import { expect, test } from 'vitest'
import { back, press, showsAt, tapAt } from '../hands'
import { answerTo, openPhone, openSignedIn, pageOnTop } from '../phone'

const report = 'pages/tab-pages/statement/index'

test('the report counts the chosen shops and leads to their orders', async () => {
  const phone = await openSignedIn('boss', 'pages/tab-pages/statement/index')
  const asked: { shopId: string[]; date: string }[] = []
  phone.on('request', (request) => request.url().endsWith('GetSaleCondition') && asked.push(request.postDataJSON()))
  const shops = phone.getByRole('button', { name: '店铺选择' })
  const choose = async (...names: string[]) => {
    await shops.tap()
    for (const name of names) await phone.getByRole('option', { name }).tap()
    await phone.getByRole('button', { name: '确认选择' }).tap()
  }
  const all = '静安旗舰店,徐汇门店,杭州万象店'
  await expect.poll(() => shops.innerText()).toBe(all)
  await choose('徐汇门店', '杭州万象店')
  await expect.poll(() => shops.innerText()).toBe('静安旗舰店')
  await expect.poll(() => asked.at(-1)?.shopId).toHaveLength(1)

  const figure = (title: string) =>
    pageOnTop(phone).locator('dl > div, .figures > *').filter({ hasText: title }).locator('.figure').innerText()
  await expect.poll(() => figure('销量')).toMatch(/[1-9]/)
  const counted = [await figure('销售额'), await figure('利润金额'), await figure('销量')]
  await phone.getByRole('button', { name: '明细', exact: true }).tap()
  await phone.getByText('订单合计').waitFor()
  await expect
    .poll(async () => [await figure('订单合计'), await figure('利润金额'), await figure('商品量')])
    .toEqual(counted)
  await phone.goBack()

  // The whole ranking is that of the same shops.
  for (const ranking of ['销售员排行', '买手排行']) {
    await tapAt(phone, report, ranking)
    const first = await pageOnTop(phone, report)
      .locator('section', { hasText: ranking })
      .locator('td')
      .first()
      .innerText()
    await press(phone, '查看完整排行', report)
    await showsAt(phone, 'statement/member-rank-detail', new RegExp(`排行静安旗舰店\\d.*${first}`))
    await back(phone, 'statement/member-rank-detail')
  }

  // Without a choice all shops count.
  await choose('静安旗舰店')
  await expect.poll(() => shops.innerText()).toBe(all)
  await expect.poll(() => asked.at(-1)?.shopId).toHaveLength(3)
})

test('each row of the report leads to its orders', async () => {
  const phone = await openSignedIn('boss', 'pages/tab-pages/statement/index')
  const rows = phone.locator('[data-path$="statement/index"]').getByRole('button', { name: /.明细$/ })
  await phone
    .locator('section', { hasText: '按客户类型' })
    .getByRole('button', { name: /.明细$/ })
    .first()
    .waitFor()
  for (let at = 0; at < (await rows.count()); at++) {
    const { msg, data } = await answerTo<{ list?: object[] }>(phone, 'GetOrderDataList', () => rows.nth(at).tap())
    expect([msg, !!data?.list?.length]).toEqual(['ok', true])
    await phone.goBack()
    await pageOnTop(phone, 'statement/index').waitFor()
  }
})

test('a report whose shops have not come shows no zeros, and can be asked again', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const asked: unknown[] = []
  phone.on(
    'request',
    (request) => request.url().endsWith('GetSaleCondition') && asked.push(request.postDataJSON().shopId),
  )
  await phone.route('**/GetShopList', (route) => route.abort())
  await phone.goto('#/pages/tab-pages/statement/index')
  const again = phone.getByRole('button', { name: '加载失败，点击重试' }).first()
  await again.waitFor()
  await phone.unroute('**/GetShopList')
  const { sales } = (await answerTo<{ sales: string }>(phone, 'GetSaleCondition', () => again.tap())).data
  await phone.getByText(sales.split('/')[0]!, { exact: true }).first().waitFor()
  expect(asked).toEqual([[expect.any(String), expect.any(String), expect.any(String)]])
})
