import { inContainer } from './container'
import { openFrame } from './web-host-frame'
import { openWebView } from './web-host-view'

/** The functions of embedded pages that the app calls, each with one text. */
export type WebFunction = 'setScanQRResult' | 'setPayResult' | 'updateElement'

/** Where a web page lies: before the app, or behind it and seen through it. A hidden one goes on working. */
export type WebLayer = 'front' | 'behind' | 'hidden'

/** Shows one web page inside the app. */
export interface WebHost {
  /** Calls a function of the page, as long as a page of this origin is shown. */
  call(name: WebFunction, text: string, origin: string): void
  /** Only phones have layers: a frame is part of the app's own page. */
  lay(layer: WebLayer): void
  close(): void
}

export interface WebHostEvents {
  /** The page speaks. Its origin is that of the page shown by now: links may have led elsewhere. */
  message(data: unknown, origin: string): void
  /** The page has come. Browsers don't tell of a frame that they refuse to fill: then it is only likely, or unsure. */
  shown(certainty: 'sure' | 'likely' | 'unsure'): void
  /** No page has come; one may still come. */
  failed(): void
  /** The user goes back by a key or gesture that the app can't see. */
  back(): void
}

/**
 * The installed app opens each page in a web view of its own: a frame could call the container's native functions.
 * `locked`: the back key belongs to the page.
 */
export function openWebHost(place: HTMLElement, address: string, locked: boolean, events: WebHostEvents): WebHost {
  return inContainer() ? openWebView(place, address, locked, events) : openFrame(place, address, events)
}
