import type { LabelPrinterPlugin } from './label-printer'

/** Stands in for a printer: connected from the start, and out of paper once, so that everybody gets to see that. */
export class LabelPrinterWeb implements LabelPrinterPlugin {
  /** What has come out of it. */
  labels: string[] = []
  private paper = 12
  private waiting: string[] = []
  private count = 0
  private timer?: ReturnType<typeof setInterval>
  private printed = (_: { count: number }) => {}
  private failed = (_: { code: number }) => {}

  /** `pace`: milliseconds for a label. */
  constructor(private pace = 120) {}

  checkPermissions = async () => ({ bluetooth: 'granted' as const })
  requestPermissions = this.checkPermissions
  async resetSDK() {}
  async initSDK() {}
  didReadPrintCountInfo = async (_: object, told: typeof this.printed) => void (this.printed = told)
  didReadPrintErrorInfo = async (_: object, told: typeof this.failed) => void (this.failed = told)
  isConnected = async () => ({ value: 1 })
  openPrinterByDevice = async () => ({ code: 0 })

  private board = ''
  async initDrawingBoard() {
    this.board = ''
  }
  async drawLabelImage({ imageData }: { imageData: string }) {
    this.board += imageData
  }
  generateLabelJson = async () => ({ value: this.board })

  async startJob(_: { totalCount: number }) {
    await this.cancelJob()
    this.count = 0
    return { code: 0 }
  }
  async printData({ label, printQuantity }: { label: string; printQuantity: number }) {
    this.waiting.push(...Array<string>(printQuantity).fill(label))
    this.timer ??= setInterval(() => this.printNext(), this.pace)
    return { code: 0 }
  }
  private printNext() {
    if (!this.waiting.length) return
    if (!this.paper--) {
      this.paper = Infinity
      void this.cancelJob()
      return this.failed({ code: 2 })
    }
    this.labels.push(this.waiting.shift()!)
    this.printed({ count: ++this.count })
  }
  async cancelJob() {
    clearInterval(this.timer)
    this.timer = undefined
    this.waiting = []
  }
  close = () => this.cancelJob()
}
