import { beforeEach, expect, it } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import { type Ask, openSandbox } from './testing'

let ask: Ask
beforeEach(async () => (ask = await openSandbox()('boss')))
const free = async (): Promise<GoodListItem> => (await ask('Product/GetProductDataList', { select: { status: [3], isDeposit: 2, checkStatusType: 2, identifyStatus: [2], maintainStatus: [2] } })).data.list[0]
const details = async (id: string) => (await ask('Product/GetProductDetails', { id })).data
const appraisals = async (type = 1) => (await ask('Appraisal/GetAppraisalList', { type, sort: 1, select: {} })).data.list

it('appraises an item once at a time; result, cost, place and quality order follow', async () => {
  const good = await free()
  const { data: { appraising, pass } } = await ask('../Api/AppraisalStocktransfer/GetStocktransferSettings')
  const order = { status: 2, serverType: 1, isTransfer: 1, startTime: '2026-12-01', cycle: '3', hasCost: 2, hasIncome: 2, products: [{ id: good.id, warehouseId: appraising.id, cost: '', income: '' }] }
  expect((await ask('Appraisal/AddInteriorAppraisal', order)).code).toBe(200)
  expect((await ask('Appraisal/AddInteriorAppraisal', order)).msg).toBe(`「${good.name}」已在鉴定中`)
  expect(await details(good.id)).toMatchObject({ identifyStatus: 4, identifyCount: 0, whName: appraising.name })

  const [{ id, products }] = await appraisals()
  const done = { id, status: 1, serverType: 1, isTransfer: 1, hasCost: 1, hasIncome: 2, account: 'a', products: [{ id: good.id, cost: '80', income: '', appraisalStatus: 1, warehouseId: pass.id, accessory: ['1'], remark: '真品', isAsyncRemark: 1 }] }
  expect(products[0].id).toBe(good.id)
  expect((await ask('Appraisal/SaveInteriorAppraisal', done)).code).toBe(200)
  expect(await details(good.id)).toMatchObject({ identifyStatus: 1, identifyCount: 1, whName: pass.name, qualityId: expect.any(String) })
  expect((await ask('QualityOrder/GetQualityOrderDetail', { id: good.id })).data).toMatchObject({ accessory: ['防尘袋'], appraisalRemark: '真品', qualityOrderStatus: 0 })
  expect((await ask('Product/GetComprehensiveCost', { id: good.id })).data.otherCostData).toContainEqual({ id, name: '鉴定成本', type: 2, payStatus: 1, amount: '80' })
  await ask('Appraisal/SaveInteriorAppraisal', done)
  expect((await details(good.id)).identifyCount).toBe(1)

  await ask('Appraisal/CancelAppraisal', { id, reason: 1, isTransfer: 2 })
  expect(await details(good.id)).toMatchObject({ identifyStatus: 5, identifyCount: 0 })
  expect((await ask('Product/GetComprehensiveCost', { id: good.id })).data.otherCostData).toEqual([])
})

it('gives a customer into the wallet what was paid for a cancelled order, and lets nobody change what is collected', async () => {
  const { data: { list: [{ id: accountId }] } } = await ask('SettlementAccount/GetSettlementAccountList')
  const customer = '110002'
  const wallet = async () => (await ask('CustomerWallet/GetBalance', { customerId: customer })).data.availableAmount
  const before = await wallet()
  const item = { name: '手表', brand: '10', category: '10025', productImgList: ['1.jpg'], cost: '', income: '200' }
  const order = { status: 2, serverType: 1, customer, startTime: '2026-12-01', cycle: '3', hasCost: 2, hasIncome: 1, products: [item], receivablesInfo: { accounts: [{ accountId, amount: '200', colType: 1 }], imgList: [], walletAmount: 0 } }
  expect((await ask('Appraisal/AddExternalAppraisal', order)).code).toBe(200)
  const [{ id, products }] = await appraisals(2)
  const changed = { ...order, id, products: [{ ...item, id: products[0].id, income: '300' }] }
  expect((await ask('Appraisal/SaveExternalAppraisal', changed)).msg).toBe('收入已收款，不可修改')
  expect((await ask('Appraisal/GetAppraisalDetails', { id })).data).toMatchObject({ receiptStatus: 2, products: [{ income: 200 }] })
  await ask('Appraisal/CancelAppraisal', { id, reason: 1, isTransfer: 2 })
  expect((await wallet()) - before).toBe(200)
})

it('finishes maintenance in house only with somebody for each project', async () => {
  const good = await free()
  const { data: { list: projects } } = await ask('../Api/MaintainProject/GetMaintainProjects', { status: 1 })
  const [one, two] = projects
  expect((await ask('../Api/Maintain/AddInnerMaintain', {
    status: 2, serverType: 1, isTransfer: 2, startTime: '2026-12-01', cycle: '7', hasCost: 2, hasIncome: 2, organization: '', customerId: '', products: [{ id: good.id, cost: '0', income: '0', projectId: [one.id, two.id], imgList: [] }],
  })).code).toBe(200)
  const { data: { list: [{ id }] } } = await ask('../Api/Maintain/GetMaintainList', { status: 2, type: 1, sort: 1 })
  const save = (status: number, ...maintainers: string[][]) => ask('../Api/Maintain/SaveInnerMaintain', {
    id, status, isTransfer: 2, hasCost: 2, hasIncome: 2, products: [{ id: good.id, cost: '0', income: '0', imgList: [], afterImgList: [], remark: '', projects: [one, two].map((project, at) => ({ id: project.id, maintainerIds: maintainers[at] ?? [] })) }],
  })
  expect((await save(1, ['120002'])).msg).toBe('需选择养护师')
  expect((await save(3, ['120002'])).code).toBe(200)
  expect((await save(1, ['120002'], ['120002'])).code).toBe(200)
  expect((await ask('../Api/Maintain/GetCompleteFrequency', { productIds: [good.id] })).data.products).toEqual([{ frequency: 1 }])
  expect((await ask('../Api/MaintainProject/DelMaintainProject', { id: one.id })).msg).toBe('已有关联订单，不可删除')
})
