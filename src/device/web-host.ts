import { inContainer } from './container'
import { openFrame } from './web-host-frame'
import { openWebView } from './web-host-view'

/** The functions of embedded pages that the app calls, each with one text. */
export type WebFunction = 'setScanQRResult' | 'setPayResult' | 'updateElement'

/**
 * The layer of the web page: above the app, behind it where the app is transparent, or hidden. A hidden page goes on
 * running.
 */
export type WebLayer = 'front' | 'behind' | 'hidden'

/** Shows one web page inside the app. */
export interface WebHost {
  /** Calls a function of the page, as long as a page of this origin is shown. */
  call(name: WebFunction, text: string, origin: string): void
  /** Changes the layer. Only phones have layers: in browsers the frame is part of the app's page. */
  lay(layer: WebLayer): void
  close(): void
}

export interface WebHostEvents {
  /** A message of the web page, with the origin of the page that is shown now, because links may have led elsewhere. */
  message(data: unknown, origin: string): void
  /**
   * The web page is shown. Browsers don't report a frame that they refuse to fill, so this can be only likely, or
   * unsure.
   */
  shown(certainty: 'sure' | 'likely' | 'unsure'): void
  /** The web page couldn't be loaded; it may still come. */
  failed(): void
  /** The user goes back by a key or a gesture that only the web view notices. */
  back(): void
}

/**
 * The installed app opens each page in a web view of its own: a frame could call the container's native functions.
 * `locked`: the back key belongs to the page.
 */
export function openWebHost(place: HTMLElement, address: string, locked: boolean, events: WebHostEvents): WebHost {
  return inContainer() ? openWebView(place, address, locked, events) : openFrame(place, address, events)
}
