import { inContainer } from './container'

export interface PushMessage {
  /** "receive": the message arrived while the app was open. "click": the user has tapped it. */
  kind: 'receive' | 'click'
  /** The page that the message opens. */
  path?: string
}

/** Calls back for each push message. Browsers get none. */
export async function onPushMessage(hear: (message: PushMessage) => void) {
  if (!inContainer()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) =>
    hear({ kind: 'receive', path: data?.path }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    hear({ kind: 'click', path: notification.data?.path }),
  )
  if ((await PushNotifications.requestPermissions()).receive === 'granted') await PushNotifications.register()
}
