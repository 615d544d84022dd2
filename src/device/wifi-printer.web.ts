/*
 * Answers the printer plug-in's calls from a printer room, `sandboxRoom` unless another is given.
 * The search reads the room's state, and all three ways to print end in the room's `print`.
 */
import { type PrinterRoom, type WifiPrinter, sandboxRoom } from './printer-room'
import type { WifiPrintPlugin } from './wifi-printer'

/** Stands in for our own printer plug-in. */
export class WifiPrintWeb implements WifiPrintPlugin {
  constructor(private room: PrinterRoom = sandboxRoom) {}

  async testWIFISearch() {
    const { wifi } = await this.room.state()
    return { value: wifi.length ? JSON.stringify(wifi) : '' }
  }
  testWIFIPrint = ({ image, modelName, copies }: { image: string; copies: number } & Omit<WifiPrinter, 'nodeName'>) =>
    this.room.print({ picture: image, printer: modelName, copies })
  async touchOnWifiPrint({ image }: { image: string }) {
    // The first printer found is the choice; with none, it throws before anything reaches the
    // room.
    const [printer] = (await this.room.state()).wifi
    if (!printer) throw new Error('no printer')
    await this.room.print({ picture: `data:image/jpeg;base64,${image}`, printer: printer.modelName, copies: 1 })
  }
  systemPDFPrint = ({ document }: { document: string }) =>
    this.room.print({ picture: document, printer: 'A4', copies: 1 })
}
