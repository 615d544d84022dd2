/*
 * Opens the customer picker with two customers already chosen, searches in the tab of chosen ones,
 * then changes tabs and checks that the text went along. The stub filters by name as a server
 * would, so the rows and the last request both tell which text was used.
 */
import { expect, test, vi } from 'vitest'
import { startPages, openForAnswer } from '@/components/testing'
import { customerService } from '@/services/customer'
import CustomersPage from './customer-multiple.vue'

test('what is searched under "已选" stays searched under "全部"', async () => {
  const customers = ['王女士', '周敏'].map((name, at) => ({ customerId: String(at), name, codeName: `000${at}` }))
  const load = vi.spyOn(customerService, 'getCustomerPickList').mockImplementation(async (request) => {
    const { name = '' } = request as { name?: string }
    const list = customers.filter((customer) => customer.name.includes(name))
    return { code: 200, msg: '', data: { list, total: list.length } } as never
  })
  await startPages({ opener: { render: () => 'opener' }, customers: CustomersPage })
  void openForAnswer('customers', { multiple: 1, value: customers })
  const rows = () =>
    [...document.querySelectorAll<HTMLElement>('.pane:not([inert]) .item')].map(
      (row) => /(\S+)\s*\(/.exec(row.innerText)![1],
    )
  const tap = (text: string) =>
    [...document.querySelectorAll('button')].find((button) => button.textContent!.trim() === text)!.click()
  await vi.waitFor(() => expect(rows()).toEqual(['王女士', '周敏']))

  tap('已选')
  const field = document.querySelector<HTMLInputElement>('[data-path=customers] input')!
  field.value = '周'
  field.dispatchEvent(new Event('input'))
  await vi.waitFor(() => expect(rows()).toEqual(['周敏']))
  field.dispatchEvent(new Event('blur'))
  tap('全部')
  await vi.waitFor(() => expect(rows()).toEqual(['周敏']))
  expect(load).toHaveBeenLastCalledWith(expect.objectContaining({ name: '周', customerType: 1 }))
})
