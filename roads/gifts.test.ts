/*
 * Two browser tests, signed in as the user boss, that take a gift and a sale channel through their
 * whole life: added, changed, stopped and deleted. The shared helpers tap buttons by name and wait
 * for pages, while the tests look up rows and fields on the page on top. The steps of a test build
 * on the record that its former steps left, so they can't be reordered or run alone. Most results
 * are read from the list, where a row has to appear, vanish or stand under another heading.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addPhoto, atTop, findByHand, press, reads } from './hands'
import { loseAnswer, openSignedIn, pageOnTop } from './phone'

const MANAGER = 'pages/gift/gift-manager'
const row = (phone: Page, name: string) => pageOnTop(phone).locator('.dated-card').filter({ hasText: name })

test('a gift is added, keeps the stock that a colleague sets while its memo is written, and is stopped, enabled and deleted', async () => {
  const phone = await openSignedIn('boss', MANAGER)
  await press(phone, '新增')
  await addPhoto(phone)
  await pageOnTop(phone).getByPlaceholder('最长支持24个字').fill('羊绒围巾')
  const count = pageOnTop(phone).getByPlaceholder('请输入', { exact: true })
  // One more than the upper limit in the message, so saving is refused and the form stays open for
  // the valid 20.
  await count.fill('1000000')
  await reads(phone, '赠品数量 1-999999', () => press(phone, '保存'))
  await count.fill('20')
  await loseAnswer(phone, 'AddGiftInfo', () => press(phone, '保存'))
  await findByHand(phone, 'gift/gift-add', '羊绒围巾')
  await atTop(phone, MANAGER)
  await row(phone, '羊绒围巾').waitFor()
  // `count` doesn't wait, so the line before has to. Exactly one row shows that losing the answer
  // did not lead to a second gift.
  expect(await row(phone, '羊绒围巾').count()).toBe(1)

  await row(phone, '羊绒围巾').getByText('羊绒围巾').tap()
  await press(phone, '编辑')
  // The form was opened while the stock was 20 and is saved after the colleague has set 7. If
  // saving sent the old number along, the detail page would show 20 again.
  await pageOnTop(phone).locator('textarea').fill('A&B=1')
  const colleague = await openSignedIn('boss', MANAGER, { sharing: phone })
  await row(colleague, '羊绒围巾').getByText('修改库存').tap()
  await pageOnTop(colleague).getByRole('textbox', { name: '数量' }).fill('7')
  await press(colleague, '确认修改')
  await row(colleague, '羊绒围巾').getByText('x 7/剩余库存').waitFor()
  await press(phone, '保存')
  await atTop(phone, 'pages/gift/gift-detail')
  await pageOnTop(phone).getByText('A&B=1').waitFor()
  await pageOnTop(phone).getByText('x 7/剩余库存').waitFor()

  // It is stopped and enabled again on its page, then in the list.
  const moves = async (button: Locator, tab: string) => {
    await button.tap()
    await atTop(phone, MANAGER)
    // The row must leave the present tab first. Otherwise the last wait could be met by the old
    // row, before the other tab is shown.
    await row(phone, '羊绒围巾').waitFor({ state: 'detached' })
    await pageOnTop(phone).getByText(tab).tap()
    await row(phone, '羊绒围巾').waitFor()
  }
  const button = (name: string) => pageOnTop(phone).getByRole('button', { name })
  const inRow = (name: string) => row(phone, '羊绒围巾').getByRole('button', { name })
  await moves(button('停用赠品'), '停用赠品')
  await row(phone, '羊绒围巾').getByText('羊绒围巾').tap()
  await moves(button('启用赠品'), '启用赠品')
  await moves(inRow('停用'), '停用赠品')
  await moves(inRow('启用'), '启用赠品')
  await row(phone, '羊绒围巾').getByText('羊绒围巾').tap()
  await press(phone, '更多操作')
  await pageOnTop(phone).getByText('删除赠品').tap()
  await atTop(phone, MANAGER)
  await row(phone, '羊绒围巾').waitFor({ state: 'detached' })
})

test('a sale channel is added, moved and stopped; one with orders stays', async () => {
  const LIST = 'pages/sell/sale-channel/list'
  const phone = await openSignedIn('boss', LIST)
  const pickGroup = async (name: string) => {
    await pageOnTop(phone).locator('.picker-layout').tap()
    await pageOnTop(phone).getByRole('dialog').getByText(name, { exact: true }).tap()
  }
  const names = () => pageOnTop(phone).locator('.vnx-index-list').innerText()
  await press(phone, '新增')
  await pickGroup('门店')
  await pageOnTop(phone).getByPlaceholder('最长支持10个字').fill('商场快闪')
  await press(phone, '保存')
  await atTop(phone, LIST)
  // `[^]*` also spans line breaks, so the pattern checks the order in the whole list: the new
  // channel stands after the heading of its own group and before the next one.
  await expect.poll(names).toMatch(/门店[^]*商场快闪[^]*直播/)

  await press(phone, '编辑商场快闪')
  await pickGroup('直播')
  await pageOnTop(phone).getByRole('switch').tap()
  await press(phone, '保存')
  await atTop(phone, LIST)
  await expect.poll(names).toMatch(/直播[^]*商场快闪[^]*私域/)
  await press(phone, '编辑商场快闪')
  // The form is opened afresh here, so this reads the saved state of the switch and not the tap
  // from before.
  expect(await pageOnTop(phone).getByRole('switch').getAttribute('aria-checked')).toBe('false')
  await press(phone, '删除')
  await press(phone, '确认删除')
  await atTop(phone, LIST)
  await expect.poll(names).not.toContain('商场快闪')

  await press(phone, '编辑微信朋友圈')
  await press(phone, '删除')
  await reads(phone, '该途径下有关联订单，不可删除', () => press(phone, '确认删除'))
})
