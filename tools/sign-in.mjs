/** Signs a user of the sandbox in; the page stands at "/sandbox" of a development server. */
export async function signIn(page, name = 'boss') {
  // A text: the test runner would replace the import in a function by its own.
  await page.evaluate(`(async () => {
    const ask = async (path, body) => (await (await fetch(path, { method: 'POST', body: JSON.stringify(body) })).json()).data
    const { reToken } = await ask('/api/Login/Login', { userName: '${name}', password: 'a123456' })
    const { storage } = await import('/src/device/storage.ts')
    await storage.setStorage('VNX_USER_INFO', await ask('/api/Login/GetToken', { reToken }))
    await storage.setStorage('VNX_SPLASH_SCREEN', true)
  })()`)
}
