/*
 * Defines the extra fields of the stock-in form and turns a merchant's settings into the lists
 * that show them. The settings hold just ids in order; names, kinds and options come from the
 * constants here. Stored values refer to fields and options by id too, and are translated into
 * names through the same constants, so changing an id breaks both.
 */
import type { ConfigGroup, FormConfig, KeyedValue } from '@/models/good/record'

type Kind = ConfigGroup['formType']
/**
 * Option ids are the field's id followed by the option's position: in field 702, 通用 is 7020 and 女
 * is 7021. Reordering options therefore changes what stored values mean; new ones belong at the
 * end. An empty string of options gives an empty list, thanks to the filter.
 */
const group = (id: string, groupName: string, formType: Kind = 1, options = '', groupKey?: string): ConfigGroup => ({
  id,
  groupName,
  formType,
  sort: Number(id) - 700,
  groupKey,
  optionList: options
    .split(' ')
    .filter(Boolean)
    .map((optionName, at) => ({ id: `${id}${at}`, optionName })),
})

/** The fields that a merchant can add to the stock-in form. */
const attributes = [
  group('701', '刻印', 1, '', 'Engraving'),
  group('702', '适用人群', 2, '通用 女 男', 'TargetUserType'),
  group('703', '年份', 1, '', 'Year'),
  group('704', '五金颜色', 2, '金色 银色 玫瑰金 黑色'),
  group('705', '瑕疵位置', 3, '边角 肩带 内衬 五金 表面'),
  group('706', '购买日期', 4),
  group('707', '瑕疵说明', 5),
]
export const watchAttributes = {
  apperance: [group('721', '表径'), group('722', '表盘颜色')],
  material: [group('731', '表壳材质'), group('732', '表带材质')],
  movement: [group('741', '机芯类型'), group('742', '机芯型号')],
}
const kindNames: Record<Kind, string> = { 1: '文本', 2: '单选', 3: '多选', 4: '日期', 5: '长文本' }

export interface GoodFormSettings {
  shopGoodNoStatus: 1 | 2
  priceTypeStatus: 1 | 2
  /** The ids of the chosen fields in their order. */
  chosen: string[]
  prices: Required<FormConfig>['priceList']
}
/**
 * A function, so that each caller gets arrays of its own to change. The prices get the ids 751 to
 * 754, of which the first two are checked.
 */
export const firstGoodForm = (): GoodFormSettings => ({
  shopGoodNoStatus: 1,
  priceTypeStatus: 1,
  chosen: ['701', '704', '703'],
  prices: [1, 2, 3, 4].map((at) => ({
    id: String(750 + at),
    groupName: `其他价格${at}`,
    groupKey: `OtherPrice${at}`,
    checked: at < 3 ? 1 : 2,
  })),
})

/**
 * The position among the chosen ids replaces the field's own sort: for 701, 704, 703, field 704
 * gets 2 instead of 4. The copies leave the shared definitions unchanged. Each id must be one of
 * the attributes; those of watches aren't looked up here.
 */
export const chosenAttributes = ({ chosen }: GoodFormSettings) =>
  chosen.map((id, at) => ({ ...attributes.find((attribute) => attribute.id === id)!, sort: at + 1 }))

/**
 * Keeps the order of the definitions and tells the chosen order by sort alone. With 701, 704, 703
 * chosen, field 703 has sort 3, while 702 is unchecked and has 99, behind the chosen ones.
 */
export function allAttributes({ chosen }: GoodFormSettings): Required<FormConfig>['list'] {
  return attributes.map(({ id, groupName, formType }) => {
    const at = chosen.indexOf(id)
    return { id, groupName, formType: kindNames[formType], checked: at < 0 ? 2 : 1, sort: at < 0 ? 99 : at + 1 }
  })
}

const groups = [...attributes, ...Object.values(watchAttributes).flat()]
/** Replaces ids of fields and options by their names. */
export const inWords = (values: KeyedValue[]): KeyedValue<string>[] =>
  values.flatMap(({ key, value }) => {
    // Values of fields that aren't defined here are left out.
    const known = groups.find(({ id }) => id === key)
    if (!known) return []
    // A value may be one text or a list. What matches no option id, such as free text or a date,
    // stays as it is.
    const names = [value].flat().map((one) => known.optionList?.find(({ id }) => id === one)?.optionName ?? one)
    return { key: known.groupName, value: names.join('、') }
  })
/** Whom an item suits. */
export const crowdOf = ({ choosable }: { choosable: KeyedValue[] }) =>
  inWords(choosable).find(({ key }) => key === '适用人群')?.value ?? '通用'
