import { computed, onBeforeMount, shallowRef } from 'vue'
import { labelPrinter } from '@/device/label-printer'
import type { PrinterDevice } from '@/device/printer-room'
import { PrinterErrorCode, boardOf } from '@/models/print'
import { hideToast, showToast } from '@/utils/toast'
import { chooseLabelPrinter } from './choose-printer'

export interface Label {
  /** The picture in Base64. */
  picture: string
  sizeChartName: string
  copies: number
  /** The number of copies that the printer is told. */
  announced?: number
}
const DISCONNECTED = 23
const toast = (message: string) => showToast({ message, duration: 2000 })
/** The printer needs a moment to report a mistake. */
const complaintsCome = () => new Promise((done) => setTimeout(done, 200))

/**
 * The Bluetooth printer for a page's label. With `kept` it is connected as soon as it is chosen, and the page remembers
 * it as long as it stays connected. `quiet` are codes of reports that the user isn't shown.
 */
export function useBluetoothPrinter({ kept = false, quiet = [] as number[] } = {}) {
  const printer = shallowRef<PrinterDevice>()
  let connected: PrinterDevice | undefined
  let complained = false

  function failed(code: number) {
    if (code === DISCONNECTED) printer.value = undefined
    const trouble = quiet.includes(code) ? undefined : PrinterErrorCode[code]
    if (!trouble) return
    complained = true
    toast(trouble)
  }
  async function open() {
    if (kept) printer.value = connected = await labelPrinter.connected().catch(() => undefined)
    await labelPrinter.open({ printed: (count) => console.info('labels printed:', count), failed })
  }
  onBeforeMount(() => open().catch(console.info)) // the user is told when he looks for a printer

  async function connect() {
    if (connected === printer.value && (await labelPrinter.isConnected())) return
    await labelPrinter.connect(printer.value!)
    connected = printer.value
  }

  return {
    name: computed(() => printer.value?.name),
    async choose() {
      const chosen = await chooseLabelPrinter()
      if (!chosen) return
      printer.value = chosen
      if (!kept) return
      showToast({ type: 'loading', message: '连接中...' })
      const succeeded = await connect().then(
        () => true,
        (error) => console.error(error),
      )
      hideToast()
      showToast(succeeded ? { type: 'success', message: '连接成功' } : { type: 'warning', message: '连接失败' })
    },
    /** Prints, and reports success; if the printer has reported a mistake, that message stays. */
    async print({ picture, sizeChartName, copies, announced = copies }: Label) {
      complained = false
      let result = '连接失败'
      try {
        await connect()
        result = '打印失败'
        const label = await labelPrinter.draw(picture, boardOf({ sizeChartName }))
        result = '设置打印任务失败'
        await labelPrinter.startJob(announced)
        result = '打印失败'
        await labelPrinter.print(label, copies)
        result = '打印成功'
      } catch (error) {
        console.error(error)
      }
      await complaintsCome()
      if (!complained) toast(result)
    },
  }
}
