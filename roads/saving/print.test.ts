import { expect } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { toTemplate } from '../../sandbox/store/labels'
import { addPhoto, press, row, tapAt } from '../hands'
import { keepsBoth, makesOnce } from './saving'

const { labelTemplates, orderTemplates } = seededWorld().merchants[0]!
const label = { page: 'setting/print/print-createPrint', button: '保存配置' }
const sheet = 'setting/sale-print/add'

keepsBoth([
  {
    ...label,
    operation: 'SaveTemplatePrintInfo',
    query: { item: toTemplate(labelTemplates[0]!) },
    one: ['名称', '大号吊牌'],
    other: {
      make: (phone) => row(phone, '启用此模版', label.page).getByRole('switch').tap(),
      shown: (phone) => row(phone, '启用此模版', label.page).getByRole('switch', { checked: false }),
    },
    changes: ['templateStatus: 2'],
  },
  {
    operation: 'EditTemplate',
    page: sheet,
    query: { id: orderTemplates.find(({ templateStatus }) => templateStatus === 2)!.id },
    button: '保存配置',
    one: ['名称', '门店小票'],
    other: ['页尾信息', '七天内可退换'],
    changes: [expect.stringContaining('preview: ')],
  },
])

makesOnce([
  {
    ...label,
    operation: 'AddTemplatePrintInfo',
    async fill(phone) {
      await row(phone, '名称', label.page).getByRole('textbox').fill('珠宝吊牌')
      await tapAt(phone, label.page, '请选择', '珠宝', '确认选择')
      await press(phone, '商户名称', label.page)
    },
  },
  {
    operation: 'AddTemplate',
    differs: true,
    page: sheet,
    button: '创建',
    async fill(phone) {
      await addPhoto(phone, sheet)
      await row(phone, '名称', sheet).getByRole('textbox').fill('门店小票')
    },
  },
])
