import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import AccountPage from './customer-account-textarea-page.vue'

test.each([
  ['招商银行 1', '招商银行 1', ''],
  ['', '', '未储存收款账户'],
  ['***', '', '没有查看该客户收款账户的权限'],
  [undefined, '', '没有查看该客户收款账户的权限'],
])('the saved account "%s" is filled in as "%s", and the user is told "%s"', async (account, filled, told) => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account }]))
  const shell = await startPages({ home: { render: () => null }, account: AccountPage })
  await shell.open('account?customerId=9')
  await tap('一键填入')
  expect(document.querySelector('textarea')!.value).toBe(filled)
  expect(document.body.textContent).toContain(told)
})
