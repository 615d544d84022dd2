/** Lets the pages of a browser context find what a phone keeps on which a user of the sandbox has signed in. */
export async function signIn(context, name = 'boss') {
  const ask = async (path, data) => (await (await context.request.post(path, { data })).json()).data
  const { reToken } = await ask('api/Login/Login', { userName: name, password: 'a123456' })
  await context.addInitScript((values) => {
    const opening = indexedDB.open('app', 1)
    // Only where the app has kept nothing yet: who signs out stays signed out.
    opening.onupgradeneeded = () => {
      const store = opening.result.createObjectStore('values')
      for (const key in values) store.put(JSON.stringify(values[key]), key)
    }
    opening.onsuccess = () => opening.result.close()
  }, { VNX_USER_INFO: await ask('api/Login/GetToken', { reToken }), VNX_SPLASH_SCREEN: true })
}
