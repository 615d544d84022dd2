/*
 * Two phones hold the same item in an open settlement form, and only the first to confirm gets it
 * settled. Both forms are opened before either is confirmed, because the second phone has to hold
 * an item that was still waiting when its form was opened.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { waitingItems } from '../../sandbox/store/settlements'
import { agree, atTop, giveUp, openTwo, showsAt, tapAt } from '../hands'
import { answerTo, pageOnTop } from '../phone'

const merchant = seededWorld().merchants[0]!

test('an owner is paid once for her goods; who comes second is told which of them, and keeps the memo', async () => {
  const [{ good }] = waitingItems(merchant) as [ReturnType<typeof waitingItems>[0]]
  const [first, second] = await openTwo('pages/settle/list')
  const card = (phone: Page) => pageOnTop(phone, 'settle/list').locator('.dated-card').filter({ hasText: good.name })
  for (const phone of [first, second]) await card(phone).getByRole('button', { name: '结款' }).tap()
  await pageOnTop(second, 'settle/add').locator('textarea').fill('月底付')
  expect((await answerTo(first, 'AddSettlementOrder', () => tapAt(first, 'settle/add', '确认新增'))).code).toBe(200)
  await tapAt(second, 'settle/add', '确认新增')
  // The refusal names the goods that were removed from the order, and the memo typed before must
  // outlive it.
  await showsAt(second, 'modal/confirm', /已无需在本单结款，已从本单移除：.+请核对/)
  await agree(second, '知道了')
  expect(await pageOnTop(second, 'settle/add').locator('textarea').inputValue()).toBe('月底付')
  await giveUp(second, 'settle/add')
  await atTop(second, 'settle/list')
  // The test doesn't reload the list, so the card has to leave it by itself.
  await card(second).waitFor({ state: 'detached' })
})
