import { type PermissionState, registerPlugin } from '@capacitor/core'
import { PRINT_DEVICE_KEY } from '@/configs/storage-keys'
import { createQueue } from '@/shell/queue'
import type { PrinterDevice } from './printer-room'
import { storage } from './storage'

/** The size of a label in millimetres, and how far its picture is turned. */
export interface LabelBoard {
  width: number
  height: number
  rotate: 0 | 90
}
/** 0 is a success. */
interface Answer {
  code: number
}

/** The native plug-in by the maker of the printers, who has chosen its names and values. */
export interface LabelPrinterPlugin {
  checkPermissions(): Promise<{ bluetooth: PermissionState }>
  requestPermissions(): Promise<{ bluetooth: PermissionState }>
  resetSDK(): Promise<void>
  initSDK(): Promise<void>
  /** Reports how many labels of the current job are printed. */
  didReadPrintCountInfo(options: object, callback: (report: { count: number }) => void): Promise<unknown>
  /** A `PrinterErrorCode` */
  didReadPrintErrorInfo(options: object, callback: (report: Answer) => void): Promise<unknown>
  openBluetoothAdapter(): Promise<void>
  /** The devices that were found, as JSON text. */
  getBluetoothDevices(): Promise<{ value: string }>
  /** 1 while a printer is connected. */
  isConnected(): Promise<{ value: number }>
  openPrinterByDevice(device: PrinterDevice): Promise<Answer>
  initDrawingBoard(board: LabelBoard): Promise<void>
  drawLabelImage(image: {
    imageData: string
    x: number
    y: number
    width: number
    height: number
    value: string
    fontSize: number
    lineModel: number
    textAlignHorizonral: number
    textAlignVertical: number
  }): Promise<void>
  generateLabelJson(): Promise<{ value: string }>
  startJob(job: { totalCount: number; density: number; labelType: number; printMode: number }): Promise<Answer>
  printData(print: { label: string; printQuantity: number }): Promise<Answer>
  cancelJob(): Promise<void>
  close(): Promise<void>
}

/**
 * The plug-in, with a stand-in in development. Where it is missing, its calls reject with the code "UNIMPLEMENTED".
 * Never return this object from an async function: `await` would call its `then()`, and hang.
 */
export const labelPrinterPlugin = registerPlugin<LabelPrinterPlugin>(
  'JCSDK-JCApiModule',
  import.meta.env.DEV ? { web: async () => new (await import('./label-printer.web')).LabelPrinterWeb() } : {},
)

async function succeed(answer: Promise<Answer>) {
  const { code } = await answer
  if (code !== 0) throw new Error(`the printer answered ${code}`)
}

export type LabelPrinter = ReturnType<typeof labelPrinterOf>

/** The functions for printing labels. They reject what the printer refuses. */
export function labelPrinterOf(plugin: LabelPrinterPlugin) {
  /** The plug-in can only draw one label at a time. */
  const inTurn = createQueue()
  /** The printer that was connected last, as far as it is known. */
  let last: PrinterDevice | undefined

  const isConnected = async () => (await plugin.isConnected()).value === 1
  async function connect({ address, name }: PrinterDevice) {
    await succeed(plugin.openPrinterByDevice({ address, name }))
    last = { address, name }
    void storage.setStorage(PRINT_DEVICE_KEY, last).catch(console.info)
  }

  async function draw(imageData: string, board: LabelBoard) {
    const { width, height } = board
    await plugin.initDrawingBoard(board)
    await plugin.drawLabelImage({
      imageData,
      x: 0,
      y: 0,
      width,
      height,
      value: '精臣云打印SDK',
      fontSize: 4,
      lineModel: 2,
      textAlignHorizonral: 1,
      textAlignVertical: 1,
    })
    return (await plugin.generateLabelJson()).value
  }

  return {
    async open(reports: { printed: (count: number) => void; failed: (code: number) => void }) {
      await plugin.resetSDK()
      await plugin.initSDK()
      await plugin.didReadPrintCountInfo({}, ({ count }) => reports.printed(count))
      await plugin.didReadPrintErrorInfo({}, ({ code }) => reports.failed(code))
    },
    /** Rejects while Bluetooth is off. */
    openAdapter: () => plugin.openBluetoothAdapter(),
    find: async (): Promise<PrinterDevice[]> => JSON.parse((await plugin.getBluetoothDevices()).value),
    isConnected,
    /** The printer that is connected, as far as this phone remembers it. */
    async connected() {
      if (!(await isConnected())) return
      last ??= await storage.getStorage<PrinterDevice>(PRINT_DEVICE_KEY)
      return last
    },
    connect,
    /** Connects a printer unless it is connected already. Without one, there has to be a connected one. */
    async ensureConnected(device?: PrinterDevice) {
      if ((await isConnected()) && (!device || device.address === last?.address)) return
      if (!device) throw new Error('no printer')
      await connect(device)
    },
    /**
     * Makes a label from a picture in Base64; several are made one after the other. A label can be printed later, and
     * repeatedly.
     */
    draw: (image: string, board: LabelBoard) => inTurn(() => draw(image, board)),
    startJob: (totalCount: number) => succeed(plugin.startJob({ totalCount, density: 5, labelType: 1, printMode: 1 })),
    /** Resolves when the printer has taken the label; `printed` tells when it is on paper. */
    print: (label: string, printQuantity = 1) => succeed(plugin.printData({ label, printQuantity })),
    cancelJob: () => plugin.cancelJob(),
    close: () => inTurn(() => plugin.close()),
  }
}

export const labelPrinter = labelPrinterOf(labelPrinterPlugin)
