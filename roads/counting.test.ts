/*
 * Runs stock counts on a simulated phone and compares what the pages show with figures worked out
 * from the seeded shop. A count is begun either through the form or, where the form is not the
 * point, by a direct call through `ask`; its detail page is then opened and lines are counted by
 * button, dialog, scan or search. Expected numbers come from `merchant` or from the server's own
 * list of lines, read before anything is counted. The pages answer in their own time, so results
 * are mostly polled, and one-time reads come after something that has already waited.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { CheckItem, CheckList } from '@/models/count'
import { isOffShelf } from '@/models/good/states'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { agree, atTop, back, giveUp, open, press, row, saved, showsAt, tapAt, reads } from './hands'
import { askAs, openSignedIn, pageOnTop, pass } from './phone'
import { scanLabel } from './pictures/codes'

const merchant = seededWorld().merchants[0]!
/**
 * The tests count in these two and move goods between them, so the seed must give the merchant at
 * least two warehouses; further ones are ignored.
 */
const [home, branch] = merchant.warehouses
/**
 * It lies in the branch, so a count of the home shop alone does not list it.
 */
const elsewhere = merchant.goods.find((good) => isFree(good) && good.wareHouseId === branch!.warehouseId)!

const plans = 'pages/stock-counting/list'
const form = 'pages/stock-counting/add'
const detail = 'pages/stock-counting/detail'
const result = 'pages/stock-counting/search-result'
const item = 'pages/good/detail/detail'

/**
 * The row is looked up anew at each use, so the result stays usable after the list has been loaded
 * again. The code is matched as a part of the text: a code contained in another one would find two
 * rows.
 */
const line = (phone: Page, path: string, { productInfo }: CheckItem) =>
  pageOnTop(phone, path).locator('.count-line', { hasText: productInfo.showCode })
/**
 * All white space is taken out before the comparison, so the patterns are written without any: "1
 * / 应盘" on two lines is matched as "1/应盘".
 */
const found = (phone: Page, path: string, one: CheckItem, text: RegExp) =>
  expect.poll(async () => (await line(phone, path, one).innerText()).replace(/\s/g, '')).toMatch(text)
/** The figures over a list or in a card, by their names. */
const figures = async (phone: Page, path: string) =>
  Object.fromEntries(
    (await pageOnTop(phone, path).locator('.count-figures').first().innerText())
      .split(/\s+/)
      .reduce<[string, number][]>(
        (all, text) =>
          /^\d+$/.test(text) ? [...all, ['', Number(text)]] : [...all.slice(0, -1), [text, all.at(-1)![1]]],
        [],
      ),
  )

test('a new count asks before the chosen warehouses are lost, and not about a search', async () => {
  // Two rounds through the form: after a mere search `back` is enough to leave it, but once a
  // warehouse is chosen it takes `giveUp`.
  const phone = await openSignedIn('boss', plans)
  await tapAt(phone, plans, '新增')
  await pageOnTop(phone, form).getByPlaceholder('仓库名称').fill(branch!.name)
  // The wait is set up before the key is pressed, as a quick answer would otherwise be over before
  // anybody listened.
  await Promise.all([phone.waitForResponse('**/GetWarehouseSelect'), phone.keyboard.press('Enter')])
  await back(phone, form)
  await tapAt(phone, plans, '新增')
  await pageOnTop(phone, form).getByRole('button', { name: home!.name }).tap()
  await giveUp(phone, form)
  await atTop(phone, plans)
})

test('two people count a locked shop by hand, by scan and by search; what nobody finds is missing, and the rest sells again', async () => {
  const phone = await openSignedIn('boss', plans)
  const ask = await askAs(phone)
  await tapAt(phone, plans, '新增')
  await pageOnTop(phone, form).getByRole('switch').tap()
  await pageOnTop(phone, form).getByRole('button', { name: home!.name }).tap()
  await tapAt(phone, form, '确认新增')
  await agree(phone)
  // One count is under way in the seed, so the new one makes two; when it has ended below, the tab
  // is back at one.
  await showsAt(phone, plans, '进行中(2)')

  // The first plan of a page of one is taken for the plan just made, which holds as long as the
  // server lists the newest first.
  const {
    list: [plan],
  } = await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })
  // The sums at the end need every line, so the list is asked for with -1 instead of a page
  // number.
  const { list: lines } = (await ask('StockCheck/GetCheckList', { id: plan.id, pageIndex: -1 })) as CheckList
  // Lines of a single piece keep the arithmetic simple: one tap on 盘到 finds exactly 1. The cast
  // promises four such lines; with fewer, the later steps would meet undefined.
  const [first, second, third, fourth] = lines.filter(({ productInfo }) => productInfo.quantity === 1) as [
    CheckItem,
    CheckItem,
    CheckItem,
    CheckItem,
  ]

  await tapAt(phone, plans, home!.name)
  await line(phone, detail, first).getByRole('heading').tap()
  await showsAt(phone, item, '盘点中')
  // The item belongs to the running count, so its sale is refused. The same item is opened again
  // after the end to see that the mark 盘点中 has gone.
  await reads(phone, '盘点锁定中', () => tapAt(phone, item, '去开单', '销售开单'))
  await back(phone, item)

  await line(phone, detail, first).getByText('盘到', { exact: true }).tap()
  await found(phone, detail, first, /1\/应盘1\/实盘员工名称/)
  // This line is looked for but not found: 1 expected less 0 found leaves 1 missing. It therefore
  // counts as missing at the end, but not as uncounted.
  await line(phone, detail, second).getByText('盘盈 | 盘亏').tap()
  const dialog = pageOnTop(phone, 'pages/stock-counting/change-stock')
  await dialog.getByRole('textbox').first().fill('0')
  await dialog.getByRole('textbox').last().fill('柜台里没有')
  await dialog.getByText('确认修改').tap()
  await found(phone, detail, second, /0\/实盘1\/盘亏.*柜台里没有/)

  await scan(phone, third.productInfo.showCode)
  // The number is typed after a tap and not put in with fill, which would empty the field by
  // itself. Only so does it show that the tap selects the old number: otherwise the expected 1
  // would become 11.
  await pageOnTop(phone, 'pages/stock-counting/scan-detail').getByRole('textbox').first().tap()
  await phone.keyboard.type('1') // replaces the expected number
  await tapAt(phone, 'pages/stock-counting/scan-detail', '确认盘点')
  await found(phone, detail, third, /1\/实盘/)

  await pageOnTop(phone, detail).getByRole('search').tap()
  const search = pageOnTop(phone, 'pages/stock-counting/search')
  // The item lies in the branch and the count covers only the home shop, so the search finds it
  // only after its range is widened to all stock.
  await search.getByText('盘点范围').first().tap()
  await search.getByRole('option', { name: '所有库存' }).tap()
  await search.getByRole('textbox').fill(elsewhere.showCode)
  await search.getByText('搜索', { exact: true }).tap()
  await tapAt(phone, result, '盘到')
  await showsAt(phone, result, /盘点清单外.*1\/实盘/)

  // The second user opens the same plan by its id, and the line he counts must carry his name and
  // not that of the first.
  const other = await openSignedIn('chenhao', `${detail}?id=${plan.id}`, { sharing: phone })
  await line(other, detail, fourth).getByText('盘到', { exact: true }).tap()
  await found(other, detail, fourth, /1\/实盘员工名称陈浩/)

  // The pages are left in the reverse of the order in which they were opened: result, search, then
  // the count itself.
  await back(phone, result)
  await back(phone, 'pages/stock-counting/search')
  await back(phone, detail)
  await pageOnTop(phone, plans).locator('.dated-card', { hasText: home!.name }).getByText('结束盘点').tap()
  // Only a few lines have been handled, so ending the count warns of the goods not counted yet
  // before it goes on.
  await showsAt(phone, 'pages/modal/confirm', '当前有未盘点商品')
  await agree(phone)
  await showsAt(phone, plans, '进行中(1)')

  // The other phone learns of it with its next count.
  await reads(other, '该盘点已结束', () => tapAt(other, detail, '盘到'))
  // The buttons vanish only when the page has taken in the refusal, hence the poll; the scan
  // button is then read once.
  await expect.poll(() => pageOnTop(other, detail).getByText('盘到', { exact: true }).count()).toBe(0)
  expect(await pageOnTop(other, detail).getByText('扫码盘点').count()).toBe(0)

  await pageOnTop(phone, plans).getByRole('tab', { name: '已完成' }).tap()
  await showsAt(phone, plans, home!.name)
  // `figures` gives each number the word that follows it: "1 仓库 41 应盘" becomes { 仓库: 1, 应盘: 41 }.
  // Of several words after one number the last wins, and a word before the first number makes it
  // throw.
  const ended = await figures(phone, plans)
  // The sum starts with the item from the branch, because counting it raises the expected number
  // as well as the found one and so makes no surplus.
  const expected = lines.reduce((sum, { productInfo }) => sum + productInfo.quantity, elsewhere.productCount)
  // The 3 are the first, third and fourth line. If the lines held 40 pieces and the branch item 1,
  // then 41 are expected, 3 + 1 = 4 found and 41 - 4 = 37 missing; the detail page below shows 36
  // of these as uncounted.
  expect(ended).toEqual({
    仓库: 1,
    应盘: expected,
    实盘: 3 + elsewhere.productCount,
    盘盈: 0,
    盘亏: expected - 3 - elsewhere.productCount,
  })
  await phone.goto(`#/${item}?id=${first.productInfo.id}`)
  await showsAt(phone, item, '去开单')
  expect(await pageOnTop(phone, item).getByText('盘点中').count()).toBe(0)
  await tapAt(phone, item, '业务状态', '库存盘点')
  await expect
    .poll(() => figures(phone, detail))
    .toEqual({
      应盘: expected,
      已盘: ended['实盘'],
      未盘: ended['盘亏']! - 1, // somebody has looked for the second one
      盘盈: 0,
      盘亏: ended['盘亏'],
    })
})

/**
 * Tests further up use this too. That works because their bodies run only after the whole module
 * has been evaluated.
 */
const scan = (phone: Page, number: string) => scanLabel(phone, `NO.${number}`, () => tapAt(phone, detail, '扫码盘点'))

test('two items to which the shop has given one number are both counted by their labels', async () => {
  const phone = await openSignedIn('boss')
  const ask = await askAs(phone)
  const twins = merchant.goods.filter((good) => isFree(good) && good.wareHouseId === home!.warehouseId).slice(0, 2)
  for (const { id } of twins)
    await ask('Product/SaveProductInfo', { id, updateTime: Date.now() + 60_000, shopGoodNo: 'K-1' })
  await ask('StockCheck/AddCheckPlanInfo', { warehouseId: [home!.warehouseId], lockStatus: 2 })
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })).list
  await open(phone, 'stock-counting/detail', { id })
  const rows = pageOnTop(phone, detail).locator('.scroll-list')
  // Rows must be there before the list is scrolled, as an empty list has nothing to scroll.
  await rows.locator('.count-line').first().waitFor()
  // An assignment yields the assigned value, so `place` is 300 even where the browser stops
  // earlier. The list must therefore be long enough to scroll that far, or the last check fails.
  const place = await rows.evaluate((view) => (view.scrollTop = 300))
  // Both rounds scan the same number and must both be offered the choice, even when the first twin
  // is already counted. Only its own code tells one from the other.
  for (const { name, showCode } of twins) {
    await scan(phone, 'K-1')
    await tapAt(phone, 'modal/simple-picker', new RegExp(showCode))
    await showsAt(phone, 'stock-counting/scan-detail', name.replace(/\s/g, ''))
    await tapAt(phone, 'stock-counting/scan-detail', '确认盘点')
  }
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 已盘: 2 })
  expect(await rows.evaluate((view) => view.scrollTop)).toBe(place)
})

test('a scanned item whose pieces lie in two counted warehouses is counted where the user stands', async () => {
  const phone = await openSignedIn('boss')
  const ask = await askAs(phone)
  const bags = merchant.goods.find(({ productCount, deleteTime }) => productCount === 3 && !deleteTime)!
  // The warehouse in which the bags do not lie yet; one of the three pieces is sent there, which
  // leaves two behind.
  const there = bags.wareHouseId === home!.warehouseId ? branch! : home!
  await ask('StockTransfer/AddTransferInfo', {
    warehouseId: there.warehouseId,
    memo: '',
    inTransitStatus: 2,
    products: [{ id: bags.id, count: '1' }],
  })
  const [transfer] = (await ask('StockTransfer/GetTransferDataList', { pageIndex: 1, pageSize: 1 })).list
  // The transfer is confirmed before the count begins, so that the count already expects the piece
  // at its new place.
  await ask('StockTransfer/ConfirmTransfer', { id: transfer.id, type: 2 })
  const counted = [home, branch].map((one) => one!.warehouseId)
  await ask('StockCheck/AddCheckPlanInfo', { warehouseId: counted, lockStatus: 2 })
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })).list
  await open(phone, 'stock-counting/detail', { id })

  await scan(phone, bags.showCode)
  await tapAt(phone, 'modal/simple-picker', new RegExp(`^${there.name}`))
  const result = 'pages/stock-counting/scan-detail'
  // The scan page must expect the 1 piece of the chosen warehouse, not the 2 of the other or all
  // 3.
  await showsAt(phone, result, new RegExp(`${there.name}1/应盘`))
  await tapAt(phone, result, '确认盘点')
  await tapAt(phone, detail, '已盘')
  // No slash may stand between code and warehouse. As every figure is written with one, the match
  // cannot begin in one line and take its numbers from another.
  await showsAt(phone, detail, new RegExp(`${bags.showCode}[^/]*${there.name}1/应盘1/实盘`))

  // Only the figures and lines of the chosen warehouse are shown.
  const choose = async (...names: string[]) => {
    await press(phone, '仓库筛选', detail)
    const drawer = pageOnTop(phone, detail).getByRole('dialog')
    // The button that confirms is tapped by the same loop as the names, and has to be the last.
    for (const name of [...names, '确认']) await drawer.getByRole('button', { name, exact: true }).tap()
  }
  const here = there === home ? branch! : home!
  await choose(here.name)
  // The only counted piece lies in the other warehouse, so nothing is counted here.
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 已盘: 0 })
  await showsAt(phone, detail, '当前条件下暂无商品')
  await choose(here.name, there.name)
  await showsAt(phone, detail, bags.showCode)
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 已盘: 1 })
})

// Counted lines drop out of the list of uncounted ones and the rest move up. A next page fetched
// by its number alone would then skip as many lines as were counted.
test('while the uncounted lines are counted one after the other, none is left out', async () => {
  const phone = await openSignedIn('boss', plans)
  await pageOnTop(phone, plans).waitFor()
  const ask = await askAs(phone)
  await ask('StockCheck/AddCheckPlanInfo', {
    lockStatus: 2,
    warehouseId: [home!.warehouseId, branch!.warehouseId],
  })
  const {
    list: [{ id }],
  } = await ask('StockCheck/GetCheckPlanDataList')
  const { list: lines } = (await ask('StockCheck/GetCheckList', { id, pageIndex: -1 })) as CheckList
  // The lines at index 20 to 22 are looked for at the end, so the list must reach beyond the first
  // 20. With three counted before them they move to 17 to 19.
  expect(lines.length).toBeGreaterThan(20)
  await phone.goto(`#/${detail}?id=${id}`)
  await pageOnTop(phone, detail).getByRole('button', { name: '未盘' }).tap()
  // The filter must be in force before lines are counted, or they would be counted in the full
  // list.
  await pageOnTop(phone, detail).getByRole('button', { name: '未盘', pressed: true }).waitFor()
  const view = pageOnTop(phone, detail).locator('.scroll-list')
  for (const one of lines.slice(0, 3)) {
    await line(phone, detail, one).getByText('盘到', { exact: true }).tap()
    await found(phone, detail, one, /\/实盘/)
  }
  // The height is read at each call, as it grows while rows are loaded; the browser limits what
  // exceeds the end. `part` is handed over because the function runs in the page and cannot see
  // variables of the test.
  const scrollTo = (part: number) =>
    view.evaluate((element, part) => (element.scrollTop = element.scrollHeight * part), part)
  // Each attempt scrolls again before it counts, since rows that have just come in push the end
  // further down. Exactly 1 also rules out a line shown twice.
  const appears = (one: CheckItem, part: number) =>
    expect.poll(async () => (await scrollTo(part), line(phone, detail, one).count())).toBe(1)
  await appears(lines.at(-1)!, 1)
  for (const one of lines.slice(20, 23)) await appears(one, 0.5) // they have moved up to the first page
})

// Each case names the moment at which the delayed rows are let through. It is a function, so that
// the waiting begins inside the test, on its own phone.
test.each([
  ['before it is saved', (phone: Page) => phone.waitForRequest('**/GetRFIDCheckList')],
  ['after that, as they were', (phone: Page) => phone.waitForResponse('**/SaveCheckInfo')],
])('a line that is counted on a slow line shows its result, though other rows come %s', async (_, event) => {
  const phone = await openSignedIn('boss', `${detail}?id=${merchant.countPlans.at(-1)!.id}`)
  const button = pageOnTop(phone, detail).locator('.count-line').getByText('盘到', { exact: true })
  await button.first().waitFor()
  const before = await button.count()
  // Both waits begin before any tap, as an event that is already over would never be noticed.
  const [isSaved, isTime] = [phone.waitForResponse('**/SaveCheckInfo'), event(phone)]
  const rowsCome = new Promise<void>((done) => {
    void phone.route(
      '**/GetCheckList',
      async (route) => {
        // The answer is fetched at once but delivered only when its time has come, so it can bring
        // rows from before the line was counted. Later requests for the list are not held up.
        const response = await route.fetch()
        await isTime
        await route.fulfill({ response })
        done()
      },
      { times: 1 },
    )
  })
  await pageOnTop(phone, detail).getByRole('button', { name: '未盘' }).tap()
  await button.first().tap()
  await Promise.all([isSaved, rowsCome])
  // Time has to pass before the check: a poll alone could be content with a number seen before the
  // late rows took effect.
  await pass(phone, 300)
  await expect.poll(() => button.count()).toBe(before - 1)
})

test('a warehouse that somebody has just begun to count is refused by name, and the others stay chosen', async () => {
  const phone = await openSignedIn('boss', form)
  const ask = await askAs(phone, 'chenhao')
  const page = pageOnTop(phone, form)
  for (const { name } of [home!, branch!]) await page.getByRole('button', { name }).tap()
  // The colleague begins after the boss has made his choice, so the form still offers a warehouse
  // that the server will refuse.
  await ask('StockCheck/AddCheckPlanInfo', { lockStatus: 1, warehouseId: [home!.warehouseId] })
  await tapAt(phone, form, '确认新增')
  await reads(phone, `「${home!.name}」正在盘点中`, () => agree(phone))
  await expect.poll(() => page.getByRole('button', { name: home!.name }).count()).toBe(0)
  await showsAt(phone, form, '已选列表(1)')
  await tapAt(phone, form, '确认新增')
  await agree(phone)
  // One count from the seed, the colleague's and the one just made are three.
  await expect.poll(async () => (await ask('StockCheck/GetCheckPlanStats')).underway).toBe(3)
})

test('an item that is edited from a count changes in its line, and is no longer expected once it lies elsewhere', async () => {
  const phone = await openSignedIn('boss', plans)
  const ask = await askAs(phone)
  await ask('StockCheck/AddCheckPlanInfo', { lockStatus: 2, warehouseId: [branch!.warehouseId] })
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })).list
  const { list: lines, quantity } = (await ask('StockCheck/GetCheckList', { id, pageIndex: -1 })) as CheckList
  const free = new Set(merchant.goods.filter(isFree).map((good) => good.id))
  // The last free item among the first twelve lines lies far enough down that the list has to
  // scroll to it, which the check of the kept place relies on.
  const one = lines.slice(0, 12).findLast(({ productInfo }) => free.has(productInfo.id))!
  // The count was made by a direct call, so the open page learns of it by being loaded again.
  await phone.reload()
  await tapAt(phone, plans, branch!.name)

  const edit = 'good/edit/edit'
  // Begins on the item page and ends on the page from which that was opened, so the caller can
  // look at the changed line at once.
  const change = async (enter: () => Promise<unknown>) => {
    await tapAt(phone, item, '编辑')
    await enter()
    await saved(phone, 'SaveProductInfo', () => press(phone, '保存', edit))
    await back(phone, item)
  }
  await line(phone, detail, one).getByRole('heading').tap()
  await change(() => row(phone, '商品名称', edit).getByRole('textbox').fill('橱窗样品'))
  await found(phone, detail, one, /^橱窗样品/)
  const view = pageOnTop(phone, detail).locator('.scroll-list')
  expect(await view.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0) // he keeps his place

  await pageOnTop(phone, detail).getByRole('search').tap()
  const search = pageOnTop(phone, 'pages/stock-counting/search')
  await search.getByRole('textbox').fill(one.productInfo.showCode)
  await search.getByText('搜索', { exact: true }).tap()
  await line(phone, result, one).getByRole('heading').tap()
  await change(() => row(phone, '商品名称', edit).getByRole('textbox').fill('柜台样品'))
  await found(phone, result, one, /^柜台样品/)
  await back(phone, result)
  await back(phone, 'pages/stock-counting/search')

  await line(phone, detail, one).getByRole('heading').tap()
  await change(async () => {
    await row(phone, '存放仓库', edit).locator('.picker-layout').tap()
    await pageOnTop(phone, 'picker-pages/warehouse').getByText(home!.name).first().tap()
  })
  // Nothing has been counted, so both figures are equal, and both fall by the one piece that has
  // moved away.
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 应盘: quantity - 1, 未盘: quantity - 1 })
  await expect.poll(() => line(phone, detail, one).count()).toBe(0)
  await back(phone, detail)
  await expect.poll(() => figures(phone, plans)).toMatchObject({ 应盘: quantity - 1 })
})

test('a missing item that a colleague finds in the other shop is no longer missing once its line is corrected', async () => {
  const phone = await openSignedIn('boss', plans)
  const ask = await askAs(phone, 'chenhao')
  await ask('StockCheck/AddCheckPlanInfo', { lockStatus: 2, warehouseId: [branch!.warehouseId] })
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })).list
  const one = ((await ask('StockCheck/GetCheckList', { id, pageIndex: -1 })) as CheckList).list!.find(
    ({ productInfo }) => productInfo.id === elsewhere.id,
  )!
  await phone.reload()
  await tapAt(phone, plans, branch!.name)
  const enter = async (button: string, count: string) => {
    await line(phone, detail, one).getByText(button, { exact: true }).tap()
    await pageOnTop(phone, 'change-stock').getByRole('textbox').first().fill(count)
    await tapAt(phone, 'change-stock', '确认修改')
  }
  await enter('盘盈 | 盘亏', '0')
  await found(phone, detail, one, /1\/应盘0\/实盘1\/盘亏/)
  await ask('Product/SaveProductInfo', { id: elsewhere.id, updateTime: Date.now(), wareHouseId: home!.warehouseId })
  // The same 0 is entered again on purpose: saving the line takes in the new place of the item.
  // Nothing is expected here any more, so 0 less 0 leaves nothing missing.
  await enter('修改', '0')
  // The part in brackets refuses a number of missing pieces directly after the found ones.
  await found(phone, detail, one, /0\/应盘0\/实盘(?!\d+\/盘亏)/)
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 盘亏: 0 })
})

test('the label of a watch that was sold once and bought back leads to it, also if it should lie in another shop', async () => {
  const phone = await openSignedIn('boss')
  const ask = await askAs(phone)
  const sold = merchant.goods.find((good) => isOffShelf(good) && good.wareHouseId === home!.warehouseId)!
  // The sold item and the one in the branch get the same number, yet the scan has to lead straight
  // to the second, without a choice between them.
  for (const { id } of [sold, elsewhere])
    await ask('Product/SaveProductInfo', { id, updateTime: Date.now() + 60_000, shopGoodNo: 'K-1' })
  await ask('StockCheck/AddCheckPlanInfo', { warehouseId: [home!.warehouseId], lockStatus: 2 })
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })).list
  await open(phone, 'stock-counting/detail', { id })
  await scan(phone, 'K-1')
  await showsAt(phone, 'stock-counting/scan-detail', `${elsewhere.name}K-1`.replace(/\s/g, ''))
  await tapAt(phone, 'stock-counting/scan-detail', '确认盘点')

  // What was sold but not fetched yet lies here, too.
  await scan(phone, sold.showCode)
  await tapAt(phone, 'stock-counting/scan-detail', '确认盘点')
  // Both items count as found, but only one piece is a surplus.
  await expect.poll(() => figures(phone, detail)).toMatchObject({ 已盘: 2, 盘盈: 1 })
})
