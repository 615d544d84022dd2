/*
 * Turns a label template and an item's values into the text of a label, and checks templates. A
 * template stores only ids: `labelText` looks them up in `contents` and `sizes`, and the size
 * decides which of the two lists of contents applies. `labelText` and `toTemplate` expect a size
 * that is in `sizes`, which `checkTemplate` ensures for the forms it accepts.
 */
import { isHidden } from '@/models/hidden'
import { type LabelContent, LabelIds, type LabelTemplate, type LabelTemplateForm } from '@/models/print'
import { categories } from '../constants/dictionaries.ts'
import type { LabelText } from '../pictures/label.ts'
import { refuse } from './context.ts'
import type { Merchant } from './merchant.ts'

/** The sizes of labels for each type of printer. Labels from a roll can have any height. */
export const sizes = [
  { sizeId: '971', sizeName: '40x60', printType: 1 },
  { sizeId: '972', sizeName: '40x80', printType: 1 },
  { sizeId: LabelIds.jewelry, sizeName: '25x30(珠宝标签)', printType: 1 },
  { sizeId: '973', sizeName: '29x不限', printType: 2 },
]

/** The values of an item that a label can show. */
type LabelValues = Record<
  'name' | 'brand' | 'newOrOld' | 'sellPrice' | 'peerPrice' | 'stockInDate' | 'number' | 'shopNumber' | 'merchant',
  string
>
const samples: LabelValues = {
  name: '经典口盖包',
  brand: '香奈儿',
  newOrOld: '99新',
  sellPrice: '56800',
  peerPrice: '53000',
  stockInDate: '2026-10-01',
  number: '56354125',
  shopNumber: '54213211',
  merchant: '测试商户',
}
/** A value as labels show it. An item without a price has 0. */
const shown = (values: LabelValues, key: keyof LabelValues) => {
  const value = values[key]
  // A hidden price has to leave here as it is: below, text that isn't a number would become an
  // empty string.
  if (!key.endsWith('Price') || isHidden(value)) return value
  // '56800' becomes '¥56800', while '0' becomes '', so that `labelText` drops the whole line.
  return Number(value) ? `¥${value}` : ''
}
interface Content {
  id: string
  name: string
  key: keyof LabelValues
}
/**
 * The ids count up from `from` in the order of this list: `lines(981)` gives 981 to the name and
 * 986 to the date. Templates store these ids, so an entry inserted in the middle would change what
 * existing templates print.
 */
const lines = (from: number): Content[] =>
  (
    [
      ['商品名称', 'name'],
      ['品牌', 'brand'],
      ['成色', 'newOrOld'],
      ['销售价', 'sellPrice'],
      ['同行价', 'peerPrice'],
      ['入库时间', 'stockInDate'],
    ] as const
  ).map(([name, key], at) => ({ id: String(from + at), name, key }))
/** The contents to choose from: for normal labels, and for those of jewellery. */
export const contents: [Content[], Content[]] = [
  [
    { id: LabelIds.merchantName, name: '商户名称', key: 'merchant' },
    ...lines(981),
    { id: LabelIds.productNo, name: '商品编号', key: 'number' },
    { id: LabelIds.shopProductNo, name: '店铺货编', key: 'shopNumber' },
  ],
  [
    ...lines(991),
    { id: LabelIds.jewelryShopProductNo, name: '店铺货编', key: 'shopNumber' },
    { id: LabelIds.jewelryProductNo, name: '商品编号', key: 'number' },
  ],
]
export const toOptions = (list: Content[]): LabelContent[] =>
  list.map(({ id, name, key }) => ({ contentId: id, contentName: name, defaultValue: shown(samples, key) }))

/** The text of a label; without an item it has sample values. */
export function labelText(
  { sizeChartId, printContents, showCodeMode }: LabelTemplateForm,
  values = samples,
): LabelText {
  // The order on the label is that of `contents`, whatever the order in `printContents`. Ids from
  // the other list are ignored.
  const chosen = contents[sizeChartId === LabelIds.jewelry ? 1 : 0].filter(({ id }) => printContents.includes(id))
  const [head, numbers] = [
    chosen.some(({ key }) => key === 'merchant'),
    chosen.filter(({ key }) => key === 'number' || key === 'shopNumber'),
  ]
  const { sizeName } = sizes.find(({ sizeId }) => sizeId === sizeChartId)!
  // '40x80' gives 40 and 80. '29x不限' contains only one number, so the height falls back to 60.
  const [width = 40, height = 60] = (sizeName.match(/\d+/g) ?? []).map(Number)
  // There is a code only if the template prints one of the two numbers. Mode 2 prefers the shop's
  // number, but an item without one gets its own number instead.
  return {
    width,
    height,
    head: head ? values.merchant : '',
    lines: chosen
      .filter((content) => content.key !== 'merchant' && !numbers.includes(content))
      .map(({ name, key }): [string, string] => [name, shown(values, key)])
      .filter(([, value]) => value),
    numbers: numbers.map(({ key }) => values[key]).filter(Boolean),
    code: numbers.length ? (showCodeMode === 2 && values.shopNumber) || values.number : '',
  }
}

export const templateOf = ({ labelTemplates }: Merchant, id: string) =>
  labelTemplates.find((one) => one.id === id) ?? refuse('该模版已被删除')

/** Converts a saved template to the form in which lists and the editor read it. */
export const toTemplate = ({ printContents, ...form }: LabelTemplateForm): Omit<LabelTemplate, 'preview'> => ({
  ...form,
  printContents: printContents.map((id) => ({ id })),
  sizeChartName: sizes.find(({ sizeId }) => sizeId === form.sizeChartId)!.sizeName,
})

export function checkTemplate(
  { labelTemplates }: Merchant,
  { id, templateName, fitType, printContents, sizeChartId, printerType }: LabelTemplateForm,
) {
  if (!templateName?.trim()) refuse('请输入名称')
  // The template's own id is left out, so that it can be saved again under the same name.
  if (labelTemplates.some((one) => one.templateName === templateName && one.id !== id)) refuse('模版名称已存在')
  if (!fitType.length || !fitType.every(({ id }) => categories.some((category) => String(category.id) === String(id))))
    refuse('请选择适用品类')
  if (!printContents.length) refuse('请选择打印内容')
  // The size must belong to the chosen printer: '973' with printer type '1' is refused, because
  // that size has type 2.
  if (!sizes.some(({ sizeId, printType }) => sizeId === sizeChartId && printType === Number(printerType)))
    refuse('请选择标签尺寸')
}
