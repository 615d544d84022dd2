/*
 * Describes the phone in one shared object, `system`. It is filled from the user agent when the
 * module loads, and `readSystem` later changes the same object, so whoever has imported it sees
 * the new values. In a browser only the id is added; in the installed app the native plug-in
 * replaces the guesses, except for `deviceType`.
 */
import { StorageTypes } from '@/configs/storage-keys'
import { inContainer } from './container'
import { newId } from './new-id'
import { storage } from './storage'

interface SystemInfo {
  platform: 'ios' | 'android' | 'web'
  deviceType: 'phone' | 'pad'
  model: string
  manufacturer: string
  systemName: string
  systemVersion: string
  /** Stays the same as long as the app is installed; empty until `readSystem` has run. */
  deviceId: string
}

export function parseUserAgent(
  userAgent: string,
): Pick<SystemInfo, 'platform' | 'model' | 'manufacturer' | 'systemName' | 'systemVersion'> {
  // `CPU iPhone OS 17_4_1` gives the version 17.4.1.
  const apple = /\((iPhone|iPad|iPod)[^)]*? OS ([\d_]+)/.exec(userAgent)
  if (apple)
    return {
      platform: 'ios',
      model: apple[1]!,
      manufacturer: 'Apple',
      systemName: 'iOS',
      systemVersion: apple[2]!.replaceAll('_', '.'),
    }
  // Skips `wv` and a language before the model, and leaves out the build: `Android 8.1.0; zh-cn;
  // Redmi Note 5 Build/OPM1)` gives `8.1.0` and `Redmi Note 5`.
  const android = /Android ([\d.]+)(?:;(?: wv| [a-z]{2}-[a-z]{2})?)*(?: ([^;)]+?))?(?: Build\/[^;)]*)?[;)]/i.exec(
    userAgent,
  )
  if (android)
    return {
      platform: 'android',
      model: android[2] ?? '',
      manufacturer: '',
      systemName: 'Android',
      systemVersion: android[1]!,
    }
  return { platform: 'web', model: '', manufacturer: '', systemName: 'Web', systemVersion: '' }
}

/**
 * Without a navigator the platform is `web`, and then `screen` isn't touched below.
 */
const agent = parseUserAgent(globalThis.navigator?.userAgent ?? '')
/** The phone. At first only what its browser tells is known. */
export const system: SystemInfo = {
  ...agent,
  deviceType: agent.platform !== 'web' && Math.min(screen.width, screen.height) >= 600 ? 'pad' : 'phone',
  deviceId: '',
}

/**
 * A storage that fails is only logged: the app then starts with an id that holds until it is
 * closed.
 */
async function ownId() {
  const storedId = await storage.getStorage<string>(StorageTypes.VNX_DEVICE_ID).catch(console.error)
  if (storedId) return storedId
  const id = newId()
  await storage.setStorage(StorageTypes.VNX_DEVICE_ID, id).catch(console.error)
  return id
}

/** Completes `system`. Has to be awaited before the first page is opened. */
export async function readSystem(): Promise<SystemInfo> {
  if (!inContainer()) return Object.assign(system, { deviceId: await ownId() })
  const { Device } = await import('@capacitor/device')
  // `ownId` steps in both for an empty identifier and for a call that rejects.
  const systemId = Device.getId().then(({ identifier }) => identifier || ownId(), ownId) // some phones have none
  const [info, deviceId] = await Promise.all([Device.getInfo(), systemId])
  return Object.assign(system, {
    platform: info.platform,
    model: info.model,
    manufacturer: info.manufacturer,
    systemName: info.platform === 'ios' ? 'iOS' : 'Android',
    systemVersion: info.osVersion,
    deviceId,
  })
}
