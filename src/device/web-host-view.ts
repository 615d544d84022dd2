import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { WebHost, WebHostEvents } from './web-host'

/**
 * The phone's web views. They lie under the app, which leaves their place transparent: its messages and
 * dialogs stay visible, and a touch reaches the web page where nothing of the app lies. Links stay inside.
 */
interface WebPages {
  /** Distances from the window's edges, in pixels. */
  open(page: { id: string; url: string; top: number; right: number; bottom: number; left: number }): Promise<void>
  run(call: { id: string; script: string }): Promise<void>
  close(page: { id: string }): Promise<void>
  /** Messages come from the page itself, never from frames inside it. */
  addListener(event: 'message' | 'loaded' | 'failed', hear: (event: { id: string; origin: string; data?: unknown }) => void): Promise<PluginListenerHandle>
}
const webPages = registerPlugin<WebPages>('WebPages')

let pages = 0

export function openWebView(place: HTMLElement, address: string, { message, loaded, failed }: WebHostEvents): WebHost {
  const id = `${++pages}`
  const { top, right, bottom, left } = place.getBoundingClientRect()
  const listeners = [
    webPages.addListener('message', (event) => event.id === id && message(event.data, event.origin)),
    webPages.addListener('loaded', (event) => event.id === id && loaded()),
    webPages.addListener('failed', (event) => event.id === id && failed()),
  ]
  const opened = webPages.open({ id, url: address, top, right: innerWidth - right, bottom: innerHeight - bottom, left })
  opened.catch(failed)
  place.classList.add('see-through')
  return {
    // JSON is a literal of the script: no character of the text can end it.
    call: (name, text, origin) =>
      void webPages.run({ id, script: `if (location.origin === ${JSON.stringify(origin)}) ${name}(${JSON.stringify(text)})` }).catch(console.error),
    close() {
      for (const listener of listeners) void listener.then(({ remove }) => remove())
      void opened.then(() => webPages.close({ id })).catch(() => {}) // what never opened is closed; its error may hold the address
    },
  }
}
