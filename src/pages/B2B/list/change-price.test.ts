import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { goBack, openForAnswer } from '@/shell'
import ChangePrice from './change-price.vue'

const field = () => document.querySelector<HTMLInputElement>('.vnx-input input')!
async function open(typed: string) {
  await startPages({ list: () => '', 'pages/B2B/list/change-price': ChangePrice })
  const answer = openForAnswer('pages/B2B/list/change-price', { price: '0' })
  await vi.waitFor(() => expect(field().value).toBe('0'))
  field().value = typed
  field().dispatchEvent(new Event('input'))
  return { answer }
}

test.each([
  ['100.01', '确认', { price: '100.01' }],
  ['150.456', '确认', { price: '150.46' }],
  ['5000', '取消', undefined],
  ['5000', '', undefined],
])('typing "%s" and tapping "%s" answers %o', async (typed, button, expected) => {
  const { answer } = await open(typed)
  if (button) await tap(button)
  else void goBack()
  expect(await answer).toEqual(expected)
})

test.each([
  ['', '请输入同行价格'],
  ['100', '价格需>100'],
  ['100.004', '价格需>100'],
])('"%s" is refused: %s', async (typed, message) => {
  await open(typed)
  await tap('确认')
  await vi.waitFor(() => expect(document.querySelector('.vnx-confirm')!.textContent).toContain(message))
})
