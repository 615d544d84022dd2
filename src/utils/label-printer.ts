import type { LabelPrinter } from '@/device/label-printer'
import type { PrinterDevice } from '@/device/printer-room'
import { openForAnswer } from '@/shell'

/** Lets the user choose a Bluetooth label printer. */
export async function chooseLabelPrinter() {
  const printer = await openForAnswer('pages/setting/print/print-search-print', { type: 2 })
  return printer && 'address' in printer ? printer : undefined
}

/** The printer needs a moment to report a mistake, and between two jobs. */
export const printerReports = () => new Promise((done) => setTimeout(done, 200))

interface Labels {
  /** The chosen printer. Without one, whichever is connected prints. */
  device?: PrinterDevice
  count: number
  /** The copies of each label. */
  copies?: number
  /** The number of labels that the printer is told. */
  announced?: number
  /** Makes a label. The next one is asked for when the printer has taken this one. */
  make: (at: number) => Promise<string>
  /** Called before a label is sent to the printer. */
  sends?: (at: number) => void
  /** As soon as this is false, nothing more is done. */
  isWanted?: () => boolean
}

/**
 * Connects the printer and sends it labels. Answers the message for the user if that fails. By then the printer has had
 * the time to report a mistake itself, which says more.
 */
export async function printLabels(
  printer: LabelPrinter,
  { device, count, copies = 1, announced = count * copies, make, sends, isWanted = () => true }: Labels,
): Promise<string | undefined> {
  async function step<Result>(trouble: string, work: () => Promise<Result>) {
    if (!isWanted()) throw new Error('the labels are no longer wanted')
    return work().catch((error) => {
      console.error(error)
      throw new Error(trouble)
    })
  }
  async function send() {
    await step('打印机连接失败', () => printer.ensureConnected(device))
    for (let at = 0; at < count; at++) {
      const label = await step('标签图片加载失败', () => make(at))
      if (!at) await step('设置打印任务失败', () => printer.startJob(announced))
      await step('打印失败', () => {
        sends?.(at)
        return printer.print(label, copies)
      })
    }
  }
  const trouble = await send().then(
    () => undefined,
    (error: Error) => error.message,
  )
  await printerReports()
  return trouble
}
