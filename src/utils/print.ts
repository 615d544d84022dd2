import type { LabelTemplate } from '@/models/print'
import { openForAnswer, openPage } from '@/shell'

/** Hands the picture of a label to the page that prints it. */
export const print = (imageData: string, { printerType, sizeChartName }: LabelTemplate) =>
  openPage('pages/setting/print/print-setPrinter', { imageData, type: String(printerType) === '2' ? 1 : 2, sizeChartName })

/** Lets the user choose how a label will look. */
export async function pickTemplate(templates: LabelTemplate[]) {
  const dataSource = templates.map(({ id, templateName }) => ({ id, name: templateName }))
  const picked = await openForAnswer<string>('pages/modal/simple-picker', { props: { title: '打印模版', dataSource } })
  return templates.find(({ id }) => id === picked)
}
