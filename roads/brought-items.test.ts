/*
 * Follows goods that belong to customers through an appraisal: describing them, collecting the
 * fee, printing labels, cancelling and editing. The first test creates an order with two watches
 * and follows its money from the cash account to the customer's wallet. The second edits an item
 * of a seeded order and checks that the item, its labels and the order all follow. The small
 * helpers expect a certain page on top, so their order matters.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { addPhoto, atTop, back, collectCash, press, reads, row, saved, showsAt, tapAt } from './hands'
import { answerTo, openPhone, openSignedIn, pageOnTop } from './phone'

/**
 * Each path serves twice: to open a page by its address, and to recognise it when it is on top.
 */
const [form, editor, order, item, cancel, customer, wallet, accounts] = [
  'authenticate/edit/edit',
  'authenticate/edit/out-product',
  'authenticate/detail/detail',
  'authenticate/detail/out-product-detail',
  'authenticate/cancel/cancel',
  'customer/detail/detail',
  'customer/wallet/list',
  'settlement-account/list/list',
]
/**
 * The same customer is picked by name in the form and opened by id afterwards.
 */
const { customerId, name } = seededWorld().merchants[0]!.customers[3]!

/**
 * A change of the hash alone doesn't load the document again. Going through a blank page does, so
 * the app starts afresh and shows current data.
 */
async function open(phone: Page, page: string) {
  await phone.goto('about:blank')
  await phone.goto(`#/pages/${page}`)
}
/**
 * Leaves the phone on the accounts page, so the caller has to open its own page afterwards.
 * Everything but digits, point and minus is removed before the conversion: "¥1,200.50" becomes
 * 1200.5.
 */
async function cash(phone: Page) {
  await open(phone, accounts)
  return Number(
    (
      await pageOnTop(phone, accounts)
        .locator('[role=link]')
        .filter({ hasText: '收银台' })
        .locator('dd')
        .first()
        .innerText()
    ).replace(/[^\d.-]/g, ''),
  )
}
/**
 * Begins and ends on the order form, so it can be called once for each watch. The category is
 * chosen in two steps, the group first and then the kind within it.
 */
async function describe(phone: Page, watch: string) {
  await tapAt(phone, form, '添加外部商品')
  await addPhoto(phone, editor)
  await row(phone, '名称', editor).getByRole('textbox').fill(watch)
  await row(phone, '品牌', editor).locator('.picker-layout').tap()
  await pageOnTop(phone, 'picker-pages/brand').getByText('劳力士').first().tap()
  await row(phone, '品类', editor).locator('.picker-layout').tap()
  await tapAt(phone, editor, '腕表', '机械表')
  await press(phone, '确认添加', editor)
  await atTop(phone, form)
}

test('a customer has two watches appraised and gets a label for one; when she takes them back, her money is in her wallet', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  // Read before the order exists, because the seeded balance isn't known here. Only the difference
  // of 200 is checked.
  const before = await cash(phone)
  await open(phone, `${form}?type=2`)
  await tapAt(phone, form, '鉴定中')
  await row(phone, '鉴定客户', form).locator('.picker-layout').tap()
  await pageOnTop(phone, 'picker-pages/customer').getByText(name).first().tap()
  await row(phone, '鉴定周期', form).getByRole('textbox').fill('3')
  await describe(phone, '日志型 36')
  await describe(phone, '探险家')
  await tapAt(phone, form, '鉴定收入')
  // Each watch has its own fee field, so both are filled: 100 and 100 make the 200 that is
  // collected next.
  for (const at of [0, 1])
    await pageOnTop(phone, form).getByRole('group', { name: '鉴定收入' }).nth(at).getByRole('textbox').fill('100')
  await collectCash(phone, '200')
  await saved(phone, 'AddExternalAppraisal', () => press(phone, '确认新增', form))
  await expect.poll(() => cash(phone)).toBe(before + 200)

  await open(phone, `${customer}?id=${customerId}`)
  await tapAt(phone, customer, '业务记录')
  await pageOnTop(phone, customer).getByText('日志型 36').first().tap()
  await tapAt(phone, order, '日志型 36')
  await tapAt(phone, item, '打印')
  const label = await answerTo<{ imageUrl: string }>(phone, 'PrintAppriseOuterProductImage', () =>
    pageOnTop(phone).getByRole('option').first().tap(),
  )
  expect(label.data.imageUrl).toContain('/labels/')

  await open(phone, `${customer}?id=${customerId}`)
  await tapAt(phone, customer, '业务记录')
  await pageOnTop(phone, customer).getByText('日志型 36').first().tap()
  await press(phone, '更多操作', order)
  await tapAt(phone, order, '取消鉴定单')
  await tapAt(phone, cancel, '请选择取消原因', '客户原因', '确认取消')
  await showsAt(phone, order, '已取消')
  await open(phone, `${wallet}?id=${customerId}`)
  // The whole fee for both watches is credited, not just that for the one which got a label.
  await showsAt(phone, wallet, /\+¥200取消鉴定单/)
  await pageOnTop(phone, wallet)
    .getByText(/^取消鉴定单/)
    .tap()
  // The wallet's record leads back to the cancelled order. The second watch is looked for, as the
  // first was used to find the order before.
  await showsAt(phone, order, /已取消.*探险家/)
})

test('an item of a running order is described anew, with a channel that is added on the way, and gets the labels of its new category', async () => {
  const phone = await openSignedIn('boss', 'pages/authenticate/list/list')
  await tapAt(phone, 'authenticate/list/list', '外部', '菱格链条口盖包')
  await tapAt(phone, order, '菱格链条口盖包')
  await tapAt(phone, item, '打印')
  // The label for bags is offered first, so that the different choice after the edit proves
  // something.
  await tapAt(phone, 'modal/simple-picker', /箱包大标签/)
  await back(phone, 'print-setPrinter')
  await press(phone, '编辑外部商品', item)
  await row(phone, '品类', editor).locator('.picker-layout').tap()
  await tapAt(phone, editor, '腕表', '机械表')
  await tapAt(phone, editor, '新增')
  await pageOnTop(phone, 'channel/edit').getByRole('textbox').fill('免税店')
  await press(phone, '保存', 'channel/edit')
  // The new channel is not only added to the choices but already selected when the editor comes
  // back.
  await pageOnTop(phone, editor).getByRole('button', { name: '免税店', pressed: true }).waitFor()
  const price = row(phone, '客户购入价格', editor).getByRole('textbox')
  await price.fill('0')
  // Zero is refused with a message, and the editor stays open for the next price.
  await reads(phone, '购入价格不可为0', () => press(phone, '确认编辑', editor))
  await price.fill('36500.5')
  await press(phone, '确认编辑', editor)
  await showsAt(phone, item, /¥36500.5\/购入购入渠道免税店/)
  await tapAt(phone, item, '打印')
  // Anchored at both ends: the template for watches is the only one left, without that for bags.
  await showsAt(phone, 'modal/simple-picker', /^打印模版腕表吊牌取消$/)
  await tapAt(phone, 'modal/simple-picker', '取消')
  await phone.reload() // what the page was opened with is older
  await showsAt(phone, item, /¥36500.5\/购入购入渠道免税店/)
  await back(phone, item)
  // The order beneath was opened before the edit and has to show the new channel and price too.
  await showsAt(phone, order, /免税店.*36500.5/)
})
