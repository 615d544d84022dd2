import { expect, test } from 'vitest'
import type { CheckItem } from '@/models/count'
import { seededWorld } from '../sandbox/seed/world'
import { press, reads, showsAt } from './hands'
import { askAs, openPhone, openSignedIn, pageOnTop, pass, swipe } from './phone'

const reading = 'pages/stock-counting/rfid-list'
const result = 'pages/stock-counting/rfid-result-list'
const detail = 'pages/stock-counting/detail'

/** A count of one warehouse has begun. */
async function beginCount() {
  // Only the development build has a reader stand-in, so this opens the sweep's app.
  const phone = await openPhone('roads/sweep/', { user: 'boss' })
  const ask = await askAs(phone)
  await ask('StockCheck/AddCheckPlanInfo', {
    lockStatus: 1,
    warehouseId: [seededWorld().merchants[0]!.warehouses[0]!.warehouseId],
  })
  const {
    list: [{ id }],
  } = await ask('StockCheck/GetCheckPlanDataList')
  return { phone, ask, id }
}

test('a shop is counted by its tags: only what the reader did not see is left', async () => {
  const { phone, ask, id } = await beginCount()
  const linesOf = async (query: object): Promise<CheckItem[]> =>
    (await ask('StockCheck/GetCheckList', { id, pageIndex: 1, pageSize: 999, ...query })).list
  const planned = await linesOf({})
  const tags: string[] = await (await phone.request.get('/sandbox/tags')).json()
  const unseen = planned.filter(({ productInfo }) => !tags.some((tag) => tag.endsWith(productInfo.id)))
  expect(unseen).toHaveLength(2)
  const known: CheckItem[] = await ask('StockCheck/GetRFIDCheckList', {
    id,
    productIds: tags.map((tag) => tag.slice(16)),
  })
  await phone.request.post('/sandbox/next', { data: { path: 'GetRFIDCheckList', code: 500, msg: '服务器繁忙' } })

  await phone.goto(`roads/sweep/#/${detail}?id=${id}`)
  await press(phone, 'RFID盘点', detail)
  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, `已识别${known.length}件商品`)
  await phone.keyboard.press('F9') // the trigger
  await showsAt(phone, result, `${known.length}已盘`)
  await phone.keyboard.press('F9') // the trigger does nothing on this page
  await press(phone, '继续盘点', result)
  await phone.getByRole('button', { name: '继续识别' }).tap()

  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, `已识别${known.length}件商品`)
  await press(phone, '返回', reading)
  await showsAt(phone, 'pages/modal/confirm', '还没有保存')
  await phone.keyboard.press('F9') // nor while a question is open
  await press(phone, '取消', 'pages/modal/confirm')
  await press(phone, '停止识别', reading)
  await pageOnTop(phone, result).getByRole('button', { name: '修改' }).first().tap()
  await phone.getByRole('textbox', { name: '实盘数量' }).fill('0')
  await phone.getByRole('button', { name: '确认修改' }).tap()
  await showsAt(phone, result, '1盘亏')
  await swipe(phone, [10, 400], [300, 410])
  await showsAt(phone, 'pages/modal/confirm', '直接退出将不保留此次盘点结果')
  await phone.goBack() // closes only the question
  await press(phone, '使用结果', result)
  await showsAt(phone, detail, '2未盘')
  expect((await linesOf({ status: 2 })).map((line) => line.id)).toEqual(unseen.map((line) => line.id))
  expect(await linesOf({ checkItemsStatus: 2 })).toHaveLength(1)

  await press(phone, 'RFID盘点', detail)
  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, `已识别${known.length}件商品`)
  await press(phone, '停止识别', reading)
  await showsAt(phone, result, '0盘亏') // what was missing is there
  await ask('StockCheck/SaveCheckPlanInfo', { id })
  await reads(phone, '该盘点已结束', () => press(phone, '使用结果', result))
})

test('tags that wait for reception are not dropped without a question', async () => {
  const { phone, id } = await beginCount()
  await phone.goto(`roads/sweep/#/${detail}?id=${id}`)
  await press(phone, 'RFID盘点', detail)
  await phone.route('**/GetRFIDCheckList', (route) => route.abort())
  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, '个标签等待识别')
  await press(phone, '返回', reading)
  await showsAt(phone, 'pages/modal/confirm', '还没有保存')
})

test("a reader's trigger that is pulled twice hands the goods over once", async () => {
  const { phone, id } = await beginCount()
  await phone.goto(`roads/sweep/#/${reading}?id=${id}`)
  await phone.route('**/GetRFIDCheckList', (route) => route.abort())
  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, '个标签等待识别')
  await phone.unroute('**/GetRFIDCheckList')
  await phone.request.post('/sandbox/next', { data: { path: 'GetRFIDCheckList', delay: 1000, times: 2 } })
  await phone.keyboard.press('F9')
  await phone.keyboard.press('F9')
  await showsAt(phone, result, '已盘')
  await pass(phone, 1500)
  expect(await phone.locator(`[data-path="${result}"]`).count()).toBe(1)
})

test('a phone without a reader says so', async () => {
  const phone = await openSignedIn('boss', `${reading}?id=1`)
  await showsAt(phone, reading, '没有找到RFID读写器')
  await press(phone, '开始识别', reading)
  await showsAt(phone, reading, '没有找到RFID读写器')
})
