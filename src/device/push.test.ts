/*
 * Calls `onPushMessage` under changing build settings and answers of the user, and compares how
 * often the phone was asked and registered.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { onPushMessage } from './push'

const phone = vi.hoisted(() => ({ addListener: vi.fn(), requestPermissions: vi.fn(), register: vi.fn() }))
vi.mock('./container', () => ({ inContainer: () => true }))
vi.mock('@capacitor/push-notifications', () => ({ PushNotifications: phone }))
afterEach(() => vi.unstubAllEnvs())

test('a phone registers for push messages only where the build has them and the user agrees', async () => {
  phone.requestPermissions.mockResolvedValueOnce({ receive: 'denied' }).mockResolvedValue({ receive: 'granted' })
  // The counts add up over the rows, as nothing clears the mocks in between: the first 'yes' meets
  // the refusal (1, 0), the second the consent (2, 1).
  for (const [setting, asked, registered] of [
    ['', 0, 0],
    ['no', 0, 0],
    ['yes', 1, 0],
    ['yes', 2, 1],
  ] as const) {
    vi.stubEnv('VITE_PUSH', setting)
    await onPushMessage(() => {})
    expect([phone.requestPermissions, phone.register].map(({ mock }) => mock.calls.length)).toEqual([asked, registered])
  }
})
