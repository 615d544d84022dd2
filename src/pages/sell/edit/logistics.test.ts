import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, openForAnswer, tap } from '@/components/testing'
import type { ShipmentInfo } from '@/models/logistics'
import { customerService } from '@/services/customer'
import * as scanner from '@/utils/scan'
import Logistics from './logistics.vue'

vi.mock('@/utils/scan', { spy: true })

const field = (placeholder: string) => document.querySelector<HTMLInputElement>(`input[placeholder="${placeholder}"]`)
async function type(placeholder: string, text: string) {
  const input = await vi.waitUntil(() => field(placeholder))
  input.value = text
  input.dispatchEvent(new Event('input'))
}

beforeEach(
  () =>
    void vi
      .spyOn(customerService, 'getCustomerAccount')
      .mockResolvedValue({ code: 200, msg: '', data: [{ mobile: '13800000042' }] }),
)
async function ask(query?: object) {
  await startPages({ home: { render: () => null }, logistics: Logistics })
  return openForAnswer<ShipmentInfo>('logistics', query)
}

test("a parcel gets its number from the waybill and the tail of the customer's number", async () => {
  vi.mocked(scanner.mpaasScan).mockResolvedValue('SF1234567890123')
  const answer = ask({ customerId: '9' })
  await tap('顺丰')
  await type('请输入快递单号', 'SF12')
  await type('手机号后四位', '42')
  await tap('确认发货')
  await vi.waitFor(() =>
    expect([...document.querySelectorAll('[role=alert]')].map(({ textContent }) => textContent)).toEqual([
      '请输入正确的顺丰单号',
      '请填写手机号后四位',
    ]),
  )
  await tap('扫码', '一键填入', '确认发货')
  expect(await answer).toEqual({ mode: 2, expressNo: 'SF1234567890123', tailNumber: '0042', imgUrl: '', memo: '' })
})

const parcel = { mode: 3, expressNo: '77', tailNumber: '0042', imgUrl: '/waybill.jpg', memo: '易碎' }
test('a parcel that is looked at again stays as it is, its picture included', async () => {
  const answer = ask({ value: parcel })
  await tap('确认发货')
  expect(await answer).toEqual(parcel)
})

test('what belonged to a parcel is gone once the customer takes the goods along', async () => {
  const answer = ask({ value: parcel })
  await vi.waitFor(() => expect(field('请输入快递单号')?.value).toBe('77'))
  await tap('自提', '其他')
  await vi.waitFor(() => expect(field('请输入快递单号')?.value).toBe(''))
  await tap('自提', '确认发货')
  expect(await answer).toEqual({ mode: 1, imgUrl: '', memo: '易碎' })
})
