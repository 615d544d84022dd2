import { expect, test } from 'vitest'
import type { CheckItem } from '@/models/count'
import { seededWorld } from '../../sandbox/seed/world'
import { agree, open, showsAt, tapAt } from '../hands'
import { answerTo, askAs, loseAnswer, openPhone, pageOnTop } from '../phone'

const [home] = seededWorld().merchants[0]!.warehouses
const detail = 'stock-counting/detail'
const confirm = 'modal/confirm'

/** Opens a stock count that a colleague has begun. */
async function openPlan() {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const ask = await askAs(phone, 'chenhao')
  await ask('StockCheck/AddCheckPlanInfo', { lockStatus: 2, warehouseId: [home!.warehouseId] })
  const {
    list: [{ id }],
  } = await ask('StockCheck/GetCheckPlanDataList', { pageIndex: 1, pageSize: 1 })
  await open(phone, detail, { id })
  await pageOnTop(phone, detail).locator('.count-line').first().waitFor()
  return { phone, ask, id }
}

test('a count that a colleague has made meanwhile stays, unless the user says otherwise', async () => {
  const { phone, ask, id } = await openPlan()
  const lines = async (): Promise<CheckItem[]> => (await ask('StockCheck/GetCheckList', { id, pageIndex: -1 })).list
  const [agreed, kept, changed] = (await lines()).filter(({ productInfo }) => productInfo.quantity === 1)

  for (const [line, quantity] of [
    [agreed, '1'],
    [kept, '0'],
    [changed, '0'],
  ] as const)
    await ask('StockCheck/SaveCheckInfo', { id: line!.id, quantity, remark: '在陈浩处' })
  const find = (line = agreed!) =>
    pageOnTop(phone, detail)
      .locator('.count-line', { hasText: line.productInfo.showCode })
      .getByText('盘到', { exact: true })
      .tap()
  await find()
  await showsAt(phone, detail, /1\/实盘员工名称陈浩盘点备注在陈浩处/)
  await find(kept)
  await showsAt(phone, confirm, '实盘0件，在陈浩处')
  await agree(phone, '保留对方的')
  await showsAt(phone, detail, /0\/实盘1\/盘亏员工名称陈浩/)
  await find(changed)
  await tapAt(phone, confirm, '以我的为准')

  const counts = async () =>
    (await lines())
      .filter(({ id }) => [agreed, kept, changed].some((line) => line!.id === id))
      .map(({ productInfo: { operator, actualQuantity, remark } }) => [operator === '陈浩', actualQuantity, remark])
  await expect.poll(counts).toEqual([
    [true, 1, '在陈浩处'],
    [true, 0, '在陈浩处'],
    [false, 1, '在陈浩处'],
  ])
})

test('a line that was counted without an answer shows its count, and stays for whoever tries again', async () => {
  const { phone } = await openPlan()
  await answerTo(phone, 'GetCheckList', () => tapAt(phone, detail, '未盘'))
  const first = pageOnTop(phone, detail).locator('.count-line').first()
  const number = /\b60\d{6}\b/.exec(await first.innerText())![0]
  await loseAnswer(phone, 'SaveCheckInfo', () => first.getByText('盘到', { exact: true }).tap())
  await showsAt(phone, detail, /应盘1已盘/)
  expect((await first.innerText()).replace(/\s/g, '')).toMatch(new RegExp(`${number}.*1/实盘`))
})
