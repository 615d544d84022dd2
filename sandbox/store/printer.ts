/** A printed label with its size in millimetres, or a printed page. */
export interface Print {
  /** The address of the picture, or the picture as text. */
  picture: string
  printer: string
  copies: number
  width?: number
  height?: number
  rotate?: number
}
const bluetooth = [
  { name: 'B3S-E416', address: '00:11:22:33:44:01', rssi: -52 },
  { name: 'Speaker 2', address: '00:11:22:33:44:02', rssi: -70 },
]
const wifi = [
  { ipAddress: '192.168.1.36', macAddress: '00:11:22:33:44:03', modelName: 'QL-820NWB', nodeName: 'QL-820' },
]

/**
 * The printers that phones find. "/sandbox/printer" shows what they have printed, and has buttons for their troubles.
 */
export class Printer {
  coverOpen = false
  noPaper = false
  /** True: phones find no printer. */
  hidden = false
  /** The name of the connected Bluetooth printer. */
  connected: string | null = bluetooth[0]!.name
  prints: Print[] = []

  /** What phones find, with the present trouble as a `PrinterErrorCode`. */
  get state() {
    const found = this.hidden ? { bluetooth: [], wifi: [] } : { bluetooth, wifi }
    return {
      ...found,
      connected: this.connected,
      trouble: !this.connected ? 23 : this.coverOpen ? 1 : this.noPaper ? 2 : 0,
    }
  }
  /** Adds a print. Further copies of the same label are only counted. */
  print(print: Print) {
    const last = this.prints[0]
    if (
      last &&
      print.width &&
      last.picture === print.picture &&
      last.width === print.width &&
      last.printer === print.printer
    )
      last.copies += print.copies
    else this.prints.unshift(print)
    this.prints.length = Math.min(this.prints.length, 200)
  }
}
