import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { openForm, row, type } from '@/layout-components/forms/testing'
import { checkPriceService } from '@/services/check-price'
import { goBack } from '@/shell'
import { useAppStore } from '@/store/app'
import { readTime } from '@/utils/day'
import Purchase from './purchase.vue'

const SUCCESS = 'pages/official-price/success'
const query = `product=${encodeURIComponent('~{"productId":"7","price":900}')}`
const send = vi.spyOn(checkPriceService, 'addPurchase')
beforeEach(
  () => void (useAppStore().dictionary = [{ value: 'ProductNewOrOld', option: [{ id: '10002001', name: 'N-全新' }] }]),
)
afterEach(() => void vi.useRealTimers())

test('what is asked for is sent once, as it is read; then the form is gone', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: readTime('2024-12-31 23:00:00') })
  const shell = await openForm(Purchase, query, { asks: [], next: [SUCCESS] })
  const field = (label: string) => row(label)!.querySelector('input')!
  await tap('确认采购')
  expect(document.body.textContent).toContain('请输入预期采购单价')

  type(field('预期采购单价'), '0')
  await tap('确认采购')
  expect(row('预期采购单价')!.textContent).toContain('预期采购单价需大于0')

  type(field('预期采购单价'), '12.3456')
  type(field('采购数量'), '0')
  send
    .mockResolvedValueOnce({ code: 500, msg: '', data: null })
    .mockResolvedValueOnce({ code: 200, msg: '', data: null })
  await tap('确认采购')
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(document.querySelector('.vnx-bottom-inset :disabled')).toBeNull())
  expect(shell.top()!.route.path).toBe('edit')
  await tap('确认采购')
  await vi.waitUntil(() => shell.top()!.route.path === SUCCESS)
  await flushPromises()
  expect(send.mock.calls).toEqual(
    Array(2).fill([
      expect.objectContaining({
        productId: '7',
        fineness: '10002001',
        unitPrice: '12.35',
        quantity: '1',
        cutOffTime: '2025-01-01',
        remark: '',
      }),
    ]),
  )
  await goBack()
  expect(shell.top()!.route.path).toBe('home')
})

test('who leaves while it is being sent reads that it has arrived', async () => {
  let answer = (_: { code: number; msg: string; data: null }) => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const shell = await openForm(Purchase, query, { asks: [], next: [SUCCESS] })
  type(row('预期采购单价')!.querySelector('input')!, '900')
  await tap('确认采购')
  await goBack()
  answer({ code: 200, msg: '', data: null })
  await vi.waitFor(() => expect(document.body.textContent).toContain('提交采购成功'))
  expect(shell.top()!.route.path).toBe('home')
})
