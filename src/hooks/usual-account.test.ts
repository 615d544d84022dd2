import { afterEach, expect, test, vi } from 'vitest'
import { customerService } from '@/services/customer'
import { noAnswer } from '@/utils/request/transport'
import { correctedAccount, usualAccountOf } from './usual-account'

const ask = vi.spyOn(customerService, 'getCustomerAccount')
vi.spyOn(console, 'error').mockReturnValue()
afterEach(() => void ask.mockReset())

test('an account whose first question gets lost is asked for again', async () => {
  ask
    .mockRejectedValueOnce(noAnswer('lost'))
    .mockResolvedValue({ code: 200, msg: '', data: [{ account: '招行 6214' }] })
  expect(await usualAccountOf('c1')).toBe('招行 6214')
})

test('without an account a form can be filled in, and saved unless the line swallows everything', async () => {
  ask.mockRejectedValue(noAnswer('lost'))
  expect([await usualAccountOf('c1'), await correctedAccount('c1', '')]).toEqual(['', ''])
  ask.mockRejectedValue(noAnswer(new DOMException('no answer in time', 'TimeoutError')))
  expect(await usualAccountOf('c1')).toBe('')
  await expect(correctedAccount('c1', '')).rejects.toThrow()
})
