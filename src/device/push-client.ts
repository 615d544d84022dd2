/*
 * Registers the phone with the push plug-in and answers the id, which comes back as an event.
 * Callers share one registration; a failed one is dropped, so the next call tries again.
 */
import type { PluginListenerHandle } from '@capacitor/core'
import { hasPush } from './push'

async function register(): Promise<string> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const listeners: Promise<PluginListenerHandle>[] = []
  try {
    return await new Promise((resolve, reject) => {
      // Both listeners are added before `register()` is called, or an answer that comes at once
      // could be missed.
      listeners.push(
        PushNotifications.addListener('registration', ({ value }) => resolve(value)),
        PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
      )
      PushNotifications.register().catch(reject)
    })
  } finally {
    for (const listener of listeners) listener.then(({ remove }) => remove()).catch(console.info)
  }
}

let registered: Promise<string> | undefined
/** The phone's id for push messages; undefined where there are none. */
export async function getPushClientId() {
  if (!hasPush()) return
  registered ??= register()
  return registered.catch((error) => {
    registered = undefined
    throw error
  })
}
