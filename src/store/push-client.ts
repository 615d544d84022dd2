import { inContainer } from '@/device/container'

async function register(): Promise<string> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  return new Promise((resolve, reject) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error)))
    PushNotifications.register().catch(reject)
  })
}

let registered: Promise<string> | undefined
/** By what the phone's push service knows this installation; nothing where there is no such service. */
export async function getPushClientId() {
  if (!inContainer()) return
  registered ??= register()
  return registered.catch((error) => {
    registered = undefined
    throw error
  })
}
