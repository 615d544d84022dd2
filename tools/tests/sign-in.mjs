/** Stores values on the phone before the app starts. */
export const remember = (context, values) =>
  context.addInitScript((values) => {
    const opening = indexedDB.open('app', 1)
    // Only on a new phone: a user who signs out must stay signed out.
    opening.onupgradeneeded = () => {
      const store = opening.result.createObjectStore('values')
      for (const key in values) store.put(JSON.stringify(values[key]), key)
    }
    opening.onsuccess = () => opening.result.close()
  }, values)

/**
 * Signs in a user of the sandbox before the app starts, and marks what is shown only once as seen; `seen` are further
 * such keys.
 */
export async function signIn(context, name = 'boss', seen = []) {
  const ask = async (path, data, token) => {
    const headers = token && { Authorization: `Bearer ${token}` }
    return (await (await context.request.post(path, { data, headers })).json()).data
  }
  const { reToken } = await ask('api/Login/Login', { userName: name, password: 'a123456' })
  const session = await ask('api/Login/GetToken', { reToken })
  // Some pages check the rights only when they open.
  const rights = await ask('api/ModuleAction/GetPowerInfoByUser', {}, session.token)
  const marks = ['VNX_SPLASH_SCREEN', 'VNX_CHAT_POSTER_STATE', ...seen].map((key) => [key, true])
  await remember(context, { VNX_USER_INFO: session, VNX_USER_PERMISSION: rights, ...Object.fromEntries(marks) })
}
