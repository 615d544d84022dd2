/*
 * Lets a page choose a Wi-Fi printer and print one picture on it. The chosen printer is kept in a
 * ref that choose fills, and that the name and print read.
 */
import { computed, shallowRef } from 'vue'
import type { WifiPrinter } from '@/device/printer-room'
import { wifiPrinter } from '@/device/wifi-printer'
import { openForAnswer } from '@/shell'
import { showToast } from '@/utils/toast'
import type { Label } from './bluetooth-printer'

/** The printer in the same network for the picture at this address. */
export function useWifiPrinter(image: string) {
  const printer = shallowRef<WifiPrinter>()
  return {
    name: computed(() => printer.value?.modelName),
    async choose() {
      const chosen = await openForAnswer('pages/setting/print/print-search-print', { type: 1 })
      // Leaving the search without a choice keeps the printer chosen before.
      if (chosen && 'ipAddress' in chosen) printer.value = chosen
    },
    /** The printer reports failures only. */
    async print({ copies }: Label) {
      // A printer must have been chosen by now, since its address is read without a check.
      const { ipAddress, macAddress, modelName } = printer.value!
      // The failure is caught here, so print resolves either way and its caller can't tell the
      // outcome.
      await wifiPrinter.testWIFIPrint({ image, ipAddress, macAddress, modelName, copies }).catch((error) => {
        console.error(error)
        showToast({ message: '打印失败', duration: 2000 })
      })
    },
  }
}
