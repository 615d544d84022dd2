import type { LabelTemplate } from '@/models/print'
import { openPage } from '@/shell'

/** Hands the picture of a label to the page that prints it. */
export const print = (imageData: string, { printerType, sizeChartName }: LabelTemplate) =>
  openPage('pages/setting/print/print-setPrinter', { imageData, type: String(printerType) === '2' ? 1 : 2, sizeChartName })
