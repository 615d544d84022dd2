import { computed, onBeforeMount, shallowRef } from 'vue'
import { labelPrinter } from '@/device/label-printer'
import type { PrinterDevice } from '@/device/printer-room'
import { PrinterErrorCode, boardOf } from '@/models/print'
import { chooseLabelPrinter, printLabels } from '@/utils/label-printer'
import { hideToast, showToast } from '@/utils/toast'

export interface Label {
  /** The picture in Base64. */
  picture: string
  sizeChartName: string
  copies: number
  /** The number of copies that the printer is told, if it isn't theirs. */
  announced?: number
}
const DISCONNECTED = 23
const toast = (message: string) => showToast({ message, duration: 2000 })

/**
 * The Bluetooth printer for a page's label. With `kept` it is connected as soon as it is chosen, and the page remembers
 * it as long as it stays connected. `quiet` are codes of reports that the user isn't shown.
 */
export function useBluetoothPrinter({ kept = false, quiet = [] as number[] } = {}) {
  const printer = shallowRef<PrinterDevice>()
  let complained = false

  function failed(code: number) {
    if (code === DISCONNECTED) printer.value = undefined
    const trouble = quiet.includes(code) ? undefined : PrinterErrorCode[code]
    if (!trouble) return
    complained = true
    toast(trouble)
  }
  async function open() {
    if (kept) printer.value = await labelPrinter.connected().catch(() => undefined)
    await labelPrinter.open({ printed: (count) => console.info('labels printed:', count), failed })
  }
  onBeforeMount(() => open().catch(console.info)) // the user is told when he looks for a printer

  return {
    name: computed(() => printer.value?.name),
    async choose() {
      const chosen = await chooseLabelPrinter()
      if (!chosen) return
      printer.value = chosen
      if (!kept) return
      showToast({ type: 'loading', message: '连接中...' })
      const succeeded = await labelPrinter.connect(chosen).then(
        () => true,
        (error) => console.error(error),
      )
      hideToast()
      showToast(succeeded ? { type: 'success', message: '连接成功' } : { type: 'warning', message: '连接失败' })
    },
    /** Prints, and reports success; if the printer has reported a mistake, that message stays. */
    async print({ picture, sizeChartName, copies, announced }: Label) {
      complained = false
      const trouble = await printLabels(labelPrinter, {
        device: printer.value,
        count: 1,
        copies,
        announced,
        make: () => labelPrinter.draw(picture, boardOf({ sizeChartName })),
      })
      if (!complained) toast(trouble ?? '打印成功')
    },
  }
}
