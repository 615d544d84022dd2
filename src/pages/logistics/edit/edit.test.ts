import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { startPages, tap } from '@/components/testing'
import { asked, openForm, row, type } from '@/layout-components/forms/testing'
import type { ProductDetails } from '@/models/good/record'
import type { LogisticsRecord } from '@/models/logistics'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import First from './edit.vue'
import GoodsLogistics from './goods-logistics.vue'
import Shipment from './logistics.vue'
import { ok } from '@/services/testing'

const known = {
  shipment: {
    shipmentId: 's1',
    mode: 2,
    expressNo: 'SF1234567890123',
    tailNumber: '0042',
    createTime: '',
    remark: '易碎',
    imgUrlList: [
      { type: 2, url: '/a.mp4' },
      { type: 1, url: '/a.jpg' },
      { type: 1, url: '/b.jpg' },
    ],
  },
} as LogisticsRecord

test.each<[string, Component, string, string[], 'addLogisticsInfo' | 'saveReceiveInfo' | 'saveLogisticsinfo', object]>([
  [
    'goods that are brought',
    GoodsLogistics,
    '?goodId=g1',
    ['自提'],
    'addLogisticsInfo',
    { productId: 'g1', useSigningTime: 2, deliveryType: 1, tailNumber: '', imgUrl: '', video: '', remark: '' },
  ],
  [
    'goods by courier',
    GoodsLogistics,
    '?goodId=g1',
    [],
    'addLogisticsInfo',
    {
      productId: 'g1',
      useSigningTime: 2,
      deliveryType: 2,
      expressNo: '',
      tailNumber: '',
      imgUrl: '',
      video: '',
      remark: '',
    },
  ],
  [
    'a parcel that was sent',
    First,
    '?id=p1&type=1',
    ['其他'],
    'saveReceiveInfo',
    {
      id: 'p1',
      useSigningTime: 2,
      shipment: { mode: 3, expressNo: '', tailNumber: '', imgUrl: '', videoUrl: '', memo: '' },
    },
  ],
  [
    'goods on their way, corrected',
    Shipment,
    '?id=p1&shipmentId=s1&type=在途收货',
    [],
    'saveLogisticsinfo',
    {
      id: 's1',
      isInTransit: true,
      deliveryType: 2,
      expressOddNumber: 'SF1234567890123',
      mobileTailNumber: '0042',
      remarks: '易碎',
      imgurl: '/a.jpg',
      videoUrl: '/a.mp4',
    },
  ],
  [
    'a sale that was fetched after all',
    Shipment,
    '?id=p1&shipmentId=s1&type=销售发货',
    ['自提'],
    'saveLogisticsinfo',
    { id: 's1', deliveryType: 1, remarks: '易碎', imgurl: '' },
  ],
])('%s', async (_, page, query, taps, operation, sent) => {
  const hasNone = operation !== 'saveLogisticsinfo'
  vi.spyOn(inventoryService, 'getLogisticsDetails').mockResolvedValue(
    ok(hasNone ? ({ shipment: { mode: 0 } } as LogisticsRecord) : known),
  )
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(ok({} as ProductDetails))
  const save = vi.spyOn(inventoryService, operation).mockReset().mockResolvedValue(ok(null))
  const shell = await startPages({ home: { render: () => null }, edit: page })
  await shell.open(`edit${query}`)
  for (const name of [...taps, '保存'])
    (
      await vi.waitUntil(() =>
        [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name),
      )
    ).click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(save.mock.calls[0]![0]).toEqual(sent)
})

test('a waybill number and a pick-up that two people choose at once are never mixed', async () => {
  const at = (mode: number) => ok({ ...known, shipment: { ...known.shipment, mode, expressNo: '' } })
  const load = vi.spyOn(inventoryService, 'getLogisticsDetails').mockReset().mockResolvedValue(at(2))
  const save = vi.spyOn(inventoryService, 'saveLogisticsinfo').mockReset().mockResolvedValue(ok(null))
  await openForm(Shipment, { id: 'p1', shipmentId: 's1', type: '销售发货' }, { asks: [], next: [] })
  type(await vi.waitUntil(() => row('快递单号')?.querySelector('input')), 'SF1234567890123')
  load.mockResolvedValue(at(1))
  await tap('保存')
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(asked).toEqual([expect.stringContaining('配送方式')])
  expect(save.mock.calls[0]![0]).toMatchObject({ deliveryType: 2, expressOddNumber: 'SF1234567890123' })
})
