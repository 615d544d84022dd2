/*
 * Checks adjustments of a customer's wallet and points: who may make them, where they stop, and
 * what the ledgers and operating record show afterwards. One sandbox is opened for the whole file,
 * so changes made by one test are still there in the next. The tests therefore read the balance
 * first and compare with it, except where the first one relies on the seeded 4000 in the wallet of
 * its customer.
 */
import { expect, it } from 'vitest'
import { openSandbox } from './testing'

const signedIn = openSandbox()

it('changes wallet and points only by right, never below nothing, and writes it down', async () => {
  const [boss, sales] = [await signedIn('boss'), await signedIn('sales')]
  const customerId = '110004'
  const wallet = () => boss('CustomerWallet/GetWalletDetails', { customerId })
  const before = await wallet()
  const change = { customerId, remark: '补差价', type: 1, adjustType: 1, imgList: [] }
  expect((await sales('CustomerWallet/AddAdjustWalletInfo', { ...change, amount: '500' })).code).not.toBe(200)
  expect((await sales('CustomerPoints/AddPointsDetailedNew', { ...change, score: '500' })).code).not.toBe(200)
  // The available balance is 4000, so this asks for a cent more than there is. Taking away is told
  // by the sign of the amount here, but by type 2 with a positive score for points.
  expect((await boss('CustomerWallet/AddAdjustWalletInfo', { ...change, amount: '-4000.01' })).msg).toBe(
    '客户钱包余额不足',
  )
  expect((await boss('CustomerPoints/AddPointsDetailedNew', { ...change, type: 2, score: '99999' })).msg).toBe(
    '客户积分不足',
  )
  // The comparison covers the ledger as well as the balance, so refused changes may not leave an
  // entry behind either.
  expect(await wallet()).toEqual(before)

  await boss('CustomerWallet/AddAdjustWalletInfo', { ...change, amount: '-4000' })
  const [latest] = (await wallet()).data.list
  expect(latest).toMatchObject({ amount: -4000, balance: 0, remark: '补差价' })
  // The frozen 1800 remains in the total but can't be spent: 1800 - 1800 leaves 0 available, which
  // is the balance the ledger shows.
  expect((await boss('CustomerWallet/GetBalance', { customerId })).data).toEqual({
    totalAmount: 1800,
    freezeAmount: 1800,
    availableAmount: 0,
  })
  expect((await boss('Customers/GetOperatingRecord', { id: customerId })).data[0]).toMatchObject({
    typeName: '调整钱包余额',
    content: '-4000元，补差价',
  })
})

it('takes given points back once, and not when they are spent', async () => {
  const peer = await signedIn('peer')
  const customerId = (await peer('Customers/GetCustomersSelectList')).data.list[0].customerId
  const points = async () => (await peer('CustomerPoints/GetPointsDetailsNew', { customerId })).data
  const { score } = await points()
  const give = { customerId, score: '200', pointValidDays: '30', pointUseType: 2, type: 1, remark: '', imgList: [] }
  await peer('CustomerPoints/AddPointsDetailedNew', give)
  const [gift] = (await points()).list
  expect(gift).toMatchObject({
    adjustmentType: 12,
    score: 200,
    balance: score + 200,
    pointUseTypeName: '仅商城可用',
    pointValidDays: 30,
  })

  // Takes or gives one point more than the customer had before the gift. Taking it leaves score +
  // 200 - (score + 1) = 199, one too few to revoke the gift of 200.
  const byHand = (type: number) =>
    peer('CustomerPoints/AddPointsDetailedNew', { customerId, score: score + 1, type, remark: '兑换', imgList: [] })
  await byHand(2)
  expect((await peer('CustomerPoints/RevokePoints', { id: gift.id })).msg).toBe('客户积分不足')
  await byHand(1)
  expect((await peer('CustomerPoints/RevokePoints', { id: gift.id })).code).toBe(200)
  // The second try must fail because the gift is already revoked, not for want of points, hence
  // the check on the message.
  expect((await peer('CustomerPoints/RevokePoints', { id: gift.id })).msg).toBe('该赠送已撤销')
  const after = await points()
  expect(after.score).toBe(score)
  // Revoking adds an entry of its own with -200 and keeps the gift in the list with a changed
  // status.
  expect(after.list[0]).toMatchObject({ adjustmentType: 13, score: -200 })
  expect(after.list.find(({ id }: { id: string }) => id === gift.id).pointUseStatus).toBe(3)
})

it('changes points by a part of one, as their form does, and takes orders of who has such', async () => {
  const boss = await signedIn('boss')
  // The calls below name the customer by different keys, so both are given.
  const customer = { customerId: '110004', id: '110004' }
  const points = async () => (await boss('CustomerPoints/GetPointsDetailsNew', customer)).data.score
  const before = await points()
  const change = { ...customer, type: 1, score: '12.5', remark: '补积分', imgList: [] }
  expect((await boss('CustomerPoints/AddPointsDetailedNew', change)).msg).toBe('ok')
  // A half is exact in binary floating point, so the sum can be compared without rounding.
  expect(await points()).toBe(before + 12.5)
  const { id } = (await boss('BookedOrder/GetBookedOrdersList', { pageIndex: 1, pageSize: 1, select: {} })).data.list[0]
  const named = { id, customer: { ...customer, points: before + 12.5 }, products: [] }
  // With no products the order may still be refused for another reason; what counts is that the
  // fractional points aren't taken for a malformed parameter.
  expect((await boss('BookedOrder/SaveBookedOrder', named)).msg).not.toContain('参数有误')
})
