import { password } from '../../sandbox/constants/sign-in'
import { GuidanceTypes } from '../../src/configs/guidance-types'
import { StorageTypes } from '../../src/configs/storage-keys'

const { VNX_SPLASH_SCREEN, VNX_CHAT_POSTER_STATE } = StorageTypes
/** What the app explains once on each phone: itself, its chat, and some of its pages. */
const explanations = [VNX_SPLASH_SCREEN, VNX_CHAT_POSTER_STATE, ...Object.values(GuidanceTypes)]

interface Answer {
  json(): Promise<{ data: { reToken: string; token: string } }>
}
/** A browser in which the app has not been opened yet. */
interface NewPhone {
  addInitScript(script: (values: Record<string, unknown>) => void, values: Record<string, unknown>): Promise<unknown>
  request: {
    post(path: string, options: { data: object; headers: Record<string, string> }): Promise<Answer>
  }
}

/** Stores values on the phone. */
const remember = (phone: NewPhone, values: Record<string, unknown>) =>
  phone.addInitScript((values) => {
    const opening = indexedDB.open('app', 1)
    // Only on a new phone: a user who signs out must stay signed out.
    opening.onupgradeneeded = () => {
      const store = opening.result.createObjectStore('values')
      for (const key in values) store.put(JSON.stringify(values[key]), key)
    }
    opening.onsuccess = () => opening.result.close()
  }, values)

/** What the app remembers of a user of the sandbox who is signed in. */
async function sessionOf({ request }: NewPhone, userName: string) {
  const ask = async (path: string, data: object, token = '') => {
    const headers = { Authorization: `Bearer ${token}` }
    return (await (await request.post(`api/${path}`, { data, headers })).json()).data
  }
  const { reToken } = await ask('Login/Login', { userName, password })
  const session = await ask('Login/GetToken', { reToken })
  // Some pages check the rights only when they open.
  const rights = await ask('ModuleAction/GetPowerInfoByUser', {}, session.token)
  return {
    [VNX_SPLASH_SCREEN]: true, // nobody can sign in before
    [StorageTypes.VNX_USER_INFO]: session,
    [StorageTypes.VNX_USER_PERMISSION]: rights,
  }
}

/** Signs in a user, if one is named, on a phone that has seen all explanations unless it `isNew`. */
export async function prepare(phone: NewPhone, { user, isNew }: { user?: string; isNew?: boolean }) {
  const seen = isNew ? {} : Object.fromEntries(explanations.map((key) => [key, true]))
  await remember(phone, { ...seen, ...(user && (await sessionOf(phone, user))) })
}
