import type { LabelTemplate, OrderTemplate } from '@/models/print'
import { openForAnswer, openPage } from '@/shell'

/** Hands the picture of a label to the page that prints it. */
export const print = (imageData: string, { printerType, sizeChartName }: LabelTemplate) =>
  openPage('pages/setting/print/print-setPrinter', { imageData, type: String(printerType) === '2' ? 1 : 2, sizeChartName })

/** Lets the user choose how a label or an order will look. */
export async function pickTemplate<Template extends LabelTemplate | OrderTemplate>(templates: Template[]) {
  const dataSource = templates.map((template) => ({ id: template.id, name: 'name' in template ? template.name : template.templateName }))
  const picked = await openForAnswer<string>('pages/modal/simple-picker', { props: { title: '打印模版', dataSource } })
  return templates.find(({ id }) => id === picked)
}
