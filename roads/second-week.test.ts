import { test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import type { Merchant } from '../sandbox/store/merchant'
import { seededWorld } from '../sandbox/seed/world'
import { compareBooks } from './books'
import {
  agree,
  chooseBuyer,
  chooseChannel,
  chooseShop,
  collect,
  open,
  outside,
  press,
  row,
  saved,
  showsAt,
  takeIn,
  tapAt,
} from './hands'
import { openSignedIn, pageOnTop } from './phone'

const [merchant] = seededWorld().merchants as [Merchant]
const buyer = merchant.customers[3]!
const owner = merchant.customers[0]!
const [shop] = merchant.shops
/** An empty warehouse. */
const room = merchant.warehouses.find(({ warehouseId }) =>
  merchant.goods.every(({ wareHouseId }) => wareHouseId !== warehouseId),
)!
/** An item whose provider has been paid, and that nothing keeps from being returned. */
const watch = merchant.goods.find((good) => isFree(good) && good.payment)!

const item = 'good/detail/detail'
const [purse, belt] = ['Chanel 经典 零钱包', 'Chanel 链条 腰带']

test('a second week: goods are counted, sent back, tagged, worked on and offered to peers, and the books agree', async () => {
  const boss = await openSignedIn('boss', 'pages/tab-pages/home/index')
  const booksAgree = () => compareBooks(boss, buyer.customerId)

  // Monday: the official price of a new bag is looked up, and the bag taken in; two small things come along.
  const prices = 'official-price/list/new-list'
  await open(boss, prices)
  await pageOnTop(boss, prices).locator('.rank-row').first().tap()
  await tapAt(boss, 'official-price/detail/detail', '快速入库', /到货入库/)
  const arrival = { source: '客户回收', provider: owner.name, warehouse: room.name }
  const { id, showCode: bag } = await takeIn(boss, { ...arrival, cost: 15000.5, price: 18888 })
  for (const [name, cost] of [
    [purse, 1200],
    [belt, 2300.25],
  ] as const) {
    await open(boss, 'good/edit/edit')
    await takeIn(boss, { ...arrival, name, cost, price: cost * 2 })
  }
  await booksAgree()

  // Tuesday: the room where they lie is counted. One is missing, of another there are two.
  const [counts, counting] = ['stock-counting/list', 'stock-counting/detail']
  await open(boss, 'stock-counting/add')
  await pageOnTop(boss, 'stock-counting/add').getByRole('switch').tap()
  await pageOnTop(boss, 'stock-counting/add').getByRole('button', { name: room.name }).tap()
  await tapAt(boss, 'stock-counting/add', '确认新增')
  await saved(boss, 'AddCheckPlanInfo', () => agree(boss))
  await open(boss, counts)
  await tapAt(boss, counts, room.name)
  const line = (name: string) => pageOnTop(boss, counting).locator('.count-line', { hasText: name })
  await saved(boss, 'SaveCheckInfo', () => line(bag).getByText('盘到', { exact: true }).tap())
  for (const [name, found] of [
    [purse, '0'],
    [belt, '2'],
  ] as const) {
    await line(name).getByText('盘盈 | 盘亏').tap()
    await pageOnTop(boss, 'change-stock').getByRole('textbox').first().fill(found)
    await saved(boss, 'SaveCheckInfo', () => tapAt(boss, 'change-stock', '确认修改'))
  }
  await showsAt(boss, counting, /3应盘3已盘0未盘1盘盈1盘亏/)
  await booksAgree()
  await open(boss, counts)
  await pageOnTop(boss, counts).locator('.dated-card', { hasText: room.name }).getByText('结束盘点').tap()
  await saved(boss, 'SaveCheckPlanInfo', () => agree(boss))
  await booksAgree()

  // Wednesday: a watch goes back to the peer it was bought from; he returns the money.
  const sendingBack = 'purchase-return/create'
  await open(boss, item, { id: watch.id })
  await tapAt(boss, item, '采购退货')
  await tapAt(boss, sendingBack, '请选择', '成色不符')
  await collect(boss, sendingBack, { cash: Number(watch.costPrice) }, 'picker-pages/collection-detail')
  await saved(boss, 'AddPurchaseReturn', () => tapAt(boss, sendingBack, '确认退货'))
  await booksAgree()

  // Thursday: what stands in the window gets a tag, and that belongs to a group.
  const [tags, newTag, tagsOfItem] = ['tag/list', 'tag/add', 'good/detail/components/good-label']
  for (const [kind, name, group, operation] of [
    ['标签组', '橱窗', '', 'AddTagGroupInfo'],
    ['标签', '圣诞橱窗', '橱窗', 'AddProductTagInfo'],
  ] as const) {
    await open(boss, tags)
    await press(boss, '新增', tags)
    await pageOnTop(boss, tags).getByRole('dialog').getByText(kind, { exact: true }).tap()
    await row(boss, '名称', newTag).locator('input').fill(name)
    if (group) {
      await tapAt(boss, newTag, '选填，单选')
      await tapAt(boss, 'picker-pages/customer-tag', group)
    }
    await saved(boss, operation, () => press(boss, '保存', newTag))
  }
  await open(boss, item, { id })
  await tapAt(boss, item, '添加标签')
  await tapAt(boss, tagsOfItem, /^圣诞橱窗/)
  await press(boss, '确认', tagsOfItem)
  await showsAt(boss, item, '圣诞橱窗')
  await open(boss, tags)
  await showsAt(boss, tags, '圣诞橱窗（1件）橱窗')

  // Friday: the bag is appraised and cared for, and both are paid.
  const [appraising, appraised] = ['authenticate/edit/edit', 'authenticate/edit/complete']
  await open(boss, item, { id })
  await tapAt(boss, item, '添加鉴定')
  await tapAt(boss, appraising, '鉴定中')
  await row(boss, '鉴定周期', appraising).getByRole('textbox').fill('3')
  await saved(boss, 'AddInteriorAppraisal', () => press(boss, '确认新增', appraising))
  await open(boss, 'authenticate/list/list')
  await pageOnTop(boss, 'authenticate/list/list')
    .locator('[role=link]')
    .filter({ hasText: bag })
    .getByText('鉴定', { exact: true })
    .tap()
  await tapAt(boss, appraised, '请选择')
  await tapAt(boss, 'picker-pages/employee', /^周敏/, '确认')
  await tapAt(boss, appraised, '鉴定成本')
  await row(boss, '鉴定成本', appraised).getByRole('textbox').fill('80.5')
  await saved(boss, 'SaveInteriorAppraisal', () => press(boss, '保存', appraised))
  await outside(boss, '付款 ¥80.5')
  await booksAgree()

  const caring = 'curing/stock-add'
  await open(boss, item, { id })
  await tapAt(boss, item, '添加养护')
  await row(boss, '养护周期(天)', caring).getByRole('textbox').fill('7')
  await row(boss, '养护项目', caring).locator('.picker-layout').tap()
  await tapAt(boss, 'picker-pages/maintain-project', '皮面清洁', '确认')
  await tapAt(boss, caring, '养护成本')
  await row(boss, '养护成本', caring).getByRole('textbox').fill('130.3')
  await saved(boss, 'AddInnerMaintain', () => press(boss, '确认新增', caring))
  await open(boss, 'curing/list')
  await pageOnTop(boss, 'curing/list')
    .locator('[role=link]')
    .filter({ hasText: bag })
    .getByText('养护', { exact: true })
    .tap()
  await row(boss, '养护师', 'curing/maintain').locator('.picker-layout').tap()
  await tapAt(boss, 'picker-pages/employee', /^何欣/, '确认')
  await saved(boss, 'SaveInnerMaintain', () => press(boss, '完成养护', 'curing/maintain'))
  await outside(boss, '付款 ¥130.3')
  await open(boss, item, { id })
  await tapAt(boss, item, '综合成本')
  await showsAt(boss, item, /综合成本（元）¥15211.3商品成本（元）¥15000.5其他成本（元）¥210.8.*已付¥80.5.*已付¥130.3/)
  await booksAgree()

  // Saturday: a peer finds the bag on the marketplace, until a customer takes it away.
  const market = 'B2B/index'
  await open(boss, market)
  await press(boss, '商品管理', market)
  await pageOnTop(boss, market).getByPlaceholder('商品编号').fill(bag)
  await pageOnTop(boss, market).getByPlaceholder('商品编号').press('Enter')
  await pageOnTop(boss, market).getByText('上传失败(1)').tap() // the peer price is still missing
  await pageOnTop(boss, market)
    .locator('.own-item')
    .filter({ hasText: bag })
    .getByRole('button', { name: '改价', exact: true })
    .tap()
  await pageOnTop(boss, 'list/change-price').getByRole('textbox').fill('16666')
  await press(boss, '确认', 'list/change-price')
  await showsAt(boss, market, /上传失败\(0\)已上传\(1\)/)
  const peer = await openSignedIn('peer', `pages/${market}`, { sharing: boss })
  const offered = pageOnTop(peer, market).locator('.market-goods [role=link]').filter({ hasText: '￥16666' })
  await offered.waitFor()

  await open(boss, item, { id })
  await tapAt(boss, item, '去开单', '销售开单')
  const form = 'sell/edit/edit'
  await chooseBuyer(boss, buyer.name)
  await chooseChannel(boss)
  await chooseShop(boss, shop!.shopName)
  await pageOnTop(boss, form).getByPlaceholder('成交价').fill('17777.77')
  await collect(boss, form, { wallet: 777.77, cash: 17000 })
  const { order } = await saved<{ order: { id: string } }>(boss, 'AddOrderInfoNew', () => tapAt(boss, form, '确认开单'))
  await pageOnTop(peer, market).locator('.market-goods').getByRole('tab', { name: '箱包' }).tap()
  await offered.waitFor({ state: 'detached' })
  await booksAgree()

  // Sunday: the customer brings it back and gets his money. Once it has arrived peers see it again.
  const [sale, back, returned] = ['sell/detail/detail', 'after-sale/sale-return/edit', 'after-sale/sale-return/detail']
  await open(boss, sale, { id: order.id })
  await tapAt(boss, sale, '发货')
  await tapAt(boss, 'sell/edit/logistics', '自提', '确认发货')
  await showsAt(boss, sale, '发货方式自提')
  await open(boss, back, { orderId: order.id })
  await tapAt(boss, back, '是', '确认退货')
  await saved(boss, 'AddAfterSalesInfo', () => agree(boss))
  await booksAgree()
  await open(boss, sale, { id: order.id })
  await tapAt(boss, sale, '关联退货单')
  await tapAt(boss, returned, '收货')
  await tapAt(boss, 'after-sale/logistics', '确认收货')
  await showsAt(boss, returned, '已收货')
  await pageOnTop(peer, market).locator('.market-goods').getByRole('tab', { name: '箱包' }).tap()
  await offered.waitFor()
  await booksAgree()
}, 1_200_000)
