import { seededWorld } from '../../sandbox/seed/world'
import { allFields } from '../../sandbox/store/customer-fields'
import { allAttributes } from '../../sandbox/store/good-form'
import { press, row } from '../hands'
import { pageOnTop } from '../phone'
import { type Change, keepsBoth } from './saving'

const { customerFields, goodForm, warehouses } = seededWorld().merchants[0]!
const [store] = warehouses

/** Switches a field of a form on or off. */
function field(name: string, formType: string, asked: boolean): Change {
  const [before, after] = asked ? ['添加', '移除'] : ['移除', '添加']
  return {
    make: (phone) => press(phone, `${before}${name}（${formType}）`),
    shown: (phone) => pageOnTop(phone).getByRole('button', { name: `${after}${name}（${formType}）` }),
  }
}
const switchedOff = (label: string): Change => ({
  make: (phone) => row(phone, label).getByRole('switch').tap(),
  shown: (phone) => row(phone, label).getByRole('switch', { checked: false }),
})
const movedTo = (step: string): Change => ({
  async make(phone) {
    await row(phone, step).locator('.picker-layout').tap()
    await pageOnTop(phone, 'picker-pages/warehouse').getByText(store!.name).last().tap()
    await row(phone, step).getByText(store!.name).waitFor()
  },
  shown: (phone) => row(phone, step).getByText(store!.name),
})
const moved = [`id: ${store!.warehouseId}`, `name: ${store!.name}`]

const attribute = allAttributes(goodForm).find(({ checked }) => checked === 1)!
const [birthday, , job] = allFields(customerFields)

keepsBoth([
  {
    operation: 'SaveConfigInfo',
    page: 'setting/good-info-setting',
    button: '保存配置',
    one: switchedOff('启用店铺货编'),
    other: field(attribute.groupName, attribute.formType, false),
    changes: ['shopGoodNoStatus: 2', `chosen without ${attribute.id}`],
  },
  {
    operation: 'SaveConfigInfoById',
    page: 'setting/customer/information-setting',
    button: '保存配置',
    one: field(birthday!.showName, birthday!.formType, false),
    other: field(job!.showName, job!.formType, true),
    changes: [`customerFields without ${birthday!.id}`, `customerFields with ${job!.id}`],
  },
  {
    operation: 'SaveAnalyseinfo',
    page: 'setting/customer/analysis-setting',
    button: '保存配置',
    one: ['消费流失', '120'],
    other: ['寄卖待跟进', '7'],
  },
  {
    operation: 'SaveStocktransferSettings',
    page: 'authenticate/move-setting/move-setting',
    one: movedTo('通过'),
    other: movedTo('鉴定中'),
    changes: [...moved, ...moved],
  },
  {
    operation: 'SaveMaintainSTSetting',
    page: 'curing/more/transfer-warehouse',
    one: movedTo('待养护'),
    other: movedTo('取消养护'),
    changes: [...moved, ...moved],
  },
])
