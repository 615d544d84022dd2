import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import type { LogisticsRecord } from '@/models/logistics'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { useAnswerPage } from '@/shell/testing'
import Detail from './detail.vue'

const record = (businessTypeName: string, sendStatus: number, receiveStatus: number, mode = 0): LogisticsRecord => ({
  id: 'p1',
  logisticsTrack: {
    status: 1,
    updateTime: '',
    content: '',
    expressNo: 'SF1',
  },
  shipment: {
    shipmentId: 's1',
    mode,
    expressNo: 'SF1',
    tailNumber: '0042',
    createTime: '2026-12-01 10:00:00',
    remark: '',
    imgUrlList: [],
  },
  receiveInfo: {
    businessTypeName,
    customer: { id: 'c1', name: '张婉', mobile: '13800000042' },
    businessTime: '',
    operator: '周敏',
    operateTime: '2026-12-02 10:00:00',
    sendStatus,
    receiveStatus,
  },
  orderInfo: {
    saleOrderId: 'o1',
    saleOrderShowCode: 'XS1',
    products: [{ id: 'g1', name: 'Kelly 28', showCode: '60101', imageUrl: '' }],
  },
})
const button = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('.page.on-top button, .page.on-top [role=option]')].findLast(
    ({ textContent }) => textContent.trim() === name,
  )

async function open(given: LogisticsRecord, query = '') {
  vi.spyOn(inventoryService, 'getLogisticsDetails').mockResolvedValue(ok(given))
  const agree = { setup: () => (void useAnswerPage().answer('confirm'), () => null) }
  const shell = await startPages({ home: { render: () => null }, detail: Detail, 'pages/modal/confirm': agree })
  await shell.open(`detail?id=p1${query}`)
  await flushPromises()
  return shell
}

const offered = ['编辑', '完善物流信息', '发货', '取消发货', '收货', '取消收货']
test.each<[string, LogisticsRecord, string[], string]>([
  ['a sale to be sent', record('销售发货', 2, 2), ['发货'], '寄件未发货'],
  ['a sale that was sent without saying how', record('销售发货', 1, 2), ['完善物流信息', '取消发货'], '寄件已发货'],
  ['a purchase that went back', record('采购退货', 1, 2, 2), ['编辑', '取消发货'], '寄件已发货'],
  ['goods that have not come', record('在途收货', 2, 2, 2), ['编辑', '收货'], '收件未收货'],
  ['a return that was brought', record('销售退货', 2, 1, 1), ['编辑', '取消收货'], '收件已收货'],
  ['a parcel of no document', record('其他', 1, 2, 3), ['编辑'], ''],
])('%s', async (_, given, buttons, state) => {
  await open(given)
  expect(offered.filter(button)).toEqual(buttons)
  expect(document.querySelector('.record-state > header')!.textContent).toBe(given.receiveInfo.businessTypeName + state)
  expect(document.body.textContent.includes('送回')).toBe(given.shipment.mode === 1)
  expect(document.body.textContent.includes('XS1')).toBe(
    !['在途收货', '其他'].includes(given.receiveInfo.businessTypeName),
  )
})

test.each<[string, LogisticsRecord, string[], 'saveLogisticsStatus' | 'saveProductDelivery', object]>([
  [
    'sent',
    record('销售发货', 2, 2),
    ['发货'],
    'saveLogisticsStatus',
    { id: 'p1', status: 1, sendStatus: 1, receiveStatus: 2 },
  ],
  [
    'received, and put on the shelf',
    record('在途收货', 2, 2),
    ['收货', '直接上架'],
    'saveProductDelivery',
    { id: 'p1', status: 1, sendStatus: 2, receiveStatus: 1, type: 2 },
  ],
  [
    'not received after all',
    record('销售退货', 2, 1),
    ['取消收货'],
    'saveLogisticsStatus',
    { id: 'p1', status: 2, sendStatus: 2, receiveStatus: 2 },
  ],
])('a parcel is %s', async (_, given, taps, operation, sent) => {
  const save = vi.spyOn(inventoryService, operation).mockReset().mockResolvedValue(ok(null))
  await open(given)
  for (const name of taps) (await vi.waitUntil(() => button(name))).click()
  await vi.waitFor(() => expect(save.mock.calls).toEqual([[sent, expect.any(Function)]]))
})

test('an answer that got lost is looked for before the parcel is sent again', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const save = vi.spyOn(inventoryService, 'saveLogisticsStatus').mockReset().mockRejectedValue(new Error('no network'))
  const shell = await open(record('采购退货', 1, 2), '&isBack=~true')
  button('取消发货')!.click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('detail'))
  vi.spyOn(inventoryService, 'getLogisticsDetails').mockResolvedValue(ok(record('采购退货', 2, 2)))
  await vi.waitUntil(() => !button('取消发货')!.matches(':disabled'))
  button('取消发货')!.click()
  // It was opened by the purchase return, which then comes back.
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'), 4000)
  expect(save).toHaveBeenCalledOnce()
})
