import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { goBack } from '@/shell'
import { goodChangePrice } from '@/utils/change-price'
import ChangePrice from './change-price.vue'

const field = () => document.querySelector<HTMLInputElement>('.vnx-input input')!

test.each([
  ['199.999', '确认修改', { price: '200', remark: 'a&b=1%#' }],
  ['0.10', '确认修改', { price: '0.1', remark: 'a&b=1%#' }],
  ['', '确认修改', { price: '0', remark: 'a&b=1%#' }],
  ['7', '取消', undefined],
  ['7', '', undefined],
])('typing "%s" and tapping "%s" answers %o', async (typed, button, expected) => {
  await startPages({ list: () => '', 'pages/good/batch/change-price': ChangePrice })
  const answer = goodChangePrice({ price: 12, remark: 'a&b=1%#', type: '其他价格2' })
  await vi.waitFor(() => expect(field().value).toBe('12'))
  expect(document.querySelector('.vnx-confirm')!.textContent).toContain('其他价格2')
  field().value = typed
  field().dispatchEvent(new Event('input'))
  if (button) await tap(button)
  else void goBack()
  expect(await answer).toEqual(expected)
})
