/*
 * Holds the catalogue of extra customer fields and presents it in three ways: as a form, as a
 * settings list and as readable text. A merchant's choice is just a list of field ids, whose order
 * decides the order shown.
 */
import type { CustomerFieldConfig, CustomerFieldSetting } from '@/models/customer/record'
import type { KeyedValue } from '@/models/good/record'

/**
 * Option ids are the field's id plus the position, so the third option of 802 is 8022. Inserting
 * or reordering options would change what stored ids mean.
 */
const field = (id: string, configCode: string, showName: string, formType: number, options = '') => ({
  id,
  configCode,
  showName,
  formType,
  optionList: options
    .split(' ')
    .filter(Boolean)
    .map((optionName, at) => ({ id: `${id}${at}`, optionName })),
})
/** The fields that a merchant can add to the form for customers. */
const fields = [
  field('801', 'birthday', '生日', 4),
  field('802', 'favourites', '偏好品类', 3, '箱包 腕表 珠宝 服饰 鞋履'),
  field('803', 'job', '职业', 1),
  field('804', 'address', '收货地址', 5),
  field('805', 'contactTime', '方便联系时间', 2, '上午 下午 晚上 周末'),
  field('806', 'shoeSize', '鞋码', 1),
  field('807', 'wristSize', '腕围', 1),
]
export const firstCustomerFields = ['801', '802']
const kinds = ['', '文本', '单选', '多选', '日期', '长文本']

/** The chosen fields in their order. */
export const chosenFields = (chosen: string[]): CustomerFieldConfig[] =>
  chosen.map((wanted, at) => {
    // Every chosen id must be in the catalogue; an unknown one throws here.
    const { id: _, ...known } = fields.find(({ id }) => id === wanted)!
    return { ...known, sort: at + 1 }
  })
/**
 * Lists the whole catalogue in its own order. For a choice of 805 and 801, field 801 gets `sort`
 * 2, and a field that isn't chosen gets 99.
 */
export const allFields = (chosen: string[]): CustomerFieldSetting[] =>
  fields.map(({ id, showName, formType }) => ({
    id,
    showName,
    formType: kinds[formType]!,
    checked: chosen.includes(id) ? 1 : 2,
    sort: chosen.indexOf(id) + 1 || 99,
  }))

/** The values of the chosen fields in words. */
export const fieldsInWords = (chosen: string[], values: KeyedValue[]) =>
  chosenFields(chosen).map(({ configCode, showName, optionList = [] }) => {
    // Values are stored under `configCode`, not under the field's id.
    const value = values.find(({ key }) => key === configCode)?.value ?? ''
    // Single and multiple values take the same path. Ids of options become their names, so 8020
    // and 8022 read 箱包、珠宝, and free text passes unchanged.
    return {
      label: showName,
      content: [value]
        .flat()
        .map((one) => optionList.find(({ id }) => id === one)?.optionName ?? one)
        .join('、'),
    }
  })
