/*
 * Opens the printer search for one kind of printer, type 2 for Bluetooth or 1 for Wi-Fi, and
 * answers undefined if nothing, or a printer without the matching address field, comes back.
 */
import { openForAnswer } from '@/shell'

export async function chooseLabelPrinter() {
  const printer = await openForAnswer('pages/setting/print/print-search-print', { type: 2 })
  return printer && 'address' in printer ? printer : undefined
}
export async function chooseWifiPrinter() {
  const printer = await openForAnswer('pages/setting/print/print-search-print', { type: 1 })
  return printer && 'ipAddress' in printer ? printer : undefined
}
