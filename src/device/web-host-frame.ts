import { forgetFrameSteps } from '@/shell'
import type { WebHost, WebHostEvents } from './web-host'

/** Everything is allowed but replacing the app in the window. */
const RIGHTS =
  'allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-downloads'

const isReachable = (address: string) =>
  fetch(new URL(address).origin, {
    method: 'HEAD',
    mode: 'no-cors',
    credentials: 'omit',
    cache: 'no-store',
    referrerPolicy: 'no-referrer',
  }).then(
    () => true,
    () => false,
  )

/**
 * Shows a web page in a frame. The page sends `parent.postMessage([{ event: 'Pop' }], '*')` and gets `{ call:
 * 'setPayResult', text: '' }`.
 */
export function openFrame(place: HTMLElement, address: string, events: WebHostEvents): WebHost {
  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', RIGHTS)
  frame.allowFullscreen = true
  frame.referrerPolicy = 'no-referrer'
  frame.title = '网页'
  frame.src = address
  let spoke = false
  const onMessage = ({ source, data, origin }: MessageEvent) => {
    if (!source || source !== frame.contentWindow) return
    spoke = true
    events.shown('sure')
    events.message(data, origin)
  }
  addEventListener('message', onMessage)
  // Also called for the browser's own error page. Neither that nor pages of other hosts can be read.
  frame.addEventListener(
    'load',
    async () => {
      const likely = !!frame.contentDocument || (await isReachable(address))
      if (!spoke) events.shown(frame.contentDocument ? 'sure' : likely ? 'likely' : 'unsure')
    },
    { once: true },
  )
  place.append(frame)
  return {
    call: (name, text, origin) => frame.contentWindow?.postMessage({ call: name, text }, origin),
    lay() {},
    close() {
      removeEventListener('message', onMessage)
      frame.remove()
      forgetFrameSteps()
    },
  }
}
