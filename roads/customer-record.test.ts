/*
 * Each test signs in on a phone, works on customers of the first seeded merchant through the
 * pages, and checks the result on another page or through the API. Requests made with askAs
 * prepare what would take long by hand or read what the pages don't show. The constants at the top
 * name one customer whom the edit and freezing tests share, while the reminder test looks for one
 * of its own.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { atTop, press, row, saved, showsAt, tap } from './hands'
import { askAs, loseAnswer, openSignedIn, pageOnTop } from './phone'

const [merchant] = seededWorld().merchants
/**
 * The customer must have something in choosable. The edit test compares that list afterwards, and
 * with an empty one a loss would go unnoticed.
 */
const { customerId: id, name, mobile, choosable } = merchant!.customers.find(({ choosable }) => choosable.length)!
const DETAIL = `pages/customer/detail/detail?id=${id}`

test('a peer who is created for a sale is picked at once, and only once when the answer was lost', async () => {
  const phone = await openSignedIn('boss', 'pages/sell/edit/edit?from=home')
  await tap(phone, '准确填写有助于生成客户画像')
  await tap(phone, '同行', '创建客户')
  await row(phone, '类型').getByRole('radio', { name: '同行', checked: true }).waitFor()
  await pageOnTop(phone).getByPlaceholder('请输入名称').fill('沈清如')
  await pageOnTop(phone).getByPlaceholder('后 4 位自动填充为编号').fill('13912345678')
  await tap(phone, '请选择所属门店')
  await pageOnTop(phone).getByRole('dialog').getByText(merchant!.shops[0]!.shopName).tap()
  await tap(phone, '请选择客户来源')
  await tap(phone, '朋友介绍')
  await atTop(phone, 'pages/customer/edit/edit')
  const ask = await askAs(phone)
  const { shopId, customerSource } = merchant!.customers[0]!
  // Twenty namesakes with the codes 1 to 20 exist before the form is saved. The sale therefore
  // can't find its buyer by the name alone and has to end up with the one whose code is 5678, the
  // last four digits of the number typed above.
  for (let at = 1; at <= 20; at++)
    await ask('Customers/AddCustomerInfo', { name: '沈清如', codeName: String(at), shopId, customerSource })
  await loseAnswer(phone, 'AddCustomerInfo', () => tap(phone, '保存'))
  await atTop(phone, 'pages/sell/edit/edit')
  await pageOnTop(phone).getByText('沈清如(5678)').waitFor()
})

test("an edit leaves alone what its form doesn't show", async () => {
  const boss = await openSignedIn('boss', DETAIL)
  const ask = await askAs(boss)
  // The position in the arguments becomes the order, counted from 1: askFor('801', '802') sends
  // 801 with sort 1 and 802 with sort 2.
  const askFor = (...fields: string[]) =>
    ask(
      'Merchant/SaveConfigInfoById',
      fields.map((field, at) => ({ id: field, sort: at + 1 })),
    )
  const account = '招商银行 6214'
  // The account is stored through the API before the form is used, so the later comparison can
  // tell whether saving the form has wiped it.
  await ask('Customers/SaveCustomerInfo', { id, account })
  // Goes from the customer's page into the form, changes the remark and waits until the page shows
  // it again. It starts and ends on the same page, so it can be run on any phone that has this
  // page open.
  const remark = async (phone: Page, text: string) => {
    await pageOnTop(phone).getByRole('button', { name: '更多操作' }).tap()
    await tap(phone, '修改')
    await pageOnTop(phone).getByPlaceholder('请输入客户备注').fill(text)
    await tap(phone, '保存')
    await atTop(phone, 'pages/customer/detail/detail')
    await pageOnTop(phone).getByText(text).waitFor()
  }
  await askFor('801')
  await remark(boss, '只收全新')
  // The second phone shares the first one's world: its remark is later read back through the first
  // phone's requests.
  await remark(await openSignedIn('sales', DETAIL, { sharing: boss }), '周末到店')
  await askFor('801', '802')
  // Both edits were saved before this, so the remark is that of the second one, while the other
  // fields must still have the values from before the first. Fields not named here are not
  // compared.
  expect(await ask('Customers/GetCustomerInfo', { id })).toMatchObject({
    name,
    mobile,
    account,
    choosable,
    remark: '周末到店',
  })
})

test("a reminder for today shows in the list and in the customer's page, until it is taken back there", async () => {
  const phone = await openSignedIn('boss', 'pages/customer/list/list')
  // A customer without any follow-up starts with no clock in the list, and his page will then
  // contain the new entry alone.
  const { name } = merchant!.customers.find(({ follows }) => !follows.length)!
  const row = pageOnTop(phone).locator('[role=link]').filter({ hasText: name })
  const clocks = () => row.locator('h2 .base-icon').count()
  // Counting doesn't wait. Without waiting for the row first, a list that is still loading would
  // also give 0.
  expect(await row.waitFor().then(clocks)).toBe(0)
  await row.getByText('跟进').tap()
  await tap(phone, '请选择跟进类型')
  await tap(phone, '电话回访')
  await pageOnTop(phone).getByPlaceholder('请填写跟进内容').fill('约了今晚看包')
  await pageOnTop(phone).getByRole('switch').tap()
  await tap(phone, '保存')
  await expect.poll(clocks).toBe(1)

  await row.getByText(name).tap()
  await pageOnTop(phone).getByText('跟进闹钟').waitFor()
  await pageOnTop(phone).getByText('跟进记录', { exact: true }).first().tap()
  await pageOnTop(phone).getByText('约了今晚看包').waitFor() // fails if there are two
  await pageOnTop(phone).locator('.edit').tap()
  await pageOnTop(phone).getByRole('switch', { checked: true }).tap()
  await tap(phone, '保存')
  await atTop(phone, 'pages/customer/detail/detail')
  await pageOnTop(phone).getByText('跟进闹钟').waitFor({ state: 'detached' })
  await pageOnTop(phone).getByRole('button', { name: '返回' }).tap()
  // The list was left open underneath, so it must learn of the change made in the customer's page.
  await expect.poll(clocks).toBe(0)
})

test('a frozen customer buys nothing until he is thawed', async () => {
  const phone = await openSignedIn('boss', DETAIL)
  const ask = await askAs(phone)
  // Counts the hits for the customer's name in the list from which buyers are selected. The
  // expected 0 and 1 rely on nobody else matching this name.
  const found = async () =>
    (await ask('Customers/GetCustomersSelectList', { pageIndex: 1, keyWords: name })).list.length
  // The same word is on the menu entry and on the button that confirms it, so one argument serves
  // for both taps.
  const turn = async (way: string) => {
    await pageOnTop(phone).getByRole('button', { name: '更多操作' }).tap()
    await tap(phone, way)
    await press(phone, way, 'modal/confirm')
  }
  await turn('冻结')
  await pageOnTop(phone).getByText('该客户已冻结').waitFor()
  expect(await found()).toBe(0)
  await turn('解冻')
  await pageOnTop(phone).getByText('该客户已冻结').waitFor({ state: 'detached' })
  expect(await found()).toBe(1)
})

test('what a new customer is looking for is seen in the form, and in his portrait', async () => {
  const phone = await openSignedIn('boss', 'pages/customer/edit/edit')
  const form = 'customer/edit/edit'
  const choose = async (label: string, option: string) => {
    await row(phone, label, form).locator('.picker-layout').tap()
    // The option's text can occur more than once on the page, so the last match in the document is
    // taken.
    await pageOnTop(phone).getByText(option, { exact: true }).last().tap()
  }
  await pageOnTop(phone, form).getByPlaceholder('请输入名称').fill('沈清如')
  await pageOnTop(phone, form).getByPlaceholder('后 4 位自动填充为编号').fill('13912345678')
  await choose('所属门店', merchant!.shops[0]!.shopName)
  await choose('客户来源', '朋友介绍')
  await choose('业务意向', '消费')
  await tap(phone, '寄卖')
  await pageOnTop(phone).locator('textarea').fill('黑色中号口盖包')
  await press(phone, '确认', 'customer/edit/business-intent')
  // In the form both intentions and the note follow each other without a gap. The portrait,
  // checked at the end, has one character between the intentions and may have more text before the
  // note.
  await showsAt(phone, form, /消费寄卖黑色中号口盖包/)
  // The code in the answer to the save is the only handle on the new customer, and the detail page
  // accepts it as its id.
  const { customerCode } = await saved<{ customerCode: string }>(phone, 'AddCustomerInfo', () =>
    press(phone, '保存', form),
  )
  await phone.goto(`#/pages/customer/detail/detail?id=${customerCode}`)
  await tap(phone, '客户画像')
  await showsAt(phone, 'customer/detail/detail', /消费.寄卖.*黑色中号口盖包/)
})
