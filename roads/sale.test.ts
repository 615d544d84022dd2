import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { World } from '../sandbox/store/world'
import { openSignedIn } from './phone'

const [merchant] = new World().merchants
const bag = merchant!.goods.find(({ status, holds, deleteTime }) => status === 3 && !holds.size && !deleteTime)!
const buyer = merchant!.customers[3]!.name
const top = (phone: Page) => phone.locator('.shell:not(.busy) > .page.on-top')
const price = (phone: Page) => top(phone).getByPlaceholder('成交价')

/** From the bag's own page to a form that only has to be confirmed. */
async function begin(phone: Page) {
  for (const step of ['下一步', '知道啦']) await phone.getByRole('button', { name: step }).tap() // a first visit
  await top(phone).getByText('去开单').tap()
  await top(phone).getByText('销售开单').tap()
  await top(phone).getByText('准确填写有助于生成客户画像').tap()
  await top(phone).getByText(buyer).first().tap()
  await top(phone).getByText('方便统计各渠道业绩').tap()
  await top(phone).getByRole('dialog').getByText(/-/).first().tap()
  await top(phone).getByText('请选择所属门店').tap()
  await top(phone).getByRole('dialog').getByText(merchant!.shops[0]!.shopName, { exact: true }).tap()
}
const confirm = async (phone: Page) => {
  const [answer] = await Promise.all([phone.waitForResponse('**/AddOrderInfoNew'), top(phone).getByText('确认开单').tap()])
  return answer.json()
}

test('a bag is sold once, and who comes second keeps what was entered', async () => {
  const page = `pages/good/detail/detail?id=${bag.id}`
  const first = await openSignedIn('boss', page)
  await begin(first)
  await price(first).fill('1234.567')
  const second = await openSignedIn('boss', page, { sharing: first })
  await begin(second)
  expect((await confirm(second)).code).toBe(200)
  expect((await confirm(first)).msg).toBe(`「${bag.name}」已售出`)
  expect(await price(first).inputValue()).toBe('1234.57')
  expect(await top(first).getByText(buyer).count()).toBe(1)
})

test('who has reserved pays the balance', async () => {
  const { estimatePrice, depositPrice } = merchant!.deposits.find(({ id }) => id === 'B1')!.goods[0]!
  const phone = await openSignedIn('boss', 'pages/sell/edit/edit?bookId=B1')
  await top(phone).getByText(`¥${Number(estimatePrice) - Number(depositPrice)}`).waitFor()
  const [sent] = await Promise.all([phone.waitForRequest('**/AddOrderInfoNew'), confirm(phone).then(({ code }) => expect(code).toBe(200))])
  expect(sent.postDataJSON()).toMatchObject({ bookedOrderId: 'B1', receivables: String(Number(estimatePrice) - Number(depositPrice)) })
})
