import { beforeEach, expect, test, vi } from 'vitest'
import { permissionCheck } from '@/device/permissions'
import { openForAnswer, showSystemToast } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { mpaasScan, replaceNo } from './scan'

vi.mock('@/device/permissions', () => ({ permissionCheck: vi.fn(async () => 1) }))
vi.mock('@/shell', async (original) => ({
  ...(await original<object>()),
  openForAnswer: vi.fn(),
  showSystemToast: vi.fn(),
}))
beforeEach(() => vi.clearAllMocks())

test.for([
  ['NO.123', '123'],
  ['HB.9', '9'],
  ['NO.HB.9', 'HB.9'],
  ['123', '123'],
  ['', ''],
])('%s becomes %s', ([text, code]) => {
  expect(replaceNo(text!)).toBe(code)
})

test.for([
  [undefined, 13],
  [['qrCode', 'barCode'], 1],
  [['barCode'], 12],
] as const)('%j asks for %i formats', async ([scanType, count]) => {
  await mpaasScan({ scanType: scanType && [...scanType] })
  expect(vi.mocked(openForAnswer as OwnPages['openForAnswer']).mock.lastCall![1]!.scanType).toHaveLength(count)
})

test('a code is handed over, an empty one is told, a closed scanner is silent', async () => {
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValueOnce({ detail: { result: 'NO.7' } })
  expect(await mpaasScan()).toBe('7')
  expect(await mpaasScan()).toBeUndefined()
  expect(showSystemToast).not.toHaveBeenCalled()
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValueOnce({ detail: {} })
  expect(await mpaasScan()).toBeUndefined()
  expect(showSystemToast).toHaveBeenCalledWith('扫码失败', undefined)
})

test('without the camera nothing opens', async () => {
  vi.mocked(permissionCheck).mockResolvedValueOnce(2)
  expect(await mpaasScan()).toBeUndefined()
  expect(openForAnswer).not.toHaveBeenCalled()
})
