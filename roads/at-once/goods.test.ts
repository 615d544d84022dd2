/*
 * Checks that lists and item pages catch up when a colleague changes goods behind them. Most tests
 * load a list, send the change with askAs, open the item from its outdated row and go back, and
 * the row must then have changed or gone. The last ones start from a batch page instead, where
 * goods that are already on their way must not be received by a choice made from old data. Items
 * are picked from the seed by the order and filter that the list is expected to have.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { type Good, isFree, isHeld } from '../../sandbox/store/goods'
import { agree, back, showsAt, tapAt } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'

const merchant = seededWorld().merchants[0]!
/**
 * toSorted returns a copy, so the seeded goods keep their order for the other finds.
 */
const newestFirst = merchant.goods.toSorted((one, other) => other.stockInDate.localeCompare(one.stockInDate))
/** As the list of goods has them. */
const listed = newestFirst.filter(({ status, deleteTime }) => status < 4 && !deleteTime)
const room = merchant.warehouses.find(({ name }) => name === '直播间仓')!

// The third column is a function because the id is picked only in the test, and because updateTime
// must be the moment of the request and not that of loading the table.
test.each<[string, string, (id: string) => object, string]>([
  ['taken in', 'SaveStatusInfo', (id) => ({ ids: [id], status: 1 }), '待上架'],
  ['moved', 'SaveProductInfo', (id) => ({ id, updateTime: Date.now(), wareHouseId: room.warehouseId }), room.name],
  ['repriced', 'SavePriceInfo', (id) => [{ id, priceType: 1, price: '45678', remark: '' }], '45678'],
])('a list shows that a colleague has %s an item once its page has said so', async (_, operation, change, shown) => {
  const [list, item] = ['good/list/list', 'good/detail/detail']
  // The newest item is the one changed; the second one merely marks where the first row ends.
  const [{ id, showCode }, next] = listed as [Good, Good]
  const phone = await openSignedIn('boss', `pages/${list}`)
  // Waiting for the former state proves that the list was loaded before the change.
  await showsAt(phone, list, new RegExp(`在途.{1,40}${showCode}`))
  const ask = await askAs(phone)
  await ask(`Product/${operation}`, change(id))
  await pageOnTop(phone, list).getByText(showCode).first().tap()
  await showsAt(phone, item, shown)
  await back(phone, item)
  // The lookahead forbids the next item's code between 筛选 and the expected text. With codes A1 and
  // B2, "筛选 A1 45678 B2" matches, while "筛选 A1 B2 45678" does not, as the price would then stand
  // in a later row.
  await showsAt(phone, list, new RegExp(`筛选((?!${next.showCode}).)*${shown}`)) // in the first row
})

test('an item that a colleague has deleted leaves the list once its page has said so', async () => {
  const [list, item] = ['good/list/list', 'good/detail/detail']
  const { id, showCode } = listed[0]!
  const phone = await openSignedIn('boss', `pages/${list}`)
  const row = pageOnTop(phone, list).getByText(showCode).first()
  await row.waitFor()
  const ask = await askAs(phone)
  await ask('Product/DeleteProductInfo', { id })
  await row.tap()
  await showsAt(phone, item, '已被删除')
  await back(phone, item)
  // The row must leave the document and not merely be out of sight.
  await pageOnTop(phone, list).getByText(showCode).waitFor({ state: 'detached' })
})

test('an item that arrives in another warehouse is shown there, also in the list of the former one', async () => {
  const [warehouses, list, item] = ['warehouse/list/list', 'good/list/list', 'good/detail/detail']
  // The item's wareHouseId is its former warehouse, whose list is opened below although the
  // transfer has already been sent.
  const { id, showCode, wareHouseId } = newestFirst.find((good) => isFree(good) && good.productCount === 1)!
  const phone = await openSignedIn('boss', `pages/${warehouses}`)
  const ask = await askAs(phone)
  const products = [{ id, count: '1' }]
  await ask('StockTransfer/AddTransferInfo', { warehouseId: room.warehouseId, memo: '', inTransitStatus: 2, products })
  await tapAt(phone, warehouses, merchant.warehouses.find(({ warehouseId }) => warehouseId === wareHouseId)!.name)
  await pageOnTop(phone, list).getByText(showCode).first().tap()
  await tapAt(phone, item, '到货入库', '直接上架')
  await agree(phone)
  await showsAt(phone, item, `NO.${showCode}${room.name}`)
  await back(phone, item)
  // The list opened for the former warehouse must now name the new one shortly after the item's
  // code; the limit of 60 characters keeps a room name far down the list from counting.
  await showsAt(phone, list, new RegExp(`${showCode}.{1,60}${room.name}`))
})

const batch = 'batch/batch-operate'
// Each row names the task in the page's address, the status that the item must have beforehand,
// and how it is chosen. One way ticks the single item by its name, the other takes all goods and
// so needs no name.
test.each<[string, task: number, status: number, choose: (phone: Page, name: string) => Promise<unknown>]>([
  [
    'taking it off the shelf',
    2,
    3,
    async (phone, name) => {
      await pageOnTop(phone, batch).getByRole('checkbox', { name }).tap()
      await tapAt(phone, batch, '完成')
    },
  ],
  [
    'putting all goods on the shelf',
    1,
    1,
    async (phone) => {
      await tapAt(phone, batch, '全选')
      await pageOnTop(phone, batch).getByRole('button', { name: '所有商品全选' }).tap()
      await agree(phone, '商品上架')
    },
  ],
])('what a colleague has just sent away is not received by %s', async (_, task, status, choose) => {
  // Held goods are left out, so that the transfer is the one thing that stands in the way.
  const { id, name, showCode } = listed.find((good) => good.status === status && !isHeld(good))!
  const phone = await openSignedIn('boss', `pages/good/${batch}?id=${task}`)
  // The item has to be on the page before it is sent away, or there would be no outdated choice to
  // make.
  await pageOnTop(phone, batch).getByText(showCode).waitFor()
  const ask = await askAs(phone)
  const products = [{ id, count: '1' }]
  await ask('StockTransfer/AddTransferInfo', { warehouseId: room.warehouseId, memo: '', products })
  await choose(phone, name)
  await showsAt(phone, 'modal/confirm', '移库在途')
  // The item began with status 3 or 1; a 2 here means that the batch has not overwritten what the
  // transfer set.
  expect((await ask('Product/GetProductDetails', { id })).status).toBe(2)
})
