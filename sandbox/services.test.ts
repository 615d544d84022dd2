/*
 * Checks appraisal, inspection and maintenance through the sandbox's requests, as a signed-in
 * client would send them. Each test opens a sandbox, picks seeded goods or orders, sends a form
 * and then reads the item, wallet, costs or log back through other requests. What matters is
 * mostly the side effects: where an item is, what its status says, who gets money back, and that a
 * refused request leaves things as they were. Forms are often sent twice or late, as from a second
 * phone.
 */
import { beforeEach, expect, it } from 'vitest'
import { ReceiptType } from '@/models/finance'
import type { GoodListItem } from '@/models/good/list'
import { type Ask, openSandbox } from './testing'

let ask: Ask
beforeEach(async () => (ask = await openSandbox()('boss')))
/**
 * The first item that is in stock and tied up in nothing: no deposit, count, appraisal or
 * maintenance. With no such item in the seed it gives undefined, and the tests fail on its id.
 */
const free = async (): Promise<GoodListItem> =>
  (
    await ask('Product/GetProductDataList', {
      select: { status: [3], isDeposit: 2, checkStatusType: 2, identifyStatus: [2], maintainStatus: [2] },
    })
  ).data.list[0]
const details = async (id: string) => (await ask('Product/GetProductDetails', { id })).data
/**
 * Type 1 lists work on the shop's own goods, type 2 work on what customers bring. Tests take the
 * first row as the order they have just added.
 */
const appraisals = async (type = 1) =>
  (await ask('Appraisal/GetAppraisalList', { type, sort: 1, select: {} })).data.list

it('appraises an item once at a time; result, cost, place and quality order follow', async () => {
  const good = await free()
  const {
    data: { appraising, pass },
  } = await ask('../Api/AppraisalStocktransfer/GetStocktransferSettings')
  const order = {
    status: 2,
    serverType: 1,
    isTransfer: 1,
    startTime: '2026-12-01',
    cycle: '3',
    hasCost: 2,
    hasIncome: 2,
    products: [{ id: good.id, warehouseId: appraising.id, cost: '', income: '' }],
  }
  expect((await ask('Appraisal/AddInteriorAppraisal', order)).code).toBe(200)
  // The same form again is refused, because the first one has already put the item under
  // appraisal.
  expect((await ask('Appraisal/AddInteriorAppraisal', order)).msg).toContain(`「${good.name}」已在鉴定中`)
  // Status 4 means an appraisal is under way. It doesn't count yet, but the item has already moved
  // to the appraising warehouse.
  expect(await details(good.id)).toMatchObject({ identifyStatus: 4, identifyCount: 0, whName: appraising.name })

  const [{ id, products }] = await appraisals()
  // Status 1 completes the order. The item carries its own result, cost, destination and
  // accessories, and its remark is to be copied to the quality order.
  const done = {
    id,
    status: 1,
    serverType: 1,
    isTransfer: 1,
    hasCost: 1,
    hasIncome: 2,
    account: 'a',
    products: [
      {
        id: good.id,
        cost: '80',
        income: '',
        appraisalStatus: 1,
        warehouseId: pass.id,
        accessory: ['1'],
        remark: '真品',
        isAsyncRemark: 1,
      },
    ],
  }
  expect(products[0].id).toBe(good.id)
  expect((await ask('Appraisal/SaveInteriorAppraisal', done)).code).toBe(200)
  expect(await details(good.id)).toMatchObject({
    identifyStatus: 1,
    identifyCount: 1,
    whName: pass.name,
    qualityId: expect.any(String),
  })
  // The accessory was sent as the id '1' and comes back as its name.
  expect((await ask('QualityOrder/GetQualityOrderDetail', { id: good.id })).data).toMatchObject({
    accessory: ['防尘袋'],
    appraisalRemark: '真品',
    qualityOrderStatus: 0,
  })
  // The cost entry bears the id of the appraisal, which ties it to the order that caused it.
  expect((await ask('Product/GetComprehensiveCost', { id: good.id })).data.otherCostData).toContainEqual({
    id,
    name: '鉴定成本',
    type: 2,
    payStatus: 1,
    amount: '80',
  })
  // Saving a completed order again is an edit and must not count the appraisal twice.
  await ask('Appraisal/SaveInteriorAppraisal', done)
  expect((await details(good.id)).identifyCount).toBe(1)
  // With a `remark` on the order itself, even an empty one, the same form is refused as a late
  // attempt to complete it.
  expect((await ask('Appraisal/SaveInteriorAppraisal', { ...done, remark: '' })).msg).toBe('该鉴定单已完成')

  // Cancelling a completed order undoes its effects: the count goes from 1 back to 0 and the cost
  // of 80 disappears.
  await ask('Appraisal/CancelAppraisal', { id, reason: 1, isTransfer: 2 })
  expect(await details(good.id)).toMatchObject({ identifyStatus: 5, identifyCount: 0 })
  expect((await ask('Product/GetComprehensiveCost', { id: good.id })).data.otherCostData).toBeNull()
  const {
    data: { list: log },
  } = await ask('OperateLog/GetOperateList', { keyWords: good.showCode, module: 1 })
  // Newest first. Both accepted saves are logged as edits, while the refused second order and the
  // refused save leave no entry.
  expect(log.slice(0, 4).map(({ title }: { title: string }) => title)).toEqual([
    '取消鉴定',
    '编辑鉴定',
    '编辑鉴定',
    '新增鉴定',
  ])
})

// Works on an appraisal that the seed has already completed, so the item is waiting for its
// inspection.
it('an inspection is recorded once, so that a second phone takes nothing away', async () => {
  const [
    {
      products: [{ id }],
    },
  ] = (await appraisals()).filter((row: { status: number }) => row.status === 1)
  const form = { product: id, qualityOrderContents: [], isAsyncRemark: 2 }
  expect((await ask('QualityOrder/AddQualityOrder', { ...form, remark: '底角磨损' })).code).toBe(200)
  // The second form has an empty remark, which would wipe the first one if it were accepted.
  expect((await ask('QualityOrder/AddQualityOrder', { ...form, remark: '' })).msg).toBe('该商品已质检')
  expect((await ask('QualityOrder/GetQualityOrderDetail', { id })).data.qualityRemark).toBe('底角磨损')
})

it('an item is as its latest order says, whatever becomes of older ones, and a refused order moves nothing', async () => {
  const good = await free()
  const {
    data: { dispute },
  } = await ask('../Api/AppraisalStocktransfer/GetStocktransferSettings')
  // An order with status 2 is still open and has no result, so `appraisalStatus` is left undefined
  // for it.
  const order = (status: number, appraisalStatus?: number) => ({
    status,
    serverType: 1,
    isTransfer: 2,
    startTime: '2026-12-01',
    cycle: 3,
    hasCost: 2,
    hasIncome: 2,
    products: [{ id: good.id, cost: '', income: '', appraisalStatus }],
  })
  // The item gets a completed order with result 1 first, then an open one, which becomes its
  // latest.
  await ask('Appraisal/AddInteriorAppraisal', order(1, 1))
  await ask('Appraisal/AddInteriorAppraisal', order(2))
  const own = (await appraisals()).filter(({ products }: { products: { id: string }[] }) => products[0]!.id === good.id)
  // Told apart by status, not by place in the list: 1 is the completed order, 2 the open one.
  const [{ id }, latest] = [1, 2].map((status) => own.find((row: { status: number }) => row.status === status))

  // Changes the older order's result from 1 to 3. The item stays at 4, since its latest order is
  // still open.
  await ask('Appraisal/SaveInteriorAppraisal', { ...order(1, 3), id })
  expect(await details(good.id)).toMatchObject({ identifyStatus: 4 })
  const { whName } = await details(good.id)
  // Would complete the latest order and move the item, but asks for 5 from a wallet that can't pay
  // it.
  const unpayable = {
    ...order(1, 2),
    id: latest.id,
    isTransfer: 1,
    hasIncome: 1,
    products: [{ id: good.id, cost: '', income: '5', appraisalStatus: 2, warehouseId: dispute.id }],
    receivablesInfo: { accounts: [], imgList: [], walletAmount: 5 },
  }
  expect((await ask('Appraisal/SaveInteriorAppraisal', unpayable)).msg).toBe('客户钱包余额不足')
  // The payment is refused as a whole: neither the status nor the warehouse has changed.
  expect(await details(good.id)).toMatchObject({ identifyStatus: 4, whName })
  await ask('Appraisal/CancelAppraisal', { id: latest.id, reason: 1, isTransfer: 2 })
  // With the latest order gone the older one decides again, and with its edited result 3, not the
  // original 1.
  expect(await details(good.id)).toMatchObject({ identifyStatus: 3 })
})

it('gives back to whoever has paid when an order gets another customer', async () => {
  const wallet = async (customerId: string) =>
    (await ask('CustomerWallet/GetBalance', { customerId })).data.availableAmount
  const customers: { customerId: string }[] = (await ask('Customers/GetCustomersSelectList', { pageIndex: -1 })).data
    .list
  const balances = await Promise.all(
    customers.map(async ({ customerId }) => ({ customerId, amount: await wallet(customerId) })),
  )
  // The payer needs at least 50 in the wallet, or the first order would be refused.
  const payer = balances.find(({ amount }) => amount >= 50)!
  const other = balances.find(({ customerId }) => customerId !== payer.customerId)!
  const item = { name: '腕表', brand: '10', category: '10025', productImgList: ['1.jpg'], cost: '', income: '200' }
  const order = {
    status: 2,
    serverType: 1,
    customer: payer.customerId,
    startTime: '2026-12-01',
    cycle: '3',
    hasCost: 2,
    hasIncome: 1,
    products: [item],
    receivablesInfo: { accounts: [], imgList: [], walletAmount: 50 },
  }
  await ask('Appraisal/AddExternalAppraisal', order)
  expect(await wallet(payer.customerId)).toBe(payer.amount - 50)
  // Found by the name of its item, which keeps the test independent of the order of the list.
  const { id, products } = (await appraisals(2)).find(
    (row: { products: { name: string }[] }) => row.products[0]!.name === '腕表',
  )
  // Hands the order to another customer who pays nothing from the wallet.
  await ask('Appraisal/SaveExternalAppraisal', {
    ...order,
    id,
    customer: other.customerId,
    products: [{ ...item, id: products[0].id }],
    receivablesInfo: { accounts: [], imgList: [], walletAmount: 0 },
  })
  // The payer has the 50 back, and the new customer hasn't been charged for them.
  expect([await wallet(payer.customerId), await wallet(other.customerId)]).toEqual([payer.amount, other.amount])
})

it('gives a customer into the wallet what was paid for a cancelled order, and lets nobody change what is collected', async () => {
  const {
    data: {
      list: [{ id: accountId }],
    },
  } = await ask('SettlementAccount/GetSettlementAccountList')
  const customer = '110002'
  const wallet = async () => (await ask('CustomerWallet/GetBalance', { customerId: customer })).data.availableAmount
  // Only the difference is checked at the end, so the seeded balance may be anything.
  const before = await wallet()
  const item = { name: '手表', brand: '10', category: '10025', productImgList: ['1.jpg'], cost: '', income: '200' }
  // The whole income of 200 is collected through an account, with nothing from the wallet.
  const order = {
    status: 2,
    serverType: 1,
    customer,
    startTime: '2026-12-01',
    cycle: '3',
    hasCost: 2,
    hasIncome: 1,
    products: [item],
    receivablesInfo: { accounts: [{ accountId, amount: '200', colType: 1 }], imgList: [], walletAmount: 0 },
  }
  expect((await ask('Appraisal/AddExternalAppraisal', order)).code).toBe(200)
  const [{ id, products }] = await appraisals(2)
  // Raises the income from 200 to 300 after the 200 have been collected.
  const changed = { ...order, id, products: [{ ...item, id: products[0].id, income: '300' }] }
  expect((await ask('Appraisal/SaveExternalAppraisal', changed)).msg).toBe('收入已收款，不可修改')
  expect((await ask('Appraisal/GetAppraisalDetails', { id })).data).toMatchObject({
    receiptStatus: 2,
    products: [{ income: 200 }],
  })
  await ask('Appraisal/CancelAppraisal', { id, reason: 1, isTransfer: 2 })
  // The money came in through an account but goes back as wallet balance.
  expect((await wallet()) - before).toBe(200)
})

// The income is 300 in both cases. Paid in full, the work just has to be completed; with only 100
// paid, the income must first be lowered to that amount.
it.each([
  ['300', '请完成鉴定'],
  ['100', '请将收入改为已收金额并完成鉴定'],
])("says how to end work on the shop's own goods, of whose income ¥%s has come", async (amount, way) => {
  const [{ id: accountId }] = (await ask('SettlementAccount/GetSettlementAccountList')).data.list
  await ask('Appraisal/AddInteriorAppraisal', {
    status: 2,
    serverType: 1,
    startTime: '2026-12-01',
    cycle: '3',
    hasCost: 2,
    hasIncome: 1,
    products: [{ id: (await free()).id, cost: '', income: '300' }],
    receivablesInfo: { accounts: [{ accountId, amount, colType: 1 }], imgList: [], walletAmount: 0 },
  })
  const [{ id }] = await appraisals()
  // Cancelling is refused here, and the message has to name the way out.
  expect((await ask('Appraisal/CancelAppraisal', { id, reason: 1, isTransfer: 2 })).msg).toContain(way)
  const open = { type: 1, pageIndex: -1, select: { receiptStatus: [ReceiptType.UnGet] } }
  const unpaid = (await ask('Appraisal/GetAppraisalList', open)).data.list.map((row: { id: string }) => row.id)
  // The order paid in part still counts as uncollected, the one paid in full doesn't.
  expect(unpaid.includes(id)).toBe(amount === '100')
})

it('forgets the channel of what a customer brought once it is taken away', async () => {
  const [
    {
      id,
      products: [{ id: item, channel }],
    },
  ] = await appraisals(2)
  // Guards the test itself: without a channel in the seed, the null at the end would prove
  // nothing.
  expect(channel).toBeTruthy()
  // The form leaves out `channel`, and saving it must clear the stored one instead of keeping it.
  const described = {
    id: item,
    name: '口盖包',
    brand: '10091',
    category: '10002',
    productImgList: ['1.jpg'],
    price: '',
    cost: '',
    income: '200',
  }
  expect(
    (await ask('Appraisal/SaveExternalAppraisal', { id, status: 2, hasCost: 2, hasIncome: 1, products: [described] }))
      .code,
  ).toBe(200)
  expect((await ask('Appraisal/GetAppraisalDetails', { id })).data.products[0].channel).toBeNull()
})

it('finishes maintenance in house only with somebody for each project', async () => {
  const good = await free()
  const {
    data: { list: projects },
  } = await ask('../Api/MaintainProject/GetMaintainProjects', { status: 1 })
  const [one, two] = projects
  expect(
    (
      await ask('../Api/Maintain/AddInnerMaintain', {
        status: 2,
        serverType: 1,
        isTransfer: 2,
        startTime: '2026-12-01',
        cycle: '7',
        hasCost: 2,
        hasIncome: 2,
        organization: '',
        customerId: '',
        products: [{ id: good.id, cost: '0', income: '0', projectId: [one.id, two.id], imgList: [] }],
      })
    ).code,
  ).toBe(200)
  const {
    data: {
      list: [{ id }],
    },
  } = await ask('../Api/Maintain/GetMaintainList', { status: 2, type: 1, sort: 1 })
  // `maintainers` holds one list for each project, in the same order. A missing list becomes an
  // empty one, so `[['120002']]` leaves the second project without anybody.
  const save = (status: number, maintainers: string[][], more: object = {}) =>
    ask('../Api/Maintain/SaveInnerMaintain', {
      id,
      status,
      ...more,
      isTransfer: 2,
      hasCost: 2,
      hasIncome: 2,
      products: [
        {
          id: good.id,
          cost: '0',
          income: '0',
          imgList: [],
          afterImgList: [],
          remark: '',
          projects: [one, two].map((project, at) => ({ id: project.id, maintainerIds: maintainers[at] ?? [] })),
        },
      ],
    })
  // Completing needs somebody for both projects, while saving progress with status 3 accepts a
  // gap.
  expect((await save(1, [['120002']])).msg).toBe('需选择养护师')
  expect((await save(3, [['120002']])).code).toBe(200)
  await save(2, [['120002']], { cycle: '9' }) // edited on a phone that hasn't heard of the progress
  // The new cycle is taken, but the older status 2 doesn't throw the order back from 3.
  expect((await ask('../Api/Maintain/GetMaintainDetail', { id })).data).toMatchObject({ status: 3, cycle: 9 })
  expect((await save(1, [['120002'], ['120002']], { serverType: 1 })).code).toBe(200)
  // A form with `serverType` is an attempt to complete, which a completed order refuses. Without
  // it the same form passes as an edit.
  expect((await save(1, [['120003'], ['120003']], { serverType: 1 })).msg).toBe('该养护单已完成')
  expect((await save(1, [['120003'], ['120003']])).code).toBe(200)
  // Still 1 after the later edit, so only the completion was counted.
  expect((await ask('../Api/Maintain/GetCompleteFrequency', { productIds: [good.id] })).data.products).toEqual([
    { frequency: 1 },
  ])
  // A project that an order refers to can't be deleted.
  expect((await ask('../Api/MaintainProject/DelMaintainProject', { id: one.id })).msg).toBe('已有关联订单，不可删除')
})

it('begins no work with a project or an institution that was deleted while the form was open', async () => {
  const entryOf = async (list: string, at: number): Promise<string> =>
    (await ask(`../Api/MaintainProject/${list}`, { status: 1 })).data.list.at(at).id
  // The ids are read before anything is deleted, as a form that was already open would hold them.
  // The project is the last of its list.
  const [{ id: good }, project, organization] = [
    await free(),
    await entryOf('GetMaintainProjects', -1),
    await entryOf('GetMaintainOrganizations', 0),
  ]
  const begin = () =>
    ask('../Api/Maintain/AddInnerMaintain', {
      status: 2,
      serverType: 2,
      isTransfer: 2,
      startTime: '2026-12-01',
      cycle: '7',
      hasCost: 2,
      hasIncome: 2,
      organization,
      products: [{ id: good, cost: '0', income: '0', projectId: [project], imgList: [] }],
    })
  await ask('../Api/MaintainProject/DelMaintainProject', { id: project })
  expect((await begin()).msg).toBe('所选养护项目已被删除，请重新选择')
  await ask('../Api/MaintainProject/DelMaintainOrganization', { id: organization })
  // Both are gone by now and the message names the institution, so that is checked before the
  // projects.
  expect((await begin()).msg).toBe('所选机构已被删除，请重新选择')
})
