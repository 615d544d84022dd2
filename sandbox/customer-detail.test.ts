/*
 * Signs in to a sandbox and checks by its answers when a customer can be deleted, what different
 * users get to see of one, and how labels are replaced. A sandbox is opened anew before each test,
 * so what one test adds or relabels stays out of the next. The customer, shop, warehouse and entry
 * ids come from a world seeded separately here, so the calls fit only as long as seeding yields
 * the same ids each time.
 */
import { beforeEach, expect, it } from 'vitest'
import { seededWorld } from './seed/world'
import { openSandbox } from './testing'

let signIn: ReturnType<typeof openSandbox>
beforeEach(() => {
  signIn = openSandbox()
})

const { customers, orders, entries, shops, warehouses } = seededWorld().merchants[0]!
/**
 * The mobile and account are needed by the test on hidden fields, and the order makes deletion
 * fail in the first test.
 */
const buyer = customers.find(
  ({ customerId, mobile, account }) => mobile && account && orders.some((order) => order.customerId === customerId),
)!

it('deletes only who has done no business', async () => {
  const ask = await signIn('boss')
  expect(await ask('Customers/DelCustomersinfoById', { id: buyer.customerId })).toMatchObject({
    code: 500,
    msg: '该客户已有业务记录，不可删除',
  })

  const {
    data: { customerCode: id },
  } = await ask('Customers/AddCustomerInfo', {
    name: '新客',
    codeName: '9',
    shopId: shops[0]!.shopId,
    customerSource: entries.customerSources[0]!.id,
  })
  // This customer has no order: a single external appraisal has to be enough to block deletion.
  const item = { name: '腕表', brand: '10', category: '10025', productImgList: ['1.jpg'], cost: '', income: '' }
  const appraisal = { status: 2, serverType: 1, startTime: '2026-12-01', cycle: '3', hasCost: 2, hasIncome: 2 }
  await ask('Appraisal/AddExternalAppraisal', { ...appraisal, customer: id, products: [item] })
  expect((await ask('Customers/DelCustomersinfoById', { id })).msg).toBe('该客户已有业务记录，不可删除')
  const { customerCode: other } = (
    await ask('Customers/AddCustomerInfo', {
      name: '过客',
      codeName: '8',
      shopId: shops[0]!.shopId,
      customerSource: entries.customerSources[0]!.id,
    })
  ).data
  // The counterpart: a customer added in the same way but without any record can go, and asking
  // for the details afterwards is an error, not an empty answer.
  expect(await ask('Customers/DelCustomersinfoById', { id: other })).toMatchObject({ code: 200 })
  expect(await ask('Customers/GetCustomerDetails', { id: other })).toMatchObject({
    code: 500,
    msg: '客户不存在或已被删除',
  })
})

it('keeps a supplier of new goods, who gets them back if nobody buys them', async () => {
  const ask = await signIn('boss')
  const shop = { shopId: shops[0]!.shopId, customerSource: entries.customerSources[0]!.id }
  const { customerCode: id } = (await ask('Customers/AddCustomerInfo', { ...shop, name: '新品行', codeName: '7' })).data
  const { id: bag } = (
    await ask('Product/AddProductInfo', {
      name: '新包',
      status: 3,
      wareHouseId: warehouses[0]!.warehouseId,
      productSource: '1',
      productProvider: id,
      costPrice: '500',
    })
  ).data
  expect((await ask('Customers/DelCustomersinfoById', { id })).msg).toBe('该客户已有业务记录，不可删除')
  // The return names the customer who was given as provider of the bag, and it has to pass
  // although the bag was never sold.
  const sentBack = { customerId: id, returnTime: '2026-12-01', reason: 4, products: [{ id: bag, count: '1' }] }
  expect(await ask('PurchaseReturn/AddPurchaseReturn', sentBack)).toMatchObject({ code: 200 })
})

it("tells who lacks the right neither contacts nor account nor the merchant's own fields", async () => {
  const id = buyer.customerId
  const [boss, sales] = [await signIn('boss'), await signIn('sales')]
  expect((await boss('Customers/GetCustomerDetails', { id })).data.mobile).toBe(buyer.mobile)
  expect((await boss('Customers/GetCustomerBase', { id })).data).toMatchObject({
    account: buyer.account,
    choosable: expect.any(Array),
  })
  // A mobile that may not be seen is masked with stars, while account and choosable come as null,
  // so the two kinds of hiding need separate checks.
  expect((await sales('Customers/GetCustomerDetails', { id })).data.mobile).toBe('***')
  const { data } = await sales('Customers/GetCustomerBase', { id })
  expect([data.account, data.choosable]).toEqual([null, null])
})

it('replaces all labels, writes it down, and takes none that does not exist', async () => {
  const ask = await signIn('boss')
  const id = buyer.customerId
  const labels = async () =>
    (await ask('Customers/GetCustomerLikeness', { id })).data.tagList?.map(({ tagId }: { tagId: string }) => tagId)
  const two = entries.customerTags.slice(0, 2).map((tag) => tag.id)
  await ask('Customers/AddCustomerTag', { id, tagIds: two })
  // An unknown id refuses the call as a whole: the two labels set before must still be there, in
  // the same order.
  expect(await ask('Customers/AddCustomerTag', { id, tagIds: ['0'] })).toMatchObject({ code: 500 })
  expect(await labels()).toEqual(two)
  await ask('Customers/AddCustomerTag', { id, tagIds: [] })
  // Once cleared, the answer carries no tagList at all, which is why labels reads it with optional
  // chaining and gives undefined instead of an empty array.
  expect(await labels()).toBeUndefined()
  // The record lists the newest entry first, so the clearing, written as 无, comes before the
  // setting of the two labels.
  expect((await ask('Customers/GetOperatingRecord', { id })).data.slice(0, 2)).toMatchObject([
    { typeName: '编辑客户标签', content: '无' },
    { typeName: '编辑客户标签' },
  ])
})
