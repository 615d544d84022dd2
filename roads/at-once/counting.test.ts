/*
 * Lets a colleague's work change a stock count while the boss's phone still shows the list as it
 * was, then taps the outdated card. In the first two tests askAs sends the colleague's changes
 * straight to the server, past the page, and the dialog and the list must then give the new
 * numbers. The last test ends a count whose answer is lost and repeats the tap, which by then
 * meets another count. Dialogs about the remaining count are answered with 取消, so that the list
 * can still show it.
 */
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { agree, open, showsAt } from '../hands'
import { askAs, loseAnswer, openSignedIn, pageOnTop } from '../phone'

const merchant = seededWorld().merchants[0]!

test('a stock count that looks forgotten is not deleted without a word while a colleague counts', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '进行中' })
  await card.waitFor()
  const ask = await askAs(phone)
  // The card is found by its text and the count by its status, so both must lead to the same one
  // for the numbers below to fit.
  const [{ id }] = (await ask('StockCheck/GetCheckPlanDataList', { status: 1, pageIndex: 1, pageSize: 1 })).list
  // actualQuantity is read before the next line counts one piece more: from 12, the dialog must
  // say 已盘13件 and the list 13实盘.
  const { list: lines, actualQuantity } = await ask('StockCheck/GetCheckList', { id, status: 2, pageIndex: 1 })
  await ask('StockCheck/SaveCheckInfo', { id: lines[0].id, quantity: '1', remark: '' })
  await card.getByText('删除').tap()
  // Agreeing to the first question does not delete yet; a second one with the colleague's number
  // has to follow.
  await agree(phone)
  await showsAt(phone, 'modal/confirm', `已盘${actualQuantity + 1}件`)
  await agree(phone, '取消')
  await showsAt(phone, list, `${actualQuantity + 1}实盘`)
})

test('who ends a stock count is told of missing goods only if colleagues have not counted them since', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const card = pageOnTop(phone, list).locator('.dated-card', { hasText: '进行中' })
  await card.waitFor()
  const ask = await askAs(phone)
  const [{ id, quantity }] = (await ask('StockCheck/GetCheckPlanDataList', { status: 1, pageIndex: 1, pageSize: 1 }))
    .list
  await card.getByText('结束盘点').tap()
  await showsAt(phone, 'modal/confirm', '当前有未盘点商品')
  await agree(phone, '取消')
  // The loop must leave no line uncounted, or the second tap would again bring the question about
  // missing goods.
  const { list: lines } = await ask('StockCheck/GetCheckList', { id, status: 2, pageIndex: -1 })
  for (const line of lines) await ask('StockCheck/SaveCheckInfo', { id: line.id, quantity: '1', remark: '' })
  await card.getByText('结束盘点').tap()
  await showsAt(phone, 'modal/confirm', '是否确认结束盘点')
  await agree(phone, '取消')
  // With a 1 saved for each line, the counted number must equal the quantity that was planned.
  await showsAt(phone, list, `${quantity}实盘`)
})

test('who tries to end a stock count again, because the answer got lost, is told that another one has taken its place', async () => {
  const list = 'stock-counting/list'
  const phone = await openSignedIn('boss', `pages/${list}`)
  const { name, warehouseId } = merchant.warehouses[0]!
  const ask = await askAs(phone)
  // A fresh count is added so that ending it leaves an older one to move up into its place.
  await ask('StockCheck/AddCheckPlanInfo', { warehouseId: [warehouseId], lockStatus: 2 })
  await open(phone, list)
  const first = pageOnTop(phone, list).locator('.dated-card').first()
  await expect.poll(() => first.innerText()).toContain(name)
  await loseAnswer(phone, 'SaveCheckPlanInfo', async () => {
    await first.getByText('结束盘点').tap()
    await showsAt(phone, 'modal/confirm', `${name}当前有未盘点商品`)
    await agree(phone)
  })
  // The locator is evaluated anew each time, so first now means the card that moved up. Its name
  // may be read only after this wait, or next would still be the ended count.
  await expect.poll(() => first.innerText()).not.toContain(name)
  const [next] = (await first.getByRole('heading').innerText()).split(',')
  await first.getByText('结束盘点').tap()
  await showsAt(phone, 'modal/confirm', `${next}当前有未盘点商品`)
})
