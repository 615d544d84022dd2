/*
 * Runs the two appraisal forms in a document against a mocked service and checks what they show,
 * ask and send. A test opens a form with a query, taps and types by the labels on screen, and
 * reads the first argument of the spied request. Pages that a form opens are answered through
 * `pick` or `answers`, and the questions it puts are gathered in `asked`. The forms read the order
 * again on saving, so a colleague's change is played by giving `getAppraisalDetail` another answer
 * after opening and before the tap on 保存.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { tap, tapIn } from '@/components/testing'
import { renewDay } from '@/hooks/current-day'
import { answers, asked, openForm, pick, row, type } from '@/layout-components/forms/testing'
import type { AppraisalOrder } from '@/models/authenticate'
import { emptyCollection, newLine } from '@/models/collection'
import { authenticateService } from '@/services/authenticate'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import { inDays, today } from '@/utils/day'
import Complete from './complete.vue'
import Edit from './edit.vue'

/**
 * The addresses serve as keys: a test gives the answer of a page under the same address that
 * `open` announces in `asks`.
 */
const brought = 'pages/authenticate/edit/out-product'
const organizations = 'pages/picker-pages/authenticate-org'
const customers = 'pages/picker-pages/customer'
const texts = 'pages/global-pages/textarea-page'
const collection = 'pages/picker-pages/collection-detail'
/**
 * The id equals the name, so an expected `warehouseId` such as 退货仓 reads like the text on screen.
 */
const place = (name: string) => ({ id: name, name })
const stored = {
  id: 'o1',
  showCode: 'JD1',
  type: 1,
  status: 2,
  serverType: 2,
  createTime: '2026-12-01',
  cycle: 3,
  remainTime: 0,
  actualDays: 0,
  editStatus: true,
  initiator: { id: 'anna', name: '安娜' },
  organization: { id: 'g1', name: '中检' },
  hasCost: 2,
  hasIncome: 1,
  payStatus: 3,
  receiptStatus: 4,
  receivablesInfo: {
    accounts: [{ ...newLine(), accountId: 'a', amount: '50' }],
    imgList: [],
    totalCollectionAmount: 50,
  },
  products: [
    { id: '1', name: 'Kelly', income: 100, cost: 0, imgList: ['before.jpg'], appraisalStatus: 0 },
    { id: '2', name: 'Birkin', income: 0.2, cost: 0 },
  ],
} satisfies AppraisalOrder

beforeEach(() => {
  // Spies and their answers would otherwise last into the next test; the defaults below are
  // therefore set up anew after this.
  vi.restoreAllMocks()
  // This user is also the initiator of `stored`, and a new appraisal is expected to name him as
  // initiator and appraiser without any input.
  Object.assign(useUserStore().userInfo, { userId: 'anna', userName: '安娜' })
  vi.spyOn(authenticateService, 'getTransferSetting').mockResolvedValue(
    ok({ pass: place('柜台'), notPass: place('退货仓'), appraising: place('鉴定室') }),
  )
  // A form gets a fresh copy on every load, so that nothing it changes can reach `stored`, which
  // the tests share.
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockImplementation(async () => ok(structuredClone(stored)))
  // The account is derived from the id, g1 giving 账户 g1, so the text shows whose account a form
  // has taken.
  vi.spyOn(authenticateService, 'getOrganizationDetail').mockImplementation(async ({ id }) =>
    ok({ id, name: id, status: 1, account: `账户 ${id}` }),
  )
})
const open = (form: typeof Edit | typeof Complete, query: string) =>
  openForm(form, query, { asks: [brought, organizations, customers, texts, collection], next: [] })
/**
 * Finds the inputs of all groups with this label in document order, so without `at` it is that of
 * the first item. A missing field gives undefined in spite of the type.
 */
const field = (label: string, at = 0) =>
  document.querySelectorAll<HTMLInputElement>(`[role=group][aria-label="${label}"] input`)[at]!
/**
 * Looks again until the text is there, because loading and rendering end some time after a tap.
 */
const says = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))

test('a result decides where an item goes, and what costs nothing any more has no cost', async () => {
  const send = vi.spyOn(authenticateService, 'addStockAppraisal').mockResolvedValue(ok(null))
  await open(Edit, `type=1&product=${encodeURIComponent(`~${JSON.stringify({ id: '1', name: 'Kelly' })}`)}`)
  // No result has been chosen yet, so this first attempt only brings the request to choose one.
  await tap('确认新增')
  await says('请选择鉴定结果')
  await tap('未过')
  expect(row('移入仓库')!.textContent).toContain('退货仓')
  // The cost is switched on, filled with 80 and switched off again. `setMoney` empties the cost of
  // the items when it is switched off, so '' is sent together with `hasCost` 2.
  await tap('鉴定成本')
  type(field('鉴定成本'), '80')
  await tap('鉴定成本')
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({
    status: 1,
    cycle: 1,
    startTime: today(),
    initiator: 'anna',
    appraiser: ['anna'],
    isTransfer: 1,
    hasCost: 2,
    products: [{ id: '1', warehouseId: '退货仓', cost: '', appraisalStatus: 2 }],
  })
})

test('an appraisal that only begins has no result, also if one was entered before', async () => {
  const send = vi.spyOn(authenticateService, 'addStockAppraisal').mockResolvedValue(ok(null))
  await open(Edit, `type=1&product=${encodeURIComponent(`~${JSON.stringify({ id: '1', name: 'Kelly' })}`)}`)
  await tap('未过')
  await tapIn('.vnx-collapse > .head', '更多信息')
  await tap('同步至商品备注')
  type(document.querySelector('[role=group][aria-label="结果备注"] textarea')!, '五金磨损')
  // The result 未过 had put the item into 退货仓. A running appraisal takes the `appraising` warehouse
  // whatever the result, hence 鉴定室 below.
  await tap('鉴定中')
  type(field('鉴定周期'), '3')
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  // `toEqual` refuses additional keys unless they are undefined, so this also proves that neither
  // the result nor its remark is sent.
  expect(send.mock.calls[0]![0].products).toEqual([
    { id: '1', cost: '', income: '', warehouseId: '鉴定室', isAsyncRemark: 2 },
  ])
})

test('a new organisation brings its account, a chip fills only what is empty', async () => {
  await open(Complete, 'id=o1&type=1&status=2')
  const account = () => row('对方收款账户')!.textContent
  // The account of g1 was looked up when the order was loaded but not entered, as the order had no
  // cost. Switching the cost on fills it in.
  await tap('鉴定成本')
  expect(account()).toContain('账户 g1')
  await pick('鉴定机构', organizations, { id: 'g2', name: '二检' })
  expect(account()).toContain('账户 g2')
  // `setServerType` swaps the accounts: 账户 g2 is put aside and the field becomes empty. The next
  // tap brings back what was put aside.
  await tap('内部鉴定')
  expect(account()).not.toContain('账户 g2') // nobody of the shop is paid there
  await tap('鉴定机构')
  expect(account()).toContain('账户 g2')
})

/** Chooses another organisation, whose account comes when the test wants. */
async function chooseSlowOne() {
  // The executor of a promise runs at once, so `answer` is set before the organisation is picked.
  // All requests from here on share this one promise, and a single call of `answer` settles them
  // together.
  let answer!: (account?: string) => Promise<unknown>
  vi.mocked(authenticateService.getOrganizationDetail).mockReturnValue(
    new Promise((resolve, reject) => {
      // Without an account the request fails, which differs from an organisation that answers but
      // has no account.
      answer = (account) => {
        if (account) resolve(ok({ id: 'g2', name: '二检', status: 1, account }))
        else reject(new Error('no answer'))
        // Lets the form take in the answer before the test goes on.
        return flushPromises()
      }
    }),
  )
  await pick('鉴定机构', organizations, { id: 'g2', name: '二检' })
  return answer
}

test("an account that is entered before the organisation's own one has loaded stays", async () => {
  await open(Complete, 'id=o1&type=1&status=2')
  await tap('鉴定成本')
  const answer = await chooseSlowOne()
  // The request for g2 is still open here. Its answer is entered with `||=`, which leaves an
  // account that is already there.
  await pick('对方收款账户', texts, '支付宝 8801')
  await answer('账户 g2')
  expect(row('对方收款账户')!.textContent).toContain('支付宝 8801')
})

test('an account that is entered before the organisation is chosen stays', async () => {
  await open(Edit, 'type=1')
  // The account is typed while no organisation is chosen. Going from none to g2 must not count as
  // a change of payee, or `setOrganization` would empty the field.
  await tap('鉴定机构')
  await tap('鉴定成本')
  await pick('对方收款账户', texts, '支付宝 8801')
  await pick('鉴定机构', organizations, { id: 'g2', name: '二检' })
  // The answer for g2 has to be in before the check, which would otherwise hold without having
  // tested anything.
  await flushPromises()
  expect(row('对方收款账户')!.textContent).toContain('支付宝 8801')
})

// With an answer the new account is sent. With a failed request the account is sent empty, since
// that of g1 was removed at the moment g2 was chosen.
test.each([
  ['账户 g2', '账户 g2'],
  [undefined, ''],
])('the former organisation is never paid for the work of the new one, whose account is %s', async (found, sent) => {
  // The failed request is logged by `findAccount`; the log is kept out of the test's output.
  vi.spyOn(console, 'error').mockReturnValue()
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  await open(Complete, 'id=o1&type=1&status=2')
  await tap('鉴定成本')
  expect(row('对方收款账户')!.textContent).toContain('账户 g1')
  const answer = await chooseSlowOne()
  await tap('保存')
  // Saving waits in `completeAccount`, which has asked for the account again because none has
  // come.
  expect(send).not.toHaveBeenCalled()
  await answer(found)
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ organization: 'g2', hasCost: 1, account: sent })
})

test("an order doesn't wait for a request that hangs: the organisation's account is asked for again", async () => {
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  await open(Complete, 'id=o1&type=1&status=2')
  await tap('鉴定成本')
  await chooseSlowOne()
  // The promise of the first request is never settled. Only the request that saving makes gets
  // this answer, and being the newest it is the one that counts.
  vi.mocked(authenticateService.getOrganizationDetail).mockResolvedValue(
    ok({ id: 'g2', name: '二检', status: 1, account: '账户 g2' }),
  )
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ organization: 'g2', account: '账户 g2' })
})

test('an organisation that was chosen while a colleague entered the account of the former one is not paid there', async () => {
  const order = { ...stored, hasCost: 1, payStatus: 1, account: '' }
  const load = vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(ok(order))
  // Neither organisation has an account in this test, so the field is '' before and after the
  // choice. A comparison with the loaded order shows no change by the user, yet the colleague's 账户
  // g1 must not be taken over.
  vi.mocked(authenticateService.getOrganizationDetail).mockResolvedValue(ok({ id: 'g2', name: '二检', status: 1 }))
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  await open(Complete, 'id=o1&type=1&status=2')
  await pick('鉴定机构', organizations, { id: 'g2', name: '二检' })
  load.mockResolvedValue(ok({ ...order, account: '账户 g1' }))
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ organization: 'g2', account: '' })
})

test('what has been paid keeps the account that it went to', async () => {
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(
    ok({ ...structuredClone(stored), hasCost: 1, payStatus: 2, account: '旧账户' }),
  )
  await open(Complete, 'id=o1&type=1&status=2')
  await pick('鉴定机构', organizations, { id: 'g2', name: '二检' })
  // The new name has to be on screen first; before that the old account would be there anyway.
  await says('二检')
  expect(row('对方收款账户')!.textContent).toContain('旧账户')
})

test('an income that has changed since it was collected asks before it is saved, and pictures stay in a closed fold', async () => {
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  answers['pages/modal/confirm'] = 'cancel'
  await open(Complete, 'id=o1&type=1&status=2')
  // The incomes of the two items are 100 and 0.2. Waiting for their sum makes sure that the order
  // has been loaded.
  await says('100.2')
  // Two clicks open the fold and close it again; before.jpg must still be sent afterwards.
  for (const _ of ['open', 'closed']) {
    document.querySelector<HTMLElement>('.vnx-collapse > .head')!.click()
    await flushPromises()
  }
  // The sum becomes 300 + 0.2 = 300.2, which no longer fits what was collected. The first save is
  // refused in the question, the second is confirmed.
  type(field('鉴定收入'), '300')
  await tap('保存')
  await vi.waitFor(() => expect(asked).toHaveLength(1))
  expect(send).not.toHaveBeenCalled()
  answers['pages/modal/confirm'] = 'confirm'
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  // Neither item had a result and none was tapped, so both are finished with 1. The untouched
  // income goes out as the text 0.2, as the form keeps amounts as text.
  expect(send.mock.calls[0]![0]).toMatchObject({
    status: 1,
    isTransfer: 2,
    organization: 'g1',
    receivablesInfo: { receivable: 300.2 },
    products: [
      { income: '300', imgList: ['before.jpg'], appraisalStatus: 1 },
      { income: '0.2', appraisalStatus: 1 },
    ],
  })
})

test('where two people have changed the same about an item, the question says what', async () => {
  await open(Edit, 'id=o1&type=1')
  type(field('鉴定收入'), '300')
  // The income was loaded as 100, is 300 for the user and now 200 for the colleague. Only because
  // both differ from 100 is there something to ask.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...stored, products: stored.products.map((item) => ({ ...item, income: 200 })) }),
  )
  await tap('保存')
  await vi.waitFor(() => expect(asked.join()).toContain('Kelly 鉴定收入\n对方：200\n您：300'))
})

test('who keeps his amount keeps the income, although a colleague has taken it away', async () => {
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  // Nothing has been collected for this order, so its incomes are still open to change.
  const order = { ...stored, receivablesInfo: undefined }
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok(order))
  await open(Edit, 'id=o1&type=1')
  type(field('鉴定收入'), '300')
  // The user changed only Kelly. His 300 stays and switches the income on again, while Birkin
  // follows the colleague from 0.2 to nothing and is sent as ''.
  const products = stored.products.map((item) => ({ ...item, income: 0 }))
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...order, hasIncome: 2, products }))
  await tap('保存')
  await vi.waitFor(() =>
    expect(send.mock.calls[0]?.[0]).toMatchObject({ hasIncome: 1, products: [{ income: '300' }, { income: '' }] }),
  )
})

test('a cost that was paid while it was changed is as it was, and the results can still be saved', async () => {
  const order = { ...stored, hasIncome: 2, hasCost: 1, products: [{ id: '1', name: 'Kelly', cost: 120 }] }
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok(order))
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  await open(Complete, 'id=o1&type=1&status=2')
  type(field('鉴定成本'), '150')
  await tap('未过')
  // The colleague pays 120 while the form says 150. A paid cost is settled, so the form returns to
  // 120, tells so and sends nothing; the result 未过 is kept for the second save.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...order, payStatus: 2 }))
  await tap('保存')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('已恢复原值')]))
  expect(send).not.toHaveBeenCalled()
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0].products).toMatchObject([{ cost: '120', appraisalStatus: 2 }])
})

test('an income that a colleague has collected in full is not collected twice', async () => {
  // Both lines have the amount 100.2, the full income of the order, so taking both would collect
  // 200.4.
  const line = (accountId: string, colSetAccId: number) => ({ ...newLine(), accountId, amount: '100.2', colSetAccId })
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...stored, receivablesInfo: {} }))
  await open(Edit, 'id=o1&type=1')
  await pick('收款明细', collection, { ...emptyCollection(), accounts: [line('b', 0)], totalCollectionAmount: 100.2 })
  // The colleague's line a replaces the user's line b. The first save stops with a notice, the
  // second sends line a alone.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...stored, receiptStatus: 2, receivablesInfo: { accounts: [line('a', 7)], totalCollectionAmount: 100.2 } }),
  )
  await tap('保存')
  await vi.waitFor(() => expect(asked).toEqual([expect.stringContaining('收款明细已有更新')]))
  await flushPromises()
  await tap('保存')
  await vi.waitFor(() =>
    expect(send.mock.calls[0]?.[0].receivablesInfo).toMatchObject({ accounts: [{ accountId: 'a' }] }),
  )
  expect(send.mock.calls[0]![0].receivablesInfo!.accounts).toHaveLength(1)
})

test('after a removal two things that a customer brings are still two', async () => {
  const send = vi.spyOn(authenticateService, 'addExternalAppraisal').mockResolvedValue(ok(null))
  await open(Edit, 'type=2')
  // The answer of the page must be in place before `begin` opens it. `begin` is a parameter so
  // that the same steps serve for editing an item.
  const bring = async (name: string, begin = () => tap('添加外部商品')) => {
    answers[brought] = { name, productImgList: [] }
    await begin()
    await says(name)
  }
  await bring('表一')
  await bring('表二')
  document.querySelector<HTMLElement>('[aria-label="移除表一"]')!.click()
  await vi.waitFor(() => expect(document.body.textContent).not.toContain('表一'))
  // These items have no ids from the server. One of two was removed, so a key taken from the
  // length of the list would now be that of 表二 again.
  await bring('表三')
  // The first 编辑 button belongs to 表二, which becomes 表四. 表三 must stay untouched behind it.
  await bring('表四', () => tapIn('button', '编辑'))
  await tap('鉴定中')
  type(field('鉴定周期'), '3')
  await tap('确认新增')
  await says('请选择鉴定客户')
  await pick('鉴定客户', customers, { id: 'c1', name: '张婉' })
  await tap('确认新增')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({
    customer: 'c1',
    cycle: '3',
    products: [{ name: '表四' }, { name: '表三' }],
  })
})

test("a customer's item is known by its brand and category", async () => {
  const products = [{ ...stored.products[0]!, showCode: 'W420001', brand: place('香奈儿'), category: place('单肩包') }]
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...stored, type: 2, products }))
  await open(Complete, 'id=o1')
  await says('香奈儿 | 单肩包')
})

test.each([
  ['edited', Edit],
  ['finished', Complete],
])("an appraisal of a customer's items is %s as one, also by a link that doesn't say so", async (_, form) => {
  const send = vi.spyOn(authenticateService, 'updateExternalAppraisal').mockResolvedValue(ok(null))
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...stored, type: 2, customer: { id: 'c1', name: '张婉', codeName: '0001' } }),
  )
  // The query has no type, so the form begins as one for stock. The loaded order changes `type` to
  // 2, and with it the rows shown and the request used for saving.
  await open(form, 'id=o1')
  expect(row('使用商品移库')).toBeNull()
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(send.mock.calls[0]![0]).toMatchObject({ customer: 'c1', products: [{ name: 'Kelly' }, { name: 'Birkin' }] })
})

test('who chooses another customer is told what the former one has paid', async () => {
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...stored, type: 2 }))
  await open(Edit, 'id=o1')
  await pick('鉴定客户', customers, { id: 'c1', name: '张婉' })
  // The 50 is the `totalCollectionAmount` of `stored`.
  expect(asked).toEqual([expect.stringContaining('已收的¥50仍计入本单')])
})

test.each([
  ['is not edited any more', Edit, 1],
  ['is not edited any more', Edit, 3],
  ['is not finished after it was cancelled', Complete, 3],
])('an appraisal that a colleague has ended meanwhile %s', async (_, form, status) => {
  // The spy has no answer of its own, as saving must stop before it.
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal')
  await open(form, 'id=o1&type=1')
  // The form was opened while the appraisal was running; the new status is first seen when saving
  // reads the order again.
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(ok({ ...stored, status }))
  await tap('保存')
  await vi.waitFor(() => expect(asked.at(-1)).toMatch(/本次.*没有保存/))
  expect(send).not.toHaveBeenCalled()
})

test.each([
  ['is finished after midnight is of the new day, which the form tells', 2, 0],
  ['was finished before midnight stays so when it is corrected', 1, -1],
])('an appraisal that %s', async (_, status, days) => {
  const send = vi.spyOn(authenticateService, 'updateStockAppraisal').mockResolvedValue(ok(null))
  // Taken before the clock moves, so it remains the day before once the test has passed midnight.
  const begun = today()
  vi.mocked(authenticateService.getAppraisalDetail).mockResolvedValue(
    ok({ ...stored, status, createTime: begun, completeTime: status === 1 ? begun : undefined }),
  )
  await open(Complete, `id=o1&type=1&status=${status}`)
  // Moves the date by 24 hours, while timers go on as usual and `waitFor` keeps working.
  vi.setSystemTime(Date.now() + 86_400_000)
  // Later tests would otherwise run on the wrong day, both by the clock and by the day that the
  // app holds.
  onTestFinished(() => (vi.useRealTimers(), renewDay()))
  renewDay()
  await flushPromises()
  expect(document.body.textContent!.includes(`日期改为 ${today()}`)).toBe(status === 2)
  await tap('保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  // Seen from the new day, 0 is that day itself and -1 is the day on which the appraisal began.
  expect(send.mock.calls[0]![0]).toMatchObject({ startTime: begun, completeTime: inDays(days) })
})
