/*
 * Imitates the label printer in memory and hands finished labels to a room, which also says which
 * printers exist, which one is connected and whether there is trouble. Drawing fills one shared
 * board that is then turned into text; printing puts such texts in a list that a single worker
 * empties at a set pace. A job number ties the worker to its job, so that cancelling stops it at
 * its next check.
 */
import type { LabelBoard, LabelPrinterPlugin } from './label-printer'
import { type PrinterDevice, type PrinterRoom, sandboxRoom } from './printer-room'

/** Stands in for the plug-in of the label printers. */
export class LabelPrinterWeb implements LabelPrinterPlugin {
  private waiting: string[] = []
  private count = 0
  /**
   * Rises with each cancellation, which is how a worker that is waiting learns that its job is
   * over.
   */
  private job = 0
  private printing = false
  private printed = (_: { count: number }) => {}
  private failed = (_: { code: number }) => {}

  /** `pace`: milliseconds for a label. */
  constructor(
    private pace = 120,
    private room: PrinterRoom = sandboxRoom,
  ) {}

  checkPermissions = async () => ({ bluetooth: 'granted' as const })
  /**
   * Field initialisers run in order, so this has to stand below `checkPermissions`.
   */
  requestPermissions = this.checkPermissions
  async resetSDK() {}
  async initSDK() {}
  didReadPrintCountInfo = async (_: object, callback: typeof this.printed) => void (this.printed = callback)
  didReadPrintErrorInfo = async (_: object, callback: typeof this.failed) => void (this.failed = callback)
  async openBluetoothAdapter() {}
  getBluetoothDevices = async () => ({ value: JSON.stringify((await this.room.state()).bluetooth) })
  isConnected = async () => ({ value: (await this.room.state()).connected ? 1 : 0 })
  async openPrinterByDevice({ name }: PrinterDevice) {
    if (!(await this.room.state()).bluetooth.some((device) => device.name === name)) return { code: 1 }
    await this.room.connect(name)
    return { code: 0 }
  }

  private board = { width: 0, height: 0, rotate: 0, picture: '' }
  async initDrawingBoard({ width, height, rotate }: LabelBoard) {
    this.board = { width, height, rotate, picture: '' }
  }
  async drawLabelImage({ imageData }: { imageData: string }) {
    this.board.picture += imageData
  }
  generateLabelJson = async () => ({ value: JSON.stringify(this.board) })

  async startJob(_: { totalCount: number }) {
    await this.cancelJob()
    this.count = 0
    return { code: (await this.room.state()).connected ? 0 : 1 }
  }
  async printData({ label, printQuantity }: { label: string; printQuantity: number }) {
    this.waiting.push(...Array<string>(printQuantity).fill(label))
    // Not awaited: the answer means that the label is taken, while `printed` reports the paper
    // later.
    void this.work()
    return { code: 0 }
  }
  private async work() {
    if (this.printing) return
    this.printing = true
    const { job } = this
    while (this.waiting.length) {
      await new Promise((done) => setTimeout(done, this.pace))
      if (job !== this.job) break
      const { trouble, connected } = await this.room.state()
      // Checked again after each wait, because the job can be cancelled during any of them.
      if (job !== this.job) break
      if (trouble) {
        // `cancelJob` has no wait inside, so the list is empty already when `failed` is called.
        void this.cancelJob()
        this.failed({ code: trouble })
        break
      }
      const { picture, ...board } = JSON.parse(this.waiting.shift()!)
      await this.room.print({ ...board, picture: `data:image/jpeg;base64,${picture}`, printer: connected!, copies: 1 })
      // A label whose job ended while it was printing must not count for the next job.
      if (job === this.job) this.printed({ count: ++this.count })
    }
    this.printing = false
    // Labels of a new job may have come while the old worker was still waiting. Their own call of
    // `work` returned at once because of `printing`, so they would lie here without this restart.
    if (this.waiting.length) void this.work()
  }
  async cancelJob() {
    this.job++
    this.waiting = []
  }
  close = () => this.cancelJob()
}
