/*
 * Builds a fixed list of label templates once, when the module loads. The ids in `printContents`
 * come from `contents` in `labels.ts`, so `labelText` can find them again.
 */
import { LabelIds, type LabelTemplateForm } from '@/models/print'
import { categories } from '../constants/dictionaries.ts'
import { contents } from './labels.ts'

/**
 * `at` is added to 900, so 1 becomes the id '901' and two templates must not share it. A
 * `categoryId` that matches no category leaves `fitType` empty, which `checkTemplate` refuses.
 */
const template = (
  at: number,
  templateName: string,
  categoryId: string,
  sizeChartId: string,
  printerType = '1',
  templateStatus: 1 | 2 = 1,
): LabelTemplateForm => ({
  id: String(900 + at),
  templateName,
  printerType,
  sizeChartId,
  templateStatus,
  showCodeMode: 1,
  fitType: categories
    .filter(({ id }) => String(id) === categoryId)
    .map(({ id, name, option = [] }) => ({
      id: String(id),
      name,
      children: option.map(({ id, name }) => ({ id: String(id), name, children: [] })),
    })),
  printContents: contents[sizeChartId === LabelIds.jewelry ? 1 : 0]
    .filter(({ key }) => !['peerPrice', 'stockInDate', 'shopNumber'].includes(key))
    .map(({ id }) => id),
})

/** There are several templates for bags, one for watches and none for jewellery. */
export const labelTemplates = [
  template(1, '箱包吊牌', '1', '971'),
  template(2, '箱包大标签', '1', '972'),
  template(3, '腕表吊牌', '4', LabelIds.jewelry),
  template(4, 'Wi-Fi箱包标签', '1', '973', '2'),
  template(5, '旧版吊牌', '1', '971', '1', 2),
]
