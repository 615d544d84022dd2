import type { WebHost, WebHostEvents } from './web-host'

/** Everything but taking the app's place in the window. */
const RIGHTS = 'allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-downloads'

/** A frame "loads" the browser's own page of a failure too, and does not tell. */
const answers = (address: string) =>
  fetch(new URL(address).origin, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', cache: 'no-store', referrerPolicy: 'no-referrer' })
    .then(() => true, () => false)

/**
 * The page says `parent.postMessage([{ event: 'Pop' }], '*')` and hears `{ call: 'setPayResult', text: '' }`.
 */
export function openFrame(place: HTMLElement, address: string, events: WebHostEvents): WebHost {
  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', RIGHTS)
  frame.allowFullscreen = true
  frame.referrerPolicy = 'no-referrer'
  frame.src = address
  const hear = ({ source, data, origin }: MessageEvent) => {
    if (source && source === frame.contentWindow) events.message(data, origin)
  }
  addEventListener('message', hear)
  frame.addEventListener('load', async () => ((await answers(address)) ? events.loaded() : events.failed()), { once: true })
  place.append(frame)
  return {
    call: (name, text, origin) => frame.contentWindow?.postMessage({ call: name, text }, origin),
    close() {
      removeEventListener('message', hear)
      frame.remove()
    },
  }
}
