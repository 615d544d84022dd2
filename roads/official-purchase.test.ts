/*
 * Asks for the purchase of a new watch, once with an answer and once without. The first test
 * checks the way back after success, the second that a request whose fate is unknown isn't simply
 * sent again.
 */
import { expect, test } from 'vitest'
import { agree, atTop, open, press, row, showsAt, tapAt } from './hands'
import { loseAnswer, openSignedIn, pageOnTop } from './phone'
import { countSent } from './saving/saving'

const LIST = 'official-price/list/new-list'
const ITEM = 'official-price/detail/detail'
const FORM = 'official-price/purchase/purchase'

test('a new watch is asked for; from there the way back leads to the watch, not to the form', async () => {
  const phone = await openSignedIn('boss', `pages/${LIST}`)
  await tapAt(phone, LIST, '钟表', '劳力士')
  await pageOnTop(phone, LIST).locator('.rank-row', { hasText: '劳力士' }).first().tap()
  await press(phone, '我要采购', ITEM)
  // Pressed with the price still missing, to see that the form asks for it.
  await press(phone, '确认采购', FORM)
  await showsAt(phone, FORM, '请输入预期采购单价')
  await row(phone, '预期采购单价').getByRole('textbox').fill('68000')
  await press(phone, '确认采购', FORM)
  await showsAt(phone, 'official-price/success', '专属客服')
  // The form must be gone from the history: one step back from the success page reaches the watch,
  // the next one the list.
  await phone.goBack()
  await atTop(phone, ITEM)
  await phone.goBack()
  await atTop(phone, LIST)
})

test('what was asked for, and got no answer, is not asked for again without a question', async () => {
  const phone = await openSignedIn('boss', `pages/${LIST}`)
  // Counting starts before the first press, so the request that gets no answer is included.
  const sent = countSent(phone, 'AddPurchaseRecord')
  await open(phone, FORM, { product: { productId: '1', productName: '', price: 68000, categoryId: 1 } })
  await row(phone, '采购成色').locator('.picker-layout').tap()
  await pageOnTop(phone, FORM).getByRole('option').first().tap()
  await row(phone, '预期采购单价').getByRole('textbox').fill('68000')
  await loseAnswer(phone, 'AddPurchaseRecord', () => press(phone, '确认采购', FORM))
  await press(phone, '确认采购', FORM)
  await showsAt(phone, 'modal/confirm', '可能已经提交')
  await agree(phone, '取消')
  await atTop(phone, FORM)
  // The second press led to a question and was cancelled, so the count stays at 1.
  expect(sent()).toBe(1)
})
