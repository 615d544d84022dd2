import { permissionCheck } from '@/device/permissions'
import { openForAnswer } from '@/shell'
import { showToast } from './toast'

const BAR_CODES = [
  'Code128',
  'Code39',
  'Code93',
  'Codabar',
  'EAN-13',
  'EAN-8',
  'ITF14',
  'UPC-A',
  'UPC_E',
  'PDF417',
  'Aztec',
  'DataMatrix',
]

/** What the scanner page answers; an empty text comes from a code that holds none. */
export interface ScanAnswer {
  detail: { result: string }
}

function formatsOf(scanType?: readonly string[]) {
  if (!scanType?.length) return ['QR', ...BAR_CODES]
  if (scanType.includes('qrCode')) return ['QR']
  return scanType.includes('barCode') ? BAR_CODES : []
}

/** Printed labels carry one of these before the goods' number. */
export const replaceNo = (text: string) => (text.includes('NO.') ? text.replace('NO.', '') : text.replace('HB.', ''))

/** Opens the scanner and resolves with the code; with nothing where the user leaves it or none can be read. */
export async function mpaasScan({ scanType }: { scanType?: ('qrCode' | 'barCode')[] } = {}): Promise<
  string | undefined
> {
  if ((await permissionCheck('CAMERA')) !== 1) return
  const answer = await openForAnswer('pages/scan/scan', { scanType: formatsOf(scanType) })
  if (!answer) return
  if (answer.detail.result) return replaceNo(answer.detail.result)
  showToast({ message: '扫码失败' })
}
