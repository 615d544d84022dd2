/*
 * Tests the forms for appraisal, maintenance and inspection when two phones save the same record,
 * or when the answer to a new one is lost. Records come from the seeded world, and small helpers
 * fill in the forms the way a user would, returning only when the form is on top again. The shared
 * `keepsBoth` and `makesOnce` run the regular cases. The three tests at the end open a record on
 * both phones first and save one after the other, so that the second always works from an old
 * state.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isFree } from '../../sandbox/store/goods'
import { seededWorld } from '../../sandbox/seed/world'
import { addPhoto, agree, atTop, collectCash, open, press, row, saved, showsAt, tapAt } from '../hands'
import { askAs, openPhone, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const merchant = seededWorld().merchants[0]!
const customer = merchant.customers[3]!
/**
 * The last record of its kind that is still running or waiting. The `!` holds only as long as the
 * seeded world has one for each kind and type asked for below.
 */
const orderOf = (kind: string, type: number) =>
  merchant.services.findLast(
    (one) => one.kind === kind && one.type === type && ['running', 'waiting'].includes(one.state),
  )!
/** An item that was never appraised or maintained. */
const bag = merchant.goods.find((good) => isFree(good) && good.identifyStatus === 5 && good.maintainStatus !== 3)!
/**
 * Only the fields that the pages are handed in their query, not the whole item from the store.
 */
const product = { id: bag.id, name: bag.name, showCode: bag.showCode, imgUrl: '' }

const [appraisal, outside] = [orderOf('appraisal', 1), orderOf('appraisal', 2)]
/**
 * The first item of the outside appraisal. Its id and the order's must belong together in the
 * query of `SaveOutProduct`.
 */
const [brought] = outside.items
// `one` is typed on the phone that loses its answer and saves again, `other` on the second phone.
// The two must be different fields, or the later save would replace the earlier text. The
// maintenance form runs for types 1 and 2; its pairs need `as [string, string]`, since `map` would
// widen them to `string[]`, which is no `Change`.
keepsBoth([
  {
    operation: 'SaveInteriorAppraisal',
    page: 'authenticate/edit/edit',
    query: { id: appraisal.id, type: 1 },
    one: ['鉴定周期', '9'],
    other: ['鉴定单备注', '客户周六来看'],
  },
  {
    operation: 'SaveExternalAppraisal',
    page: 'authenticate/edit/edit',
    query: { id: outside.id, type: 2 },
    one: ['鉴定周期', '9'],
    other: ['鉴定单备注', '客户周六来取'],
  },
  {
    operation: 'SaveOutProduct',
    page: 'authenticate/edit/out-product',
    query: { orderId: outside.id, product: { id: brought!.id, name: brought!.brought!.name, productImgList: [] } },
    button: '确认编辑',
    one: ['名称', '小号口盖包'],
    other: ['客户购入价格', '36000'],
  },
  ...[1, 2].map((type) => ({
    operation: 'SaveInnerMaintain',
    page: 'curing/maintain',
    query: { id: orderOf('maintenance', type).id, maintainType: 3, status: type },
    one: ['养护周期(天)', '9'] as [string, string],
    other: ['养护单备注', '表带另收'] as [string, string],
  })),
])

/**
 * Taps the options in the order given, each on the page that is on top by then. `page` is the form
 * itself when the choices open within it. The text may be part of a longer one, and the first
 * match is taken.
 */
async function pick(phone: Page, form: string, label: string, page: string, ...options: string[]) {
  await row(phone, label, form).locator('.picker-layout').tap()
  for (const option of options) await pageOnTop(phone, page).getByText(option).first().tap()
  await atTop(phone, form)
}
async function describe(phone: Page, form: string, editor: string, name: string) {
  await tapAt(phone, form, '添加外部商品')
  await addPhoto(phone, editor)
  await row(phone, '名称', editor).getByRole('textbox').fill(name)
  await pick(phone, editor, '品牌', 'picker-pages/brand', '劳力士')
  await pick(phone, editor, '品类', editor, '腕表', '机械表')
  // Only the editor for maintenance gets this choice; the one for appraisal is filled in without
  // it.
  if (editor.startsWith('curing')) await pick(phone, editor, '成色', editor, 'SA')
  await press(phone, '确认添加', editor)
  await atTop(phone, form)
}
async function appraise(phone: Page) {
  await tapAt(phone, 'authenticate/edit/edit', '鉴定中')
  await row(phone, '鉴定周期', 'authenticate/edit/edit').getByRole('textbox').fill('3')
}
async function maintain(phone: Page) {
  const form = 'curing/stock-add'
  await row(phone, '养护周期(天)', form).getByRole('textbox').fill('7')
  // The last option is the button that closes the choice of projects: without it `atTop` would not
  // find the form.
  await pick(phone, form, '养护项目', 'picker-pages/maintain-project', '皮面清洁', '确认')
}
/**
 * Takes the name first and gives back a function of the phone alone, as `fill` expects it. The
 * same name is passed as `found`, so that the new record can be recognised.
 */
const appraiseOutside = (name: string) => async (phone: Page) => {
  const form = 'authenticate/edit/edit'
  await appraise(phone)
  await pick(phone, form, '鉴定客户', 'picker-pages/customer', customer.name)
  await describe(phone, form, 'authenticate/edit/out-product', name)
}
const maintainOutside = (name: string) => async (phone: Page) => {
  const form = 'curing/stock-add'
  await describe(phone, form, 'curing/out-product', name)
  await pick(phone, form, '养护客户', 'picker-pages/customer', customer.name)
  await maintain(phone)
}
// Type 1 gets an item of the merchant in the query and is found by its name. Type 2 starts without
// one, so `fill` has to describe the item and choose its customer. `found` is needed in each case,
// because the user looks for the record himself after the lost answer.
makesOnce([
  {
    operation: 'AddInteriorAppraisal',
    page: 'authenticate/edit/edit',
    query: { type: 1, product },
    button: '确认新增',
    fill: appraise,
    found: bag.name,
  },
  {
    operation: 'AddExternalAppraisal',
    page: 'authenticate/edit/edit',
    query: { type: 2 },
    button: '确认新增',
    fill: appraiseOutside('日志型 36'),
    found: '日志型 36',
  },
  {
    operation: 'AddInnerMaintain',
    page: 'curing/stock-add',
    query: { type: 1, product },
    button: '确认新增',
    fill: maintain,
    found: bag.name,
  },
  {
    operation: 'AddOuterMaintain',
    page: 'curing/stock-add',
    query: { type: 2 },
    button: '确认新增',
    fill: maintainOutside('日志型 36'),
    found: '日志型 36',
  },
])

test('income that a colleague has booked meanwhile is shown before anything is saved, and stays', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const colleague = await openPhone('sandbox', { user: 'boss', sharing: phone })
  const ask = await askAs(phone)
  // Made by a direct request, not through the form: the test needs an appraisal with an income of
  // 100 that nobody has collected yet.
  await ask('Appraisal/AddInteriorAppraisal', {
    status: 2,
    serverType: 1,
    isTransfer: 2,
    startTime: '2026-12-01',
    cycle: '3',
    hasCost: 2,
    hasIncome: 1,
    products: [{ id: bag.id, cost: '', income: '100' }],
  })
  // The id is taken from the list, whose first row has to be the record just made.
  const [{ id }] = (await ask('Appraisal/GetAppraisalList', { type: 1, status: 2, sort: 1, select: {} })).list
  const form = 'authenticate/edit/edit'
  for (const each of [phone, colleague]) await open(each, form, { id, type: 1 })

  // Typed before the colleague collects, so this phone later saves from a state without the 100.
  await row(phone, '鉴定周期', form).getByRole('textbox').fill('9')
  await collectCash(colleague, '100')
  await saved(colleague, 'SaveInteriorAppraisal', () => press(colleague, '保存', form))
  // This press only brings the notice. After it has been agreed to, the second press sends the
  // form.
  await press(phone, '保存', form)
  await showsAt(phone, 'modal/confirm', '收款明细已有更新')
  await agree(phone, '知道了')
  await saved(phone, 'SaveInteriorAppraisal', () => press(phone, '保存', form))
  // The 9 comes from one phone and the 100 from the other: neither save has undone the other.
  expect(await ask('Appraisal/GetAppraisalDetails', { id })).toMatchObject({
    cycle: 9,
    receivablesInfo: { totalCollectionAmount: 100 },
  })
})

test('two people who inspect the same item are both heard', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const colleague = await openPhone('sandbox', { user: 'boss', sharing: phone })
  // An item that has a quality record but no inspector yet, so the first save is the one that adds
  // the inspection.
  const { id } = merchant.goods.find(({ quality }) => quality && !quality.inspectorId)!
  const form = 'fittings/edit/edit'
  for (const each of [phone, colleague]) await open(each, `authenticate/${form}`, { id, type: 1 })
  await row(phone, '划痕', form).getByText('明显').tap()
  await pageOnTop(colleague, form).getByRole('textbox').fill('底角磨损')
  await saved(phone, 'AddQualityOrder', () => press(phone, '保存', form))
  // Both pages were opened before there was an inspection, yet the second save goes to another
  // operation than the first: it continues the record that the first has added instead of making
  // one more.
  await saved(colleague, 'SaveQualityOrder', () => press(colleague, '保存', form))
  expect(await (await askAs(phone))('QualityOrder/GetQualityOrderDetail', { id })).toMatchObject({
    flaw: [{ name: expect.stringContaining('划痕') }],
    qualityRemark: '底角磨损',
  })
})

test('work that two phones finish is finished once, and the second hears of it', async () => {
  const { id } = merchant.services.find((one) => one.kind === 'maintenance' && one.state === 'running')!
  const phone = await openPhone('sandbox', { user: 'boss' })
  const colleague = await openPhone('sandbox', { user: 'boss', sharing: phone })
  for (const each of [phone, colleague]) {
    await open(each, 'curing/maintain', { id })
    // Both phones must have loaded the maintenance while it is still running. If the colleague
    // loaded it later, the page would already know that the work is finished.
    await pageOnTop(each, 'curing/maintain').getByText('徐凯').first().waitFor()
  }
  await saved(phone, 'SaveInnerMaintain', () => press(phone, '完成养护', 'curing/maintain'))
  // Not wrapped in `saved`, because the outcome expected here is the message that the work is
  // already done.
  await press(colleague, '保存进度', 'curing/maintain')
  await showsAt(colleague, 'modal/confirm', '该操作已经完成')
})
