import { inContainer } from './container'

export interface PushMessage {
  /** "receive": the message arrived while the app was open. "click": the user has tapped it. */
  kind: 'receive' | 'click'
  /** The page that the message opens. */
  path?: string
}

/**
 * Tells of the messages that the phone's push service brings. Browsers have none here. An Android app without the file
 * of its push service would end at the registration, which no `catch` prevents: the build has to say that it has one.
 */
export async function onPushMessage(hear: (message: PushMessage) => void) {
  if (!inContainer()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) =>
    hear({ kind: 'receive', path: data?.path }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    hear({ kind: 'click', path: notification.data?.path }),
  )
  if (!import.meta.env.VITE_PUSH) return
  if ((await PushNotifications.requestPermissions()).receive === 'granted') await PushNotifications.register()
}
