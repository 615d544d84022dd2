import type { LabelTemplate } from '@/models/print'
import { categories } from './dictionaries.ts'

const template = (at: number, templateName: string, categoryId: string, sizeChartName: string, printerType: 1 | 2 = 1): LabelTemplate => ({
  id: String(900 + at), templateName, printerType: String(printerType), sizeChartName,
  fitType: categories.filter(({ id }) => id === categoryId).map(({ id, name }) => ({ id: String(id), name })),
})

/** Bags have a choice, watches one label, jewellery none yet. */
export const labelTemplates = [
  template(1, '箱包吊牌', '1', '40x60'),
  template(2, '箱包大标签', '1', '40x80'),
  template(3, '腕表吊牌', '4', '25x30(珠宝标签)'),
  template(4, 'Wi-Fi 箱包标签', '1', '40x60', 2),
]
