/*
 * Changes the shelf status and prices of many goods and checks the pages that show them. Several
 * tests start from the goods list, which stays in the document beneath the batch page, so both
 * pages are found by their path and the lower one is checked after the upper one has done its
 * work. Others open the batch page directly and check what is saved, asked or shown there.
 */
import { expect, test } from 'vitest'
import { atTop, press, showsAt, tapAt } from './hands'
import { askAs, loseAnswer, openSignedIn, pageOnTop } from './phone'

test('all goods that a filter finds go on the shelf, and the list beneath knows it', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/list')
  const beneath = phone.locator('.page[data-path="pages/good/list/list"]')
  const page = phone.locator('.page[data-path="pages/good/batch/batch-operate"]')
  await beneath.getByText('批量', { exact: true }).tap()
  await phone.getByRole('option', { name: '商品上架' }).tap()
  await page.getByText(/^未上架商品：\d\d 件$/).waitFor()
  await page.getByText('筛选').tap()
  await phone.getByText('Hermès').tap()
  await phone.getByText('确认', { exact: true }).tap()
  // Before the filter works, the count has two digits, which [1-9] followed by a space can't
  // match. So this waits for the filtered count instead of reading the old one.
  const count = Number(/\d/.exec(await page.getByText(/^未上架商品：[1-9] 件$/).innerText()))
  await page.getByRole('checkbox', { name: '全选' }).tap()
  await page.getByText('所有商品全选').tap()
  await phone.getByText(`将${count}件商品上架`).waitFor()
  // Both waits begin before the tap, otherwise a quick request could be missed.
  const [sent, asked] = await Promise.all([
    phone.waitForRequest('**/SaveStatusInfo'),
    // The one before it asks for some goods by their ids: whether they are still there.
    phone.waitForResponse(
      (answer) => answer.url().endsWith('/GetProductDataList') && !answer.request().postDataJSON().productId,
    ),
    phone.getByRole('button', { name: '商品上架' }).tap(),
  ])
  // The ids stay empty although everything is ticked: selectAll stands for the goods that the
  // filter finds, also those that aren't on the loaded page.
  expect(sent.postDataJSON()).toMatchObject({ status: 3, ids: [], selectAll: 1 })
  await page.waitFor({ state: 'detached' })
  const { data } = await asked.json()
  // Goods with status 4 may stay in the list as they are; any other of this brand must have status
  // 3 by now.
  expect(
    data.list.filter(
      ({ name, status }: { name: string; status: number }) => name.includes('爱马仕') && status !== 3 && status !== 4,
    ),
  ).toEqual([])
})

test('whatever the page offers can be taken off the shelf at once', async () => {
  const phone = await openSignedIn('boss', 'pages/good/batch/batch-operate?id=2')
  await phone.getByText(/^已上架商品：\d\d 件$/).waitFor()
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  await phone.getByText('所有商品全选').tap()
  await phone.getByRole('button', { name: '取消上架' }).tap()
  await atTop(phone, 'pages/tab-pages/home/index')
})

test('a lowered price has its arrow at once, also in the list beneath', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/list')
  const beneath = phone.locator('.page[data-path="pages/good/list/list"]')
  const page = phone.locator('.page[data-path="pages/good/batch/batch-price"]')
  await beneath.getByText('批量', { exact: true }).tap()
  await phone.getByRole('option', { name: '批量改价' }).tap()
  await page.getByRole('button', { name: '修改销售价' }).first().tap()
  await phone.getByRole('textbox', { name: '销售价' }).fill('100')
  await phone.getByText('确认修改').tap()
  await page.locator('.lowered', { hasText: '¥ 100' }).waitFor()
  await page.getByRole('button', { name: '返回' }).tap()
  await phone.getByRole('button', { name: '确认' }).tap()
  // The list shows the bare number, so the pattern is anchored: 1100 or 1005 wouldn't do.
  await beneath.locator('.lowered', { hasText: /^100$/ }).waitFor()
})

test('a price that was saved without an answer is shown', async () => {
  const phone = await openSignedIn('boss', 'pages/good/batch/batch-price')
  await pageOnTop(phone, 'batch/batch-price').getByRole('button', { name: '修改销售价' }).first().tap()
  await pageOnTop(phone, 'batch/change-price').getByRole('textbox', { name: '销售价' }).fill('123')
  // The price is saved but the page gets no answer, so the new price can't come from a plain
  // success.
  await loseAnswer(phone, 'SavePriceInfo', () => tapAt(phone, 'batch/change-price', '确认修改'))
  await pageOnTop(phone, 'batch/batch-price').locator('.lowered', { hasText: '¥ 123' }).waitFor()
})

test('an emptied price is taken away, and no other one of the item', async () => {
  const phone = await openSignedIn('boss', 'pages/good/batch/batch-price')
  const prices = pageOnTop(phone, 'batch/batch-price').locator('.good-row').first().locator('.amount')
  await prices.first().waitFor()
  // The second of the three amounts is skipped here, since it is the one to be emptied. The other
  // two are kept to be compared.
  const [sellPrice, , livePrice] = await prices.allInnerTexts()
  await pageOnTop(phone, 'batch/batch-price').getByRole('button', { name: '修改同行价' }).first().tap()
  await pageOnTop(phone, 'batch/change-price').getByRole('textbox', { name: '同行价' }).fill('')
  await tapAt(phone, 'batch/change-price', '确认修改')
  // An emptied price reads "¥ -", not zero. Polling is needed because the row changes some time
  // after the form closes.
  await expect.poll(() => prices.allInnerTexts()).toEqual([sellPrice, '¥ -', livePrice])
})

test('what colleagues put on the shelf while somebody clears it stays there, unless he is asked again', async () => {
  const phone = await openSignedIn('boss', 'pages/good/batch/batch-operate?id=2')
  const colleague = await askAs(phone)
  // Read before the colleague acts, so it is the number that the page knew when it was opened.
  const count = Number(/\d+/.exec(await phone.getByText(/^已上架商品：\d\d 件$/).innerText()))
  const { list } = await colleague('Product/GetProductDataList', {
    pageIndex: 1,
    pageSize: 20,
    select: { status: [1] },
  })
  const [first, second] = list as { id: string }[]
  const shelve = ({ id }: { id: string }) => colleague('Product/SaveStatusInfo', { status: 3, ids: [id] })
  const question = (count: number) => `将${count}件取消上架`

  await shelve(first!)
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  await phone.getByText('所有商品全选').tap()
  // The question counts anew: if the page opened with 35 goods, it asks about 36 after the first
  // one was shelved.
  await showsAt(phone, 'modal/confirm', question(count + 1))
  await shelve(second!)
  await press(phone, '取消上架', 'modal/confirm')
  // The number agreed to is out of date again, so the press leads to a second question, about 37
  // in that example, instead of clearing the shelf.
  await showsAt(phone, 'modal/confirm', question(count + 2))
  // Status 3 shows that the first press took nothing off the shelf.
  expect((await colleague('Product/GetProductDetails', first)).status).toBe(3)
  await press(phone, '取消上架', 'modal/confirm')
  await atTop(phone, 'pages/tab-pages/home/index')
})

test('who ticks a whole page learns how many of its goods are still on their way', async () => {
  const phone = await openSignedIn('boss', 'pages/good/batch/batch-operate')
  await phone.getByText(/^未上架商品：\d\d 件$/).waitFor()
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  await phone.getByText('本页商品全选').tap()
  await press(phone, '完成')
  // Ticking the page, unlike ticking all goods, stops at the 20 that are loaded. The number on
  // their way depends on the seed, so any will do.
  await showsAt(phone, 'modal/confirm', /将20件商品上架，其中在途的\d+件会同时入库/)
})
