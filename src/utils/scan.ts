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

/** The answer of the scanner page. The text is empty if the code contains none. */
export interface ScanAnswer {
  detail: { result: string }
}

function formatsOf(scanType?: readonly string[]) {
  if (!scanType?.length) return ['QR', ...BAR_CODES]
  if (scanType.includes('qrCode')) return ['QR']
  return scanType.includes('barCode') ? BAR_CODES : []
}

/** Removes the prefix that printed labels have before the item's number. */
export const replaceNo = (text: string) => (text.includes('NO.') ? text.replace('NO.', '') : text.replace('HB.', ''))

/** Scans a code and answers its text. Undefined if the user leaves the scanner or the code can't be read. */
export async function mpaasScan({ scanType }: { scanType?: ('qrCode' | 'barCode')[] } = {}): Promise<
  string | undefined
> {
  if ((await permissionCheck('CAMERA')) !== 1) return
  const answer = await openForAnswer('pages/scan/scan', { scanType: formatsOf(scanType) })
  if (!answer) return
  if (answer.detail.result) return replaceNo(answer.detail.result)
  showToast({ message: '扫码失败' })
}
