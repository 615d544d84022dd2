import { StorageTypes, mustSurvive } from '@/configs/storage-keys'
import { createQueue } from '@/shell/queue'
import { inContainer } from './container'
import { lastingValues } from './lasting-values'
import type { Values } from './places'

const inTurn = createQueue()
/**
 * Chooses where a key is stored. Whoever has the session's tokens is signed in, so the installed app keeps them in the
 * phone's secure store. And it has copies of what must survive. Both need the steps one after the other.
 */
function withPlace<T>(key: string, step: (place: Values) => Promise<T>): Promise<T> {
  const isSecret = key === StorageTypes.VNX_USER_INFO || key === StorageTypes.VNX_CHAT_TOKEN
  if (!inContainer() || !(isSecret || mustSurvive(key))) return step(lastingValues)
  return inTurn(async () =>
    step(
      isSecret
        ? (await import('./secrets')).secretsBeside(lastingValues)
        : (await import('./copies')).copiesBeside(lastingValues),
    ),
  )
}
const read = (key: string) => withPlace(key, (place) => place.read(key))

function parsed<T>(text?: string): T | undefined {
  try {
    return text === undefined ? undefined : JSON.parse(text)
  } catch (error) {
    console.error(error)
  }
}

/** Values that are read before anybody asks for them. */
const ahead = new Map<string, Promise<string | undefined>>()

/**
 * What the app stores on the device. Values are stored as JSON and keep their types; a missing key answers undefined.
 * All calls run in their order, also if nobody awaits them.
 */
export const storage = {
  async getStorage<T = unknown>(key: string): Promise<T | undefined> {
    const early = ahead.get(key)
    ahead.delete(key)
    const text = await (early ?? read(key))
    return text === undefined ? undefined : JSON.parse(text)
  },
  async setStorage(key: string, value: unknown): Promise<void> {
    const text = JSON.stringify(value)
    ahead.delete(key)
    await withPlace(key, (place) => place.write(key, text))
  },
  /**
   * Changes a value that all tabs share, so that none undoes what another has stored. A value that can't be read, or that an
   * older build of the app has stored in a form that `change` doesn't take, counts as missing.
   */
  async updateStorage<T>(key: string, change: (value?: T) => T): Promise<void> {
    function next(text?: string) {
      try {
        return JSON.stringify(change(parsed(text)))
      } catch (error) {
        console.error(error)
        return JSON.stringify(change())
      }
    }
    ahead.delete(key)
    await withPlace(key, async (place) =>
      place.update ? place.update(key, next) : place.write(key, next(await place.read(key))),
    )
  },
  async removeStorage(key: string): Promise<void> {
    ahead.delete(key)
    await withPlace(key, (place) => place.remove(key))
  },
  /** Begins to read the values that the start of the app will need. */
  readAhead(keys: string[]) {
    for (const key of keys) {
      const text = read(key)
      text.catch(() => ahead.delete(key)) // after a failure the next caller reads it again
      ahead.set(key, text)
    }
  },
}
