import { inContainer } from './container'

export interface PushMessage {
  /** "receive": the message arrived while the app was open. "click": the user has tapped it. */
  kind: 'receive' | 'click'
  /** The page that the message opens. */
  path?: string
}

/**
 * Whether the phone may register for push messages. The build has to say so: an Android app without the file of its push
 * service would end there, and no `catch` prevents that.
 */
export const hasPush = () => inContainer() && import.meta.env.VITE_PUSH === 'yes'

/** Tells of the messages that the phone's push service brings. Browsers have none here. */
export async function onPushMessage(hear: (message: PushMessage) => void) {
  if (!inContainer()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) =>
    hear({ kind: 'receive', path: data?.path }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    hear({ kind: 'click', path: notification.data?.path }),
  )
  if (hasPush() && (await PushNotifications.requestPermissions()).receive === 'granted')
    await PushNotifications.register()
}

/** Takes the messages that the phone still lists away: whoever has it next would read them. */
export async function forgetPushMessages() {
  if (!hasPush()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.removeAllDeliveredNotifications()
}
