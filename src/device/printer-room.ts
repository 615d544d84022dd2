/** A Bluetooth label printer as the search lists it. */
export interface PrinterDevice {
  name: string
  address: string
}
export interface WifiPrinter {
  ipAddress: string
  macAddress: string
  modelName: string
  nodeName: string
}

/** The printers that the stand-ins of the plug-ins find, and that take what they print. */
export interface PrinterRoom {
  state(): Promise<{
    bluetooth: PrinterDevice[]
    wifi: WifiPrinter[]
    /** The name of the Bluetooth printer that is connected. */
    connected: string | null
    /** A `PrinterErrorCode`; 0: all is well. */
    trouble: number
  }>
  connect(name: string): Promise<void>
  /** Prints a label with its size in millimetres, or a sheet. */
  print(print: {
    picture: string
    printer: string
    copies: number
    width?: number
    height?: number
    rotate?: number
  }): Promise<void>
}

const post = async (path: string, body: object) =>
  void (await fetch(`/sandbox/${path}`, { method: 'POST', body: JSON.stringify(body) }))
/** The sandbox's printers, shown at "/sandbox/printer". */
export const sandboxRoom: PrinterRoom = {
  state: async () => (await fetch('/sandbox/printer-state')).json(),
  connect: (connected) => post('printer', { connected }),
  print: (print) => post('prints', print),
}
