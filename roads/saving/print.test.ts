import { expect } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { toTemplate } from '../../sandbox/store/labels'
import { row } from '../hands'
import { keepsBoth } from './saving'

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
