import { reactive } from 'vue'
import { allowSleep, keepAwake } from '@/device/awake'
import { labelPrinter } from '@/device/label-printer'
import type { PrinterDevice } from '@/device/printer-room'
import { type LabelTemplate, PrinterErrorCode } from '@/models/print'
import { chooseLabelPrinter, printLabels, printerReports } from '@/utils/label-printer'
import { newestOnly } from '@/utils/newest'
import { hideToast, showToast } from '@/utils/toast'
import { makeLabels } from './print-labels'

/**
 * Indexes among the chosen goods: the first of this run, the last that was sent to the printer, the last that was
 * printed.
 */
const beginning = { continueIndex: 0, index: -1, lastPrintIndex: 0 }

/**
 * Prints a label for each chosen item.
 *
 *   idle, finished   start                       → printing
 *   printing         the last label is on paper  → finished
 *                    anything fails              → failed
 *                    stop                        → idle
 *   failed           retry                       → printing, from the last label on paper
 *                    cancel                      → idle
 */
export function createLabelPrintJob(finished: () => void, printer = labelPrinter) {
  const job = reactive({ state: 'idle' as 'idle' | 'printing' | 'failed' | 'finished', errMsg: '', ...beginning })
  let total = 0
  let labels!: ReturnType<typeof makeLabels>
  let device: PrinterDevice | undefined

  /** The number of the current run. What an older run still does or reports is ignored. */
  const runs = newestOnly()
  /** Whether the printer's reports concern the current run; not before its last job has been cancelled. */
  let isCurrentRun = runs.current()
  let cancelled: Promise<unknown> = Promise.resolve()
  const cancelJob = () => (cancelled = printer.cancelJob().catch(console.error).then(printerReports))

  function end(state: 'idle' | 'finished') {
    runs.begin()
    labels?.drop()
    Object.assign(job, beginning, { state })
  }

  function fail(errMsg: string) {
    if (job.state !== 'printing') return
    Object.assign(job, { state: 'failed', errMsg })
    void cancelJob()
  }

  function printed(count: number) {
    const last = job.continueIndex + count - 1
    if (!isCurrentRun() || last < job.lastPrintIndex || last > job.index) return
    job.lastPrintIndex = last
    labels.forget(last)
    if (last < total - 1) return
    end('finished')
    finished()
  }

  /** Answers the connected printer, the one that was used last, or one that the user chooses now. */
  async function findPrinter() {
    try {
      if (device || (await printer.isConnected())) return true
    } catch (error) {
      console.error(error)
      return void showToast({ message: '当前设备不支持标签打印机' })
    }
    device = await chooseLabelPrinter()
    return !!device
  }

  async function run() {
    const isNewest = runs.begin()
    const isRunning = () => isNewest() && job.state === 'printing'
    const first = job.lastPrintIndex
    Object.assign(job, { state: 'printing', continueIndex: first, index: -1 })
    void keepAwake()
    await cancelled
    if (isNewest()) isCurrentRun = isNewest
    const trouble = await printLabels(printer, {
      device,
      count: total - first,
      async make(at) {
        if (!at) await labels.prepare(first) // once the printer has begun, it shouldn't have to wait
        return labels.at(first + at)
      },
      sends: (at) => (job.index = first + at),
      isWanted: isRunning,
    })
    if (trouble && isRunning()) fail(trouble)
  }

  return {
    job,
    open: () =>
      printer
        .open({ printed, failed: (code) => isCurrentRun() && fail(PrinterErrorCode[code] ?? '') })
        .catch(console.info),
    async start(goods: readonly { id: string }[], template: LabelTemplate) {
      const isWanted = runs.current()
      device = undefined
      if (!(await findPrinter()) || !isWanted()) return
      total = goods.length
      labels = makeLabels([...goods], template, printer)
      await run()
    },
    async retry() {
      const isWanted = runs.current()
      if (!(await findPrinter()) || !isWanted()) return
      labels.forgetFailed()
      await run()
    },
    /** Ends the run, and closes the message that it is finished. */
    cancel: () => end('idle'),
    async stop() {
      runs.begin()
      showToast({ type: 'loading', message: '任务终止中...' })
      await cancelJob()
      hideToast()
      end('idle')
    },
    close() {
      end('idle')
      void allowSleep()
      printer.close().catch(console.info)
    },
  }
}
