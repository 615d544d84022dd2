/*
 * Drives a phone through the appraisal of one bag, from its goods page to the form, the result and
 * the quality order, and compares what the pages show with what the sandbox answers. The bag and
 * the names of the stock moves come from a seeded world built here, so ids and texts fit only
 * while the sandbox starts from the same seed. All three tests begin with this same bag still
 * free, so none may see what another has done to it. Where a page doesn't show a fact, `askAs`
 * supplies a function that puts the question to the sandbox directly.
 */
import { expect, test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { open, press, row, showsAt, tapAt, reads, saved } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const [form, finish, good, order] = [
  'pages/authenticate/edit/edit',
  'pages/authenticate/edit/complete',
  'pages/good/detail/detail',
  'pages/authenticate/detail/detail',
]
const { goods, appraisalMoves, entries } = seededWorld().merchants[0]!
/**
 * A bag without other costs is needed, because the first test enters a cost of 80 and then looks
 * for a button that reads ¥80.
 */
const bag = goods.find((good) => isFree(good) && good.identifyStatus === 5 && !good.otherCosts.length)!
/**
 * The request of the second phone. Its cycle of 3 differs from the 7 typed into the form, so a
 * form overwritten with these data would be noticed.
 */
const begin = {
  status: 2,
  serverType: 1,
  isTransfer: 2,
  startTime: '2026-12-01',
  cycle: '3',
  hasCost: 2,
  hasIncome: 2,
  products: [{ id: bag.id, cost: '', income: '' }],
}

test('a bag goes to appraisal from its page and comes back with result, place, cost and quality order', async () => {
  const phone = await openSignedIn('boss', `${good}?id=${bag.id}`)
  await tapAt(phone, good, '添加鉴定')
  await tapAt(phone, form, '鉴定中')
  await showsAt(phone, form, `移入仓库*${appraisalMoves.appraising!.name}`)
  await row(phone, '鉴定周期', form).getByRole('textbox').fill('3')
  await press(phone, '确认新增', form)
  await showsAt(phone, good, appraisalMoves.appraising!.name)
  await reads(phone, '商品已在鉴定中', () => tapAt(phone, good, '添加鉴定'))

  const ask = await askAs(phone)
  const { list } = await ask('Appraisal/GetAppraisalList', { type: 1, status: 2, sort: 1, select: {} })
  // The newly added appraisal must come first in this list, as its id opens the form for the
  // result.
  const [{ id }] = list
  await open(phone, 'authenticate/edit/complete', { id })
  await tapAt(phone, finish, '请选择')
  await tapAt(phone, 'picker-pages/employee', /^周敏/, '确认')
  await tapAt(phone, finish, '鉴定成本')
  await pageOnTop(phone, finish).getByRole('switch').tap()
  await showsAt(phone, finish, `移入仓库*${appraisalMoves.pass!.name}`)
  await row(phone, '鉴定成本', finish).getByRole('textbox').fill('80')
  await tapAt(phone, finish, '更多信息')
  await row(phone, '结果备注', finish).getByRole('textbox').fill('五金完好')
  await tapAt(phone, finish, '更多信息')
  await saved(phone, 'SaveInteriorAppraisal', () => press(phone, '保存', finish))

  await phone.goto(`#/${good}?id=${bag.id}`)
  await showsAt(phone, good, appraisalMoves.pass!.name)
  await showsAt(phone, good, '点击查看质检单')
  await tapAt(phone, good, '综合成本')
  await pageOnTop(phone, good).getByRole('button', { name: '¥80' }).tap()
  await showsAt(phone, order, /已完成.*通过/)
})

test('a bag that a second phone has just sent to appraisal is refused by name, and nothing entered is lost', async () => {
  const phone = await openSignedIn('boss', `${good}?id=${bag.id}`)
  await tapAt(phone, good, '添加鉴定')
  await tapAt(phone, form, '鉴定中')
  const cycle = row(phone, '鉴定周期', form).getByRole('textbox')
  await cycle.fill('7')
  const ask = await askAs(phone)
  // Sent after the form is open and filled, so the refusal can come only when the form is
  // submitted.
  await ask('Appraisal/AddInteriorAppraisal', begin)
  await reads(phone, `「${bag.name}」已在鉴定中`, () => press(phone, '确认新增', form))
  expect(await cycle.inputValue()).toBe('7')
})

test('an organisation that appraises a bag is paid at its own account', async () => {
  // An organisation without an account wouldn't do: the account is expected as the remark of the
  // payment.
  const { id: organization, name, account } = entries.appraisalOrganizations.find((one) => one.account)!
  const phone = await openSignedIn('boss', `${good}?id=${bag.id}`)
  await tapAt(phone, good, '添加鉴定')
  await tapAt(phone, form, '鉴定中', '鉴定机构')
  await row(phone, '鉴定机构', form).locator('.picker-layout').tap()
  await press(phone, name)
  await row(phone, '鉴定周期', form).getByRole('textbox').fill('3')
  await tapAt(phone, form, '鉴定成本')
  await row(phone, '鉴定成本', form).getByRole('textbox').fill('80')
  await saved(phone, 'AddInteriorAppraisal', () => press(phone, '确认新增', form))
  const ask = await askAs(phone)
  const [added] = (await ask('Appraisal/GetAppraisalList', { type: 1, status: 2, sort: 1, select: {} })).list
  expect(await ask('Appraisal/GetAppraisalDetails', added)).toMatchObject({
    products: [{ id: bag.id }],
    organization: { id: organization },
    appraiser: null,
    payInfo: { receivable: 80, remark: account },
  })
})
