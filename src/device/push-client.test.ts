/*
 * Plays a phone whose push plug-in first fails to register and then succeeds, and checks what
 * `getPushClientId` answers and whether listeners stay behind. `listeners` holds the handlers by
 * event; `tell` calls them as the plug-in would, and `heard` counts those that are left.
 */
import { expect, test, vi } from 'vitest'
import { getPushClientId } from './push-client'

type Hear = (event: object) => void
const phone = vi.hoisted(() => ({ listeners: new Map<string, Set<Hear>>(), register: vi.fn(async () => {}) }))
vi.mock('./push', () => ({ hasPush: () => true }))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    register: phone.register,
    async addListener(event: string, hear: Hear) {
      const all = phone.listeners.get(event) ?? new Set()
      phone.listeners.set(event, all.add(hear))
      return { remove: async () => void all.delete(hear) }
    },
  },
}))
const tell = (event: string, what: object) => phone.listeners.get(event)!.forEach((hear) => hear(what))
const heard = () => [...phone.listeners.values()].reduce((sum, all) => sum + all.size, 0)

test('a phone that could not register tries again, and leaves no listeners behind', async () => {
  phone.register.mockImplementationOnce(async () => tell('registrationError', { error: 'offline' }))
  await expect(getPushClientId()).rejects.toThrow('offline')
  // Nothing awaits the removal of the listeners, so the count may reach 0 only after the
  // rejection.
  await vi.waitFor(() => expect(heard()).toBe(0))

  phone.register.mockImplementationOnce(async () => tell('registration', { value: 'this phone' }))
  // Two calls at once share one registration, which makes two with the failed one.
  expect(await Promise.all([getPushClientId(), getPushClientId()])).toEqual(['this phone', 'this phone'])
  expect(phone.register).toHaveBeenCalledTimes(2)
  await vi.waitFor(() => expect(heard()).toBe(0))
})
