/*
 * Follows parcels from being sent or received to what that does to the order or the good behind
 * them. The seeded world supplies a fitting order, good, return or parcel, the pages are driven as
 * a user would, and the result is read from the page or asked of the server through `askAs`.
 * `confirm` answers the question that sending, receiving a return and taking a parcel back put up.
 * The tests change the data they pick, so the searches at their start look for something not yet
 * done.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Media } from '@/models/good/record'
import { GoodStatusCode } from '@/models/good/states'
import { seededWorld } from '../sandbox/seed/world'
import { press, reads, row, saved, tapAt } from './hands'
import { askAs, loseAnswer, openPhone, openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const list = 'pages/logistics/list/list'
const detail = 'pages/logistics/detail/detail'

const confirm = async (phone: Page, question: string) => {
  await pageOnTop(phone, 'pages/modal/confirm').getByText(question, { exact: true }).waitFor()
  // The page beneath may have a button of the same name, so the last one is taken.
  await phone.getByRole('button', { name: '确认', exact: true }).last().tap()
}

test('a sale that is sent from the list of parcels can come back, but no longer be cancelled; taking the parcel back turns that round', async () => {
  const waiting = merchant.orders.find(({ parcel }) => parcel && !parcel.done)!
  const phone = await openSignedIn('boss', `pages/sell/detail/detail?id=${waiting.id}`)
  const order = pageOnTop(phone, 'pages/sell/detail/detail')
  await order.getByRole('button', { name: '取消订单' }).waitFor()
  await phone.goto(`#/${list}`)
  await pageOnTop(phone, list).getByPlaceholder('搜索').fill(waiting.showCode)
  await pageOnTop(phone, list).getByText('未发货').first().tap()
  const row = pageOnTop(phone, list).locator('.dated-card')
  // The search has to narrow the list to one row first, since `row` stands for every card and
  // reading or tapping it fails with several.
  await expect.poll(() => row.count()).toBe(1)
  await expect.poll(() => row.innerText()).toContain('未发货')
  // Without the exact match this would also find the state 未发货, which contains the same
  // characters.
  await row.getByText('发货', { exact: true }).tap()
  const { name, codeName } = merchant.customers.find(({ customerId }) => customerId === waiting.customerId)!
  await confirm(phone, `确认发货？ ${name}(${codeName})`)
  // The row shows at once who has sent the parcel, and when.
  await expect.poll(() => row.innerText()).toMatch(/已发货[^]*发货:[^]*林婉清/)
  expect(await row.getByRole('button', { name: '发货' }).count()).toBe(0)

  await row.tap()
  await tapAt(phone, detail, waiting.showCode)
  await order.getByRole('button', { name: '售后' }).waitFor()
  // Counting is sound only after the button for a sent order has appeared. Before that, a page
  // still loading would count zero too.
  expect(await order.getByRole('button', { name: '取消订单' }).count()).toBe(0)
  await order.getByRole('button', { name: '返回' }).tap()
  await tapAt(phone, detail, '取消发货')
  await confirm(phone, '取消发货')
  await pageOnTop(phone, detail).getByText('未发货').waitFor()
  await tapAt(phone, detail, waiting.showCode)
  await order.getByRole('button', { name: '取消订单' }).waitFor()
})

test('an item that comes by courier is received with its parcel', async () => {
  // The good must be on its way without belonging to a parcel or a transfer, as it would otherwise
  // have a parcel already and the form could not make its first.
  const coming = merchant.goods.find(
    (good) =>
      good.status === GoodStatusCode.IN_TRANSIT &&
      !good.deleteTime &&
      !merchant.parcels.some(({ lines }) => lines.some((line) => line.good === good)) &&
      !merchant.transfers.some(({ lines }) => lines.some((line) => line.good === good)),
  )!
  const phone = await openSignedIn('boss', `pages/logistics/edit/goods-logistics?goodId=${coming.id}`)
  const form = pageOnTop(phone, 'pages/logistics/edit/goods-logistics')
  await form.getByPlaceholder('请输入快递单号').fill('SF1234567890123')
  // Two digits are too few, so the save is refused with a message. The four digits filled in
  // afterwards pass.
  await form.getByPlaceholder('填写4位尾号可更新物流状态').fill('12')
  const save = () => form.getByText('保存', { exact: true }).tap()
  await reads(phone, '请填写手机号后四位', save)
  await form.getByPlaceholder('填写4位尾号可更新物流状态').fill('1234')
  // The answer gets lost, but the parcel exists, and must stay the only one.
  await loseAnswer(phone, 'AddLogisticsInfo', save)
  // Saves the same form again, as a user would who saw no answer. The form closes, so the repeat
  // counts as done.
  await save()
  await form.waitFor({ state: 'detached' })

  await phone.goto(`#/${list}`)
  const parcels = pageOnTop(phone, list)
  await parcels.getByRole('radio', { name: '收' }).tap()
  // The filter may match several cards, but the tap below fails unless it finds a single one. A
  // second parcel from the repeated save would show up there.
  const row = parcels.locator('.dated-card', { hasText: 'SF1234567890123' })
  await row.getByText('收货', { exact: true }).tap()
  await phone.getByRole('option', { name: '直接上架' }).tap()
  await expect.poll(() => row.innerText()).toContain('已收货')
  const ask = await askAs(phone)
  // Putting the good straight on the shelf was chosen above, so the server must have moved it out
  // of transit.
  expect(await ask('Product/GetProductDetails', { id: coming.id })).toMatchObject({ status: GoodStatusCode.ON_SHELF })
})

test("a customer's return is received in the list of parcels, and waits for the shelf", async () => {
  const sent = merchant.afterSales.find(({ kind, parcel }) => kind === 1 && !parcel!.done)!
  const { name, codeName } = merchant.customers.find(({ customerId }) => customerId === sent.order.customerId)!
  const phone = await openSignedIn('boss', list)
  await pageOnTop(phone, list).getByRole('radio', { name: '收' }).tap()
  await tapAt(phone, list, '销售退货')
  const row = pageOnTop(phone, list).locator('.dated-card', { hasText: name })
  // The filter goes by the customer's name, so the tap relies on one open return of this customer
  // in the list.
  await row.getByText('收货', { exact: true }).tap()
  await confirm(phone, `${name}(${codeName})`)
  await expect.poll(() => row.innerText()).toContain('已收货')
  const ask = await askAs(phone)
  const { id } = sent.lines[0]!.line.good
  // Unlike the item received above, no choice of a shelf is offered here, and the good ends up
  // waiting.
  expect(await ask('Product/GetProductDetails', { id })).toMatchObject({ status: GoodStatusCode.WAITING })
})

test('a corrected parcel keeps its video', async () => {
  const { id, shipment } = merchant.parcels.find((parcel) => parcel.shipment?.expressNo)!
  // Opens the app without the form, because the video has to be stored before the form loads the
  // parcel.
  const phone = await openPhone('sandbox', { user: 'boss' })
  const ask = await askAs(phone)
  const media = async () => (await ask('Logistics/GetLogisticsDetails', { id })).shipment.imgUrlList
  // The stored shipment and the request name the same values differently, so they are renamed here
  // to be sent back unchanged.
  const { mode: deliveryType, expressNo: expressOddNumber, tailNumber: mobileTailNumber, imgUrl: imgurl } = shipment!
  const sent = { deliveryType, expressOddNumber, mobileTailNumber, imgurl, remarks: '' }
  await ask('Logistics/SaveLogisticsinfo', { id: shipment!.id, ...sent, videoUrl: '/storage/parcel.mp4' })
  const before = await media()
  // Makes sure that there is a second entry to lose. Without it, the comparison at the end would
  // say nothing about the video.
  expect(before.map(({ type }: Media) => type)).toEqual([1, 2])

  const form = 'pages/logistics/edit/logistics'
  await phone.goto(`#/${form}?id=${id}&shipmentId=${shipment!.id}&type=销售发货`)
  // Only the remark is changed, so a difference in the media afterwards would come from the form
  // itself.
  await row(phone, '物流备注', form).getByRole('textbox').fill('周六来取')
  await saved(phone, 'SaveLogisticsinfo', () => press(phone, '保存'))
  expect(await media()).toEqual(before)
})
