/*
 * Sets up lending, sales and transfers through the API and leaves the steps under test to the
 * pages. `lend` and `sell` prepare the goods, and `takeIn` walks the peer through the form for
 * receiving them. The second phone is opened with `sharing: phone` and so finds what was done
 * through the first. The order of the calls is the point: goods change after they were lent or
 * moved and before the other side acts on them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import type { Good } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { agree, reads, row, showsAt, tapAt } from './hands'
import { answerTo, askAs, openSignedIn, pageOnTop } from './phone'

// Two phones at the same goods: one moves, sells or lends what the other one is about to take in or to return.

const {
  merchants: [merchant, peer],
} = seededWorld()
/**
 * Single pieces only, so that selling one uses up the whole item.
 */
const free = merchant!.goods.filter((good) => isFree(good) && good.productCount === 1)
const batches = 'peer-allocation/list/list'
const coming = 'peer-allocation/receive/extract-detail'

/** Lends goods to the peer, who fetches them. */
async function lend(phone: Page, goods: Pick<Good, 'id'>[]) {
  const ask = await askAs(phone)
  // The owner's call answers with a code, which the peer has to redeem. The id that comes back
  // then names the batch in the peer's own requests and addresses.
  const code = await ask('PeerAllocation/AddAllocation', {
    priceType: 3,
    imgType: 3,
    hasOldProductShowCode: 2,
    remark: '',
    products: goods.map(({ id }) => id),
  })
  return (await (await askAs(phone, 'peer'))('PeerAllocation/ExtractAllocation', { code })).id as string
}
async function sell(phone: Page, { id }: Pick<Good, 'id'>) {
  const ask = await askAs(phone)
  // Price, total and receivables are all zero and so agree with each other.
  await ask('Order/AddOrderInfoNew', {
    customerId: merchant!.customers[0]!.customerId,
    shopId: merchant!.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id, dealPrice: '0', count: '1' }],
    dealAmount: '0',
    depositAmount: '0',
    receivables: '0',
  })
}
async function takeIn(phone: Page, gone: Good) {
  const setting = 'peer-allocation/receive/setting'
  // Each picker opens as a page over the form, so every lookup names the page on which it expects
  // to be.
  await row(phone, '商品来源方', setting).locator('.picker-layout').tap()
  await pageOnTop(phone, 'picker-pages/customer').getByText(merchant!.name).tap()
  await row(phone, '存放仓库', setting).locator('.picker-layout').tap()
  await tapAt(phone, 'picker-pages/warehouse', peer!.warehouses[0]!.name)
  await tapAt(phone, setting, '同行寄卖')
  await tapAt(phone, setting, '立即上架')
  // The dialog names the goods that were sold. The expected name is written without white space,
  // and the storing goes ahead only after 继续入库.
  await showsAt(phone, 'modal/confirm', `对方已下架「${gone.name.replace(/\s/g, '')}」`)
  expect((await answerTo(phone, 'SetStorage', () => agree(phone, '继续入库'))).code).toBe(200)
}

test('of a lent batch, what was sold meanwhile stays out, and the rest can go back from two warehouses', async () => {
  // An item of three pieces, so that it can later be split between two warehouses.
  const bags = merchant!.goods.find(({ productCount, deleteTime }) => productCount === 3 && !deleteTime)!
  const [sold, single] = free as [Good, Good]
  const phone = await openSignedIn('boss')
  const id = await lend(phone, [bags, sold, single])
  // Sold after the peer has fetched the batch but before the peer opens it, which is how a batch
  // comes to hold goods that are off the shelf.
  await sell(phone, sold)

  const other = await openSignedIn('peer', `pages/${batches}`, { sharing: phone })
  await tapAt(other, batches, '我提取的')
  await pageOnTop(other, batches).getByRole('link').filter({ hasText: '待入库' }).first().tap()
  await showsAt(other, coming, '已下架')
  await tapAt(other, coming, '商品入库')
  await takeIn(other, sold)

  const ask = await askAs(other, 'peer')
  const { shopId } = peer!.shops[0]!
  await ask('Warehouse/AddWarehouseInfo', {
    name: '展柜',
    shopId,
    status: 1,
    visibleShopIds: [shopId],
    visibleUserList: [],
    visibleDeptList: [],
  })
  // Only one entry is asked for, and it is taken to be the warehouse that was just added.
  const [{ id: showcase }] = (await ask('Warehouse/GetWarehouseList', { pageIndex: 1, pageSize: 1 })).list
  const lent = (await ask('PeerAllocation/GetReceiveInfo', { id, pageIndex: 1, pageSize: 9 })).list
  // The three bags and the single item; the one that was sold has not come in.
  expect(lent.map(({ count }: { count: number }) => count)).toEqual([3, 1])
  // Two of the three bags move to the showcase. One bag and the single item stay behind, so the
  // return has to draw on both warehouses.
  await ask('StockTransfer/AddTransferInfo', {
    warehouseId: showcase,
    memo: '',
    inTransitStatus: 2,
    products: [{ id: lent[0].id, count: '2' }],
  })
  const [{ id: transfer }] = (await ask('StockTransfer/GetTransferDataList', { pageIndex: 1, pageSize: 1 })).list
  // Adding the transfer is not the end of it: its id is looked up and the transfer confirmed
  // before the return begins.
  await ask('StockTransfer/ConfirmTransfer', { id: transfer, type: 2 })

  const [received, back] = ['peer-allocation/receive/detail', 'purchase-return/create']
  await other.goto(`#/pages/${received}?id=${id}`)
  // 3 bags and 1 single item make 4 unsold pieces, wherever they lie. After the return the same 4
  // are counted as returned and 0 as unsold.
  await showsAt(other, received, /未售出\(4\)/)
  await tapAt(other, received, '退回未售商品')
  await showsAt(other, back, /展柜/)
  await row(other, '退货原因', back).locator('.picker-layout').tap()
  await tapAt(other, back, '寄卖到期')
  expect((await answerTo(other, 'AddPurchaseReturn', () => tapAt(other, back, '确认退货'))).code).toBe(200)
  await showsAt(other, received, /未售出\(0\)已退货\(4\)/)
})

test('who takes goods in where he may not see them is told that they have arrived, and nothing else', async () => {
  const phone = await openSignedIn('boss')
  const ask = await askAs(phone)
  const { userId, roleId } = merchant!.employees.find(({ userLogin }) => userLogin === 'sales')!
  const { name: roleName, deptId } = merchant!.roles.find(({ id }) => id === roleId)!
  const [home, , far] = merchant!.warehouses
  // The role is rewritten before the seller's phone is opened, so that the pages there start with
  // the narrowed powers.
  await ask('Role/SaveRoleInfoNew', {
    roleId,
    roleName,
    deptId,
    basePowerList: ['products_manage', 'products_stocktransfer'].map((moduleCode) => ({ moduleCode })),
    specialPowerList: {
      product: ['products_manage_select_specify_warehouse', 'products_manage_edit_visible'].map((actionCode) => ({
        actionCode,
      })),
    },
  })
  // The seller is put on the list of those who may see `home`, where the goods start. Nothing of
  // the kind is done for `far`, where they go.
  await ask('Warehouse/SaveWarehouseInfo', {
    id: home!.warehouseId,
    name: home!.name,
    shopId: home!.shopId,
    status: 1,
    visibleShopIds: [home!.shopId],
    visibleUserList: [userId],
    visibleDeptList: [],
  })
  const bags = free.filter(({ wareHouseId }) => wareHouseId === home!.warehouseId).slice(0, 2)
  const move = ({ id }: Good) =>
    ask('StockTransfer/AddTransferInfo', {
      warehouseId: far!.warehouseId,
      memo: '',
      inTransitStatus: 2,
      products: [{ id, count: '1' }],
    })
  // The transfer of `bags[1]` is read back before `bags[0]` moves, because afterwards the first
  // entry of the list could be the other transfer.
  await move(bags[1]!)
  const [{ id }] = (await ask('StockTransfer/GetTransferDataList', { pageIndex: 1, pageSize: 1 })).list
  await move(bags[0]!)

  const [transfer, item] = ['shifting-parking/detail/detail', 'good/detail/detail']
  const seller = await openSignedIn('sales', `pages/${transfer}?id=${id}`, { sharing: phone })
  await tapAt(seller, transfer, '到货入库')
  await seller.getByRole('option', { name: '直接上架' }).tap()
  // The lookahead refuses 暂无 anywhere after 移库完成 on the line, so a page that shows an empty value
  // there doesn't pass.
  await showsAt(seller, transfer, /移库完成(?!.*暂无)/)

  const other = await openSignedIn('sales', `pages/${item}?id=${bags[0]!.id}`, { sharing: phone })
  await tapAt(other, item, '到货入库', '直接上架')
  await reads(other, '操作成功', () => agree(other))
  // After the message the item page has to close by itself, as the goods now lie where the seller
  // may not see them.
  await pageOnTop(other, item).waitFor({ state: 'detached' })
})
