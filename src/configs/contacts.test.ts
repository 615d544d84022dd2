import { expect, test, vi } from 'vitest'

test('the debug login is one user, and nobody where none is set', async () => {
  const isDebugLogin = async (login: string) => (vi.resetModules(), (await import('./contacts')).isDebugLogin(login))
  expect(await isDebugLogin('')).toBe(false)
  vi.stubEnv('VITE_DEBUG_LOGIN', '13800000001')
  expect([await isDebugLogin('13800000001'), await isDebugLogin('13800000002')]).toEqual([true, false])
})
