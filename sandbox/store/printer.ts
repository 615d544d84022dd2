/** Something that was printed: a label of so many millimetres, or a sheet. */
export interface Print {
  /** An address, or the picture itself. */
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

/** The printers in reach of a phone. Its buttons stand at "/sandbox/printer". */
export class Printer {
  coverOpen = false
  noPaper = false
  /** No printer answers a search. */
  hidden = false
  /** The Bluetooth printer that a phone talks to. */
  connected: string | null = bluetooth[0]!.name
  prints: Print[] = []

  /** What a phone finds, and what is wrong, by the numbers of `PrinterErrorCode`. */
  get state() {
    const found = this.hidden ? { bluetooth: [], wifi: [] } : { bluetooth, wifi }
    return {
      ...found,
      connected: this.connected,
      trouble: !this.connected ? 23 : this.coverOpen ? 1 : this.noPaper ? 2 : 0,
    }
  }
  /** Copies of one label come one by one. */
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
