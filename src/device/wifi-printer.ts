import { registerPlugin } from '@capacitor/core'
import type { WifiPrinter } from './printer-room'

/** Our native plug-in for printers in the same network and for documents. */
export interface WifiPrintPlugin {
  /** The printers that were found so far, as JSON text; empty at first. */
  testWIFISearch(): Promise<{ value: string }>
  /** `image` is the picture's address. */
  testWIFIPrint(print: { image: string; copies: number } & Omit<WifiPrinter, 'nodeName'>): Promise<void>
  /** `image` is Base64. The plug-in chooses the printer. */
  touchOnWifiPrint(print: { image: string }): Promise<void>
  systemPDFPrint(options: { document: string }): Promise<void>
}

/** Development has a stand-in. Everywhere else, where the plug-in is missing, its calls reject with the code "UNIMPLEMENTED". */
export const wifiPrinter = registerPlugin<WifiPrintPlugin>(
  'WifiPrintModule',
  import.meta.env.DEV ? { web: async () => new (await import('./wifi-printer.web')).WifiPrintWeb() } : {},
)
