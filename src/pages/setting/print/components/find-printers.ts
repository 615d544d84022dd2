import { labelPrinter } from '@/device/label-printer'
import { permissionCheck } from '@/device/permissions'
import type { PrinterDevice, WifiPrinter } from '@/device/printer-room'
import { wifiPrinter } from '@/device/wifi-printer'
import { showTipConfirm } from '@/utils/dialogs'

const ATTEMPTS = 6

/** Finds the printers in the same network. The plug-in first answers an empty list, so it is asked repeatedly. */
export async function findWifiPrinters(): Promise<WifiPrinter[] | undefined> {
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    const { value } = await wifiPrinter.testWIFISearch()
    if (value) return JSON.parse(value)
  }
}

/** Finds the label printers among all Bluetooth devices. */
export async function findLabelPrinters(): Promise<PrinterDevice[]> {
  if ((await permissionCheck('BLUETOOTH')) !== 1) return []
  try {
    await labelPrinter.openAdapter()
  } catch (error) {
    if ((error as { code?: string }).code === 'UNIMPLEMENTED') throw error
    console.info(error)
    await showTipConfirm('打开蓝牙失败,请手动打开蓝牙后重试')
    return []
  }
  return (await labelPrinter.find()).filter(({ name }) => name?.includes('B3S'))
}
