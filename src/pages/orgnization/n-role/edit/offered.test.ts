import { expect, test } from 'vitest'
import { defaultRights } from '@/models/role'
import { offered } from './offered'

const goods = '商品 敏感信息查看范围 敏感操作 查看商品范围'
const all = [
  goods,
  '客户 敏感信息查看范围 敏感操作 查看客户范围',
  '业务 订单敏感信息查看范围 其他单据敏感操作 查看单据范围',
]
test.each([
  ['who sees only his own', [...defaultRights(false)], false, all],
  ['the client firm', [...defaultRights(true)], true, [...all, '其他特殊权限 商品特殊权限']],
  [
    'who sees all goods and their costs',
    ['products_manage_select_all_warehouse', 'products_manage_costprice'],
    false,
    [`${goods} 查看成本价范围 编辑商品范围`],
  ],
  [
    'who sees all customers',
    ['products_manage_select_oneself_warehouse', 'sale_customer', 'sale_customer_all'],
    false,
    [goods, '客户 敏感信息查看范围 敏感操作 查看客户范围 编辑客户范围'],
  ],
  [
    'who has neither orders nor operations of other documents',
    ['products_manage_select_oneself_warehouse', 'sale_booked'],
    false,
    [goods, '业务 查看单据范围 修改单据范围'],
  ],
])('only ranges and operations that say something are offered: %s', (_, granted, lumea, expected) => {
  expect(
    offered(new Set(granted), lumea).map(({ name, groups }) => [name, ...groups.map((group) => group.name)].join(' ')),
  ).toEqual(expected)
})

test('who appraises may finish that, and nothing else', () => {
  const [, business] = offered(new Set(['products_identify_manage']), false)
  expect(business!.groups[0]!.actions.map(({ name }) => name)).toEqual(['完成鉴定单'])
})
