import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import ActionBar, { type Action } from '@/layout-components/lists/action-bar.vue'
import type { ProductDetails } from '@/models/good/record'
import { forgetStores } from '@/store/define'
import { useUserStore } from '@/store/user'
import { type handOffs, obstacleTo } from './hand-offs'
import { barActions, moreActions } from './actions'
import { base, details } from './testing'

const handlers = {
  changes: {
    lock: vi.fn(),
    unlock: vi.fn(),
    putOnShelf: vi.fn(),
    takeOffShelf: vi.fn(),
    keepInStore: vi.fn(),
    remove: vi.fn(),
  },
  print: vi.fn(),
  sharePriceCard: vi.fn(),
}
const channels = { is_dd: 1, is_fen: 1, is_xy: 1 }
test.each<[keyof typeof handOffs, Partial<ProductDetails>, string | undefined]>([
  ['sell', {}, undefined],
  ['sell', { status: 1, checkStatus: 1 }, '商品未上架'],
  ['sell', { checkStatus: 1, isMatched: 1 }, '盘点锁定中'],
  ['sell', { isBooked: 1 }, '商品已被预订'],
  ['reserve', { checkStatus: 1, isMatched: 1 }, '商品已关联定金找货'],
  ['reserve', { checkStatus: 1 }, '盘点锁定中'],
  ['reserve', channels, '抖音锁定中'],
  ['sendBack', { status: 4 }, '商品已下架'],
  ['sendBack', { status: 2 }, undefined],
  ['sendBack', { isMatched: 1, checkStatus: 1 }, '商品已关联定金找货'],
  ['sendBack', { checkStatus: 1 }, '盘点锁定中'],
  ['sendBack', { is_fen: 1, is_xy: 1 }, '95分锁定中'],
  ['transfer', { ...channels, isMatched: 1 }, undefined],
  ['transfer', { checkStatus: 1 }, '盘点锁定中'],
  ['transfer', { status: 4 }, '商品已下架'],
  ['transfer', { status: 2, checkStatus: 1 }, '商品在途'],
  ['appraise', { identifyStatus: 4 }, '商品已在鉴定中'],
  ['maintain', { maintainStatus: 3 }, '商品已在养护中'],
])('%s with %j: %s', (to, special, message) => expect(obstacleTo(to, details(special))).toBe(message))

test.each<[string, Partial<ProductDetails>, string[]]>([
  ['on the shelf', {}, ['取消上架', '信息锁定', '复制新建', '删除']],
  ['sold elsewhere', { is_xy: 1 }, ['信息锁定', '复制新建', '删除']],
  ['on its way', { status: 5, lockStatus: 1 }, ['添加物流', '信息解锁', '复制新建', '删除']],
  ['on its way with a parcel', { status: 2, logisticsId: '9' }, ['查看物流', '信息锁定', '复制新建', '删除']],
  [
    'with an unconfirmed price',
    { status: 1, confirmStatus: 1 },
    ['分享给客户确认价格', '信息锁定', '复制新建', '删除'],
  ],
])('the menu of an item %s', (_, special, names) => {
  forgetStores()
  useUserStore().permission.powerList = ['customer_point_power']
  const good = { id: '7', details: details(special), base: base() }
  expect(
    moreActions(handlers)
      .filter(({ shown }) => !shown || shown(good))
      .map(({ name }) => name),
  ).toEqual(names)
})

const words = (text: string) => text.split(/\s+/).filter(Boolean).join(' ')
test.each<[Partial<ProductDetails>, string[], string[]]>([
  [{}, ['打印', '编辑', '去开单'], []],
  [
    { is_dd: 1, is_xy: 1 },
    ['打印', '编辑', '请在抖音分销操作', '请在闲鱼分销操作'],
    ['请在抖音分销操作', '请在闲鱼分销操作'],
  ],
  [{ status: 5 }, ['打印', '编辑', '到货入库'], []],
  [{ status: 1 }, ['打印', '编辑', '上架'], []],
  [{ status: 4, is_dd: 1 }, ['打印', '编辑', '上架'], ['上架']],
])('the bar of an item with %j', (special, names, grey) => {
  const bar = mountInPage(ActionBar, {
    props: { actions: barActions(handlers) as Action[], item: { id: '7', details: details(special), base: base() } },
  })
  const buttons = bar.findAll('button')
  expect(buttons.map((button) => words(button.text()))).toEqual(names)
  expect(buttons.filter((button) => button.classes('note')).map((button) => words(button.text()))).toEqual(grey)
})
