import { expect, test, vi } from 'vitest'
import { startPages, tapText } from '@/components/testing'
import type { LogisticsListRow } from '@/models/logistics'
import { inventoryService } from '@/services/inventory'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import LogisticsList from './list.vue'

test('the two sides have states of their own and share the filter', async () => {
  const list = vi
    .spyOn(inventoryService, 'getLogisticsList')
    .mockResolvedValue({ code: 200, msg: '', data: { list: [] as LogisticsListRow[], total: 0 } })
  const asked = () => list.mock.lastCall![0]
  let given: object = {}
  const filter = {
    setup() {
      given = usePage().query
      void useAnswerPage().answer({ shippingStatus: 1, deliveryStatus: [3] })
      return () => null
    },
  }
  await startPages({ list: LogisticsList, 'pages/logistics/filter/filter': filter })
  expect(asked()).toMatchObject({ type: 1, shortcut: { businessType: 2 } })

  await tapText('未发货')
  await expect.poll(asked).toMatchObject({ shortcut: { businessType: 2, logisticsStatus: 2 } })
  await tapText('筛选')
  await expect.poll(asked).toMatchObject({ shortcut: { logisticsStatus: 1 }, select: { deliveryStatus: [3] } })
  expect(given).toMatchObject({ status: 1, value: { shippingStatus: 2 } })
  expect(asked()).not.toHaveProperty('select.shippingStatus')

  await tapText('收')
  await expect.poll(asked).toMatchObject({ type: 2, shortcut: { businessType: 4 }, select: { deliveryStatus: [3] } })
  expect(asked()).not.toHaveProperty('shortcut.logisticsStatus', 1)
  const before = list.mock.calls.length
  await tapText('在途收货')
  await expect.poll(() => list.mock.calls.length).toBe(before + 1)
})
