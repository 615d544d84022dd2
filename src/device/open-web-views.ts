const KEY = 'open-web-views'
const read = (): string[] => JSON.parse(sessionStorage.getItem(KEY) ?? '[]')
const write = (ids: string[]) => sessionStorage.setItem(KEY, JSON.stringify(ids))

export const rememberWebView = (id: string) => write([...read(), id])
export const forgetWebView = (id: string) => write(read().filter((one) => one !== id))

/** Closes the phone's web views that were open when the app started anew: they stay, and would cover it for ever. */
export async function closeLeftWebViews() {
  const ids = read()
  if (!ids.length) return
  const { InAppBrowser } = await import('@capgo/capacitor-inappbrowser')
  for (const id of ids) {
    forgetWebView(id)
    await InAppBrowser.close({ id, isAnimated: false })
  }
}
