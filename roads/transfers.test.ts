/*
 * Moves goods between two warehouses of the seeded merchant and follows them on the transfer form,
 * the transfer page and the item page. One test takes two bags there, sells one and sends the rest
 * home, with a second phone trying the same return too late. Another expects a bag locked by a
 * count to be refused with the form kept, and the last starts from the item page. Where a bag
 * really is gets read from the server in the first test, not just from the screen.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { GoodStatusCode } from '@/models/good/states'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { agree, back, chooseBuyer, chooseChannel, chooseShop, open, showsAt, tapAt, reads } from './hands'
import { answerTo, askAs, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const home = merchant.warehouses[0]!
const target = merchant.warehouses[1]!
const form = 'pages/shifting-parking/edit/edit'
const detail = 'pages/shifting-parking/detail/detail'
const item = 'pages/good/detail/detail'

const moveBack = (phone: Page) => pageOnTop(phone, form).getByRole('button', { name: '移回原库' }).tap()
async function chooseTarget(phone: Page) {
  await tapAt(phone, form, '请选择')
  await pageOnTop(phone, 'pages/picker-pages/warehouse').getByText(target.name).last().tap()
}
/**
 * Needs the item page on top and leaves it for the sale form. The answer code is checked here, so
 * a failed sale isn't mistaken later for a bag that was wrongly left behind.
 */
async function sell(phone: Page) {
  await tapAt(phone, item, '去开单', '销售开单')
  const sale = 'pages/sell/edit/edit'
  await chooseBuyer(phone, merchant.customers[3]!.name)
  await chooseChannel(phone)
  await chooseShop(phone, merchant.shops[0]!.shopName)
  expect((await answerTo(phone, 'AddOrderInfoNew', () => tapAt(phone, sale, '确认开单'))).code).toBe(200)
}

test('two bags travel to another shop; what is not sold there goes home, once', async () => {
  const free = merchant.goods.filter(
    (good) => isFree(good) && good.productCount === 1 && good.wareHouseId === home.warehouseId,
  )
  // Keeps only names that occur once among the free goods of this warehouse, because rows and
  // entries are found by name below.
  const bags = free.filter(({ name }) => free.filter((one) => one.name === name).length === 1).slice(0, 2)
  const phone = await openSignedIn('boss', 'pages/shifting-parking/list/list')
  const ask = await askAs(phone)
  // Asks the server for both warehouse names, in the order of bags, so the result can be compared
  // by position.
  const places = async () =>
    Promise.all(bags.map(async ({ id }) => (await ask('Product/GetProductDetails', { id })).whName))
  const list = pageOnTop(phone, 'pages/shifting-parking/list/list')

  await tapAt(phone, 'pages/shifting-parking/list/list', '新增')
  await chooseTarget(phone)
  await tapAt(phone, form, '搜索')
  const goods = pageOnTop(phone, 'pages/picker-pages/shifting-batch-picker')
  for (const { showCode, name } of bags) {
    await goods.getByPlaceholder('商品名称、编号、店铺货编').fill(showCode)
    await goods.getByPlaceholder('商品名称、编号、店铺货编').press('Enter')
    // The search has to narrow the list to one row before the box is ticked.
    await expect.poll(() => goods.locator('.good-row').count()).toBe(1)
    await goods.locator('.good-row', { hasText: name }).getByRole('checkbox').tap()
  }
  await goods.getByText('完成').tap()
  await tapAt(phone, form, '是', '自提')
  const delivery = pageOnTop(phone, 'pages/shifting-parking/edit/logistics')
  await delivery.getByText('顺丰', { exact: true }).tap()
  await delivery.getByPlaceholder('请输入快递单号').fill('SF1234567890123')
  await delivery.getByPlaceholder('手机号后四位').fill('12')
  await delivery.getByText('确认发货').tap()
  await tapAt(phone, form, '确认移库')
  const row = list.locator('.dated-card', { hasText: 'SF1234567890123' })
  await expect.poll(() => row.innerText()).toContain('移库在途')

  await row.getByRole('heading').tap()
  await tapAt(phone, detail, bags[0]!.name)
  await showsAt(phone, item, '到货入库')
  // Counting doesn't wait, so it comes after 到货入库 has appeared. A bag on its way offers its
  // arrival but no sale.
  expect(await pageOnTop(phone, item).getByText('去开单').count()).toBe(0)
  await back(phone, item)
  await tapAt(phone, detail, '到货入库')
  await phone.getByRole('option', { name: '直接上架' }).tap()
  await showsAt(phone, detail, /移库完成.*移回原库/)
  expect(await places()).toEqual([target.name, target.name])
  // The first group of the match is the transfer's id, so this has to run while the transfer page
  // is on top: an address ending in id=42 gives 42.
  const [, id] = /id=(\w+)/.exec(phone.url())!
  // The second phone opens the return form while both bags are still there, and keeps that older
  // view until the end of the test.
  const other = await openSignedIn('boss', `${form}?id=${id}`, { sharing: phone })
  await showsAt(other, form, '共2件')

  await tapAt(phone, detail, bags[0]!.name)
  await sell(phone)
  await phone.goto(`#/${detail}?id=${id}`)
  await tapAt(phone, detail, '移回原库')
  await moveBack(phone)
  // The lookahead demands that nothing is offered for return any more.
  await showsAt(phone, detail, /移库完成(?!.*移回原库)/)
  // The first bag was sold and stays at the target, while only the second goes home.
  expect(await places()).toEqual([target.name, home.name])

  // This form still lists both bags. The server has to refuse it, and the places must be the same
  // afterwards.
  await moveBack(other)
  await showsAt(other, 'modal/confirm', '该操作已经完成')
  expect(await places()).toEqual([target.name, home.name])
})

test('a bag that is being counted stays, and so does the form', async () => {
  // A good on the shelf that a count holds locked, and that isn't deleted.
  const { id, name, showCode } = merchant.goods.find(
    ({ status, documents, deleteTime }) => status === GoodStatusCode.ON_SHELF && documents.count?.locks && !deleteTime,
  )!
  // The form takes a chosen good from its address, so this test needs no picker.
  const product = {
    id,
    name,
    showCode,
    imgUrl: '',
    shopName: '',
    wareHouse: '',
    sellPrice: '1',
    costPrice: '1',
    count: '1',
  }
  const phone = await openSignedIn('boss', `${form}?product=${encodeURIComponent(`~${JSON.stringify(product)}`)}`)
  await chooseTarget(phone)
  await reads(phone, `「${name}」盘点锁定中`, () => tapAt(phone, form, '确认移库'))
  // Target, bag and number must all still stand in the form after the refusal. Spaces are taken
  // out of the name because the page text is compared without them.
  await showsAt(phone, form, new RegExp(`${target.name}.*${name.replace(/\s/g, '')}.*共1件`))
})

test('a bag that is sent away from its page is on the way there at once, and arrives there', async () => {
  const { showCode } = merchant.goods.find((good) => isFree(good) && good.wareHouseId === home.warehouseId)!
  const phone = await openSignedIn()
  await open(phone, 'good/list/list', { kwValue: { keyWords: showCode } })
  await pageOnTop(phone, 'good/list/list').locator('.good-row', { hasText: showCode }).tap()
  await showsAt(phone, item, '去开单')
  await tapAt(phone, item, '商品移库')
  await chooseTarget(phone)
  await tapAt(phone, form, '确认移库')
  // The end of the pattern matters: 到货入库 has to be the last text of the page, so no sale is
  // offered after it.
  await showsAt(phone, item, /到货入库$/)
  await tapAt(phone, item, '到货入库', '直接上架')
  await agree(phone)
  await showsAt(phone, item, new RegExp(`${target.name}.*去开单$`))
  await back(phone, item)
  // The list below was loaded before the move, so it must have taken over the new warehouse by
  // itself.
  await showsAt(phone, 'good/list/list', target.name)
})
