import { Capacitor } from '@capacitor/core'
import { inContainer } from './container'
import { openFrame } from './web-host-frame'
import { openWebView } from './web-host-view'

/** The functions of embedded pages that the app calls, each with one text. */
export type WebFunction = 'setScanQRResult' | 'setPayResult' | 'updateElement'

/** Shows one web page inside the app. */
export interface WebHost {
  /** Calls a function of the page, as long as a page of this origin is shown. */
  call(name: WebFunction, text: string, origin: string): void
  close(): void
}

export interface WebHostEvents {
  /** The page speaks. Its origin is that of the page shown by now: links may have led elsewhere. */
  message(data: unknown, origin: string): void
  loaded(): void
  failed(): void
}

/** The phone's own web view where its plug-in is installed; elsewhere a frame. */
export function openWebHost(place: HTMLElement, address: string, events: WebHostEvents): WebHost {
  const open = inContainer() && Capacitor.isPluginAvailable('WebPages') ? openWebView : openFrame
  return open(place, address, events)
}
