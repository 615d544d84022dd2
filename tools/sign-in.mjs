/** What the pages of a browser context find on their phone. */
export const remember = (context, values) =>
  context.addInitScript((values) => {
    const opening = indexedDB.open('app', 1)
    // Only where the app has kept nothing yet: who signs out stays signed out.
    opening.onupgradeneeded = () => {
      const store = opening.result.createObjectStore('values')
      for (const key in values) store.put(JSON.stringify(values[key]), key)
    }
    opening.onsuccess = () => opening.result.close()
  }, values)

/** The same after a user of the sandbox has signed in, and has put away what greets him; `seen` are further keys of what shows once. */
export async function signIn(context, name = 'boss', seen = []) {
  const ask = async (path, data, token) => {
    const headers = token && { Authorization: `Bearer ${token}` }
    return (await (await context.request.post(path, { data, headers })).json()).data
  }
  const { reToken } = await ask('api/Login/Login', { userName: name, password: 'a123456' })
  const session = await ask('api/Login/GetToken', { reToken })
  // Some pages look at the rights only when they open.
  const rights = await ask('api/ModuleAction/GetPowerInfoByUser', {}, session.token)
  const marks = ['VNX_SPLASH_SCREEN', 'VNX_CHAT_POSTER_STATE', ...seen].map((key) => [key, true])
  await remember(context, { VNX_USER_INFO: session, VNX_USER_PERMISSION: rights, ...Object.fromEntries(marks) })
}
