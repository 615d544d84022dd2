import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'
import { type Values, inAllPlaces } from './places'

// A locked iPhone may start the app for a push message, which needs the session. Secrets aren't copied to other
// phones by a backup.
void SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)

/**
 * Stored in place of a value that lies in the secure store. The secure store survives a reinstallation, so a secret
 * without this mark belongs to a former one and is ignored.
 */
const MARK = 'secure'

/** The phone's secure store: the keychain of iPhones, or files that Android has encrypted. */
export const secretsBeside = (values: Values): Values => ({
  async read(key) {
    const text = await values.read(key)
    return text === MARK ? ((await SecureStorage.getItem(key)) ?? undefined) : text
  },
  async write(key, text) {
    await SecureStorage.setItem(key, text)
    await values.write(key, MARK)
  },
  // Either of them signs the user out.
  remove: (key) => inAllPlaces(values.remove(key), SecureStorage.removeItem(key)),
})
