import { beforeEach, expect, test, vi } from 'vitest'
import { type ScannedGood, obstacleToSale, obstacleToTransfer } from '@/models/good/scanned-good'
import { goodService } from '@/services/good'
import { openForAnswer } from '@/shell'
import { showToast } from '@/utils/toast'
import { getGoodByScan } from './scan-good'

vi.mock('@/utils/scan', () => ({ mpaasScan: async () => '60000007' }))
vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openForAnswer: vi.fn() }))
vi.mock('@/utils/toast')

const at = (wareHouse: string, values: Partial<ScannedGood> = {}) =>
  ({
    productCode: wareHouse,
    showCode: '60000007',
    wareHouse: { name: wareHouse },
    shop: { name: '静安店' },
    productCount: 1,
    status: 3,
    checkStatus: 3,
    ...values,
  }) as ScannedGood
beforeEach(() => {
  vi.mocked(showToast).mockReset()
  vi.mocked(openForAnswer)
    .mockReset()
    .mockResolvedValue('二号仓' as never)
})

const sold = at('一号仓', { status: 4, productCount: 0 })
const sent = at('一号仓', { status: 5 })
const counted = at('一号仓', { checkStatus: 1 })
const reserved = at('一号仓', { isBooked: 1 })
test.each([
  ['sold', [sold, at('二号仓')], '二号仓'],
  ['all sold', [sold], '一号仓'],
])('nobody is asked about pieces that are %s', async (_, data, place) => {
  vi.spyOn(goodService, 'getGoodByScan').mockResolvedValue({ code: 200, msg: '', data })
  expect(await getGoodByScan()).toMatchObject({ productCode: place })
  expect(openForAnswer).not.toHaveBeenCalled()
})

test.each([
  ['reserved', reserved, obstacleToSale, '商品已被预订'],
  ['being counted', counted, obstacleToSale, '盘点锁定中'],
  ['in transit', sent, obstacleToTransfer, '商品在途'],
])('the label of a piece that is %s does not stand for the one in another shop', async (_, here, refusal, reason) => {
  vi.spyOn(goodService, 'getGoodByScan').mockResolvedValue({ code: 200, msg: '', data: [here, at('二号仓')] })
  expect(await getGoodByScan(refusal)).toMatchObject({ productCode: '二号仓' })
  expect(openForAnswer).toHaveBeenCalledOnce()
  vi.mocked(openForAnswer).mockResolvedValue('一号仓' as never)
  expect(await getGoodByScan(refusal)).toBeUndefined()
  expect(showToast).toHaveBeenLastCalledWith({ message: reason })
})

test('of several places the user chooses one, by what tells them apart', async () => {
  const data = [
    at('一号仓', { isBooked: 1, identifyStatus: 2, sellPrice: 8888 }),
    at('二号仓', { status: 1, productCount: 2, maintainStatus: 3 }),
    sold,
  ]
  vi.spyOn(goodService, 'getGoodByScan').mockResolvedValue({ code: 200, msg: '', data })
  expect(await getGoodByScan()).toMatchObject({ productCode: '二号仓' })
  const { props } = vi.mocked(openForAnswer).mock.calls[0]![1] as unknown as { props: { dataSource: unknown } }
  expect(props.dataSource).toEqual([
    { id: '一号仓', name: '一号仓', label: '静安店 · 1件 · 已上架 · 已预订 · 鉴定未过 · ¥8888' },
    { id: '二号仓', name: '二号仓', label: '静安店 · 2件 · 待上架 · 养护中' },
  ])
  vi.mocked(openForAnswer).mockResolvedValue(undefined)
  expect(await getGoodByScan()).toBeUndefined()
  expect(showToast).not.toHaveBeenCalledWith({ message: expect.anything() })
})

test('of different items with one number the user chooses, also if only one of them can be taken', async () => {
  const [bag, watch] = [at('一号仓', { name: '包', isBooked: 1 }), at('二号仓', { name: '表', showCode: '60000008' })]
  vi.spyOn(goodService, 'getGoodByScan').mockResolvedValue({ code: 200, msg: '', data: [bag, watch] })
  vi.mocked(openForAnswer).mockResolvedValue('一号仓' as never)
  expect(await getGoodByScan(obstacleToSale)).toBeUndefined()
  expect(showToast).toHaveBeenLastCalledWith({ message: '商品已被预订' })
  const { props } = vi.mocked(openForAnswer).mock.calls[0]![1] as unknown as { props: { dataSource: unknown } }
  expect(props.dataSource).toMatchObject([
    { name: '包', label: '60000007 · 一号仓 · 静安店 · 1件 · 已上架 · 已预订' },
    { name: '表', label: expect.stringMatching(/^60000008/) },
  ])
})

test('the reason is told if no place can be taken', async () => {
  vi.spyOn(goodService, 'getGoodByScan').mockResolvedValue({ code: 200, msg: '', data: [sold, counted] })
  expect(await getGoodByScan(obstacleToSale)).toBeUndefined()
  expect(showToast).toHaveBeenLastCalledWith({ message: '盘点锁定中' })
})
